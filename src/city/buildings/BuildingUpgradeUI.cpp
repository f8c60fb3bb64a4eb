#include "city/buildings/BuildingUpgradeUI.h"

#include "city/buildings/BuildQueue.h"
#include "city/buildings/BuildingInfoModel.h"
#include "city/buildings/BuildingPicture.h"
#include "city/buildings/BuildingUpgradeRssCell.h"
#include "city/buildings/ConfigModel.h"
#include "city/buildings/UpgradeResults.h"
#include "city/scene/BaseBuilding.h"
#include "city/scene/CityManager.h"
#include "city/screen/EffectModel.h"
#include "content/AssetManager.h"
#include "core/OvrenUtils.h"
#include "engine/canvas/Image.h"
#include "engine/content/Template.h"
#include "engine/text/Text.h"
#include "gds/Milepost.h"
#include "net/ModelManager.h"
#include "ui/text/LocalizationMgr.h"
#include "ui/widgets/BaseItemData.h"
#include "ui/widgets/OvrenButton.h"
#include "ui/windows/UIManager.h"

BIND(BuildingUpgradeUI, buildingIcon, buildingName, ResultName, li_result, noneBuildGo, TitleText, preBuildingRoot,
     levelUpGo, li_preBuilding, li_cost, li_job, timeTxt, serverLimit, finishNowBtn, startFinishBtn, moneyIcon,
     upgradeNowTxt, UpgradeDesc, Upgrade)
TEMPLATES(BuildingUpgradeUI, "BuildingLevelUp")

namespace {

// How far ships may grow in this kingdom, and what lets them grow further.
std::string LimitText(const Msg::ShipLvLimitInfo& limit) {
    enum { kLevelOnly = 0, kBoth = 1, kOneOf = 2, kMilestone = 4 };
    const int64_t wait = std::max<int64_t>(0, limit.openTime - OvrenUtils::GetCurrentSeverTime());
    const std::string time = "\n" + Word("UI.UnlcokLimitCD", {wait});
    const std::string players = "\n" + Word("UI.UnlockNeedPlayerCount",
                                            {limit.needLevel, fmt::format("{}/{}", limit.curCount, limit.needCount)});
    std::string text = Word("UI.ServerAllowMaxShipLevel", {limit.limitLevel});
    switch (limit.limitType) {
        case kBoth: return text + "\n" + Word("UI.MaxShipBothCondition") + time + players;
        case kOneOf:
            if (limit.needCount == 0) return text + "\n" + Word("UI.MaxShipOneCondition") + time;
            if (limit.openTime == 0) return text + "\n" + Word("UI.MaxShipOneCondition") + players;
            return text + "\n" + Word("UI.MaxShipOneOfCondition") + time + players;
        case kMilestone:
            if (const auto milestone = MilepostManager::Instance()->GetDataByID(limit.needLevel))
                text += "\n" + Word("UI.MaxShipMilepostCondition", {Word(milestone->GetShowTitle())});
            return text;
        default: return text;
    }
}

}  // namespace

// ---- Opening and closing

void BuildingUpgradeUI::InitUIData(const Values& parameters) {
    blockID = parameters[0].As<int>();
    buildingLevelId = parameters[1].As<int>();
    OvrenEventManager::SendMessage(EventName::Open_BuildingUpgrade_UI);
    AddEventHandler(EventName::UpdateShipLimit, &BuildingUpgradeUI::RefreshShipLimit);
    RegisterHandler();
    if (const auto city = CityManager::GetInstance()) city->SetFoucsBuilding(blockID, CityManager::Beside::RightWindow);
    UIManager::GetHUDRoot()->SetActive(false);
    InitData();
    CallEvery(1, &BuildingUpgradeUI::RefreshQueues, 1);
}

void BuildingUpgradeUI::InitData() {
    currentLevelData = Model<BuildingInfoModel>()->GetBuildingDataForBlockId(blockID);
    if (currentLevelData)
        buildingLevelId =
            OvrenUtils::GetBuldingLevelIdForBuildType(currentLevelData->GetType(), currentLevelData->GetLevel() + 1);
    nextLevelData = BuildingLevelManager::Instance()->GetDataByID(buildingLevelId);
    if (!nextLevelData) return CloseImmediate(false);  // it has reached its highest level
    if (!currentLevelData) ShowPreview();
    TitleText->SetText(Word(currentLevelData ? "UI.UpgradingConditions" : "UI.UpgradingConditionsFirst"));
    UpgradeDesc->SetText(Word(currentLevelData ? "UI.Upgrade" : "Btn.Build"));
    RefreshPanel();
}

void BuildingUpgradeUI::OnResume() {
    BaseUI::OnResume();
    RefreshPanel();
}

void BuildingUpgradeUI::OnExit() {
    BaseUI::OnExit();
    UIManager::GetHUDRoot()->SetActive(true);
    if (const auto city = CityManager::GetInstance()) city->SetFoucsBuilding(0);
    HidePreview();
}

