#pragma once
#include "engine/canvas/Layout.h"

namespace engine {

// Sets the size of its object's rectangle so that width and height have a certain ratio.
class AspectFitter : public Component, public LayoutController {
public:
    enum class Mode {
        Off,
        HeightFollowsWidth,
        WidthFollowsHeight,
        InsideParent,  // as large as fits into the parent
        CoversParent,  // as small as possible while it covers the whole parent
    };
    Mode GetMode() const { return mode_; }
    void SetMode(Mode mode);
    float Ratio() const { return ratio_; }
    void SetRatio(float ratio);

    void FitItself(Axis axis) override;

private:
    BOUND(AspectFitter)

    Mode mode_ = Mode::Off;
    float ratio_ = 1;
};

}  // namespace engine
