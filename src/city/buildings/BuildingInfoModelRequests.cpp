/*
 * Sends the player's orders about buildings to the server, and works out from the tables and the
 * city's state what can be built, upgraded or moved. An order goes out through SendOrder with a
 * callback for success and, where something must be put right, one for refusal. FindBuildingsFor
 * turns the main ship's level into the menu of one block, on which the stored list, the count of
 * possible buildings and the search for an idle crew's empty block rely.
 */
#include "city/buildings/BuildQueue.h"
#include "city/buildings/BuildingInfoModel.h"
#include "city/scene/CityManager.h"
#include "city/scene/ResourceBuild.h"
#include "city/screen/LocalPopHintManager.h"
#include "city/screen/ResourceModel.h"
#include "core/OvrenDebug.h"
#include "core/OvrenEventManager.h"
#include "core/OvrenUtils.h"
#include "events/activities/ActivityModel.h"
#include "gds/UnlockTable.h"
#include "net/ModelManager.h"
#include "net/ServerRequests.h"
#include "ui/text/LocalizationMgr.h"
#include "ui/windows/AutomaticPopupManager.h"
#include "ui/windows/UIManager.h"
#include "ui/windows/VisibleButtonManager.h"

void BuildingInfoModel::DestoryBuild(int blockId, Action action) {
    // Collects what the mine has produced, because it would be lost with the building.
    if (const auto mine = Cast<ResourceBuild>(CityManager::FindBuilding(blockId)))
        mine->ClickCollect(/*isFromTips=*/false);
    // Nothing in the job list has changed yet, so a refusal leaves nothing to put back.
    SendOrder(Msg::DestoryBuild{.blockId = blockId}, std::move(action), /*refused=*/{},
              /*isBlockNow=*/true);
}

void BuildingInfoModel::CancelDestoryBuild(int blockId, Action action) {
    // The job is set aside before the order goes out. `putBack` runs if the server refuses, so it
    // must be made here and not in the callback.
    const auto putBack = SetJobAside(blockId);
    SendOrder(
        Msg::CancelDestoryBuild{.blockId = blockId},
        [blockId, action = std::move(action)] {
            OvrenEventManager::SendMessage(EventName::RecycleTips, blockId);
            OvrenEventManager::SendMessage(EventName::Refresh_CityProgress);
            if (action) action();
        },
        putBack);
}

void BuildingInfoModel::InstantDestoryBuild(int blockId) {
    SendOrder(Msg::InstantDestoryBuild{.blockId = blockId}, [blockId] {
        // Finishes the job, unless the server's push has already done this before the answer arrived.
        const auto jobs = Model<JobModel>();
        const auto job = jobs->GetJobOperationByBlockId(blockId);
        if (!job) return;
        // The job leaves the list before FinishJob runs, so code that FinishJob triggers no longer
        // finds it there. `job` is still read after the removal and must outlive its entry.
        jobs->RemoveJobOperationByBlockId(job->blockId);
        jobs->FinishJob(job);
    });
}

void BuildingInfoModel::InstantBuilding(int blockId, Action action) {
    SendOrder(Msg::InstantFinishBuilding{.blockId = GetDefultSameBuildId(blockId)},
              [blockId, action = std::move(action)] {
                  if (action) action();
                  Model<BuildingInfoModel>()->NotifyBuildJobFinish(blockId, /*jobId=*/0);
              });
}

void BuildingInfoModel::SwapBlockBuilding(int blockId0, int blockId1, Action action) {
    SendOrder(
        Msg::SwapBlockBuilding{.blockId1 = blockId0, .blockId2 = blockId1},
        [action = std::move(action)] {
            if (action) action();
            UIManager::ShowNotice(LocalizationMgr::GetTextForKey("Tips.BuildingMobileSuccess"));
        },
        [] { Model<BuildingInfoModel>()->ForgetSwap(); });
}

