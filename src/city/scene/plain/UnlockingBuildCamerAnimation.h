#pragma once

// While its object is shown, the main camera looks from another place, to which it glides; then it glides back.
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
