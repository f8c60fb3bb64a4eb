#include "city/troops/TroopUnit.h"

#include "city/troops/TroopPortrait.h"
#include "core/OvrenUtils.h"
#include "engine/text/Text.h"
#include "gds/Army.h"
#include "msg/mail.h"
#include "ui/text/LocalizationMgr.h"

BIND(TroopUnit, icon, level, unitName, count)
TEMPLATES(TroopUnit, "TroopUnit_cell")

static std::pair<int, std::string> KindAndNumberOf(const Value& item) {
    if (item.Is<Ref<Msg::SpySoldier>>()) {
        const auto seen = item.As<Ref<Msg::SpySoldier>>();
        return {seen->Id, seen->Count};
    }
    if (item.Is<Ref<Msg::BattleReportSoldier>>()) {
        const auto reported = item.As<Ref<Msg::BattleReportSoldier>>();
        return {reported->soldierId, OvrenUtils::GetStrForNumber(int64_t{reported->total})};
    }
    const auto [id, count] = item.As<UnitCellData>();
    return {id, count == UnitCellData::kUnknown ? "???" : OvrenUtils::GetStrForNumber(int64_t{count})};
}

void TroopUnit::ChangeData(int index, const Value& item) {
    mIndex = index;
    const auto [id, number] = KindAndNumberOf(item);
    count->SetText(number);
    const auto unit = ArmyManager::Instance()->GetDataByID(id);
    icon->Show(unit);
    if (level) level->SetText(unit ? LocalizationMgr::GetTextForKey("UI.Level", {unit->GetUnitRank()}) : "");
    if (unitName) unitName->SetText(unit ? LocalizationMgr::GetTextForKey(unit->GetUnitName()) : "");
}
