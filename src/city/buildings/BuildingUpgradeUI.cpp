#include "city/buildings/BuildingUpgradeUI.h"

#include "city/buildings/BuildQueue.h"
#include "city/buildings/BuildingInfoModel.h"
#include "city/buildings/BuildingPicture.h"
#include "city/buildings/BuildingUpgradeRssCell.h"
#include "city/buildings/PreBuildingCell.h"
#include "city/buildings/UpgradeResults.h"
#include "city/scene/BaseBuilding.h"
#include "city/scene/CityManager.h"
#include "city/screen/EffectModel.h"
#include "city/screen/ResourceModel.h"
#include "content/AssetManager.h"
#include "core/OvrenUtils.h"
#include "engine/canvas/LayoutElement.h"
#include "events/activities/milestones/MilestoneModel.h"
#include "events/tutorial/GuideManager.h"
#include "gds/Milepost.h"
#include "net/ModelManager.h"
#include "rules/EffectId.h"
#include "rules/MilestoneUnlock.h"
#include "ui/text/LocalizationMgr.h"
#include "ui/widgets/LoopScrollRect.h"
#include "ui/widgets/OvrenButton.h"
#include "ui/windows/UIManager.h"

BIND(BuildingUpgradeUI, buildingIcon, buildingName, ResultName, noneBuildGo, TitleText, preBuildingRoot, levelUpGo,
     li_preBuilding, resBtns, resNums, specialBtn, specialIcon, specialTxt, normalJob, vipJob, resultScrollView,
     unlockGo, unlockName, unlockVal, timeTxt, serverLimit, limitGoal, limitGoalText, limitCount, finishNowBtn,
     finishNowTxt, startFinishBtn, moneyIcon, upgradeNowTxt, UpgradeDesc, freeFace, Upgrade, ClickNotEnoughRes,
     ClickNotEnoughItem, ClickWorkJob, ClickVipJob, GotoPreBuilding0, GotoPreBuilding1, GoToMilestones)

namespace {

constexpr double kHudStays = 0.5;  // seconds until the window hides the bubbles and locks over the buildings
constexpr int kMaxResultsInView = 6;
constexpr int kLimitIsNear = 2;      // levels below the main ship's limit from which the window tells of the limit
constexpr float kResultHeight = 58;  // height of a result row with the gap below it, in canvas units

// Shows a cost on its button. If the player has too little, the button shows a plus, and a tap on it leads to ways to
// get more.
void ShowCost(Button& slot, Text& amount, const std::string& text, bool isEnough) {
    amount.SetText(isEnough ? text : UpgradeCost::AsMissing(text));
    slot.SetInteractable(!isEnough);
    slot.Owner().FindChild("more")->SetActive(!isEnough);
}

int FirstEffectOf(const Ref<Ovren::GDS::BuildingLevel>& row) {
    return row && !row->GetEffect().empty() && !row->GetEffect()[0].empty() ? row->GetEffect()[0][0] : 0;
}

// Values of ShipLvLimitInfo::limitType: the conditions that raise the highest level of ships in this kingdom.
enum { kBoth = 1, kOneOf = 2, kMilestone = 4 };

// Describes the highest level that ships may reach in this kingdom, and what raises it.
std::string LimitText(const Msg::ShipLvLimitInfo& limit) {
    const int64_t wait = std::max<int64_t>(0, limit.openTime - OvrenUtils::GetCurrentSeverTime());
    const std::string time = "\n" + Word("UI.UnlcokLimitCD", {wait});
    const std::string players =
        "\n" + Word("UI.UnlockNeedPlayerCount", {limit.needLevel, OvrenUtils::OutOf(limit.curCount, limit.needCount)});
    std::string text = Word("UI.ServerAllowMaxShipLevel", {limit.limitLevel});
    switch (limit.limitType) {
        case kBoth: return text + "\n" + Word("UI.MaxShipBothCondition") + time + players;
        case kOneOf:
            if (limit.needCount == 0) return text + "\n" + Word("UI.MaxShipOneCondition") + time;
            if (limit.openTime == 0) return text + "\n" + Word("UI.MaxShipOneCondition") + players;
            return text + "\n" + Word("UI.MaxShipOneOfCondition") + time + players;
        default: return text;  // a bar shows how far the next milestone is
    }
}

}  // namespace

// ---- Opening and closing

