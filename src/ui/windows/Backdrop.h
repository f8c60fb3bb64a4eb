#pragma once

// Sits on the background behind a window. If windows lie over each other, their backgrounds together darken the scene
// only as much as the darkest one, and not more with each window. While a window above covers most of this one, this
// window's frame is hidden, so that no edges peep out.
class Backdrop : public Component {
public:
    void OnCreate() override;
    void OnEnable() override;
    void OnDisable() override;
    void OnLateFrame() override;

private:
    BOUND(Backdrop)
    float Opacity() const;  // without the effect of other backgrounds
    bool IsCoveredBy(const Backdrop& other) const;

    Handle<CanvasGroup> frame;
    Handle<Graphic> color_;
};
