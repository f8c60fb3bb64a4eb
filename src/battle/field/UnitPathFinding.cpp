#include "battle/field/UnitPathFinding.h"

#include <glm/geometric.hpp>

#include "battle/field/UnitController.h"
#include "engine/physics/NavigationAgent.h"
#include "engine/physics/NavigationObstacle.h"

namespace {

constexpr float kLeapSpeed = 20;
constexpr float kStopDistance = 0.5f;                     // it has arrived
constexpr float kBlockedDistance = 2, kBlockedSpeed = 1;  // it has nearly arrived and hardly moves any more
constexpr int kStanding = 40, kWalking = 50;              // who makes way for whom

}  // namespace

UnitPathFinding::UnitPathFinding(UnitController& unit, float speed) : speed_(speed) {
    SceneObject& object = unit.Owner();
    const float radius = std::max(unit.GetModelRadius() - 0.5f, 0.3f);
    mNavAgent = object.AddComponent<NavigationAgent>();
    mNavAgent->SetEnabled(false);
    mNavAgent->radius = radius;
    mNavAgent->height = unit.GetModelHeight();
    mNavAgent->angularSpeed = unit.turnSpeed;
    mNavAgent->acceleration = static_cast<float>(unit.acceleration);
    mNavAgent->stoppingDistance = kStopDistance;
    mNavObstacle = object.AddComponent<NavigationObstacle>();
    mNavObstacle->SetEnabled(false);
    mNavObstacle->radius = radius;
    mNavObstacle->height = unit.GetModelHeight();
    mNavObstacle->center = {0, unit.GetModelHeight() / 2, 0};
    mNavObstacle->moveThreshold = unit.GetModelRadius();
    ApplySpeed();
}

UnitPathFinding::~UnitPathFinding() {
    if (mNavAgent) mNavAgent->Destroy();
    if (mNavObstacle) mNavObstacle->Destroy();
}

void UnitPathFinding::UnitMoveTo(Vector3 position) {
    mNavAgent->SetEnabled(true);
    mNavAgent->avoidancePriority = kWalking;
    mNavAgent->SetDestination(position);
}

void UnitPathFinding::DisableNavAgent() {
    mNavAgent->avoidancePriority = kStanding;
    mNavAgent->SetEnabled(false);
    mNavObstacle->SetEnabled(true);
}

bool UnitPathFinding::DisableObstacle() {
    const bool wasThere = mNavObstacle->IsEnabled();
    mNavObstacle->SetEnabled(false);
    return wasThere;
}

bool UnitPathFinding::IsStop() const {
    if (!mNavAgent->IsEnabled() || mNavAgent->IsPathPending()) return false;
    const float left = mNavAgent->RemainingDistance();
    return left <= kStopDistance || (left <= kBlockedDistance && glm::length(mNavAgent->Velocity()) < kBlockedSpeed);
}

void UnitPathFinding::ModifySpeed(float speed) {
    speed_ = speed;
    ApplySpeed();
}

void UnitPathFinding::SetFastSpeed(bool isFast) {
    isFast_ = isFast;
    ApplySpeed();
}

void UnitPathFinding::ApplySpeed() { mNavAgent->speed = isFast_ ? kLeapSpeed : speed_; }