void BuildingUpgradeUI::InitUIData(const Values& parameters) {
    blockID = parameters[0].As<int>();
    buildingLevelId = parameters[1].As<int>();
    OvrenEventManager::SendMessage(EventName::Open_BuildingUpgrade_UI);
    AddEventHandler(EventName::UpdateShipLimit, &BuildingUpgradeUI::RefreshShipLimit);
    AddEventHandler(EventName::Refresh_CityProgress, &BuildingUpgradeUI::FollowPlot);
    PricedOrder::KeepShown(this, &BuildingUpgradeUI::IsOffering, &BuildingUpgradeUI::moneyNum,
                           &BuildingUpgradeUI::InitConditionData);
    if (const auto city = CityManager::GetInstance()) city->SetFoucsBuilding(city->GetBuildingObj(blockID));
    startFinishBtn->ButtonGrayHandler.Add(this, &BuildingUpgradeUI::TellQueueIsFull);
    for (const auto& row : {normalJob, vipJob}) row->handlerItemData = {this, &BuildingUpgradeUI::RefreshConditionItem};
    CallAfter(kHudStays, &BuildingUpgradeUI::HideHudRoot);
    InitData();
    // The server ends a milestone whose goal is reached only when a client asks for the milestones.
    const auto buildings = Model<BuildingInfoModel>();
    if (blockID == kShipBlock && !buildings->CheckShipCanUpdrade() &&
        buildings->GetShipLimit()->limitType == kMilestone)
        Model<MilestoneModel>()->GetMilestoneList();
}

void BuildingUpgradeUI::TellQueueIsFull() { UIManager::ShowNoticeByLangueKey(startFinishBtn->grayTipTxt); }

void BuildingUpgradeUI::HideHudRoot() { UIManager::GetHUDRoot()->SetActive(false); }

void BuildingUpgradeUI::InitData() {
    currentLevelData = Model<BuildingInfoModel>()->GetBuildingDataForBlockId(blockID);
    if (currentLevelData)
        buildingLevelId =
            OvrenUtils::GetBuldingLevelIdForBuildType(currentLevelData->GetType(), currentLevelData->GetLevel() + 1);
    nextLevelData = BuildingLevelManager::Instance()->GetDataByID(buildingLevelId);
    if (!nextLevelData) return CloseImmediate(false);  // the building has its highest level
    if (!currentLevelData) ShowPreview();
    TitleText->SetText(Word(currentLevelData ? "UI.UpgradingConditions" : "UI.UpgradingConditionsFirst"));
    UpgradeDesc->SetText(Word(currentLevelData ? "UI.Upgrade" : "Btn.Build"));
    RefreshPanel();
}

// Updates the window after a job has begun or ended. Closes it if this block now has a build job: for example, an
// earlier order may have succeeded although its answer was lost.
void BuildingUpgradeUI::FollowPlot() {
    if (isWaiting_) return;
    const auto job = Model<JobModel>()->GetJobOperationByBlockId(blockID);
    if (job && job->IsBuild()) return CloseImmediate(false);
    if (Model<BuildingInfoModel>()->GetBuildingDataForBlockId(blockID) != currentLevelData) {
        HidePreview();
        InitData();
    } else if (preBuildingRoot->IsActive()) {
        RefreshPanel();
    } else if (IsOffering() && startFinishBtn->IsGray() != (FindBuildQueue(nt) == BuildQueue::Full)) {
        InitConditionData();
    }
}

void BuildingUpgradeUI::OnResume() {
    BaseUI::OnResume();
    RefreshPanel();
}

void BuildingUpgradeUI::OnExit() {
    CancelCall(&BuildingUpgradeUI::HideHudRoot);
    UIManager::GetHUDRoot()->SetActive(true);
    if (const auto city = CityManager::GetInstance()) {
        city->InitBuildTip(true);
        city->SetFoucsBuilding(nullptr);
    }
    HidePreview();
    BaseUI::OnExit();
}

// ---- The preview of a building on an empty block

void BuildingUpgradeUI::ShowPreview() {
    const auto city = CityManager::GetInstance();
    const auto land = city ? city->GetMainPlainLandByBlockId(blockID) : nullptr;
    const auto type = BuildingInfoModel::GetBuildingTypeForId(nextLevelData->GetType());
    const auto model = AssetManager::Instance()->LoadPrefab(type->GetModel(), AssetManager::BuildingModle_path);
    if (!land || !model || buildModelGo) return;
    emptyPlot_ = land->IsEmpty() ? nullptr : land->BuildingNode->Child(0);
    if (emptyPlot_) emptyPlot_->SetActive(false);
    buildModelGo = model->Instantiate(land->BuildingNode);
    buildModelGo->GetComponent<BaseBuilding>()->ShowPartsOf(nextLevelData->GetLevel());
}

void BuildingUpgradeUI::HidePreview() {
    if (buildModelGo) buildModelGo->DestroyNow();
    if (const auto plot = std::exchange(emptyPlot_, nullptr)) plot->SetActive(true);
}

// ---- Showing the upgrade

