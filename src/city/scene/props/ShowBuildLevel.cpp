#include "city/scene/props/ShowBuildLevel.h"

#include "city/scene/ZNRtsCameraController.h"
#include "city/screen/CityEntry.h"
#include "engine/render/TextMesh.h"

BIND(ShowBuildLevel, levelText)

namespace {

// Distances of the camera: up to the first one, all signs have their full size, and from the second one on, only those
// of buildings that can be upgraded are shown.
constexpr float kNear = 34, kFar = 40;
constexpr float kSmallest = 0.001f;  // a scale of 0 could not be inverted

}  // namespace

void ShowBuildLevel::ShowLevel(int level) {
    levelText->text = std::to_string(level);
    isCityLarge_ = !CityEntry::IsPlayerNew();
    Owner().SetActive(true);
    Resize();
}

void ShowBuildLevel::StayInView(bool isSo) {
    staysInView_ = isSo;
    Resize();
}

void ShowBuildLevel::OnLateFrame() { Resize(); }

void ShowBuildLevel::Resize() {
    const auto view = ZNRtsCameraController::Instance();
    const bool isFull = staysInView_ || !isCityLarge_ || !view;
    const float size = isFull ? 1 : std::clamp((kFar - view->GetDistanceForCamera()) / (kFar - kNear), kSmallest, 1.f);
    if (size == size_) return;
    size_ = size;
    Owner().SetLocalScale(Vector3(size));
}
