#pragma once

// Shakes the view for a moment, for example when the ground breaks. It doesn't disturb other code that moves the
// camera.
class ScreenShake : public Component {
public:
    static constexpr int kFrameOrder = 1000;  // updated after the components that move the camera

    void OnStart() override;
    void OnFrame() override;
    void OnLateFrame() override;
    void OnDisable() override { PutBack(); }

private:
    BOUND(ScreenShake)
    void SetUpdateFlag() { updateFlag = true; }
    void PutBack();

    float delayTime = 0.6f, shakeDuration = 0.3f;  // seconds
    float decreaseFactor = 1;                      // factor by which the duration runs down
    float shakeAmount = 0.7f;                      // steps

    bool updateFlag = false;  // the delay is over
    Handle<SceneObject> camera_;
    Vector3 place_{0}, shaken_{0};
};
