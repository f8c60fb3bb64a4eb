#pragma once
#include "engine/canvas/UIRect.h"

// Stands beside a SizeFitter, and tells at once which size that is going to choose.
class ContentImmediate : public Component {
public:
    Vector2 GetPreferredSize();
    float HandleSelfFittingAlongAxis(Axis axis) const;  // as of the last layout

private:
    BOUND(ContentImmediate)
};

// Takes the size of another element, once.
class SameSizeWithOtherRect : public Component {
public:
    void OnStart() override;

private:
    BOUND(SameSizeWithOtherRect)
    Handle<UIRect> OtherRect;
};
