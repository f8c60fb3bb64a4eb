/*
 * Fills a list cell with a kind of soldiers and works out its lock and promotion marks, which the
 * barracks window later reads from the cell.
 */
#include "city/troops/TrainTroopItem.h"

#include "city/troops/TroopPortrait.h"
#include "net/ModelManager.h"
#include "ui/text/LocalizationMgr.h"

BIND(TrainTroopItem, icon, level, lockGo, upgradeGo)

void TrainTroopItem::ChangeData(int index, const Value& item) {
    army = item.As<TroopModel::Unit>();
    islock = !TroopModel::IsUnlocked(*army);
    isCanUpgrade = Model<TroopModel>()->IsCanUpgrade(*army);
    icon->Show(army, islock);
    level->SetText(LocalizationMgr::GetTextForKey("UI.Level", {army->GetUnitRank()}));
    lockGo->SetActive(islock);
    upgradeGo->SetActive(isCanUpgrade);
    isNeedClickEveryTime = true;  // makes the selected cell refresh the window whenever the list is refreshed
    // Comes last, because the refresh of the window reads the values that are set above.
    BaseItemDataCanSelect::ChangeData(index, item);
}

void TrainTroopItem::SelectArmy() {
    if (!IsSelected) BaseItemDataCanSelect::OnClick();
}
