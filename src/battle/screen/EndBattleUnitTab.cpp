/*
 * Fills one cell for each kind of troops and lets a routine in each cell count up its number.
 */
#include "battle/screen/EndBattleUnitTab.h"

#include "city/troops/TroopModel.h"
#include "content/AssetManager.h"
#include "gds/Army.h"
#include "ui/text/LocalizationMgr.h"

BIND(EndBattleUnitItem, unitImg, unitQulity, unitName, unitCount)
BIND(EndBattleUnitTab, unitItems)

void EndBattleUnitItem::InitData(int troopId, int count) {
    const auto row = ArmyManager::Instance()->GetDataByID(troopId);
    unitImg->SetSprite(AssetManager::Instance()->LoadSpriteFromAtlas(row->GetIcon(), AssetManager::Atlas_Unit));
    unitName->SetText(LocalizationMgr::GetTextForKey(row->GetUnitName()));
    unitQulity->SetSprite(TroopModel::GetTroopQuality(row->GetQuality()));
    StartRoutine(CountUp(count));
}

// Waits before each number, 0 included, so a count of 3 is reached after four waits, or one
// second.
Routine EndBattleUnitItem::CountUp(int count) {
    unitCount->SetText("X0");
    for (int shown = 0; shown <= count; ++shown) {
        co_await Seconds(0.25);
        unitCount->SetText(fmt::format("X{}", shown));
    }
}

void EndBattleUnitTab::ShowUnitDatas(const std::vector<int>& troopIds, const std::vector<int>& counts) {
    // Even a call with empty lists uses up the only showing.
    if (std::exchange(isShown_, true)) return;
    // The shortest list sets the limit, so kinds without a cell or a count are left out.
    for (size_t i = 0; i < std::min({troopIds.size(), counts.size(), unitItems.size()}); ++i) {
        unitItems[i]->Owner().SetActive(true);
        unitItems[i]->InitData(troopIds[i], counts[i]);
    }
}
