/*
 * Keeps the city's buildings by block and by type, and answers questions about them. Each list
 * from the server replaces these maps as a whole. ReceiveServerBuildingData rebuilds them first
 * and only then updates the scene, the UI and the actions that waited for the list, because all of
 * these may read the maps. Jobs are held by JobModel, and several methods ask it too, since a
 * block under construction can have a job but no building yet.
 */
#include "city/buildings/BuildingInfoModel.h"

#include "app/App.h"
#include "city/scene/BaseBuilding.h"
#include "city/scene/CityManager.h"
#include "city/scene/plain/PlainStage.h"
#include "city/screen/EffectModel.h"
#include "city/screen/TopBar.h"
#include "core/OvrenEventManager.h"
#include "core/OvrenTimeManager.h"
#include "core/OvrenUtils.h"
#include "core/PlayerPreferenceData.h"
#include "engine/device/Preferences.h"
#include "events/activities/ActivityModel.h"
#include "gds/MainPlainExpand.h"
#include "gds/ServerConfig.h"
#include "net/ModelManager.h"
#include "platform/DataStatisticsManager.h"
#include "player/PlayerInfoModel.h"
#include "rules/EffectPairs.h"
#include "rules/Prices.h"

namespace {

// Returns the highest building of the list, the first one among equals.
template <class Rows>
BuildingInfoModel::BuildingRow Highest(const Rows& rows) {
    // Stays null for an empty list. The rows themselves must not be null; SortByType leaves such
    // rows out of its lists.
    BuildingInfoModel::BuildingRow highest;
    for (const auto& row : rows)
        if (!highest || row->GetLevel() > highest->GetLevel()) highest = row;
    return highest;
}

int LevelIdOnBlock(const Msg::BuildingList& list, int blockId) {
    // Remains 0 for a block that the list lacks, so a building that is new in the second of two
    // lists counts as changed too.
    int id = 0;
    for (const auto& building : list.buildings)
        if (building->blockId == blockId) id = building->buildLevelId;
    return id;
}

}  // namespace

void BuildingInfoModel::InitAddServerMsgHandler() {
    RegisterWebSocketHandler(&BuildingInfoModel::ReceiveServerBuildingData);
    RegisterWebSocketHandler(&BuildingInfoModel::ReceiveServerBuildingTypeUnlock);
    RegisterWebSocketHandler(&BuildingInfoModel::ReceiveUpgradeBuildingJobs);
    RegisterWebSocketHandler(&BuildingInfoModel::ReceiveBridgeData);
    RegisterWebSocketHandler(&BuildingInfoModel::ReceiveShipLimit);

    const auto jobs = Model<JobModel>();
    // Construction and upgrades end in the same way, so they share a finisher; demolition needs
    // its own.
    for (const JobType::Id type : {JobType::Create_Build, JobType::Upgrading_Build})
        jobs->SetFinisher(type, JobModel::Finisher(this, &BuildingInfoModel::OnBuildJobDue));
    jobs->SetFinisher(JobType::Destory_Build, JobModel::Finisher(this, &BuildingInfoModel::OnDestoryJobDue));
    if (const auto time = OvrenTimeManager::Instance()) time->AddListener(this);
    TopBar::GetShipLevel = {this, &BuildingInfoModel::GetShipLevel};
}

// ---- Pushes

