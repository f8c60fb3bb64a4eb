/*
 * Fills one row of the soldier list and passes the number the player picks on to the shared march
 * draft. ChangeData loads the row's kind and its count from the draft; a new count goes through
 * SetSoliderCount, which checks it against the room left, and then Store. The draft holds the real
 * choice, and the row's own count is a copy that each refill reads again.
 */
#include "world/marches/dispatch/MarchSoldier.h"

#include "city/troops/TroopPortrait.h"
#include "core/OvrenUtils.h"
#include "gds/Army.h"
#include "net/ModelManager.h"
#include "ui/text/LocalizationMgr.h"
#include "world/marches/dispatch/WorldMarchContainer.h"
#include "world/model/WorldItemModel.h"

BIND(MarchSoldier, icon, nameText, levelText, atHomeText)

void MarchSoldier::ChangeData(int index, const Value&) {
    UpdateSoldier(index);
    const auto soldierData = ArmyManager::Instance()->GetDataByID(kind_);
    icon->Show(soldierData);
    nameText->SetText(soldierData ? LocalizationMgr::GetTextForKey(soldierData->GetUnitName()) : "");
    levelText->SetText(soldierData ? LocalizationMgr::GetTextForKey("UI.Level", {soldierData->GetUnitRank()}) : "");
}

void MarchSoldier::UpdateSoldier(int index) {
    const auto world = Model<WorldItemModel>();
    kind_ = world->solierList.at(index);
    soldierCount = WorldMarchContainer::Instance()->GetSoldierCount(kind_);
    const int64_t atHome = world->GetSoldiersAtHome(kind_);
    atHomeText->SetText(LocalizationMgr::GetTextForKey("March.AtHome", {OvrenUtils::GetStrForNumber(atHome)}));
    ShowCount(atHome);
}

int MarchSoldier::SetSoliderCount(int count) {
    // The room left already excludes this row's soldiers, so they are added back. With 300 places
    // left and 200 soldiers in this row, 500 is the limit: 600 returns 500 and stores nothing,
    // while 500 is stored.
    const int allowed = WorldMarchContainer::Instance()->LessSoldierNum() + soldierCount;
    if (allowed < count && allowed >= 0) return allowed;
    Store(count);
    return kTaken;
}

void MarchSoldier::Store(int64_t count) {
    soldierCount = static_cast<int>(count);
    // The draft takes the new count before the listener hears of it, so totals recalculated by the
    // listener include this row.
    OnSoldierChange();
    handlerItemData(this);
}

void MarchSoldier::OnSoldierChange() { WorldMarchContainer::Instance()->SetSoldierCount(kind_, soldierCount); }
