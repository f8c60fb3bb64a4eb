#pragma once

// Gives an object its place in the drawing order: higher ones are drawn over lower ones.
class UIDepth : public Component {
public:
    void OnStart() override;

private:
    BOUND(UIDepth)
    bool isUI = true;  // off: it is made of effects or models rather than of graphics
    int order = 0;
};
