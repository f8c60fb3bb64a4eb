#include "city/troops/TroopUnit.h"

#include "city/troops/TroopPortrait.h"
#include "core/OvrenUtils.h"
#include "engine/text/Text.h"
#include "gds/Army.h"
#include "ui/text/LocalizationMgr.h"

BIND(TroopUnit, icon, level, unitName, count)
TEMPLATES(TroopUnit, "TroopUnit_cell")

void TroopUnit::ChangeData(int index, const Value& item) {
    mIndex = index;
    const auto soldiers = item.As<UnitCellData>();
    count->SetText(soldiers.count == UnitCellData::kUnknown ? "???"
                                                            : OvrenUtils::GetStrForNumber(int64_t{soldiers.count}));
    const auto unit = ArmyManager::Instance()->GetDataByID(soldiers.id);
    icon->Show(unit);
    if (level) level->SetText(unit ? LocalizationMgr::GetTextForKey("UI.Level", {unit->GetUnitRank()}) : "");
    if (unitName) unitName->SetText(unit ? LocalizationMgr::GetTextForKey(unit->GetUnitName()) : "");
}
