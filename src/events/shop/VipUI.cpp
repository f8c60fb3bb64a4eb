#include "events/shop/VipUI.h"

#include "city/bag/ItemInfoDataCell.h"
#include "city/bag/ItemInfoEntity.h"
#include "engine/canvas/UIRect.h"
#include "engine/controls/Slider.h"
#include "engine/motion/Tweener.h"
#include "engine/text/Text.h"
#include "events/shop/VipEffectCell.h"
#include "events/shop/VipModel.h"
#include "gds/Vip.h"
#include "msg/bag.h"
#include "msg/dataModel.h"
#include "net/AskServer.h"
#include "net/ModelManager.h"
#include "protocol/RouteName.h"
#include "ui/text/LocalizationMgr.h"
#include "ui/widgets/LoopScrollRect.h"
#include "ui/windows/UIManager.h"

BIND(VipUI, vipLv, progress, vipName, vipGiftName, dailyGiftTime, slider, vipBtn, getGiftGo, previousLevelGo,
     nextLevelGo, win, scrollRect, gifts, ClickNextLevel, ClickPreviousLevel, AddVipPoint, GetDailyGift, OpenHelpDetail)
TEMPLATES(VipUI, "VIP_win")

namespace {

constexpr int kHelpPage = 27;
constexpr float kTurnTime = 0.2f;

Ref<Ovren::GDS::Vip> RowOf(int level) { return VipManager::Instance()->GetDataByID(level); }

std::vector<Ref<ItemInfoEntity>> DailyGiftOf(int level) {
    std::vector<Ref<ItemInfoEntity>> items;
    for (const auto& item : RowOf(level)->GetVIPDailyGiftBag())
        if (item.size() == 2) items.push_back(MakeRef<ItemInfoEntity>(ItemInfoEntity{.id = item[0], .count = item[1]}));
    return items;
}

}  // namespace

void VipUI::InitUIData(const Values& parameters) {
    lv = parameters[0].Or(Model<VipModel>()->GetVipLevel());
    AddEventHandler(EventName::RefreshVip, &VipUI::ShowAll);
    RegisterHandler();
    ShowAll();
}

void VipUI::OnResume() {
    BaseUI::OnResume();
    ShowAll();
}

void VipUI::ShowAll() {
    ShowTitle();
    ShowIndexData(lv);
}

void VipUI::ShowTitle() {
    const auto vip = Model<VipModel>()->GetVipInfo();
    const auto next = RowOf(vip->vipLv + 1);
    vipLv->SetText(LocalizationMgr::GetTextForKey("UI.VIPLevel", {vip->vipLv}));
    vipBtn->SetActive(bool(next));
    slider->SetFraction(next ? static_cast<double>(vip->vipExp) / std::max(1, next->GetNeedExp()) : 1);
    progress->SetText(next ? fmt::format("{} / {}", OvrenUtils::GetStrForNumber(int64_t{vip->vipExp}),
                                         OvrenUtils::GetStrForNumber(int64_t{next->GetNeedExp()}))
                           : LocalizationMgr::GetTextForKey("UI.VIPFullscale"));
}

// ---- The page of a level

void VipUI::ShowIndexData(int level) {
    lv = level;
    previousLevelGo->SetActive(bool(RowOf(lv - 1)));
    nextLevelGo->SetActive(bool(RowOf(lv + 1)));
    vipName->SetText(LocalizationMgr::GetTextForKey("UI.VipLevelBuff", {lv}));
    vipGiftName->SetText(LocalizationMgr::GetTextForKey("UI.VipLevelGift", {lv}));
    std::vector<Ref<VipEffectEntity>> effects;
    for (const auto& effect : RowOf(lv)->GetEffect())
        if (effect.size() == 2) effects.push_back(MakeRef<VipEffectEntity>(VipEffectEntity{lv, effect[0], effect[1]}));
    FillCells(scrollRect, effects);
    FillCells(gifts, DailyGiftOf(lv));
    ShowDailyGift();
}

void VipUI::ShowDailyGift() {
    const auto vip = Model<VipModel>()->GetVipInfo();
    CancelCall(&VipUI::CountDown);
    getGiftGo->SetActive(lv == vip->vipLv && !vip->dailyReward);
    dailyGiftTime->SetText(lv > vip->vipLv   ? LocalizationMgr::GetTextForKey("UI.AlreadyReceive", {lv})
                           : lv < vip->vipLv ? LocalizationMgr::GetTextForKey("UI.VIPNotCollected")
                                             : "");
    if (lv != vip->vipLv || !vip->dailyReward) return;
    CountDown();
    CallEvery(1, &VipUI::CountDown, 1);
}

void VipUI::CountDown() {
    const int64_t left = Model<VipModel>()->GetVipInfo()->nextTime - OvrenUtils::GetCurrentSeverTime();
    dailyGiftTime->SetText(LocalizationMgr::GetTextForKey(
        "UI.NextGiftIn", {OvrenUtils::GetHoursString(static_cast<int>(left), /*showZero=*/true)}));
    if (left <= 0) CancelCall(&VipUI::CountDown);
}

void VipUI::TurnPage(int step) {
    if (std::exchange(inTween, true)) return;
    const float place = win->LocalPosition().x, way = win->Rect()->Width() * static_cast<float>(step);
    const auto arrive = [this, step, place, way] {
        ShowIndexData(lv + step);
        win->SetLocalPosition({place + way, win->LocalPosition().y, 0});
        Tweener::MoveLocalX(win, place, kTurnTime).SetEase(Ease::Linear).OnComplete(this, [this] { inTween = false; });
    };
    Tweener::MoveLocalX(win, place - way, kTurnTime).SetEase(Ease::Linear).OnComplete(this, arrive);
}

// ---- Buttons

void VipUI::AddVipPoint() { UIManager::OpenMenuUI(UIName::UI_AddVIP); }
void VipUI::OpenHelpDetail() { OpenHelp(kHelpPage); }

void VipUI::GetDailyGift() {
    std::vector<Ref<Msg::BagInfo>> gift;
    for (const auto& item : DailyGiftOf(Model<VipModel>()->GetVipLevel()))
        gift.push_back(MakeRef<Msg::BagInfo>(Msg::BagInfo{.id = item->id, .count = item->count}));
    AskServer(RouteName::GetVipDailyReward, Msg::GetVipDailyReward{},
              [gift] { UIManager::OpenMenuUI(UIName::UI_DropItem, {gift}); });
}
