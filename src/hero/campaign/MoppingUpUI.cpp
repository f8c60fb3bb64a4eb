#include "hero/campaign/MoppingUpUI.h"

#include "city/bag/ItemCells.h"
#include "core/OvrenDebug.h"
#include "core/OvrenEventManager.h"
#include "core/OvrenUtils.h"
#include "events/shop/ShopModel.h"
#include "hero/campaign/AddExpeditionEnergyInfoUI.h"
#include "hero/campaign/BuyChallenge.h"
#include "hero/campaign/ChapterModel.h"
#include "hero/campaign/MoppingUpItem.h"
#include "net/ModelManager.h"
#include "net/ServerRequests.h"
#include "player/PlayerInfoModel.h"
#include "rules/MissionRules.h"
#include "ui/text/LocalizationMgr.h"
#include "ui/widgets/AmountChooser.h"
#include "ui/widgets/FillCells.h"
#include "ui/widgets/LoopScrollRect.h"
#include "ui/windows/UIManager.h"
#include "ui/windows/UIMaskManager.h"

BIND(MoppingUpUI, battleName, remainder, onceCost, strength, maybeDropGo, dropItems, scrollView, maskManager, buyBtn,
     normalGo, onceTime, subGo, nextBtn, nextText, Money, selectButton, tenTimeTxt, selectTimeText, amount,
     ClickOnceTimeButton, ClickTenTimesButton, OnClickButton, ClickBuyStrengthButton, GoOn)

static constexpr int kMaxTimes = 10;  // maximum number of victories at once without a subscription
// In seconds. After a return to this window, the buttons are refreshed after kAfterResume, so that pushes arrive first.
// Every kAfterAnswer, the window checks whether a push has changed anything.
static constexpr double kAfterResume = 0.2, kAfterAnswer = 0.1, kAfterDoubleTap = 0.4;

void MoppingUpUI::InitUIData(const Values& parameters) {
    ShowMission(parameters[0].As<int>());
    CallEvery(kAfterAnswer, &MoppingUpUI::FollowPushes);
}

void MoppingUpUI::ShowMission(int id) {
    mission = ExpeditionMissionManager::Instance()->GetDataByID(id);
    battleName->SetText(LocalizationMgr::GetTextForKey(mission->GetBattleFieldName()));
    onceCost->SetText(LocalizationMgr::GetTextForKey("UI.EveryTimeConsumption", {mission->GetCostStrength()}));
    InitDropDatas();
    InitButtonStatus();
}

void MoppingUpUI::GoOn() {
    const auto next = FindNext();
    if (!next) return InitButtonStatus();
    scrollView->ClearCells();
    scrollView->SetItemData(Values());
    scrollView->Owner().SetActive(false);
    maybeDropGo->SetActive(true);
    maskManager->ClearAllClickArea();
    ShowMission(next->GetID());
    // The buttons come a moment later: one of them stands where the player has just tapped, perhaps twice.
    for (const auto& buttons : {normalGo, subGo}) buttons->SetActive(false);
    CallAfter(kAfterDoubleTap, &MoppingUpUI::InitButtonStatus);
}

Ref<Ovren::GDS::ExpeditionMission> MoppingUpUI::FindNext() const {
    const auto chapters = Model<ChapterModel>();
    Ref<Ovren::GDS::ExpeditionMission> first;
    for (const auto& [id, row] : ExpeditionMissionManager::Instance()->GetAllDataDict()) {
        if (row->GetType() != ExpeditionMissionType::Limited || row == mission || IsRematch(id) ||
            row->GetCostStrength() > shownMeans_.first || chapters->CountStars(id) < ChapterModel::kGoals ||
            chapters->GetMissionChallengeCount(id, 0) < 1)
            continue;
        if (id > mission->GetID()) return row;
        if (!first) first = row;
    }
    return first;
}

void MoppingUpUI::OnResume() {
    BaseUI::OnResume();
    CallAfter(kAfterResume, &MoppingUpUI::InitButtonStatus);
}

// Lists an item once, even if a victory without a fight brings it in two ways: battle notes are both its own reward and
// part of the mission's drops.
void MoppingUpUI::InitDropDatas() {
    std::vector<Ref<Msg::BagInfo>> drops;
    const auto add = [&](const std::vector<int32_t>& ids, const std::vector<int32_t>& counts) {
        for (size_t i = 0; i < std::min(ids.size(), counts.size()); ++i) {
            const auto known = std::ranges::find_if(drops, [&](const auto& drop) { return drop->id == ids[i]; });
            if (known == drops.end())
                drops.push_back(MakeRef(Msg::BagInfo{.id = ids[i], .count = counts[i]}));
            else
                (*known)->count += counts[i];
        }
    };
    add(mission->GetQuickBattleHeroExpItemID(), mission->GetQuickBattleHeroExpItemNum());
    add(mission->GetDropShow(), mission->GetDropNumShow());
    for (const auto& cell : dropItems) {
        cell->MaskClickEvent = maskManager->GetClickEvent();
        maskManager->AddClickArea(cell->Owner().Rect());
    }
    FillCells(dropItems, drops);
}

