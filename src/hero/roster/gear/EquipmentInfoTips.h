#pragma once
#include "city/bag/GameItemTips.h"
#include "core/OvrenUtils.h"

// The tip of a piece of hero equipment, with the required level and its effects.
class EquipmentInfoTips : public GameItemTips {
public:
    void InitData(int itemId, int num) override;

private:
    BOUND(EquipmentInfoTips)
    Handle<Text> level;
    Handle<SceneObject> content;  // parent of the lines that show the effects
    OvrenUtils::Cells _itemManagers;
};
