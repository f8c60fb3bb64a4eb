#include "hero/titan/level/TitanLevelUpUIInfo.h"

#include "city/bag/BagModel.h"
#include "city/bag/ItemInfoDataCell.h"
#include "city/bag/ItemInfoEntity.h"
#include "content/AssetManager.h"
#include "core/EventName.h"
#include "core/OvrenUtils.h"
#include "engine/input/TapJudge.h"
#include "gds/ItemNew.h"
#include "gds/ServerConfig.h"
#include "gds/TitanLevelUp.h"
#include "hero/titan/TitanModel.h"
#include "hero/titan/level/FastUseItem.h"
#include "hero/titan/level/ScaleFlyTips.h"
#include "net/ModelManager.h"
#include "ui/text/LocalizationMgr.h"
#include "ui/tips/Tiptip.h"
#include "ui/windows/UIManager.h"
#include "ui/windows/UIName.h"

BIND(TitanLevelUpUIInfo, curLevText, levProText, levSlider, lev, attrs, materialGo, gotoGo, quickUse, itemInfos,
     flyParent, OnFastLevUp, xxxx, OnOpenShop, OnOpenPve)

namespace {

constexpr int kLastTitanLevel = 50;
constexpr float kGainsApart = 0.2f;  // seconds between the announced gains, and for each step of their animation

const Msg::TitanInfo& TitanRecord() { return *Model<TitanModel>()->TitanData(); }

}  // namespace

void TitanLevelUpUIInfo::InitUIData(const Values&) {
    AddEventHandler(EventName::Refresh_BagItemData, &TitanLevelUpUIInfo::RefreshScrollViewData);
    AddEventHandler(EventName::UpdateTitanExp, &TitanLevelUpUIInfo::UpdateTitanExp);
    needItems = ServerConfigManager::Instance()->GetTitanLevelupItem();
    InitQuickUse();
    UpdateLev();
    UpdateRight();
}

void TitanLevelUpUIInfo::InitQuickUse() {
    for (const auto& slot : quickUse) slot->Owner().SetActive(false);
    for (size_t slot = 0; const int id : needItems) {
        const int held = Model<BagModel>()->GetBagInfoForId(id)->count;
        if (held < 1 || slot == quickUse.size()) continue;
        itemInfos[slot]->SetItem(1, ItemInfoEntity::Of(id, held));
        quickUse[slot]->Owner().SetActive(true);
        quickUse[slot++]->InitItemData(id, {this, &TitanLevelUpUIInfo::OnTrigger});
    }
    CheckItemEnough();
}

void TitanLevelUpUIInfo::CheckItemEnough() {
    const bool hasAny = std::ranges::any_of(quickUse, [](const auto& slot) { return slot->Owner().IsActive(); });
    if (materialGo) materialGo->SetActive(hasAny);
    if (gotoGo) gotoGo->SetActive(!hasAny);
}

void TitanLevelUpUIInfo::UpdateLev() {
    const auto next = Model<TitanModel>()->GetLevelRow(1);
    const int exp = TitanRecord().exp;
    curLevText->SetText(Word("UI.Level", {TitanRecord().level}));
    levProText->SetText(next ? OvrenUtils::OutOf(exp, next->GetNeedExp()) : Word("UI.VIPFullscale"));
    levSlider->SetMax(next ? next->GetNeedExp() : 1);
    levSlider->SetValue(next ? exp : 1);
}

void TitanLevelUpUIInfo::UpdateRight() {
    const auto now = Model<TitanModel>()->GetLevelRow(), next = Model<TitanModel>()->GetLevelRow(1);
    preLev = TitanRecord().level;
    lev->SetValue(std::to_string(preLev), next || !now ? std::to_string(preLev + 1) : "");
    if (now) UpdateAttrTips(TitanModel::TitanAttr(now, next));
}

void TitanLevelUpUIInfo::UpdateAttrTips(const std::vector<TipTipString>& lines) {
    for (size_t i = 0; i < attrs.size(); ++i) {
        attrs[i]->Owner().SetActive(i < lines.size());
        if (i < lines.size()) attrs[i]->SetValue(lines[i].first, lines[i].second, lines[i].third);
    }
}