std::pair<int, int> MoppingUpUI::GetMeans() const {
    return {Model<PlayerInfoModel>()->GetStrengthData()->curStrength,
            Model<ChapterModel>()->GetMissionChallengeCount(mission->GetID(), mission->GetChallengelimit())};
}

// Refreshes the buttons after a push that has changed the player's stamina or the mission's remaining attempts. A
// number of victories that the player has chosen is kept, because stamina also regenerates by itself.
void MoppingUpUI::FollowPushes() {
    const bool hasChosen = subGo->IsActive() && amount->Count() > 0;
    if (!hasChosen && shownMeans_ != GetMeans()) InitButtonStatus();
}

// While an order waits for its response, the buttons stay as they are. After the last attempt, the player could
// otherwise go on to the next mission, which would then show the results of this one.
void MoppingUpUI::InitButtonStatus() {
    if (isWaiting_) return;
    shownMeans_ = GetMeans();
    const auto& points = *Model<PlayerInfoModel>()->GetStrengthData();
    const bool isLimited = mission->GetType() == ExpeditionMissionType::Limited;
    const bool isSubscriber = Model<ShopModel>()->IsSubscribed();
    const int left = shownMeans_.second;
    const int cost = mission->GetCostStrength();
    maxTimes = std::min(cost > 0 ? points.curStrength / cost : 0, isSubscriber ? kMaxSweeps : kMaxTimes);
    if (isLimited) maxTimes = std::min(maxTimes, left);

    strength->SetText(OvrenUtils::OutOf(points.curStrength, points.maxStrength));
    remainder->SetText(isLimited ? LocalizationMgr::GetTextForKey("UI.RemainingChallenges", {left}) : "");
    buyBtn->SetActive(isLimited && left < 1);
    if (isLimited) Money->SetText(std::to_string(PriceOfChallenge(*mission)));
    const auto next = buyBtn->IsActive() ? FindNext() : nullptr;
    nextBtn->SetActive(bool(next));
    if (next) nextText->SetText(Word("Btn.NextMission", {Word(next->GetBattleFieldName())}));
    subGo->SetActive(!buyBtn->IsActive() && isSubscriber);
    normalGo->SetActive(!buyBtn->IsActive() && !subGo->IsActive());
    onceTime->SetActive(maxTimes > 1);  // otherwise, both buttons would win once
    tenTimeTxt->SetText(maxTimes > 1 ? Word("Btn.MoppingUpFewTimes", {maxTimes}) : Word("Btn.MoppingUpOneTime", {1}));
    if (!subGo->IsActive()) return;
    amount->Init(0, maxTimes, {this, &MoppingUpUI::UpdateSweepTxt});
    amount->SetCount(0);
    UpdateSweepTxt();
}

void MoppingUpUI::UpdateSweepTxt() {
    selectTimeText->SetText(Word("Btn.MoppingUpFewTimes", {amount->Count()}));
    UIManager::SetButtonInteractableWithGray(selectButton, amount->Count() == 0);
}

void MoppingUpUI::OnClickButton() { SendSweepPveData(amount->Count()); }

void MoppingUpUI::SendSweepPveData(int times) {
    if (Model<PlayerInfoModel>()->GetStrengthData()->curStrength < mission->GetCostStrength())
        return AddExpeditionEnergyInfoUI::OpenForMissions();
    const Msg::SweepPve order{.id = mission->GetID(), .count = times};
    if (isWaiting_ || IsAskedTwice(order)) return;
    isWaiting_ = true;
    const auto answered = [self = Handle(this)](const Msg::SweepResult& result) {
        if (self) self->isWaiting_ = false;
        if (result.errorCode >= 1)
            return OvrenDebug::LogError(fmt::format("sweep pve error code==={}", result.errorCode));
        if (self) self->ShowResults(result);
        OvrenEventManager::SendMessage(EventName::Refresh_MoppingCount);
    };
    SendUnlessPending<Msg::SweepResult>(order, answered);
}

void MoppingUpUI::ShowResults(const Msg::SweepResult& result) {
    maybeDropGo->SetActive(false);
    scrollView->Owner().SetActive(true);
    const bool isFirst = scrollView->GetCurDataList().empty();
    maskManager->ClearAllClickArea();
    std::vector<Ref<MoppingItemEntity>> runs;
    for (const auto& run : result.rewards) runs.push_back(MakeRef(MoppingItemEntity{run, maskManager}));
    scrollView->AddItemData(runs);
    isFirst ? scrollView->RefillCells() : scrollView->RefillCellsFromEnd();
    InitButtonStatus();
}

void MoppingUpUI::ClickBuyStrengthButton() {
    BuyChallenge(*mission, /*tellsHowMany=*/false,
                 {this, [this] { CallAfter(kAfterAnswer, &MoppingUpUI::InitButtonStatus); }});
}
