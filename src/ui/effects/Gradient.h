#pragma once
#include "engine/Curve.h"

// How a gradient changes the existing colours.
enum class GradientBlend : int32_t { Override = 0, Add = 1, Multiply = 2 };
enum class GradientType : int32_t { Horizontal = 0, Vertical = 1 };

// Colours a text or picture with a gradient.
class Gradient : public MeshModifier {
public:
    void ChangeMesh(UIMesh& mesh) override;

    // A change of EffectGradient, GradientType, BlendMode or Offset is visible once the mesh is built again.
    ColorGradient EffectGradient;  // colours from left to right, or from bottom to top
    ::GradientType GradientType = ::GradientType::Horizontal;
    GradientBlend BlendMode = GradientBlend::Multiply;
    float Offset = 0;  // distance by which the colours are shifted, as a part of the gradient's length

private:
    BOUND(Gradient)
};
