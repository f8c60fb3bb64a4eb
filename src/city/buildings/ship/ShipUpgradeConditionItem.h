#pragma once
#include "city/buildings/ship/ShipUpgradeServices.h"
#include "ui/widgets/BaseItemData.h"

namespace engine {
class Image;
class Text;
}  // namespace engine

// Shows one of the conditions that ShipUpgradeServices holds.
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