void TitanLevelUpUIInfo::OnTrigger(int itemId) {
    int& open = openUses_[itemId];
    if (TitanRecord().level >= kLastTitanLevel || Model<BagModel>()->GetBagInfoForId(itemId)->count <= open) return;
    ++open;
    Model<TitanModel>()->OnLevelUp(itemId, 1, {this, [this, itemId] { --openUses_[itemId]; }});
    TapJudge::Current().AllowRepeat();
}

void TitanLevelUpUIInfo::OnFastLevUp() {
    const auto next = Model<TitanModel>()->GetLevelRow(1);
    Feed((next ? next->GetNeedExp() : 0) - TitanRecord().exp, /*surplus=*/1);
}

void TitanLevelUpUIInfo::xxxx() {
    const auto now = Model<TitanModel>()->GetLevelRow(),
               last = TitanLevelUpManager::Instance()->GetDataByID(kLastTitanLevel);
    Feed((now && last ? last->GetAllNeedExp() - now->GetAllNeedExp() : 0) - TitanRecord().exp, /*surplus=*/0);
}

// Uses the player's items for experience, the most valuable ones first, until `need` is reached. Of a kind that would
// exceed the need, only as many are used as fit into it, plus `surplus`.
void TitanLevelUpUIInfo::Feed(int64_t need, int surplus) {
    std::vector<ItemInfoEntity> chosen;
    for (auto id = needItems.rbegin(); id != needItems.rend() && need > 0; ++id) {
        const auto item = ItemNewManager::Instance()->GetDataByID(*id);
        const int64_t held = Model<BagModel>()->GetBagInfoForId(*id)->count;
        if (held < 1 || !item) continue;
        const int value = item->GetEffect().at(0).at(1);
        const int64_t taken = need >= value * held ? held : std::min(held, need / value + surplus);
        need -= value * taken;
        if (taken > 0) chosen.push_back({.id = *id, .count = static_cast<int>(taken), .quality = value});
    }
    Model<TitanModel>()->OnLevelUp(chosen);
}

void TitanLevelUpUIInfo::RefreshScrollViewData(const Value& bagInfo) {
    if (!bagInfo.Is<Ref<Msg::BagInfo>>()) return;
    const auto item = bagInfo.As<Ref<Msg::BagInfo>>();
    for (size_t slot = 0; slot < quickUse.size(); ++slot) {
        if (quickUse[slot]->ItemId != item->id) continue;
        item->count != 0 ? itemInfos[slot]->UpdateItemCount(item->count) : quickUse[slot]->Owner().SetActive(false);
    }
    CheckItemEnough();
}

void TitanLevelUpUIInfo::UpdateTitanExp(const Value& isNewLevel) {
    UpdateLev();
    if (!isNewLevel.As<bool>()) return;
    ShowLevelUpEffect();
    UpdateRight();
    UIManager::ShowNoticeByLangueKey("TitanQualityTips011", {preLev});
}

void TitanLevelUpUIInfo::ShowLevelUpEffect() {
    const auto gains = TitanModel::TitanLevelUpAttr(TitanLevelUpManager::Instance()->GetDataByID(preLev),
                                                    Model<TitanModel>()->GetLevelRow());
    for (int index = 0; const TipTipString& gain : gains) {
        const auto tips =
            AssetManager::Instance()->LoadPrefab("ScaleFly_Cell")->Instantiate(flyParent)->GetComponent<ScaleFlyTips>();
        if (!tips) continue;
        tips->SetText(Word("UI.NameAndNumber", {gain.first, gain.second}));
        tips->PlayAniamtion(kGainsApart, kGainsApart * index++);
    }
}

void TitanLevelUpUIInfo::OnOpenShop() {
    constexpr int kGifts = 2;
    CloseOnlyInCode();
    UIManager::OpenMenuUI(UIName::UI_Shop, {kGifts});
}

void TitanLevelUpUIInfo::OnOpenPve() {
    CloseOnlyInCode();
    UIManager::OpenMenuUI(UIName::UI_Expedition);
}