void BuildingInfoModel::ReceiveServerBuildingData(const Ref<Msg::BuildingList>& list) {
    const auto before = std::exchange(buildList, list);
    InitBuildingData(*list);
    OvrenEventManager::SendMessage(EventName::RefreshResourceButton);
    InitMainPlainExpandConfig();
    FixBuildingModels();
    if (CityManager* city = CityManager::GetInstance()) city->OpenAreas();
    ReportShipLevel();
    CheckAllBuildingUpgradeStatus();
    NotifyUI();
    // The exchange empties the member before the first action runs. An action may therefore call
    // WhenListed again: its new entry waits for the next list and doesn't disturb this loop.
    for (const Action& action : std::exchange(afterNextList_, {})) action();
    // The first list has no predecessor. Without this return there would be nothing to compare
    // with, and the ship's existing level would be announced as new.
    if (!before) return;

    // Refreshes each building whose level differs from the server's previous list. This includes buildings whose job
    // the client has ended itself: they still show their scaffold.
    for (const auto& building : list->buildings) {
        if (LevelIdOnBlock(*before, building->blockId) == building->buildLevelId) continue;
        ShowWhatStandsOn(building->blockId);
        OvrenEventManager::SendMessage(EventName::RefreshBuildTips, building->blockId);
    }
    // Refreshes the main screen, which shows how many buildings can be placed: the new list may contain other free
    // blocks.
    OvrenEventManager::SendMessage(EventName::Refresh_CityProgress);

    // Announces the main ship's new level. If its job is still running, the end of the job announces the level instead.
    const bool hasNewShip = LevelIdOnBlock(*before, kShipBlock) != LevelIdOnBlock(*list, kShipBlock);
    if (hasNewShip && !Model<JobModel>()->GetJobOperationByBlockId(kShipBlock)) ShipUpgrade();
}

// Creates the building of the block if the scene lacks it, or removes it if it is gone. The two can differ after a lost
// connection, for example.
void BuildingInfoModel::ShowWhatStandsOn(int blockId) {
    CityManager* city = CityManager::GetInstance();
    const BuildingRow row = GetBuildingDataForBlockId(blockId);
    const bool isSeen = bool(CityManager::FindBuilding(blockId));
    if (city && row && !isSeen) city->CreateBuilding(blockId, row);
    // Stops if a building is listed, if the scene shows none, or if a job still runs on the block.
    // What remains is a building in the scene that the server no longer has.
    if (row || !isSeen || Model<JobModel>()->GetJobOperationByBlockId(blockId)) return;
    // Forgets the recorded level, so that IsUpgradePlot compares the next building on this block
    // with 0.
    BuildDetailDic.erase(blockId);
    NotifyDestoryJobFinish(blockId);
}

// Runs the action at once if the block already has exactly this level. Otherwise the action waits
// for the next list and then runs whatever that list contains, so it must not assume that the
// level has arrived.
void BuildingInfoModel::WhenListed(int blockId, int levelId, Action action) {
    const BuildingRow row = GetBuildingDataForBlockId(blockId);
    if (row && row->GetID() == levelId) return action();
    afterNextList_.push_back(std::move(action));
}

void BuildingInfoModel::ReportShipLevel() const {
    // The reported level is stored on the device, so neither a further list nor a restart reports
    // the same level again.
    if (Preferences::GetInt(PlayerPreferenceData::Adjust_ShipLev) == GetShipLevel()) return;
    Preferences::SetInt(PlayerPreferenceData::Adjust_ShipLev, GetShipLevel());
    DataStatisticsManager::LevelUpEvent(std::to_string(GetShipLevel()));
}

void BuildingInfoModel::InitBuildingData(const Msg::BuildingList& list) {
    // Starts from an empty map, so that blocks missing from the new list disappear.
    blockIdDatas = {};
    // A level id without a row is stored as a null row. Such an entry stands for a block that is
    // known but has no building, which is why loops over this map test the row.
    for (const auto& building : list.buildings)
        blockIdDatas.Set(building->blockId, BuildingLevelManager::Instance()->GetDataByID(building->buildLevelId));

    InitSameBuild();
    for (const auto& [type, blocks] : SameBuild) {
        // Takes the block with the highest building of this type. If there is none, the id is -1,
        // for which the map has no entry.
        const BuildingRow* row = blockIdDatas.Find(GetBlockIdByType(type));
        if (!row) continue;
        // A copy, because `row` points into the map that the loop below changes.
        const BuildingRow shared = *row;
        // If a building covers blocks 4, 5 and 6 and the server lists it on 5 only, the unlocked
        // ones among the three all get the row of 5.
        for (const int block : blocks)
            if (IsUnLockBlockId(block)) blockIdDatas.Set(block, shared);
    }
    // Comes last, so that the lists by type include the rows that were just copied to further
    // blocks.
    SortByType();
}

