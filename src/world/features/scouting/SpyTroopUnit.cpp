/*
 * Fills a row with the portrait, level, name and number of one kind of soldiers. ChangeData
 * unpacks the message and calls the virtual SetSoliderData, so the derived row only has to replace
 * the number.
 */
#include "world/features/scouting/SpyTroopUnit.h"

#include "city/troops/TroopPortrait.h"
#include "core/OvrenUtils.h"
#include "gds/Army.h"
#include "ui/text/LocalizationMgr.h"

BIND(SpyTroopUnit, icoImage, levText, nameText, numText)
BIND(SpytroopUnit2)

void SpyTroopUnit::ChangeData(int, const Value& item) {
    if (!item.Is<Ref<Msg::SpySoldier>>()) return;
    const auto soldier = item.As<Ref<Msg::SpySoldier>>();
    SetSoliderData(soldier->Id, soldier->Count);
}

void SpyTroopUnit::SetSoliderData(int id, const std::string& count) {
    const auto kind = ArmyManager::Instance()->GetDataByID(id);
    // An unknown id leaves the row unchanged.
    if (!kind) return;
    icoImage->Show(kind);
    levText->SetText(Word("UI.Level", {kind->GetUnitRank()}));
    nameText->SetText(Word(kind->GetUnitName()));
    numText->SetText(count);
}

void SpytroopUnit2::SetSoliderData(int id, const std::string& count) {
    // Only an empty count is replaced; "0" stays "0".
    SpyTroopUnit::SetSoliderData(id, count.empty() ? "??" : count);
}
