#pragma once

// Extends an element into the parts of the screen that the notch takes from its panel, such as a background that must
// reach the edges.
class OvrenUIAdaptationForSafeArea : public Component {
public:
    void Adaptate();  // adapts the element at the first call; animations call it before they begin
    void Ratio();     // adapts the element again after the margins have changed

    void OnStart() override;

private:
    BOUND(OvrenUIAdaptationForSafeArea)
    bool left = true, right = true, top = false, bottom = false;
    bool isDone = false;
    // How far the latest call of Ratio() has moved and enlarged the element; the next call undoes that.
    Vector2 moved_{0}, grown_{0};
};