void BuildingInfoModel::SortByType() {
    buildingTypeDatas.clear();
    for (const auto& [block, row] : blockIdDatas)
        if (row) buildingTypeDatas[row->GetType()].push_back(row);
}

void BuildingInfoModel::InitSameBuild() {
    // Built only once, because the blocks of each type come from the tables and not from the
    // server's list.
    if (!SameBuild.empty()) return;
    for (const int type : ServerConfigManager::Instance()->GetSameBuildingType())
        if (const TypeRow row = GetBuildingTypeForId(type)) SameBuild.emplace_back(type, row->GetBuildPos());
}

// If this device hasn't stored which stage of the plain the player has seen, derives it once from the main ship's
// level.
void BuildingInfoModel::InitMainPlainExpandConfig() {
    // The flag is set by the first call whatever follows, so later lists don't derive the stage
    // again, even after the ship has risen.
    if (std::exchange(isExpandKnown_, true)) return;
    if (PlayerPreferenceData::GetIntFromPref(PlayerPreferenceData::MainPlainExpand) != 0) return;
    int stage = 0;
    // If the rows 1, 2 and 3 name the ship levels 5, 10 and 15, a ship of level 12 gives stage 2.
    // The comparison is strict: at level 10 the stage is still 1.
    for (const auto& [id, row] : MainPlainExpandManager::Instance()->GetAllDataDict())
        if (id <= 3 && GetShipLevel() > row->GetShipLevel()) stage = std::max(stage, id);
    if (stage > 0) PlayerPreferenceData::SaveIntToPref(PlayerPreferenceData::MainPlainExpand, stage);
}

void BuildingInfoModel::FixBuildingModels() {
    CityManager* city = CityManager::GetInstance();
    if (!city || App::GetGameMode() != GameMode::City) return;
    const auto first = MainPlainExpandManager::Instance()->GetDataByID(1);
    const int stage = PlayerPreferenceData::GetIntFromPref(PlayerPreferenceData::MainPlainExpand);
    if (stage < 1 || !first || GetShipLevel() < first->GetShipLevel()) return;
    // Loops over a copy, so that the loop stays valid even if creating a building leads to a
    // change of the map.
    const auto blocks = blockIdDatas;
    for (const auto& [block, row] : blocks) {
        const auto land = city->GetMainPlainLandByBlockId(block);
        // Land that already has a building is passed over, so this can run after each list without
        // creating a second one.
        if (!row || !land || land->baseBuilding) continue;
        const TypeRow type = GetBuildingTypeForId(row->GetType());
        if (!type || GetShipLevel() < type->GetAppearShipLevel()) continue;
        city->CreateBuilding(block, row, /*isCreate=*/false, /*isInstant=*/type->GetAppearShipLevel() > 0);
    }
}

void BuildingInfoModel::ReceiveServerBuildingTypeUnlock(const Msg::BuildingTypeUnlockList& list) {
    for (const int type : list.BuildTypes) OpenType(type);
    CityManager* city = CityManager::GetInstance();
    if (blockIdUnlocking <= 0 || !city) return;
    DoSameBuildAction(blockIdUnlocking, [&](int block) {
        // The block that is being unlocked is left out and only its neighbours under the same
        // large building are refreshed. For a building on a single block, nothing happens here.
        const auto building = city->GetBaseBuildForBlockId(block);
        if (building && block != blockIdUnlocking) building->ShowLockIcon();
    });
}

void BuildingInfoModel::ShipUpgrade() {
    const auto player = Model<PlayerInfoModel>();
    // Only certain ship levels add an entry to the guide. The event, the activities and the locked
    // blocks below are updated for each new level.
    if (player && PlainStage::BeginsWith(GetShipLevel()))
        player->AddGuideToStack(
            UpgradeBuildingTipsEntity{.data = 1, .buildingLevel = GetShipLevel(), .isBaseLevelUp = true});
    OvrenEventManager::SendMessage(EventName::ShipUpgradeFinish);
    Model<ActivityModel>()->ShipUpgrade(true);
    if (CityManager* city = CityManager::GetInstance()) city->UpdateLockBlockStatus();
}

