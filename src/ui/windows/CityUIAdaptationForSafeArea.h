#pragma once

// Moves an element of the city's HUD towards the edge of the screen, into the margin that is kept free for a notch.
class CityUIAdaptationForSafeArea : public Component {
public:
    void Adaptate();  // moves the element; only the first call has an effect

    void OnStart() override { Adaptate(); }

private:
    BOUND(CityUIAdaptationForSafeArea)
    bool left = false, right = false, top = false, bottom = false;
    bool isDone = false;
};
