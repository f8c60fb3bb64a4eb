/*
 * Answers two questions from the data tables: which buttons the ring around a building offers, and
 * which areas of land belong to which level of the ship. Buttons come from the list of the
 * building's type and are filtered by the building's status, the tutorial and the next level. The
 * areas come from the unlock table, which each function searches in full.
 */
#include "city/scene/BlockButtonModel.h"

#include "city/scene/BlockButtonId.h"
#include "core/OvrenUtils.h"
#include "net/ModelManager.h"
#include "player/PlayerInfoModel.h"

namespace {

using Status = Ovren::GDS::BuildingStatus;

// Each status has its own flag in the button's row; a status without a case here offers no button.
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

// At the highest level the table has no row for level + 1, and the Upgrade button is left out.
bool HasNextLevel(int blockId) {
    const auto row = BlockButtonModel::GetBuildingOn(blockId);
    return row && BuildingLevelManager::Instance()->GetDataByID(
                      OvrenUtils::GetBuldingLevelIdForBuildType(row->GetType(), row->GetLevel() + 1));
}

}  // namespace

// The finished level goes first: during an upgrade from 4 to 5 this gives the row of level 4. Only
// a block without a row falls back on its job, so a first level under construction gives level 1.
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
    // The tutorial leads to one button of the main ship, whose ring would show six.
    const bool isLesson = buildType == BuildType::Ship && Model<PlayerInfoModel>()->GetFTE();
    for (const int id : type->GetButton()) {
        // Lets through ids up to 1004, which are Details, Upgrade, SpeedUp and FinishNow; the
        // status then narrows them down further.
        if (isLesson && id > BlockButtonId::FinishNow) continue;
        const Button button = BuildingStatusManager::Instance()->GetDataByID(id);
        if (!button || !IsOffered(*button, status)) continue;
        if (id != BlockButtonId::Upgrade || HasNextLevel(blockId)) buttons.push_back(button);
    }
    return buttons;
}

// The last match wins, so this gives the highest area reached only if the table runs by rising
// unlock level. With areas at 1, 5 and 10, a ship of level 7 gets the one at 5.
BlockButtonModel::Area BlockButtonModel::GetLandBlockCondition(int shipLevel) {
    Area found;
    for (const auto& [id, area] : UnlockTableManager::Instance()->GetAllDataDict())
        if (area->GetUnlockLevel() <= shipLevel) found = area;
    return found;
}

BlockButtonModel::Area BlockButtonModel::GetUnlockTableDataForBlockId(int blockId) {
    Area found;
    for (const auto& [id, area] : UnlockTableManager::Instance()->GetAllDataDict()) {
        const auto& blocks = area->GetIncludeLand();
        if (std::find(blocks.begin(), blocks.end(), blockId) != blocks.end()) found = area;
    }
    return found;
}

// Works in any order of the table. With areas at 1, 5 and 10, level 7 gives 10, and level 10 gives
// 0 because nothing is left to unlock.
int BlockButtonModel::GetLevelOfNextLand(int shipLevel) {
    int next = 0;
    for (const auto& [id, area] : UnlockTableManager::Instance()->GetAllDataDict())
        if (area->GetUnlockLevel() > shipLevel && (next == 0 || area->GetUnlockLevel() < next))
            next = area->GetUnlockLevel();
    return next;
}

int BlockButtonModel::GetLockedLandBlockIdBy(int shipLevel) const {
    Area next;
    for (const auto& [id, area] : UnlockTableManager::Instance()->GetAllDataDict()) {
        // Areas without blocks are skipped here because front() needs at least one.
        if (area->GetUnlockLevel() > shipLevel || area->GetIncludeLand().empty()) continue;
        // The first block stands for its whole area. Among the areas that the ship has reached but
        // that are still closed, the one with the lowest level wins; -1 means that there is none.
        if (Model<BuildingInfoModel>()->IsUnLockBlockId(area->GetIncludeLand().front())) continue;
        if (!next || area->GetUnlockLevel() < next->GetUnlockLevel()) next = area;
    }
    return next ? next->GetIncludeLand().front() : -1;
}
