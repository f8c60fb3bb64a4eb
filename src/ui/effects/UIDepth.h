#pragma once

// Gives an object its place in the drawing order: higher ones are drawn over lower ones.
class UIDepth : public Component {
public:
    void OnStart() override;

private:
    BOUND(UIDepth)
    bool isUI = true;  // false: the object consists of effects or models, not of canvas graphics
    int order = 0;
};
