#pragma once

// Stretches an element back over the parts of the screen that a notch takes from its panel, such as a background
// that shall reach the edges.
class OvrenUIAdaptationForSafeArea : public Component {
public:
    void Adaptate();  // the first call does it; animations call it before they begin
    void Ratio();     // anew, for other margins

    void OnStart() override;

private:
    BOUND(OvrenUIAdaptationForSafeArea)
    bool left = true, right = true, top = false, bottom = false;
    bool isDone = false;
    Vector2 moved_{0}, grown_{0};  // by the last call
};