// ---- Buildings and their plots

BuildingInfoModel::BuildingRow BuildingInfoModel::GetBuildingDataForBlockId(int blockId) const {
    // Null can mean that the block is unknown or that it has no building. Callers who need the
    // difference also have to ask IsUnLockBlockId, as IsEmptyBlock does.
    const BuildingRow* row = blockIdDatas.Find(blockId);
    return row ? *row : nullptr;
}

bool BuildingInfoModel::IsEmptyBlock(int blockId) const {
    // A job occupies the block even while no building is listed there; otherwise a second one
    // could be placed on a construction site.
    return IsUnLockBlockId(blockId) && !GetBuildingDataForBlockId(blockId) &&
           !Model<JobModel>()->GetJobOperationByBlockId(blockId);
}

std::vector<int> BuildingInfoModel::GetEmptyBlocks() const {
    std::vector<int> blocks;
    for (const auto& [block, row] : blockIdDatas)
        if (IsEmptyBlock(block)) blocks.push_back(block);
    // GetEmptyBlockId takes the first element as the lowest id, so the result must not depend on
    // the order of the map.
    std::ranges::sort(blocks);
    return blocks;
}

int BuildingInfoModel::GetEmptyBlockId() const {
    const auto blocks = GetEmptyBlocks();
    // 0 stands for no free block, so callers must test for it before they use the result as an id.
    return blocks.empty() ? 0 : blocks.front();
}

int BuildingInfoModel::GetBlockIdByType(int type) const {
    // Only a level above 0 can replace these starting values. A type whose buildings all have
    // level 0 therefore gives -1, although GetBuildingDataForType does return such a building.
    int found = -1, level = 0;
    for (const auto& [block, row] : blockIdDatas) {
        if (!row || row->GetType() != type || row->GetLevel() <= level) continue;
        found = block;
        level = row->GetLevel();
    }
    return found;
}

BuildingInfoModel::BuildingRow BuildingInfoModel::GetBuildingDataForType(int type) const {
    return Highest(GetBuildingListForBuildType(type));
}

BuildingInfoModel::BuildingRow BuildingInfoModel::GetMaxBuildingLevelDataByType(int type) const {
    const BuildingRow highest = GetBuildingDataForType(type);
    // A building of level 0 counts as none here, in contrast to GetBuildingDataForType.
    return highest && highest->GetLevel() >= 1 ? highest : nullptr;
}

std::vector<BuildingInfoModel::BuildingRow> BuildingInfoModel::GetBuildingListForBuildType(int type) const {
    const auto found = buildingTypeDatas.find(type);
    // Returns a copy, so the caller's list stays valid when the next list from the server rebuilds
    // the map.
    return found == buildingTypeDatas.end() ? std::vector<BuildingRow>() : found->second;
}

int BuildingInfoModel::GetBuildCountForBuildType(int type) const {
    // Counts rows, one for each block. A large building that covers three unlocked blocks
    // therefore counts as three.
    return static_cast<int>(GetBuildingListForBuildType(type).size());
}

std::vector<std::pair<int, BuildingInfoModel::BuildingRow>> BuildingInfoModel::GetBuildingDatasByTyoe(int type) const {
    std::vector<std::pair<int, BuildingRow>> found;
    for (const auto& [block, row] : blockIdDatas)
        if (row && row->GetType() == type) found.emplace_back(block, row);
    return found;
}

// Returns the running construction jobs for buildings of this type. A job's id names a building
// level, so the type has to be read from that level's row; jobs whose id has no row are left out.
static auto JobsThatPutUp(int type) {
    auto jobs = Model<JobModel>()->GetJobOperationByType(JobType::Create_Build);
    std::erase_if(jobs, [type](const auto& job) {
        const auto target = BuildingLevelManager::Instance()->GetDataByID(job->id);
        return !target || target->GetType() != type;
    });
    return jobs;
}

int BuildingInfoModel::GetCreatingCountForBuildType(int type) const {
    return static_cast<int>(JobsThatPutUp(type).size());
}

