#pragma once

namespace engine {

// Hides the parts of everything below its object that lie outside its rectangle.
class RectMask : public Component {
public:
    static constexpr CanvasRole kCanvasRole = CanvasRole::Mask;

    // Width of the fade-out at the left, lower, right and upper edge.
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

    // If false, the graphic only gives the shape and is not drawn itself.
    bool ShowsGraphic() const { return showsGraphic_; }
    void SetShowsGraphic(bool shows);

private:
    BOUND(Mask)

    bool showsGraphic_ = true;
};

}  // namespace engine
