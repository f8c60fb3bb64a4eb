#pragma once
#include "city/buildings/ship/ShipUpgradeServices.h"
#include "ui/widgets/BaseItemData.h"

// A cell with a condition for the main ship's next level. It finds the condition in ShipUpgradeServices by its index.
// No list uses this cell at present.
class ShipUpgradeConditionItem : public BaseItemData {
public:
    void ChangeData(int index, const Value& item) override;
    void ClickNotEnoughtResource();

private:
    BOUND(ShipUpgradeConditionItem)
    Handle<Text> number;
    Handle<Image> icon;
    Handle<SceneObject> enoushResource, NotEnoughtResource;
    Ref<ShipUpgradeCondition> condition;
};
