#pragma once

// Sets the place of its object in the drawing order. Objects with a higher `order` are drawn over the others.
class UIDepth : public Component {
public:
    void OnStart() override;

private:
    BOUND(UIDepth)
    bool isUI = true;  // false: the object consists of effects or models, not of canvas graphics
    int order = 0;
};
