/*
 * Fills one cell of the building menu from the entry at its index, and shows either a build button
 * with the number owned or the level that unlocks the kind. If there is no such entry, the cell
 * keeps what it had before.
 */
#include "city/buildings/ChooseBuildingCell.h"

#include "city/buildings/BuildingInfoModel.h"
#include "city/buildings/BuildingPicture.h"
#include "core/OvrenDebug.h"
#include "net/ModelManager.h"
#include "ui/text/LocalizationMgr.h"

BIND(ChooseBuildingCell, icon, Name, Desc, Number, LockText, buttonGo, ClickBuild)

void ChooseBuildingCell::ChangeData(int index, const Value&) {
    const auto buildings = Model<BuildingInfoModel>();
    const CreateBuildingEntity* found = buildings->GetBuildingTypeForListIndex(index);
    if (!found) return OvrenDebug::LogError("--createEntity is null");
    const CreateBuildingEntity& entry = *found;
    // Set before the lock is looked at, so GetBuildingData also answers for a locked entry.
    buildingType = entry.buildingType;
    const auto& type = *buildingType;
    icon->SetSprite(BuildingPicture(type, 1));
    Name->SetText(LocalizationMgr::GetTextForKey(type.GetName()));
    Desc->SetText(LocalizationMgr::GetTextForKey(type.GetDes()));

    // Each widget is switched both ways, so a cell filled again with another entry keeps nothing
    // of its former state.
    buttonGo->SetActive(!entry.isLock);
    Number->Owner().SetActive(!entry.isLock);
    LockText->Owner().SetActive(entry.isLock);
    if (entry.isLock) return LockText->SetText(LocalizationMgr::GetTextForKey("UI.MissionUnlockLevel", {entry.needLv}));
    // Buildings still being created count too: 2 built and 1 in creation, with a maxCount of 4,
    // give the text 3 and 4.
    const int owned =
        buildings->GetBuildCountForBuildType(type.GetID()) + buildings->GetCreatingCountForBuildType(type.GetID());
    Number->SetText(LocalizationMgr::GetTextForKey("UI.Owned", {owned, entry.maxCount}));
}
