#pragma once

// Collects the output of all mines when the player shakes the phone in the city.
class CellphoneVibrate : public Component {
public:
    void OnStart() override;
    void OnFrame() override;

private:
    BOUND(CellphoneVibrate)
    float distance = 1;  // how much the acceleration along x must grow from one frame to the next to count as shaking
    float greoDistance = 2;  // how much the acceleration without gravity must grow along x to count as shaking
    float old_x = 0, old_greo_x = 0;
};
