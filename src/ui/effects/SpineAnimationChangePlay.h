#pragma once

// Plays the animations of its object's figure one after the other, in random order.
class SpineAnimationChangePlay : public Component {
public:
    void ChangeAnimation();

    void OnCreate() override;

private:
    BOUND(SpineAnimationChangePlay)
};