Ref<JobOperation> BuildingInfoModel::GetCreatingJob(int type) const {
    const auto jobs = JobsThatPutUp(type);
    return jobs.empty() ? nullptr : jobs.front();
}

BuildingInfoModel::TypeRow BuildingInfoModel::GetBuildingTypeForId(int id) {
    return BuildingTypeManager::Instance()->GetDataByID(id);
}

bool BuildingInfoModel::GetUnlockStateByBuildType(int type) const {
    return std::find(buildUnlockList_.begin(), buildUnlockList_.end(), type) != buildUnlockList_.end();
}

int BuildingInfoModel::GetShipLevel() const {
    const BuildingRow ship = GetBuildingDataForBlockId(kShipBlock);
    // The result is 0 while no ship is listed, so checks for a required ship level fail until the
    // first list has arrived.
    return ship ? ship->GetLevel() : 0;
}

BuildStatusType BuildingInfoModel::GetBuildStatuForBlockId(int blockId) const {
    // A job goes before anything that could be collected. A job of a type not named below gives
    // Normal at once, without a look at the scene.
    if (const auto job = Model<JobModel>()->GetJobOperationByBlockId(blockId)) {
        switch (job->jobType) {
            case JobType::Create_Build:
            case JobType::Upgrading_Build: return BuildStatusType::Updating;
            case JobType::Training_Troop: return BuildStatusType::Recruiting;
            case JobType::Upgrading_Tech: return BuildStatusType::Researching;
            case JobType::Destory_Build: return BuildStatusType::Remove;
            case JobType::Treatment: return BuildStatusType::Healing;
            default: return BuildStatusType::Normal;
        }
    }
    const CityManager* city = CityManager::GetInstance();
    const bool canCollect = city && App::GetGameMode() == GameMode::City && city->IsCollectByBlockId(blockId);
    return canCollect ? BuildStatusType::Collect : BuildStatusType::Normal;
}

int BuildingInfoModel::GetEffectValue(int effectId, const std::vector<std::vector<int32_t>>& effects) {
    return EffectIn(effects, effectId);
}

bool BuildingInfoModel::IsShowEffect(int type, int effectId) {
    const TypeRow row = GetBuildingTypeForId(type);
    return row && std::ranges::count(row->GetEffectShow(), effectId) > 0;
}

bool BuildingInfoModel::IsUpdateBuilding(int type) const {
    const BuildingRow row = GetBuildingDataForType(type);
    const std::string key = PlayerPreferenceData::SaveBuildingLevel + std::to_string(type);
    // Levels 1 and 2 never count as an update. If 4 is stored for this type, level 5 gives true
    // and level 4 gives false.
    return row && row->GetLevel() > 2 && row->GetLevel() > PlayerPreferenceData::GetIntFromPref(key);
}

bool BuildingInfoModel::IsUpgradePlot(int blockId) const {
    const BuildingRow row = GetBuildingDataForBlockId(blockId);
    const auto shown = BuildDetailDic.find(blockId);
    // A block without a recorded level counts as 0, so a new building of level 1 already gives
    // true. RefreshLevelData records the present level, after which the answer is false until the
    // level rises again.
    return row && row->GetLevel() > (shown == BuildDetailDic.end() ? 0 : shown->second);
}

void BuildingInfoModel::RefreshLevelData(int blockId) {
    if (const BuildingRow row = GetBuildingDataForBlockId(blockId)) BuildDetailDic[blockId] = row->GetLevel();
}

int BuildingInfoModel::GetFreeSpeedUpTime() const {
    return FreeTime(Model<EffectModel>()->Get(EffectModel::BuildFreeSpeedUpAddition));
}

std::vector<int> BuildingInfoModel::GetBlockidHadShow() const {
    // Starts with the land that is open from the beginning and adds that of each row whose ship
    // level is reached. Duplicates aren't removed; GetMinLevelBuild only searches the result, so
    // they do no harm there.
    std::vector<int> blocks = ServerConfigManager::Instance()->GetOriginalLand();
    for (const auto& [id, row] : MainPlainExpandManager::Instance()->GetAllDataDict())
        if (row->GetShipLevel() <= GetShipLevel())
            blocks.insert(blocks.end(), row->GetUnlockLand().begin(), row->GetUnlockLand().end());
    return blocks;
}

