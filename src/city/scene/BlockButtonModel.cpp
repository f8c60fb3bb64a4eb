#include "city/scene/BlockButtonModel.h"

#include "alliance/members/AllianceModel.h"
#include "content/AssetManager.h"
#include "core/OvrenDebug.h"
#include "core/OvrenUtils.h"
#include "engine/content/Template.h"
#include "hero/campaign/ChapterModel.h"
#include "net/ModelManager.h"
#include "ui/windows/HasWindow.h"
#include "ui/windows/UIManager.h"

namespace {

using BlockAction = std::function<void(int blockId)>;
using Status = Ovren::GDS::BuildingStatus;

constexpr int kUpgrade = 1002;

struct ButtonAction {
    std::string_view window;  // that it opens, if any
    BlockAction run;
};

ButtonAction Open(std::string_view window) {
    return {window, [window](int block) { UIManager::OpenMenuUI(window, {block}); }};
}

// Windows that are not about the block.
ButtonAction OpenWith(std::string_view window, const Values& parameters = {}) {
    return {window, [window, parameters](int) { UIManager::OpenMenuUI(window, parameters); }};
}

void OpenUpgradeUI(int block) {
    const auto row = BlockButtonModel::GetBuildingOn(block);
    UIManager::OpenMenuUI(UIName::UI_BuildingLevelUp,
                          {block, OvrenUtils::GetBuldingLevelIdForBuildType(row->GetType(), row->GetLevel() + 1)});
}

void OpenRecruitUI(int block) {
    UIManager::OpenMenuUI(UIName::UI_TrainTroop, {BlockButtonModel::GetBuildingOn(block)->GetType(), block});
}

void OpenAllianceWar(int /*block*/) {
    if (Model<AllianceModel>()->IsInAlliance())
        UIManager::OpenMenuUI(UIName::UI_Alliance, {1});
    else
        UIManager::ShowNoticeByLangueKey("Tips.JoinLeagueOpen");
}

void FinishBuilding(int block) { Model<BuildingInfoModel>()->InstantBuilding(block, nullptr); }
void FinishDestroying(int block) { Model<BuildingInfoModel>()->InstantDestoryBuild(block); }

std::map<JobType, BlockAction>& Finishers() {
    static std::map<JobType, BlockAction> finishers = {{JobType::Create_Build, FinishBuilding},
                                                       {JobType::Upgrading_Build, FinishBuilding},
                                                       {JobType::Destory_Build, FinishDestroying}};
    return finishers;
}

void FinishJob(int block) {
    const auto job = Model<JobModel>()->GetJobOperationByBlockId(block);
    if (!job) return;
    const auto finish = Finishers().find(job->jobType);
    if (finish == Finishers().end())
        OvrenDebug::LogError(fmt::format("Unknown JobType ：{}", static_cast<int>(job->jobType)));
    else
        finish->second(block);
}

std::map<int, ButtonAction>& Actions() {
    static std::map<int, ButtonAction> actions = {
        {1001, Open(UIName::UI_BuildingDetail)},         {kUpgrade, {UIName::UI_BuildingLevelUp, OpenUpgradeUI}},
        {1003, Open(UIName::UI_QuickUseSpeedUp)},        {1004, {"", FinishJob}},
        {1011, Open(UIName::UI_ProductionDetails)},      {1012, Open(UIName::UI_CityBuff)},
        {1021, Open(UIName::UI_BuildingDefense)},        {1022, Open(UIName::UI_GarrisonHero)},
        {1041, Open(UIName::UI_TechlabResearching)},     {1051, Open(UIName::UI_Radar)},
        {1102, {UIName::UI_Alliance, OpenAllianceWar}},  {1111, Open(UIName::UI_BuildingTreatmentUI)},
        {1121, {UIName::UI_TrainTroop, OpenRecruitUI}},  {1251, OpenWith(UIName::UI_Activity, {0})},
        {1252, Open(UIName::UI_SignIn7Days_win)},        {1253, OpenWith(UIName::UI_MonthlyCard_win)},
        {1254, OpenWith(UIName::UI_NoticeInGame_win)},   {1261, OpenWith(UIName::UI_Gacha)},
        {1262, OpenWith(UIName::UI_HeroAppointment)},    {1263, OpenWith(UIName::UI_HeroExplore)},
        {1264, OpenWith(UIName::UI_HeroExplore)},        {1265, OpenWith(UIName::UI_HeroExplore)},
        {1266, OpenWith(UIName::UI_TroopAllDetail_win)}, {1267, OpenWith(UIName::UI_Activity, {1})},
        {1268, OpenWith(UIName::UI_PaitingUI, {0})},     {1269, OpenWith(UIName::UI_TitanInfo)},
        {1270, OpenWith(UIName::UI_TitanEquipment)},     {1304, OpenWith(UIName::UI_ShipGrowthUI)},
        {1305, OpenWith(UIName::UI_Milestone)},
    };
    return actions;
}

bool HasMission(int mission) {
    const auto chapters = Model<ChapterModel>();
    return chapters && chapters->GetCurrentExpeditionId() >= mission;
}

// Not when nobody has made its window.
bool LeadsSomewhere(int buttonId) {
    const auto found = Actions().find(buttonId);
    if (found == Actions().end()) return false;
    const std::string_view window = found->second.window;
    return window.empty() || AssetManager::Instance()->LoadPrefab(window);
}

bool IsOffered(const Status& button, BuildStatusType status) {
    switch (status) {
        case BuildStatusType::Normal: return button.GetIsNormal();
        case BuildStatusType::Remove: return button.GetIsRemove();
        case BuildStatusType::Updating: return button.GetIsUpdating();
        case BuildStatusType::Recruiting: return button.GetIsRecruiting();
        case BuildStatusType::Researching: return button.GetIsResearching();
        case BuildStatusType::Healing: return button.GetIsHealing();
        default: return false;
    }
}

bool HasNextLevel(int blockId) {
    const auto row = BlockButtonModel::GetBuildingOn(blockId);
    return row && BuildingLevelManager::Instance()->GetDataByID(
                      OvrenUtils::GetBuldingLevelIdForBuildType(row->GetType(), row->GetLevel() + 1));
}

}  // namespace