// Unlocks a type of building. Its buildings then show their bubbles.
void BuildingInfoModel::OpenType(int type) {
    if (GetUnlockStateByBuildType(type)) return;
    buildUnlockList_.push_back(type);
    for (const auto& [block, row] : GetBuildingDatasByTyoe(type))
        OvrenEventManager::SendMessage(EventName::RefreshBuildTips, block);
}

void BuildingInfoModel::UnlockBuilding(int blockId, int type) {
    blockIdUnlocking = blockId;
    SendOrder(
        Msg::BuildingTypeUnlock{.BuildType = type},
        [blockId, type] {
            const auto model = Model<BuildingInfoModel>();
            // The type is opened first, so that the refresh and the buildings below already find
            // it in the list of unlocked types.
            model->OpenType(type);
            // Refreshes the main screen, which shows the research queue as soon as the laboratory is unlocked.
            OvrenEventManager::SendMessage(EventName::Refresh_CityProgress);
            model->DoSameBuildAction(blockId, [&](int block) {
                const auto building = CityManager::FindBuilding(block);
                if (building && block != blockId) building->UnlockBuild();
            });
            if (type == BuildType::Bunker) VisibleButtonManager::Instance()->Notify(ActivityButtonType::BT_Milestone);
            // What follows concerns only the Assembly. A step meant for other types must stand
            // above this line.
            if (type != BuildType::Assembly) return;
            Model<ActivityModel>()->AutoShowSkinActivity();
            // While a guide leads the player, offers wait. The main screen shows them when the player returns to it.
            if (!LocalPopHintManager::IsBusy()) AutomaticPopupManager::Instance()->ShowPopup();
        },
        [blockId] {
            // If the server refuses, shows the lock again, which the tap has hidden.
            if (const auto building = CityManager::FindBuilding(blockId)) building->ShowLockIcon();
        });
}

// ---- Conditions for building

std::vector<int> BuildingInfoModel::GetPreConditionsForLevelId(int buildLevelId) {
    std::vector<int> conditions;
    const BuildingRow row = BuildingLevelManager::Instance()->GetDataByID(buildLevelId);
    // An unknown id gives the same empty list as a level without needs. Callers who must tell them
    // apart have to look up the row themselves, as CanUpgrade does.
    if (!row) return conditions;
    for (const auto& need : BuildingRules::NeedsOf(*row))
        conditions.push_back(BuildingRules::LevelId(need.type, need.level));
    return conditions;
}

// Costs are tested before conditions, and a zero cost asks for nothing: with costs {0, 500, 0,
// 200}, only 500 of type 1 and 200 of type 3 must be in stock.
bool BuildingInfoModel::CanUpgradeForCondition(const std::vector<int>& conditions,
                                               const std::vector<int64_t>& costs) const {
    const auto resources = Model<ResourceModel>();
    for (size_t type = 1; type < costs.size(); ++type)  // `costs` is indexed by resource type, and these start at 1
        if (costs[type] > 0 && !resources->IsEnoughResource(static_cast<int>(type), costs[type])) return false;
    // If level 5 of a type is needed, a building of level 6 passes, while level 4 or no building
    // fails. An id without a row also fails. An empty list of conditions passes.
    return std::all_of(conditions.begin(), conditions.end(), [this](int id) {
        const BuildingRow needed = BuildingLevelManager::Instance()->GetDataByID(id);
        const BuildingRow highest = needed ? GetBuildingDataForType(needed->GetType()) : nullptr;
        return highest && highest->GetLevel() >= needed->GetLevel();
    });
}

bool BuildingInfoModel::CanUpgrade(int nextLevelId) const {
    const BuildingRow next = BuildingLevelManager::Instance()->GetDataByID(nextLevelId);
    return next && CanUpgradeForCondition(GetPreConditionsForLevelId(nextLevelId), next->GetCostRSS()) &&
           GetUnlockStateByBuildType(next->GetType());
}

