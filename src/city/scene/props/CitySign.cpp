#include "city/scene/props/CitySign.h"

#include "city/scene/HiddenUnderButtons.h"
#include "city/scene/OverScene.h"
#include "city/scene/ZNRtsCameraController.h"
#include "city/screen/CityEntry.h"
#include "engine/render/Camera.h"

BIND(CitySign)

namespace {

// Distances of the camera: up to the first one, signs have their full size, and from the second one on, they are
// hidden.
constexpr float kNear = 34, kFar = 40;
constexpr float kSmallest = 0.001f;  // a scale of 0 could not be inverted
constexpr float kRadius = 0.75f;     // radius of a sign at full size, in world units
constexpr float kLargest = 0.032f;   // radius of a sign on the screen, as a share of the screen's height
constexpr float kRoom = 1.3f;        // least distance between a button and the middle of a sign, in radii
constexpr double kInterval = 0.15;   // seconds between two searches for buttons
constexpr float kHideTime = 0.15f;   // seconds

// Returns the radius in which the camera would see a sign of full size at this point, as a share of the picture's
// height.
float RadiusOnScreen(const Camera& camera, Vector3 point) {
    const float distance = std::max(camera.nearest, camera.WorldToViewport(point).z);
    return kRadius / (2 * distance * std::tan(glm::radians(camera.fieldOfView) / 2));
}

}  // namespace

void CitySign::StayInView(bool isSo) {
    staysInView_ = isSo;
    Resize();
}

void CitySign::OnEnable() {
    isCityLarge_ = !CityEntry::IsPlayerNew();
    Resize();
}

void CitySign::Resize() {
    const auto view = ZNRtsCameraController::Instance();
    float size = 1;
    if (isCityLarge_ && view)
        size = staysInView_ ? SignScale()
                            : std::clamp((kFar - view->GetDistanceForCamera()) / (kFar - kNear), kSmallest, 1.f);
    if (const auto camera = Camera::Main()) {
        const float radius = RadiusOnScreen(*camera, Owner().Position());
        size = std::min(size, kLargest / radius);
        if (Clock::GameTime() >= nextLook_) {
            nextLook_ = Clock::GameTime() + kInterval;
            isCovered_ = size > kSmallest && IsUnderButton(size * radius * camera->PixelSize().y);
        }
        const float step = Clock::DeltaTime() / kHideTime;
        shown_ = std::clamp(isCovered_ ? 0.f : 1.f, shown_ - step, shown_ + step);
    }
    size = std::max(kSmallest, size * shown_);
    if (size == size_) return;
    size_ = size;
    Owner().SetLocalScale(Vector3(size));
}

// Returns whether a sign with this radius in pixels lies under a button, or close to one.
bool CitySign::IsUnderButton(float radius) const {
    const Vector3 place = Camera::Main()->WorldToScreen(Owner().Position());
    const Vector2 room(kRoom * radius);
    return place.z > 0 && IsUnderButtons(Vector2(place) - room, Vector2(place) + room);
}
