#pragma once

// Plays the clips of its object's ClipPlayer one after the other, in random order.
class SpineAnimationChangePlay : public Component {
public:
    void ChangeAnimation();

    void OnFrame() override;

private:
    BOUND(SpineAnimationChangePlay)
};
