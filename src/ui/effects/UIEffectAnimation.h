#pragma once

// Lets a picture turn, swell and change its colour, there and back without end.
class UIEffectAnimation : public Component {
public:
    void PauseAnimation();
    void RestartAnimation();

    void OnCreate() override;

private:
    BOUND(UIEffectAnimation)
    Handle<Image> image;
    Vector3 rotationVal{0}, scaleVal{1};
    Color colorVal;
    float unitTime = 1;  // seconds until the picture has changed completely, and again until it is back
    std::array<Tweener, 3> tweens_;
};
