#pragma once

// Shakes the view for a moment whenever its object appears, for example when the ground breaks. It doesn't disturb
// other code that moves the camera.
class ScreenShake : public Component {
public:
    static constexpr int kFrameOrder = 1000;  // updated after the components that move the camera

    void OnEnable() override;
    void OnFrame() override;
    void OnLateFrame() override;
    void OnDisable() override { PutBack(); }

private:
    BOUND(ScreenShake)
    void SetUpdateFlag() { updateFlag = true; }
    void PutBack();

    float delayTime = 0.6f, shakeDuration = 0.3f;  // seconds until the shaking begins, and its duration
    float decreaseFactor = 1;                      // factor for the speed at which that time runs out; 1 is real time
    float shakeAmount = 0.7f;                      // distance of the camera from its place at the beginning

    float left_ = 0;          // seconds for which the camera still shakes
    bool updateFlag = false;  // whether the delay is over, so that the camera may shake
    Handle<SceneObject> camera_;
    Vector3 place_{0}, shaken_{0};
};
