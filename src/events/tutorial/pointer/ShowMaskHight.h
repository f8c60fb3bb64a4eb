#pragma once

namespace engine {
class TweenAnimation;
}

// Darkens the screen except for one place. When it appears, its bright area shrinks to that place. It catches no
// touches.
class ShowMaskHight : public Component {
public:
    enum class MaskPosition : int32_t { UP = 0, DOWN = 1, LEFT = 2, RIGHT = 3 };

    // Shows the highlight around this position; if it is already shown, only moves it. `size` is that of the place, in
    // the world; small places get a round highlight.
    void ShowHighlight(Vector3 centerPosition, Vector2 size = Vector2(0));
    void HideHightLight();
    bool GetShowStatus() const;

private:
    BOUND(ShowMaskHight)
    void Fit(UIRect& panel, MaskPosition side) const;

    Handle<TweenAnimation> animation;
    Handle<UIRect> center, down, left, right, up;
    float objSize = -50;
};
