/*
 * Shows one troop unit in a cell, with its picture, level, lock and upgrade mark, and passes a
 * click on to the base class unless the cell is already selected.
 */
#include "troops/TrainTroopItem.h"

#include "engine/canvas/Image.h"
#include "engine/text/Text.h"
#include "net/ModelManager.h"
#include "troops/TroopPicture.h"
#include "ui/LocalizationMgr.h"
#include "ui/UIManager.h"

BIND(TrainTroopItem, icon, level, lockGo, upgradeGo)
TEMPLATES(TrainTroopItem, "TrainTroop_cell")

void TrainTroopItem::ChangeData(int index, const Value& item) {
    army = item.As<TroopModel::Unit>();
    islock = !TroopModel::IsUnlocked(*army);
    isCanUpgrade = Model<TroopModel>()->IsCanUpgrade(*army);
    icon->SetSprite(TroopPicture(*army));
    UIManager::SetImageGray(icon, islock);
    level->SetText(LocalizationMgr::GetTextForKey("UI.Level", {army->GetUnitRank()}));
    lockGo->SetActive(islock);
    upgradeGo->SetActive(isCanUpgrade);
    isNeedClickEveryTime = true;  // the window shows what has changed
    // Comes last, so that the base class finds army and the flags already set for the new item.
    BaseItemDataCanSelect::ChangeData(index, item);
}

void TrainTroopItem::OnClick() {
    if (!IsSelected) BaseItemDataCanSelect::OnClick();
}
