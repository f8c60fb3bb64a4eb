#pragma once
#include "engine/Curve.h"
#include "engine/canvas/Graphic.h"

// Colours a text or picture from one side to the other.
class UIGradient : public MeshModifier {
public:
    enum class Blend { Override, Add, Multiply };
    enum class Direction { Horizontal, Vertical };

    void ChangeMesh(UIMesh& mesh) override;

    // A change shows when the mesh is next built.
    Gradient EffectGradient;  // from left to right, or from bottom to top
    Direction GradientType = Direction::Horizontal;
    Blend BlendMode = Blend::Multiply;
    float Offset = 0;  // moves the colours along, in parts of the way

private:
    BOUND(UIGradient)
};
