#pragma once
#include "gds/WarshipGrowthReward.h"
#include "ui/widgets/BaseItemDataCanSelect.h"

namespace engine {
class Graphic;
class Image;
class Text;
}  // namespace engine

// A step on the road of the main ship's levels, with a picture of what it opens. The road winds: every second step
// stands below.
class ShipGrowthItem : public BaseItemDataCanSelect {
public:
    void ChangeData(int index, const Value& item) override;  // `item`: a row of WarshipGrowthReward
    void OnClick() override;
    void CheckRedPoint();
    void OnCreate() override;

private:
    BOUND(ShipGrowthItem)
    Handle<SceneObject> uiPoint;  // the parent of everything that belongs to the step
    Handle<Image> titleIcon;
    Handle<Text> levelTxt, titleTxt;
    Handle<SceneObject> normalState, lockState, lockStateSelect, redPoint, hasGet;
    Handle<Graphic> line;  // line to the next item
    Ref<Ovren::GDS::WarshipGrowthReward> shipGrowth;
    float height = 110;  // offset of an upper step from the middle
    float slope = -40;   // angle in degrees of the line that starts at an upper step
    float titleDistance = 105;
};
