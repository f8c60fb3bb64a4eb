#pragma once

// Moves its object up and down. The distance varies a little at random, and so does the direction in which it starts.
class AniTranPosY : public Component {
public:
    void OnCreate() override;
    void OnFrame() override;

private:
    BOUND(AniTranPosY)
    float Distance = 0.5f;        // distance from the middle of the movement to its upper and lower end
    float RandomDistance = 0.1f;  // largest random addition to Distance
    float Frequecy = 1;           // speed (not a frequency, in spite of the name), in units per second
    float chuShiPos = 0;          // height of the middle in the world; taken from the object when it is created
    bool IsUp = false;            // true: the object moves down, in spite of the name
};
