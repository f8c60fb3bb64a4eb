#pragma once

// Moves an element of the city's HUD out by the margins that a notch leaves.
class CityUIAdaptationForSafeArea : public Component {
public:
    void Adaptate();  // moves the element; only the first call has an effect

    void OnStart() override { Adaptate(); }

private:
    BOUND(CityUIAdaptationForSafeArea)
    bool left = false, right = false, top = false, bottom = false;
    bool isDone = false;
};
