#include "hero/campaign/MoppingUpUI.h"

#include "city/bag/ItemInfoDataCell.h"
#include "core/OvrenEventManager.h"
#include "core/OvrenUtils.h"
#include "engine/text/Text.h"
#include "events/shop/ShopModel.h"
#include "hero/campaign/AddExpeditionEnergyInfoUI.h"
#include "hero/campaign/BuyChallenge.h"
#include "hero/campaign/ChapterModel.h"
#include "hero/campaign/MissionItems.h"
#include "msg/battle.h"
#include "net/ModelManager.h"
#include "player/PlayerInfoModel.h"
#include "protocol/RouteName.h"
#include "ui/text/LocalizationMgr.h"
#include "ui/widgets/AmountChooser.h"
#include "ui/widgets/LoopScrollRect.h"
#include "ui/windows/UIManager.h"

BIND(MoppingUpUI, battleName, remainder, onceCost, strength, maybeDropGo, dropItems, scrollView, buyBtn, normalGo,
     subGo, Money, tenTimes, tenTimeTxt, selectTimeText, amount, ClickOnceTimeButton, ClickTenTimesButton,
     OnClickButton, ClickBuyStrengthButton)
TEMPLATES(MoppingUpUI, "MoppingUp_win")

static constexpr int kMostTimes = 10, kMostForSubscribers = 100;

void MoppingUpUI::InitUIData(const Values& parameters) {
    mission = ExpeditionMissionManager::Instance()->GetDataByID(parameters[0].As<int>());
    battleName->SetText(LocalizationMgr::GetTextForKey(mission->GetBattleFieldName()));
    onceCost->SetText(LocalizationMgr::GetTextForKey("UI.EveryTimeConsumption", {mission->GetCostStrength()}));
    InitDropDatas();
    InitButtonStatus();
}

void MoppingUpUI::OnResume() {
    BaseUI::OnResume();
    InitButtonStatus();
}

void MoppingUpUI::InitDropDatas() {
    auto drops = MissionItems(mission->GetQuickBattleHeroExpItemID(), mission->GetQuickBattleHeroExpItemNum());
    AddMissionItems(drops, mission->GetDropShow(), mission->GetDropNumShow());
    FillCells(dropItems, drops);
}

void MoppingUpUI::InitButtonStatus() {
    const auto& points = *Model<PlayerInfoModel>()->GetStrengthData();
    const bool isLimited = MissionType(mission->GetType()) == MissionType::Limited;
    const bool isSubscriber = Model<ShopModel>()->IsSubscribed();
    const int left = Model<ChapterModel>()->GetMissionChallengeCount(*mission);
    maxTimes = std::min(points.curStrength / std::max(1, mission->GetCostStrength()),
                        isSubscriber ? kMostForSubscribers : kMostTimes);
    if (isLimited) maxTimes = std::min(maxTimes, left);

    strength->SetText(fmt::format("{}/{}", points.curStrength, points.maxStrength));
    remainder->SetText(isLimited ? LocalizationMgr::GetTextForKey("UI.RemainingChallenges", {left}) : "");
    buyBtn->SetActive(isLimited && left < 1);
    if (isLimited) Money->SetText(std::to_string(PriceOfChallenge(*mission)));
    subGo->SetActive(!buyBtn->IsActive() && isSubscriber && maxTimes > 1);
    normalGo->SetActive(!buyBtn->IsActive() && !subGo->IsActive());
    tenTimes->SetActive(maxTimes > 1);
    tenTimeTxt->SetText(LocalizationMgr::GetTextForKey("Btn.MoppingUpFewTimes", {maxTimes}));
    if (subGo->IsActive()) amount->Init(1, maxTimes, {this, &MoppingUpUI::ShowChosenTimes});
    if (subGo->IsActive()) ShowChosenTimes();
}

void MoppingUpUI::ShowChosenTimes() {
    selectTimeText->SetText(LocalizationMgr::GetTextForKey("Btn.MoppingUpFewTimes", {amount->Count()}));
}

void MoppingUpUI::OnClickButton() { SendSweepPveData(amount->Count()); }

void MoppingUpUI::SendSweepPveData(int times) {
    if (Model<PlayerInfoModel>()->GetStrengthData()->curStrength < mission->GetCostStrength()) {
        UIManager::OpenMenuUI(UIName::UI_AddExpeditionEnergy_win, {AddExpeditionEnergyInfoUI::Missions});
        return;
    }
    OvrenNetworkManager::Instance()->SendMessageByWebSocket(
        RouteName::SweepPve, Msg::SweepPve{.id = mission->GetID(), .count = times},
        [self = Handle(this)](const Msg::SweepResult& result) {
            if (result.errorCode >= 1) return OvrenUtils::ErrorCodeShow(result.errorCode);
            if (self) self->ShowResults(result);
            OvrenEventManager::SendMessage(EventName::Refresh_MoppingCount);
        },
        /*isBlock=*/true);
}

void MoppingUpUI::ShowResults(const Msg::SweepResult& result) {
    maybeDropGo->SetActive(false);
    scrollView->Owner().SetActive(true);
    const bool isFirst = scrollView->GetCurDataList().empty();
    scrollView->AddItemData(result.rewards);
    isFirst ? scrollView->RefillCells() : scrollView->RefillCellsFromEnd();
    InitButtonStatus();
}

void MoppingUpUI::ClickBuyStrengthButton() { BuyChallenge(*mission, {this, &MoppingUpUI::InitButtonStatus}); }
