#pragma once
#include "city/troops/TroopModel.h"
#include "ui/windows/BaseUI.h"

class TrainOrder;
class TroopUnit;

// The window in which soldiers are promoted to the best kind that their barracks can train. The player pays the
// difference in costs.
class UnitUpGrade : public BaseUI {
public:
    // `parameters`: [id of the barracks' block, TroopModel::Unit to promote]
    void InitUIData(const Values& parameters) override;

private:
    BOUND(UnitUpGrade)
    void ShowArmyDetailInfo();
    void ReceiveCounts();
    void OnOrdered(const Msg::TrainTroops& ordered);

    Handle<TroopUnit> currentUnit, targetUnit;
    Handle<TrainOrder> order;

    int blockId = 0;
    TroopModel::Unit currentSelect, targetArmy;
};
