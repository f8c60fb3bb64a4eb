#pragma once

// Has the figure of its object do something else again and again, as it likes.
class SpineAnimationChangePlay : public Component {
public:
    void ChangeAnimation();

    void OnCreate() override;

private:
    BOUND(SpineAnimationChangePlay)
};
