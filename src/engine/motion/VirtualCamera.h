#pragma once
#include "engine/Component.h"
#include "engine/motion/Ease.h"

namespace engine {

class Camera;

// A place from which the real camera may look, with its own field of view. Of all active ones, the one with the
// highest priority is used; among equals, the one that was switched on last.
class VirtualCamera : public Component {
public:
    int priority = 10;
    float fieldOfView = 60;

    // The one that is used now; nothing when none is active.
    static Handle<VirtualCamera> First();

    void OnEnable() override;
    void OnDisable() override;

private:
    BOUND(VirtualCamera)
};

// Makes the camera on its object look from the virtual cameras' places, and glide from one to the next. While
// it is switched off, the camera is moved by whoever else does so.
class CameraBlender : public Component {
public:
    // After the game's own cameras, which have a lower one, and before all that follows the view.
    static constexpr int kFrameOrder = -50;

    float duration = 0.5f;  // of a change, in game time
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
    View from_;  // where the change began
    float progress_ = 0;
};

}  // namespace engine
