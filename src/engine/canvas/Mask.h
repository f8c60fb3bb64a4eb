#pragma once
#include "engine/Component.h"

namespace engine {

// Cuts off what lies outside its rectangle, for everything below its object.
class RectMask : public Component {
public:
    static constexpr CanvasRole kCanvasRole = CanvasRole::Mask;

    // Over how many units all fades out towards its left, lower, right and upper edge.
    Vector4 Fade() const { return fade_; }
    void SetFade(Vector4 fade) { fade_ = fade; }

private:
    BOUND(RectMask)

    Vector4 fade_{0};
};

// Shows what lies below its object only where the graphic of the object itself is opaque, such as a
// portrait in a round frame. Where a rectangle will do, a RectMask is cheaper.
class Mask : public Component {
public:
    static constexpr CanvasRole kCanvasRole = CanvasRole::Mask;

    bool ShowsGraphic() const { return showsGraphic_; }  // or uses its shape only
    void SetShowsGraphic(bool shows);

private:
    BOUND(Mask)

    bool showsGraphic_ = true;
};

}  // namespace engine
