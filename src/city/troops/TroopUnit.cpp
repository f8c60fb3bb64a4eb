/*
 * Fills a list cell from one of three kinds of item, each reduced to an id and a number for
 * SetSoliderData. An item of another type leaves the cell as it was.
 */
#include "city/troops/TroopUnit.h"

#include "city/troops/TroopPortrait.h"
#include "core/OvrenUtils.h"
#include "gds/Army.h"
#include "ui/text/LocalizationMgr.h"

BIND(TroopUnit, icon, level, unitName, count)

void TroopUnit::ChangeData(int, const Value& item) {
    if (item.Is<Ref<Msg::SpySoldier>>()) {
        const auto seen = item.As<Ref<Msg::SpySoldier>>();
        SetSoliderData(seen->Id, 0);
        // Replaces the 0 written just before, so a spied number is shown as it is and isn't
        // compared with kUnknown.
        count->SetText(OvrenUtils::GetStrForNumber(seen->Count));
    } else if (item.Is<Ref<Msg::BattleReportSoldier>>()) {
        const auto reported = item.As<Ref<Msg::BattleReportSoldier>>();
        SetSoliderData(reported->soldierId, reported->total);
    } else if (item.Is<UnitCellData>()) {
        const auto [id, number] = item.As<UnitCellData>();
        SetSoliderData(id, number);
    }
}

void TroopUnit::SetSoliderData(int id, int number) {
    count->SetText(number == UnitCellData::kUnknown ? "???" : OvrenUtils::GetStrForNumber(number));
    // An id without a row in Army still shows its number, with an empty portrait and blank texts.
    const auto unit = ArmyManager::Instance()->GetDataByID(id);
    icon->Show(unit);
    if (level) level->SetText(unit ? LocalizationMgr::GetTextForKey("UI.Level", {unit->GetUnitRank()}) : "");
    if (unitName) unitName->SetText(unit ? LocalizationMgr::GetTextForKey(unit->GetUnitName()) : "");
}
