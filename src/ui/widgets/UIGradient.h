#pragma once
#include "engine/Curve.h"
#include "engine/canvas/Graphic.h"

// Colours a text or picture from one side to the other.
class UIGradient : public MeshModifier {
public:
    enum class Blend { Override, Add, Multiply };
    enum class Direction { Horizontal, Vertical };

    void ChangeMesh(UIMesh& mesh) override;

private:
    BOUND(UIGradient)
    Gradient effectGradient;  // from left to right, or from bottom to top
    Direction gradientType = Direction::Horizontal;
    Blend blendMode = Blend::Multiply;
    float offset = 0;  // moves the colours along, in parts of the way
};
