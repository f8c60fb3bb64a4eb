#include "battle/field/OvrenRTSManager.h"
#include "battle/field/RTSUnitManager.h"
#include "battle/screen/CameraController.h"
#include "engine/input/Input.h"

namespace {

constexpr float kHalfLength = 5;  // of an area, for each unit of its scale
constexpr double kIdle = 3;       // seconds without a touch
constexpr float kUnhurried = 60;  // how slowly the camera then goes to the front
constexpr float kPace = 10, kMostLead = 5;

float BackOf(const SceneObject& area) { return area.Position().x - kHalfLength * area.LocalScale().x; }
float FrontOf(const SceneObject& area) { return area.Position().x + kHalfLength * area.LocalScale().x; }

void SetFront(SceneObject& area, float front) {
    const float back = BackOf(area);
    const Vector3 position = area.Position(), scale = area.LocalScale();
    area.SetPosition({(back + front) / 2, position.y, position.z});
    area.SetLocalScale({(front - back) / (2 * kHalfLength), scale.y, scale.z});
}

}  // namespace

float OvrenRTSManager::GetMinXSize() const { return BackOf(*attackWalkPosition); }
float OvrenRTSManager::GetMaxXSize() const { return FrontOf(*attackWalkPosition); }
float OvrenRTSManager::GetMaxZSize() const { return kHalfLength * attackWalkPosition->LocalScale().z; }
float OvrenRTSManager::GetMinZSize() const { return -GetMaxZSize(); }

bool OvrenRTSManager::ContainRectPosition(float x, float z) const {
    return x > GetMinXSize() && x < GetMaxXSize() && std::abs(z) < GetMaxZSize();
}

Vector3 OvrenRTSManager::GetTargetPositionForGroup(int group) const {
    return group == Defender_Group ? originAttackPosition : originDefenderPosition;
}

// The player can land as far as his first unit has come. The farther off that is, the faster the border follows.
void OvrenRTSManager::CalUnitInitPosition() {
    const float first = unitManager->CalFistAttackUnitPosition().x, front = GetMaxXSize();
    if (first <= 0) return;
    const float speed = kPace * std::min(std::abs(first - front), kMostLead);
    SetFront(*attackWalkPosition, MoveTowards(front, first, speed * Clock::DeltaTime()));
}

void OvrenRTSManager::ShowAttackGroupArea() { attackWalkPosition->SetActive(true); }
void OvrenRTSManager::HideAttackGroupArea() { attackWalkPosition->SetActive(false); }

void OvrenRTSManager::LeadCamera() {
    const auto& camera = CameraController::Instance();
    if (!camera) return;
    const double now = Clock::GameTime();
    if (!Input::Current().Touches().empty() || Clock::TimeScale() < 1 || !startCalPosition || EndBattle) {
        lastClickTime = now;
        camera->LetCamera();
    } else if (now - lastClickTime > kIdle) {
        camera->rtsMoveSpeed = kUnhurried;
        camera->MoveCamera({GetMaxXSize(), 0, 0});
    }
}
