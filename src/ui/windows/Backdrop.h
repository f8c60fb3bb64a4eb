#pragma once

// Sits on the background behind a window. If windows lie over each other, their backgrounds together darken the scene
// only as much as the darkest one, and not more with each window.
class Backdrop : public Component {
public:
    void OnCreate() override;
    void OnEnable() override;
    void OnDisable() override;
    void OnLateFrame() override;

private:
    BOUND(Backdrop)
    float Opacity() const;  // without the effect of other backgrounds

    Handle<Graphic> color_;
    int number_ = 0;  // a later window has a higher number
};
