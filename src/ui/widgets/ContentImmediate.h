#pragma once
#include "engine/canvas/UIRect.h"

// Calculates at once the size that the SizeFitter of its object will choose.
class ContentImmediate : public Component {
public:
    Vector2 GetPreferredSize();
    float HandleSelfFittingAlongAxis(Axis axis) const;  // returns the size along this axis, from the latest layout

private:
    BOUND(ContentImmediate)
};

// Takes the size of another element when it starts. Later changes are ignored.
class SameSizeWithOtherRect : public Component {
public:
    void OnStart() override;

private:
    BOUND(SameSizeWithOtherRect)
    Handle<UIRect> OtherRect;
};
