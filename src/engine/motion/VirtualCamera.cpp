#include "engine/motion/VirtualCamera.h"

#include "engine/motion/TweenChange.h"
#include "engine/render/Camera.h"

namespace engine {

BIND(VirtualCamera, priority, fieldOfView)
BIND(CameraBlender, duration, ease)

namespace {
std::vector<VirtualCamera*> active;  // in the order in which they were switched on
}

void VirtualCamera::OnEnable() { active.push_back(this); }
void VirtualCamera::OnDisable() { std::erase(active, this); }

Handle<VirtualCamera> VirtualCamera::First() {
    VirtualCamera* first = nullptr;
    for (VirtualCamera* camera : active)
        if (!first || camera->priority >= first->priority) first = camera;
    return first;
}

void CameraBlender::OnEnable() { live_ = nullptr; }

void CameraBlender::OnLateFrame() {
    const auto camera = GetComponent<Camera>();
    const Handle<VirtualCamera> wanted = VirtualCamera::First();
    if (!camera || !wanted) return;
    SceneObject& object = Owner();
    if (wanted != live_) {
        // Starts from the view that the camera shows now. So nothing jumps, even if the previous change hasn't ended
        // yet.
        live_ = wanted;
        from_ = {object.Position(), object.Rotation(), camera->fieldOfView};
        progress_ = 0;
    }
    progress_ += Clock::DeltaTime();
    const float part = duration > 0 ? static_cast<float>(Eased(ease, std::min(progress_ / duration, 1.f))) : 1;
    const SceneObject& goal = live_->Owner();
    object.SetPosition(Between(from_.position, goal.Position(), part));
    object.SetRotation(glm::slerp(from_.rotation, goal.Rotation(), part));
    camera->fieldOfView = Between(from_.fieldOfView, live_->fieldOfView, part);
}

}  // namespace engine