void BuildingUpgradeUI::RefreshPanel() {
    const BuildingRow& shown = currentLevelData ? currentLevelData : nextLevelData;
    const auto type = BuildingInfoModel::GetBuildingTypeForId(shown->GetType());
    buildingIcon->SetSprite(BuildingPicture(*type, shown->GetLevel()));
    buildingName->SetText(currentLevelData
                              ? Word("UI.BuildingUpgrading", {shown->GetLevel(), nextLevelData->GetLevel()})
                              : Word("UI.BuildingConstruction"));
    ResultName->SetText(Word(type->GetName()));
    InitResultScollViewData();

    if (const auto city = CityManager::GetInstance()) city->InitBuildTip(false);
    const bool isPossible = !ShowMissingBuildings();
    preBuildingRoot->SetActive(!isPossible);
    levelUpGo->SetActive(isPossible);
    finishNowBtn->Owner().SetActive(isPossible && MayFinishNow());
    startFinishBtn->Owner().SetActive(isPossible);
    if (isPossible) InitConditionData();
    RefreshShipLimit();
}

void BuildingUpgradeUI::InitResultScollViewData() {
    auto results =
        currentLevelData ? ResultsOfUpgrade(*currentLevelData, *nextLevelData) : ResultsOfBuilding(*nextLevelData);
    if (blockID == kShipBlock) {
        const auto opened = ResultsOfShip(nextLevelData->GetLevel());
        results.insert(results.begin(), opened.begin(), opened.end());
    }
    const int first =
        FirstEffectOf(currentLevelData) != 0 ? FirstEffectOf(currentLevelData) : FirstEffectOf(nextLevelData);
    const bool isUnlocking = first == EffectId::LAN_Key;
    noneBuildGo->Owner().SetActive(first < 1);
    resultScrollView->Owner().SetActive(first >= 1 && !isUnlocking);
    resultScrollView->GetComponent<LayoutElement>()->SetPreferredSize(
        {-1, kResultHeight * static_cast<float>(std::min<size_t>(results.size(), kMaxResultsInView))});
    FillCells(resultScrollView, results);
    unlockGo->SetActive(isUnlocking);
    if (isUnlocking && !results.empty()) {
        unlockName->SetText(Word(results.front().effectName));
        unlockVal->SetText(ListGains(results));
    }
    noneBuildGo->SetText(Word(BuildingInfoModel::GetBuildingTypeForId(nextLevelData->GetType())->GetDes()));
}

// Shows the buildings that the next level requires and the player still lacks. Returns false if there are none.
bool BuildingUpgradeUI::ShowMissingBuildings() {
    // The hand of a task points at the first row, so buildings that can be upgraded now come first. While the window
    // shows the same level, the rows keep their places under the player's finger.
    const auto required = BuildingInfoModel::GetPreConditionsForLevelId(nextLevelData->GetID());
    if (!std::ranges::is_permutation(required, preConditions)) {
        preConditions = required;
        std::ranges::stable_partition(preConditions, [](int level) { return !FindPreBuildJob(level); });
    }
    const auto buildings = Model<BuildingInfoModel>();
    for (size_t i = 0; i < li_preBuilding.size(); ++i) {
        const bool isMissing = i < preConditions.size() && !buildings->CanUpgradeForCondition({preConditions[i]}, {});
        li_preBuilding[i]->Owner().SetActive(isMissing);
        if (isMissing) li_preBuilding[i]->SetItem(static_cast<int>(i), preConditions[i]);
    }
    return !buildings->CanUpgradeForCondition(preConditions, {});
}

void BuildingUpgradeUI::InitConditionData() {
    nt = Model<EffectModel>()->GetBuildTime(nextLevelData->GetCostTime_S());
    moneyNum = GetMoney(/*isInstant=*/true);
    startFinishBtn->SetButtonGray(FindBuildQueue(nt) == BuildQueue::Full, AssetManager::Instance()->LoadGrayMat());

    ShowQueues();
    for (const auto& slot : resBtns) slot->Owner().SetActive(false);
    specialBtn->Owner().SetActive(false);
    for (const UpgradeCost& cost : UpgradeCost::Of(*nextLevelData)) {
        const auto& slot = cost.IsItem() ? specialBtn : resBtns.at(cost.resType - 1);
        slot->Owner().SetActive(true);
        if (!cost.IsItem()) {
            ShowCost(*slot, *resNums.at(cost.resType - 1), OvrenUtils::GetSymbolForNumber(cost.needResCount),
                     cost.IsEnough());
            continue;
        }
        specialIcon->SetSprite(cost.GetSprite());
        const std::string held = cost.IsEnough() ? "" : fmt::format("{} / ", cost.GetHeld());
        ShowCost(*slot, *specialTxt, held + std::to_string(cost.needResCount), cost.IsEnough());
    }
    // While the player can finish the work at once for free, there is no reason to wait for it, so only one button is
    // offered.
    const bool isFree = moneyNum == 0 && finishNowBtn->Owner().IsActive();
    freeFace->SetActive(isFree);
    startFinishBtn->Owner().SetActive(!isFree);
    finishNowTxt->SetText(isFree ? UpgradeDesc->GetText() : GetOrder().GetFinishText());
    moneyIcon->Owner().SetActive(moneyNum > 0);
    upgradeNowTxt->SetText(moneyNum > 0 ? OvrenUtils::GetStrForNumber(int64_t{moneyNum}) : Word("UI.Free"));
    const std::string time = OvrenUtils::GetHoursString(nt, true);
    const bool isWarning = !isFree && FindBuildQueue(nt) != BuildQueue::Free;
    timeTxt->SetText(isWarning ? OvrenUtils::GetStringWithSpecialColor(time, "#FF0000") : time);
}

