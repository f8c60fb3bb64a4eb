#pragma once
#include "engine/motion/Ease.h"

namespace engine {

// A place from which the real camera may look, with its own field of view. Of all active ones, the one with the
// highest priority is used; among equals, the one that was switched on last.
class VirtualCamera : public Component {
public:
    int priority = 10;
    float fieldOfView = 60;

    // Returns the virtual camera that is used now; null if none is active.
    static Handle<VirtualCamera> First();

    void OnEnable() override;
    void OnDisable() override;

private:
    BOUND(VirtualCamera)
};

// Moves the camera on its object to the place of `VirtualCamera::First`, and blends from one virtual camera to the
// next. While it is disabled, other code can move the camera.
class CameraBlender : public Component {
public:
    // Order of this component's OnLateFrame: after the component that moves the city's camera, which has a lower order,
    // and before everything that follows the view.
    static constexpr int kFrameOrder = -50;

    float duration = 0.5f;  // seconds of game time for a change between two virtual cameras
    Ease ease = Ease::InOutCubic;

    Handle<VirtualCamera> Live() const { return live_; }
    bool IsBlending() const { return progress_ < duration; }

    void OnEnable() override;
    void OnLateFrame() override;

private:
    BOUND(CameraBlender)
    struct View {
        Vector3 position{0};
        Quaternion rotation{1, 0, 0, 0};
        float fieldOfView = 60;
    };

    Handle<VirtualCamera> live_;
    View from_;  // the view from which the current change started
    float progress_ = 0;
};

}  // namespace engine
