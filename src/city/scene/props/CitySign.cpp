#include "city/scene/props/CitySign.h"

#include "city/scene/OverScene.h"
#include "city/scene/ZNRtsCameraController.h"
#include "city/screen/CityEntry.h"

BIND(CitySign)

namespace {

// Distances of the camera: up to the first one, signs have their full size, and from the second one on, they are
// hidden.
constexpr float kNear = 34, kFar = 40;
constexpr float kSmallest = 0.001f;  // a scale of 0 could not be inverted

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
    if (size == size_) return;
    size_ = size;
    Owner().SetLocalScale(Vector3(size));
}
