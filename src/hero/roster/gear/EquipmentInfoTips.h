#pragma once
#include "city/bag/GameItemTips.h"
#include "core/OvrenUtils.h"

// A piece that heroes wear, in a tip: from which level on, and what it gives.
class EquipmentInfoTips : public GameItemTips {
public:
    void InitData(int itemId, int num) override;

private:
    BOUND(EquipmentInfoTips)
    Handle<Text> level;
    Handle<SceneObject> content;  // a line for each effect
    OvrenUtils::Cells _itemManagers;
};
