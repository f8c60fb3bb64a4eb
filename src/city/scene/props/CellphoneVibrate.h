#pragma once

// Collects the output of all mines when the player shakes the phone in the city.
class CellphoneVibrate : public Component {
public:
    void OnStart() override;
    void OnFrame() override;

private:
    BOUND(CellphoneVibrate)
    float distance = 1;      // x acceleration must rise by more than this between two frames to count as shaking
    float greoDistance = 2;  // x acceleration without gravity must rise by more than this to count as shaking
    float old_x = 0, old_greo_x = 0;
};