std::vector<CreateBuildingEntity> BuildingInfoModel::FindBuildingsFor(int blockId) const {
    std::vector<CreateBuildingEntity> offered, locked;
    for (const auto& [id, type] : BuildingTypeManager::Instance()->GetAllDataDict()) {
        if (!BuildingRules::MayStandOn(blockId, *type)) continue;
        const int needLevel = BuildingRules::FirstShipLevel(*type),
                  limit = BuildingRules::MostAt(GetShipLevel(), *type);
        // At ship level 4, a type that needs level 6 is listed as locked with a count of 0. A type
        // within reach and with a limit of 2 is dropped once one stands and another is under
        // construction.
        if (GetShipLevel() < needLevel)
            locked.push_back({type, true, 0, needLevel});
        else if (GetBuildCountForBuildType(id) + GetCreatingCountForBuildType(id) < limit)
            offered.push_back({type, false, limit, needLevel});
    }
    offered.insert(offered.end(), locked.begin(), locked.end());
    // Sorted by needed ship level, then by type id. Locked types stay behind the offered ones,
    // because each needs a higher level than the ship has, and an offered one doesn't.
    std::stable_sort(offered.begin(), offered.end(), [](const auto& a, const auto& b) {
        return std::pair(a.needLv, a.buildingType->GetID()) < std::pair(b.needLv, b.buildingType->GetID());
    });
    return offered;
}

// Keeps the menu in createBuildList, from which GetBuildingTypeForListIndex reads by index. The
// next call replaces the list, so references and pointers to its entries hold only until then.
const std::vector<CreateBuildingEntity>& BuildingInfoModel::GetCreateBuildList(int blockId, int needSelectType) {
    createBuildList = FindBuildingsFor(blockId);
    const auto selected = std::find_if(createBuildList.begin(), createBuildList.end(), [&](const auto& entry) {
        return needSelectType > 0 && entry.buildingType->GetID() == needSelectType;
    });
    // Brings the wanted type to the front and keeps the order of the rest: A, B, C with C wanted
    // becomes C, A, B.
    if (selected != createBuildList.end()) std::rotate(createBuildList.begin(), selected, selected + 1);
    return createBuildList;
}

const CreateBuildingEntity* BuildingInfoModel::GetBuildingTypeForListIndex(int index) const {
    return index >= 0 && index < std::ssize(createBuildList) ? &createBuildList[index] : nullptr;
}

int BuildingInfoModel::GetCreateBuildingNum() const {
    std::set<int> seen;
    int possible = 0;
    const auto empty = GetEmptyBlocks();
    for (const int block : empty) {
        for (const auto& entry : FindBuildingsFor(block)) {
            const int type = entry.buildingType->GetID();
            // `seen` lets each type count once, though several blocks may offer it. A limit of 4
            // with 1 standing adds 3. A locked type has a limit of 0 and adds nothing.
            if (seen.insert(type).second) possible += std::max(0, entry.maxCount - GetBuildCountForBuildType(type));
        }
    }
    return std::min(possible, static_cast<int>(empty.size()));
}

// Returns the block to which an idle crew should go: an empty block where something can be built, or else the highest
// building that can be upgraded now. Returns -1 if there is none.
int BuildingInfoModel::ChooseFreeBuildBlock() const {
    for (const int block : GetEmptyBlocks()) {
        const auto menu = FindBuildingsFor(block);
        if (std::any_of(menu.begin(), menu.end(), [](const auto& entry) { return !entry.isLock; })) return block;
    }
    std::vector<std::pair<int, int>> growing;  // pairs of a building's level and its block
    for (const auto& [block, row] : blockIdDatas) {
        const TypeRow type = row ? GetBuildingTypeForId(row->GetType()) : nullptr;
        if (type && row->GetLevel() < type->GetMaxLevel()) growing.emplace_back(row->GetLevel(), block);
    }
    // Sorted upwards and searched from the back, so IsCanUpgradeNow is asked from the highest
    // level down and only until one passes. Among equal levels, the block that comes later in
    // blockIdDatas wins.
    std::stable_sort(growing.begin(), growing.end(), [](const auto& a, const auto& b) { return a.first < b.first; });
    const auto best = std::find_if(growing.rbegin(), growing.rend(),
                                   [this](const auto& building) { return IsCanUpgradeNow(building.second); });
    return best == growing.rend() ? -1 : best->second;
}