// ---- The building that is not there yet

void BuildingUpgradeUI::ShowPreview() {
    const auto city = CityManager::GetInstance();
    const auto land = city ? city->GetMainPlainLandByBlockId(blockID) : nullptr;
    const auto type = BuildingInfoModel::GetBuildingTypeForId(nextLevelData->GetType());
    const auto model = AssetManager::Instance()->LoadPrefab(type->GetModel(), AssetManager::BuildingModle_path);
    if (!land || !model || buildModelGo) return;
    buildModelGo = model->Instantiate(&land->Owner());
    buildModelGo->GetOrAddComponent<BaseBuilding>()->Init(blockID, nextLevelData);
}

void BuildingUpgradeUI::HidePreview() {
    if (buildModelGo) buildModelGo->DestroyNow();
}

// ---- What is seen

void BuildingUpgradeUI::RefreshPanel() {
    const BuildingRow& shown = currentLevelData ? currentLevelData : nextLevelData;
    const auto type = BuildingInfoModel::GetBuildingTypeForId(shown->GetType());
    buildingIcon->SetSprite(BuildingPicture(*type));
    buildingName->SetText(Word(currentLevelData ? "UI.BuildingUpgrading" : "UI.BuildingConstruction"));
    ResultName->SetText(Word("UI.BuildingNameLevel", {shown->GetLevel(), Word(type->GetName())}));
    InitResultScollViewData();

    const std::vector<int> missing = GetMissingBuildings();
    const bool isPossible = missing.empty();
    FillCells(li_preBuilding, missing);
    preBuildingRoot->SetActive(!isPossible);
    levelUpGo->SetActive(isPossible);
    finishNowBtn->Owner().SetActive(isPossible);
    startFinishBtn->Owner().SetActive(isPossible);
    if (isPossible) InitConditionData();
    RefreshQueues();
    RefreshShipLimit();
}

void BuildingUpgradeUI::InitResultScollViewData() {
    const auto results =
        currentLevelData ? ResultsOfUpgrade(*currentLevelData, *nextLevelData) : ResultsOfBuilding(*nextLevelData);
    FillCells(li_result, results);
    noneBuildGo->Owner().SetActive(results.empty());
    noneBuildGo->SetText(Word(BuildingInfoModel::GetBuildingTypeForId(nextLevelData->GetType())->GetDes()));
}

std::vector<int> BuildingUpgradeUI::GetMissingBuildings() const {
    auto missing = BuildingInfoModel::GetPreConditionsForLevelId(nextLevelData->GetID());
    std::erase_if(missing, [](int id) {
        const auto needed = BuildingLevelManager::Instance()->GetDataByID(id);
        const auto highest = Model<BuildingInfoModel>()->GetBuildingDataForType(needed->GetType());
        return highest && highest->GetLevel() >= needed->GetLevel();
    });
    return missing;
}

void BuildingUpgradeUI::InitConditionData() {
    nt = Model<EffectModel>()->GetBuildTime(nextLevelData->GetCostTime_S());
    const std::string time = OvrenUtils::GetHoursString(nt, true);
    timeTxt->SetText(FindBuildQueue(nt) == BuildQueue::Free ? time
                                                            : OvrenUtils::GetStringWithSpecialColor(time, "#FF6B5E"));

    const auto costs = UpgradeCost::Of(*nextLevelData);
    FillCells(li_cost, costs);
    moneyNum = ConfigModel::TransformMoneyForTime(nt, true);
    for (const UpgradeCost& cost : costs) moneyNum += cost.GetPriceOfRest();
    moneyIcon->Owner().SetActive(moneyNum > 0);
    upgradeNowTxt->SetText(moneyNum > 0 ? OvrenUtils::GetStrForNumber(int64_t{moneyNum}) : Word("UI.Free"));
}

void BuildingUpgradeUI::RefreshQueues() {
    const auto jobs = Model<JobModel>()->GetBuildJobOperations();
    FillCells(li_job, jobs);
    // Builders that have become free change what is possible.
    if (std::exchange(jobCount_, jobs.size()) != jobs.size() && levelUpGo->IsActive()) InitConditionData();
}

void BuildingUpgradeUI::RefreshShipLimit() {
    const auto limit = Model<BuildingInfoModel>()->GetShipLimit();
    const bool isLimited = blockID == kShipBlock && limit;
    serverLimit->Owner().SetActive(isLimited);
    if (!isLimited) return;
    const bool isUsable = Model<BuildingInfoModel>()->CheckShipCanUpdrade();
    UIManager::SetButtonInteractable(finishNowBtn, isUsable);
    UIManager::SetButtonInteractable(startFinishBtn, isUsable);
    serverLimit->SetText(LimitText(*limit));
    if (limit->openTime > 0) CallAfter(1, &BuildingUpgradeUI::RefreshShipLimit);
}