void BlockButtonModel::SetAction(int buttonId, std::function<void(int)> action) {
    Actions()[buttonId] = {"", std::move(action)};
}

void BlockButtonModel::SetInstantFinish(JobType type, std::function<void(int)> finish) {
    Finishers()[type] = std::move(finish);
}

Ref<Ovren::GDS::BuildingLevel> BlockButtonModel::GetBuildingOn(int blockId) {
    if (const auto row = Model<BuildingInfoModel>()->GetBuildingDataForBlockId(blockId)) return row;
    const auto job = Model<JobModel>()->GetJobOperationByBlockId(blockId);
    return job ? BuildingLevelManager::Instance()->GetDataByID(job->id) : nullptr;
}

std::vector<BlockButtonModel::Button> BlockButtonModel::GetBuildButtonForType(int buildType, BuildStatusType status,
                                                                              int blockId) const {
    std::vector<Button> buttons;
    const auto type = BuildingInfoModel::GetBuildingTypeForId(buildType);
    if (!type) return buttons;
    for (const int id : type->GetButton()) {
        const Button button = BuildingStatusManager::Instance()->GetDataByID(id);
        if (!button || !IsOffered(*button, status) || !LeadsSomewhere(id)) continue;
        if (id != kUpgrade || HasNextLevel(blockId)) buttons.push_back(button);
    }
    return buttons;
}

std::function<void()> BlockButtonModel::GetClickBuildButtonList(int buttonId, int blockId) const {
    const auto found = Actions().find(buttonId);
    if (found == Actions().end()) return nullptr;
    return [action = found->second.run, blockId] { action(blockId); };
}

void BlockButtonModel::OpenOrigionUi(int itemId) {
    UIManager::OpenPopupByName(UIName::UI_ItemOriginLogic_win, {itemId});
}

BlockButtonModel::ItemLink BlockButtonModel::OpenItemSource(const Ovren::GDS::ItemSource& source) {
    constexpr int kMission = 3, kAllianceShop = 7;
    constexpr std::string_view windows[] = {"",
                                            UIName::UI_QuickFind,
                                            UIName::UI_Expedition,
                                            UIName::UI_Expedition,
                                            UIName::UI_Task,
                                            UIName::UI_Gacha,
                                            UIName::UI_Shop,
                                            UIName::UI_Alliance};
    const int type = source.GetType(), page = source.GetSource();
    const std::string_view window = type > 0 && type < std::ssize(windows) ? windows[type] : "";
    if (!HasWindow(window)) return {};
    const auto refuse = [](const char* reason) { return [reason] { UIManager::ShowNoticeByLangueKey(reason); }; };
    if (type == kMission && !HasMission(page)) return {false, refuse("Tips.MissionLocked")};
    if (type == kAllianceShop && !Model<AllianceModel>()->IsInAlliance()) return {false, refuse("Tips.NotJoinLeague")};
    return {true, [window, page] {
                UIManager::CloseAllUi();
                UIManager::OpenMenuUI(window, {page});
            }};
}

BlockButtonModel::Area BlockButtonModel::GetUnlockTableDataForBlockId(int blockId) {
    Area found;
    for (const auto& [id, area] : UnlockTableManager::Instance()->GetAllDataDict()) {
        const auto& blocks = area->GetIncludeLand();
        if (std::find(blocks.begin(), blocks.end(), blockId) != blocks.end()) found = area;
    }
    return found;
}

int BlockButtonModel::GetLockedLandBlockIdBy(int shipLevel) const {
    Area next;
    for (const auto& [id, area] : UnlockTableManager::Instance()->GetAllDataDict()) {
        if (area->GetUnlockLevel() > shipLevel || area->GetIncludeLand().empty()) continue;
        if (Model<BuildingInfoModel>()->IsUnLockBlockId(area->GetIncludeLand().front())) continue;
        if (!next || area->GetUnlockLevel() < next->GetUnlockLevel()) next = area;
    }
    return next ? next->GetIncludeLand().front() : -1;
}
