#pragma once

// Sets the place of its object in the drawing order. Objects with a higher `order` are drawn over the others.
class UIDepth : public Component {
public:
    void OnStart() override;

private:
    BOUND(UIDepth)
    bool isUI = true;  // whether the object consists of canvas graphics, and not of effects or models
    int order = 0;
};
