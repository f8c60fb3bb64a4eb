#pragma once

// Moves the main camera smoothly to EndPos when this object becomes active. With IsMoveBackOrigionPos, the camera moves
// back the first time that the object becomes inactive.
class UnlockingBuildCamerAnimation : public Component {
public:
    void OnEnable() override;
    void OnDisable() override;

private:
    BOUND(UnlockingBuildCamerAnimation)
    void MoveCamera(Vector3 place);

    Vector3 EndPos{-32, 15, 23};
    bool IsMoveBackOrigionPos = true;
    Vector3 startPos{0};
};
