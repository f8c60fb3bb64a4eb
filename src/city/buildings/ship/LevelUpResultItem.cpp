/*
 * Fills a cell from the result that ShipUpgradeServices holds at the cell's index, and leaves the
 * cell untouched if there is none.
 */
#include "city/buildings/ship/LevelUpResultItem.h"

#include "city/buildings/ship/ShipUpgradeServices.h"
#include "ui/text/LocalizationMgr.h"

BIND(LevelUpResultItem, levelName, name, isNew)

void LevelUpResultItem::ChangeData(int index, const Value&) {
    const auto result = ShipUpgradeServices::GetInstance()->GetResultDataForIndex(index);
    if (!result) return;
    // A level of 1 or more takes precedence over the number; 0 means that none is set.
    levelName->SetText(result->level >= 1 ? Word("UI.MaxLevel", {result->level}) : result->number);
    if (!result->name.empty()) name->SetText(result->name);
    isNew->SetActive(result->isNew);
}