int BuildingInfoModel::GetMinLevelBuild() const {
    const std::vector<int> shown = GetBlockidHadShow();
    int weakest = 0;
    // Pairs compare their first members first, and false comes before true. A building of level 9
    // that can be upgraded, (false, 9), is therefore preferred to one of level 1 that has to wait,
    // (true, 1).
    std::pair<bool, int> least;  // whether the building has to wait for another one, and its level
    for (const auto& [block, row] : blockIdDatas) {
        if (!row || std::find(shown.begin(), shown.end(), block) == shown.end()) continue;
        const TypeRow type = GetBuildingTypeForId(row->GetType());
        // A building at its highest level must be passed over before the conditions are looked up,
        // because the id of the next level is taken as this row's id plus 1.
        if (!type || row->GetLevel() >= type->GetMaxLevel() || !GetUnlockStateByBuildType(type->GetID())) continue;
        // The monument stays at level 1 for months, until the ship is large enough.
        const std::pair rank(!CanUpgradeForCondition(GetPreConditionsForLevelId(row->GetID() + 1), {}), row->GetLevel());
        // While `weakest` is 0, `least` holds no real building and isn't compared. Among equals,
        // the building found first stays.
        if (weakest != 0 && rank >= least) continue;
        weakest = block;
        least = rank;
    }
    return weakest;
}

// ---- Buildings that cover several blocks

std::vector<int> BuildingInfoModel::GetSameBuildBlockId(int blockId) const {
    for (const auto& [type, blocks] : SameBuild)
        if (std::find(blocks.begin(), blocks.end(), blockId) != blocks.end()) return blocks;
    // An empty list means that the block belongs to no large building; the methods below then use
    // the block itself.
    return {};
}

int BuildingInfoModel::GetDefultSameBuildId(int blockId) const {
    const BuildingRow row = GetBuildingDataForBlockId(blockId);
    // The position alone isn't enough here: a building of a large type must stand on the block.
    // For one on blocks 4, 5 and 6, each of these gives 4, while an empty block 5 gives 5.
    // GetMaxSameBuildBlockId goes by the position only.
    const bool isLarge = row && std::any_of(SameBuild.begin(), SameBuild.end(),
                                            [&](const auto& same) { return same.first == row->GetType(); });
    const std::vector<int> blocks = isLarge ? GetSameBuildBlockId(blockId) : std::vector<int>();
    return blocks.empty() ? blockId : *std::min_element(blocks.begin(), blocks.end());
}

int BuildingInfoModel::GetMaxSameBuildBlockId(int blockId) const {
    const std::vector<int> blocks = GetSameBuildBlockId(blockId);
    return blocks.empty() ? blockId : *std::max_element(blocks.begin(), blocks.end());
}

void BuildingInfoModel::DoSameBuildAction(int blockId, const std::function<void(int)>& action) const {
    const std::vector<int> blocks = GetSameBuildBlockId(blockId);
    // The action runs exactly once for a block outside the groups, so callers needn't treat small
    // buildings separately.
    if (blocks.empty()) return action(blockId);
    for (const int block : blocks) action(block);
}

// ---- The scene

void BuildingInfoModel::CheckAllBuildingUpgradeStatus() {
    for (const auto& [block, row] : blockIdDatas)
        if (block > 0 && row) CheckBuildingUpgradeStatusByBlockId(block);
}

void BuildingInfoModel::CheckBuildingUpgradeStatusByBlockId(int blockId) {
    // A listed block can lack its land in the scene, for example while no city is loaded; then
    // there is nothing to update.
    if (const auto land = CityManager::FindLand(blockId)) land->CheckBuildingUpgradeStatus();
}

bool BuildingInfoModel::IsCanUpgradeNow(int blockId) const {
    const auto land = CityManager::FindLand(blockId);
    // The answer comes from the land in the scene, so it is false without that land, whatever
    // level the building has.
    return land && land->IsCanUpgradeNow();
}
