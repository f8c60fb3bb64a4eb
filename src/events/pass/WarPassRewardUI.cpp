#include "events/pass/WarPassRewardUI.h"

#include "content/AssetManager.h"
#include "events/pass/WarPassModel.h"
#include "net/ModelManager.h"
#include "ui/text/LocalizationMgr.h"
#include "ui/widgets/FillCells.h"
#include "ui/windows/UIName.h"

BIND(WarPassRewardItemUI, iconLock, iconComp, eff, OnClickGet)
BIND(WarPassRewardUI, normal, high, bg, defaultBar, defaultBarEff, score, effectItem)

// ---- An item in a box

void WarPassRewardItemUI::ChangeData(int, const Value& item) { Init(*item.As<Ref<WarPassRewardItem>>()); }

void WarPassRewardItemUI::Init(const WarPassRewardItem& record) {
    box = record;
    ShowItem(box.ItemId, box.ItemCount);
    count->Owner().SetActive(box.ItemCount > 0);
    iconLock->SetActive(IsLocked());
    iconComp->SetActive(box.Got);
    eff->SetActive(!box.Got && !IsLocked());
}

bool WarPassRewardItemUI::IsLocked() const {
    const auto& pass = *Model<WarPassModel>()->warPassInfo;
    return pass.CurScore < box.NeedScore || (box.Type == WarPassRewardItem::Card && !pass.HaveCard);
}

void WarPassRewardItemUI::OnClickGet() {
    if (box.Got || IsLocked()) return ShowHeldTips(*Owner().Rect());
    Model<WarPassModel>()->GetSingleBoxMessage(
        {.Id = box.BoxId, .BoxType = static_cast<Msg::WarPassGetBox::WarPassGetBoxType>(box.Type)});
}

// ---- A box on the track

void WarPassRewardUI::Init(const Ref<Msg::WarPassScoreBox>& box, int frontScore) {
    const auto assets = AssetManager::Instance();
    if (!itemNormal) {
        const auto look = assets->LoadPrefab(UIName::UI_WarPass_RewardItem);
        itemNormal = look->Instantiate(normal)->GetComponent<WarPassRewardItemUI>();
        itemHigh1 = look->Instantiate(high)->GetComponent<WarPassRewardItemUI>();
        itemHigh2 = look->Instantiate(high)->GetComponent<WarPassRewardItemUI>();
    }
    bg->SetSprite(assets->LoadSpriteFromAtlas("battlepass_bg_blue", AssetManager::Atlas_Pannel));
    defaultBar->SetSprite(assets->LoadSpriteFromAtlas("battlepass_prs_blue", AssetManager::Atlas_Common));
    rewardData = box;
    this->frontScore = frontScore;
    RefreshBar();
    // When the window shows this box for the first time, the bar begins empty: an animation then fills it.
    if (std::exchange(isFirst, false)) defaultBar->SetFillAmount(0);
    ShowItems();
    score->SetText(Word("UI.BattlepassHonor", {box->Score}));
    effectItem->SetActive(false);
    StopBarEff();
}

// Shows the items of the box. There is room for one free item, and for two items of the card.
void WarPassRewardUI::ShowItems() {
    const auto listed = [this](const auto& items, WarPassRewardItem::Side side, bool isTaken) {
        std::vector<Ref<WarPassRewardItem>> list;
        for (const auto& [id, count] : items)
            list.push_back(MakeRef(WarPassRewardItem{rewardData->Id, isTaken, id, count, rewardData->Score, side}));
        return list;
    };
    auto free = listed(rewardData->Items, WarPassRewardItem::Free, rewardData->Got);
    std::ranges::reverse(free);
    FillCells(std::vector{itemNormal}, free);
    auto extra = listed(rewardData->CardExtraItems, WarPassRewardItem::Card, rewardData->CardGot);
    std::ranges::sort(extra, {}, [](const auto& item) { return item->ItemId; });
    FillCells(std::vector{itemHigh1, itemHigh2}, extra);
}

void WarPassRewardUI::RefreshBar() {
    const int gained = Model<WarPassModel>()->warPassInfo->CurScore - frontScore;
    const int way = std::max(1, rewardData->Score - frontScore);
    curTargetAmount = std::clamp(static_cast<float>(gained) / static_cast<float>(way), 0.f, 1.f);
    defaultBar->SetFillAmount(curTargetAmount);
    bg->SetColor(curTargetAmount == 1 ? Color{1, 1, 1, 1} : Color{0.6f, 0.6f, 0.6f, 1});
}

void WarPassRewardUI::SetBar(float value, int index, const std::function<void(int next)>& onFull) {
    defaultBar->SetFillAmount(std::min(value, curTargetAmount));
    const bool isFull = value >= 1 && curTargetAmount == 1;
    if (isFull && onFull) {
        onFull(index + 1);
        effectItem->SetActive(true);
    } else if (isFull || value < curTargetAmount) {
        defaultBarEff->SetFillAmount(value);
        defaultBarEff->Owner().SetActive(true);
    }
}

void WarPassRewardUI::StopBarEff() { defaultBarEff->Owner().SetActive(false); }
