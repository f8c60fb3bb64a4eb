#pragma once

// Lets its object hover up and down, each in its own time.
class AniTranPosY : public Component {
public:
    void OnCreate() override;
    void OnFrame() override;

private:
    BOUND(AniTranPosY)
    float Distance = 0.5f;        // from the middle of its way
    float RandomDistance = 0.1f;  // up to so much more
    float Frequecy = 1;           // units a second
    float chuShiPos = 0;          // the middle
    bool IsUp = false;            // it is on its way down
};