// Returns the id of the level to aim for: the ship's next one until the ship is at the top, then
// that of the first unfinished building in blockIdDatas, or 0 if there is none. Adding 1 relies on
// the ids of a type's levels following one another.
int BuildingInfoModel::GetNextGoal() const {
    const int ship = BuildingRules::LevelId(BuildType::Ship, GetShipLevel());
    if (!BuildingRules::IsAtTopLevel(ship)) return ship + 1;
    const auto growing = std::ranges::find_if(blockIdDatas, [](const auto& building) {
        return building.second && !BuildingRules::IsAtTopLevel(building.second->GetID());
    });
    return growing == blockIdDatas.end() ? 0 : growing->second->GetID() + 1;
}

// Returns the block to lead the player to for this type. -1 means that there is none, and 0 that
// the ship's level allows no such building yet, so callers must not take 0 for a block.
int BuildingInfoModel::GetUnlockBlockIdForBuildType(int buildType) const {
    static constexpr int kNoBlock = -1, kAlreadyTold = 0;
    const TypeRow type = GetBuildingTypeForId(buildType);
    if (!type) {
        OvrenDebug::LogError(fmt::format("there is no type of buildings {}", buildType));
        return kNoBlock;
    }
    const int limit = BuildingRules::MostAt(GetShipLevel(), *type);
    if (limit <= 0) {
        if (const int level = BuildingRules::FirstShipLevel(*type); level > 0)
            UIManager::ShowNotice(LocalizationMgr::GetTextForKey("Tips.BuildingLock", {level}));
        return kAlreadyTold;
    }
    if (const auto job = GetCreatingJob(buildType)) return job->blockId;
    if (GetBuildCountForBuildType(buildType) >= limit) return kNoBlock;

    std::vector<int> candidates;
    for (const auto& [id, area] : UnlockTableManager::Instance()->GetAllDataDict())
        if (area->GetUnlockLevel() <= GetShipLevel())
            candidates.insert(candidates.end(), area->GetIncludeLand().begin(), area->GetIncludeLand().end());
    const auto isCandidate = [&](int block) {
        return std::find(candidates.begin(), candidates.end(), block) != candidates.end();
    };
    if (isCandidate(type->GetGuidingPlot()) && IsEmptyBlock(type->GetGuidingPlot())) return type->GetGuidingPlot();

    std::erase_if(candidates, [&](int block) {
        const auto land = CityManager::FindLand(block);
        return !BuildingRules::MayStandOn(block, *type) || !IsEmptyBlock(block) || !land || land->isLock;
    });
    // Blocks proposed first for other types of buildings; chosen only if no other block is free.
    std::set<int> reserved;
    // The type's own plot lands in this set too, without effect: had it been an empty candidate,
    // it would have been returned above, and an occupied one has just been erased.
    for (const auto& [id, other] : BuildingTypeManager::Instance()->GetAllDataDict())
        reserved.insert(other->GetGuidingPlot());
    std::ranges::stable_partition(candidates, [&](int block) { return !reserved.contains(block); });
    return candidates.empty() ? kNoBlock : candidates.front();
}

std::vector<int> BuildingInfoModel::GetSwapBuildingBlockIds(int blockId) const {
    const BuildingRow building = GetBuildingDataForBlockId(blockId);
    const TypeRow type = building ? GetBuildingTypeForId(building->GetType()) : nullptr;
    // Only a type with a change type of at least 1 can move. A block without a building also ends
    // here with an empty list.
    if (!type || type->GetChangeType() < 1) return {};
    std::vector<int> empty, built;
    for (const auto& [block, row] : blockIdDatas) {
        if (!row && BuildingRules::MayStandOn(block, *type)) empty.push_back(block);
        const TypeRow other = row && block != blockId ? GetBuildingTypeForId(row->GetType()) : nullptr;
        if (other && BuildingRules::MaySwap(*type, *other)) built.push_back(block);
    }
    empty.insert(empty.end(), built.begin(), built.end());
    return empty;
}
