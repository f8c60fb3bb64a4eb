#pragma once
#include "ui/widgets/BaseItemData.h"

class TroopPortrait;

// A cell that shows a kind of enemy at a mission, with the troops that are strong against it and those that are weak
// against it. The value is a UnitCellData.
class ExpeditionTroopItem : public BaseItemData {
public:
    void InitData(int armyId);
    void ChangeData(int index, const Value& item) override;
    void ShowGreenTips();
    void ShowRedTips();

private:
    BOUND(ExpeditionTroopItem)
    Handle<Image> enemyIcon;
    Handle<TroopPortrait> greenIcon, redIcon;
    Handle<Text> enemyName, enemyDesc, enemyCount;
    Handle<SceneObject> counters;
    int greenArmy = 0, redArmy = 0;
};