// Returns whether the button that finishes the work at once is offered. The tutorial allows only the other one, and
// while the kingdom doesn't allow the main ship's next level, a price would only look greedy.
bool BuildingUpgradeUI::MayFinishNow() const {
    return !GuideManager::IsInNewPlayerGuide() &&
           (blockID != kShipBlock || Model<BuildingInfoModel>()->CheckShipCanUpdrade());
}

bool BuildingUpgradeUI::IsOffering() const { return nextLevelData && levelUpGo->IsActive() && !isWaiting_; }

void BuildingUpgradeUI::ShowQueues() {
    for (const auto& row : {normalJob, vipJob}) row->Owner().SetActive(false);
    for (const auto& job : Model<JobModel>()->GetBuildJobOperations()) {
        if (job->TimeLeft() <= 0) continue;
        const auto& row = job->isVip ? vipJob : normalJob;
        row->Owner().SetActive(true);
        row->SetItem(job->isVip, job);
    }
}

// Updates the costs and build queues when a build job has ended.
void BuildingUpgradeUI::RefreshConditionItem(Handle<BaseItemData>) { InitConditionData(); }

void BuildingUpgradeUI::ClickWorkJob() { normalJob->ClickSpeedUp(); }
void BuildingUpgradeUI::ClickVipJob() { vipJob->ClickSpeedUp(); }

void BuildingUpgradeUI::ClickNotEnoughRes(int resType) {
    UIManager::OpenMenuUI(UIName::UI_QuickUseResource, {resType, nextLevelData->GetCostRSS().at(resType)});
}

void BuildingUpgradeUI::ClickNotEnoughItem() {
    const int item = nextLevelData->GetItemDate();
    UIManager::OpenMenuUI(UIName::UI_BatchBuy_win, {item, UpgradeCost::PriceOfItem(item), 1});
}

void BuildingUpgradeUI::RefreshShipLimit() {
    CancelCall(&BuildingUpgradeUI::RefreshShipLimit);
    const auto limit = Model<BuildingInfoModel>()->GetShipLimit();
    const bool isLimited = blockID == kShipBlock && limit;
    serverLimit->Owner().Parent()->Parent()->SetActive(isLimited && currentLevelData->GetLevel() + kLimitIsNear >=
                                                                        limit->limitLevel);
    if (!isLimited) return;
    const bool isUsable = Model<BuildingInfoModel>()->CheckShipCanUpdrade();
    if (const bool isOffered = levelUpGo->IsActive() && MayFinishNow(); finishNowBtn->Owner().IsActive() != isOffered) {
        finishNowBtn->Owner().SetActive(isOffered);
        if (levelUpGo->IsActive()) InitConditionData();
    }
    UIManager::SetButtonInteractable(startFinishBtn, isUsable && FindBuildQueue(nt) != BuildQueue::Full);
    serverLimit->SetText(LimitText(*limit));
    ShowNextMilestone(limit->limitType == kMilestone ? MilepostManager::Instance()->GetDataByID(limit->needLevel)
                                                     : nullptr);
    CallAfter(1, &BuildingUpgradeUI::RefreshShipLimit);
}

void BuildingUpgradeUI::ShowNextMilestone(const Ref<Ovren::GDS::Milepost>& row) {
    limitGoal->Owner().SetActive(bool(row));
    if (!row) return;
    const auto milestone = Model<MilestoneModel>()->GetMilestoneData(row->GetId(), /*create=*/false);
    const int64_t reached = milestone ? milestone->CurProcess() : 0, goal = std::max(1, FirstOf(row->GetGoalValue()));
    limitGoal->SetFraction(static_cast<double>(reached) / static_cast<double>(goal));
    limitGoalText->SetText(Word(row->GetShowDesc(), Values(row->GetGoalValue().begin(), row->GetGoalValue().end())));
    // The server counts nothing for a milestone before it begins.
    const bool hasBegun = milestone && milestone->AState != AwardState::notopen;
    limitCount->SetText(hasBegun ? OvrenUtils::OutOf(reached, goal) : "");
}

void BuildingUpgradeUI::GoToMilestones() { UIManager::OpenMenuUI(UIName::UI_Milestone); }
