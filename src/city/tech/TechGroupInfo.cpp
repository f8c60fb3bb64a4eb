/*
 * Shows a group of technologies as a tile with its progress, its lock and a mark while one of its
 * technologies is being researched. Init must run first, because it stores the group, its place in
 * the server's configuration and the action for a tap. A tap goes to Research, which checks a
 * shown lock again before it runs that action.
 */
#include "city/tech/TechGroupInfo.h"

#include "content/AssetManager.h"
#include "core/OvrenUtils.h"
#include "gds/ServerConfig.h"
#include "net/ModelManager.h"
#include "ui/windows/UIManager.h"

BIND(TechGroupInfo, icon, groupName, levels, progress, lockGo, researchingGo, Research)

void TechGroupInfo::Init(int group, int index, int libraryLevel, TechRecommendInfo::Action action) {
    type = group;
    mIndex = index;
    mAction = std::move(action);
    Owner().SetActive(true);
    icon->SetSprite(
        AssetManager::Instance()->LoadSpriteFromAtlas(fmt::format("tech_group_{}", type), AssetManager::Atlas_Tech));
    groupName->SetText(TechModel::GetTechGroupName(type));
    ShowProgress();
    // IsClosed and ShowProgress read `type` and `mIndex`, so both must be set before these calls.
    ShowLock(IsClosed() || libraryLevel < GetOpenLevel(type));
    const auto running = LibiaryTechManager::Instance()->GetDataByID(Model<TechModel>()->CurrentStudyTechId());
    researchingGo->SetActive(running && running->GetType() == type);
}

// Shows how many of the group's levels have been researched.
void TechGroupInfo::ShowProgress() {
    // Sums levels, not technologies: two of them at 3 of 5 and 0 of 5 give 3 out of 10, and the
    // bar stands at 0.3.
    int known = 0, all = 0;
    for (const auto& [id, tech] : LibiaryTechManager::Instance()->GetAllDataDict()) {
        if (tech->GetType() != type) continue;
        known += Model<TechModel>()->GetCurrentTechLevelById(id);
        all += TechModel::GetMaxLevel(*tech);
    }
    levels->SetText(OvrenUtils::OutOf(known, all));
    // The cast avoids integer division, which would keep the bar at 0 until the group is complete.
    // A group without technologies divides by 1 and shows 0.
    progress->SetValue(static_cast<double>(known) / std::max(1, all));
}

// Returns whether the server has closed the group. A group that is missing in its configuration is closed, too.
bool TechGroupInfo::IsClosed() const {
    const auto& closed = ServerConfigManager::Instance()->GetBuildingTechLock();
    // The list of closed groups is read by the tile's index, which counts from 0, while
    // GetOpenLevel takes the group's number, which counts from 1.
    return mIndex >= std::ssize(closed) || closed[mIndex] == 1;
}

int TechGroupInfo::GetOpenLevel(int group) {
    const auto& levels = ServerConfigManager::Instance()->GetBuildingTechOpenLevel();
    // A group outside the list needs no laboratory level, so the result is 0.
    return group >= 1 && group <= std::ssize(levels) ? levels[group - 1] : 0;
}

void TechGroupInfo::ShowLock(bool isLocked) {
    lockGo->SetActive(isLocked);
    UIManager::SetImageGray(icon, isLocked);
}

// Unlike ShowLock, this also hides the whole tile when it is locked.
void TechGroupInfo::SetLock(bool isUnlocked) {
    ShowLock(!isUnlocked);
    Owner().SetActive(isUnlocked);
}

void TechGroupInfo::Research() {
    // The lock may be out of date, since the laboratory can have grown after Init. If neither
    // reason holds any more, the lock is removed and the tap counts.
    if (lockGo->IsActive()) {
        if (IsClosed()) return UIManager::ShowNoticeByLangueKey("UI.NoOpen");
        if (TechModel::GetLibraryLevel() < GetOpenLevel(type))
            return UIManager::ShowNoticeByLangueKey("Tips.ResourceBuildingLevelNotEnough", {GetOpenLevel(type)});
        ShowLock(false);
    }
    mAction(type, 0);
}
