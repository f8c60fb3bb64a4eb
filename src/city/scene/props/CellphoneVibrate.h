#pragma once

// In the city, a shake of the phone empties all mines.
class CellphoneVibrate : public Component {
public:
    void OnStart() override;
    void OnFrame() override;

private:
    BOUND(CellphoneVibrate)
    float distance = 1;      // how much the acceleration has to change from one frame to the next
    float greoDistance = 2;  // the same without gravity
    float old_x = 0, old_greo_x = 0;
};
