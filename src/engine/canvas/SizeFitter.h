#pragma once
#include "engine/canvas/Layout.h"

namespace engine {

// Gives its object the size that its content asks for, along one or both axes.
class SizeFitter : public Component, public LayoutController {
public:
    enum class Fit { Free, Min, Preferred };
    Fit GetFit(Axis axis) const { return axis == Axis::Horizontal ? horizontal_ : vertical_; }
    void SetFit(Axis axis, Fit fit);

    void FitItself(Axis axis) override;

private:
    BOUND(SizeFitter)

    Fit horizontal_ = Fit::Free, vertical_ = Fit::Free;
};

}  // namespace engine
