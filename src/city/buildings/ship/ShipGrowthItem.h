#pragma once
#include "gds/WarshipGrowthReward.h"
#include "ui/widgets/BaseItemDataCanSelect.h"

// A list cell that shows a level of the main ship, with a picture of the feature that the level unlocks. The list looks
// like a winding road: every second item stands lower.
class ShipGrowthItem : public BaseItemDataCanSelect {
public:
    void ChangeData(int index, const Value& item) override;  // shows `item`, a GrowthRoad::Step
    void OnClick() override;
    void CheckRedPoint();
    void OnCreate() override;

private:
    BOUND(ShipGrowthItem)
    Handle<SceneObject> uiPoint;  // parent of everything that is drawn for this level
    Handle<Image> titleIcon;
    Handle<Text> levelTxt, titleTxt;
    Handle<SceneObject> normalState, lockState, lockStateSelect, redPoint, hasGet;
    Handle<Graphic> line;  // line to the next item
    Ref<Ovren::GDS::WarshipGrowthReward> shipGrowth;
    float height = 110;  // distance of each item from the middle of the list, in canvas units
    float slope = -40;   // angle in degrees of the line that starts at an upper item
    float titleDistance = 105;
};
