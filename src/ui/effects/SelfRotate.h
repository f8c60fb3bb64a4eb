#pragma once

// Rotates its object until it is paused.
class SelfRotate : public Component {
public:
    void PlayStarRotate() { rotateFlag = true; }
    void PauseStarRotate() { rotateFlag = false; }

    void OnFrame() override;

protected:
    float x = 0, y = 0, z = 0;  // rotation speed around each of the object's axes, in degrees a second

private:
    BOUND(SelfRotate)
    bool rotateFlag = true;
};

// Rotates its object at a random speed. The events Pause_Star_Rotate and Play_Star_Rotate pause and continue all such
// objects together.
class SelfRotateRandom : public SelfRotate {
public:
    SelfRotateRandom() { x = y = z = 5; }
    void OnCreate() override;

private:
    BOUND(SelfRotateRandom)
    float randomvaluesMin = 0.1f, randomvaluesMax = 1;
};
