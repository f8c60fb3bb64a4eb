/*
 * Steers one unit with two components that InitPathFinding adds switched off: an agent that walks
 * and an obstacle that stands in the way. UnitMoveTo turns the agent on, and DisableNavAgent swaps
 * it for the obstacle. UnitMoveTo leaves the obstacle as it is, so switching that off is a
 * separate call to DisaleObstacle.
 */
#include "battle/field/units/UnitPathFinding.h"

#include "engine/physics/Collider.h"
#include "engine/physics/NavigationAgent.h"
#include "engine/physics/NavigationObstacle.h"

namespace {

constexpr float kLeapSpeed = 20;
constexpr float kStopDistance = 0.5f;  // distance from the destination at which a unit has arrived
// A unit this near to its destination, and this slow, counts as arrived.
constexpr float kBlockedDistance = 2, kBlockedSpeed = 1;
constexpr int kStanding = 40, kWalking = 50;  // priorities: walking units avoid standing ones

}  // namespace

void UnitPathFinding::InitPathFinding(SceneObject& unit, float originSpeed, float turnSpeed, float acceleration,
                                      const CapsuleCollider& collider) {
    // With speed 0 neither component is added, and the null checks in the other methods turn their
    // calls into no-ops.
    if (originSpeed == 0) return;
    mOriginSpeed = currentSpeed = originSpeed;
    // Slimmer than the collider, but at least 0.3: a collider radius of 1.5 gives 1.0, and 0.6
    // gives 0.3.
    const float radius = std::max(collider.radius - 0.5f, 0.3f);
    mNavAgent = unit.AddComponent<NavigationAgent>();
    mNavAgent->SetEnabled(false);
    mNavAgent->radius = radius;
    mNavAgent->height = collider.height;
    mNavAgent->speed = originSpeed;
    mNavAgent->angularSpeed = turnSpeed;
    mNavAgent->acceleration = acceleration;
    mNavAgent->stoppingDistance = kStopDistance;
    mNavAgent->avoidancePriority = kStanding;
    mNavObstacle = unit.AddComponent<NavigationObstacle>();
    mNavObstacle->SetEnabled(false);
    mNavObstacle->radius = radius;
    mNavObstacle->height = collider.height;
    mNavObstacle->center = collider.center;
    mNavObstacle->moveThreshold = collider.radius;
}

void UnitPathFinding::UnitMoveTo(Vector3 position) {
    if (!mNavAgent) return;
    mNavAgent->SetEnabled(true);
    mNavAgent->avoidancePriority = kWalking;
    mNavAgent->SetDestination(position);
}

void UnitPathFinding::DisableNavAgent() {
    if (!mNavAgent) return;
    mNavAgent->avoidancePriority = kStanding;
    mNavAgent->SetEnabled(false);
    mNavObstacle->SetEnabled(true);
}

bool UnitPathFinding::IsOpenObstacle() const { return mNavObstacle && mNavObstacle->IsEnabled(); }

void UnitPathFinding::DisaleObstacle() {
    if (mNavObstacle) mNavObstacle->SetEnabled(false);
}

bool UnitPathFinding::IsStop() const {
    // A disabled agent gives false, so a unit already halted by DisableNavAgent doesn't report a
    // stop.
    if (!mNavAgent || !mNavAgent->IsEnabled() || mNavAgent->IsPathPending()) return false;
    const float left = mNavAgent->RemainingDistance();
    // With 1.5 left, a speed of 0.4 counts as stopped, but a speed of 3 doesn't.
    return left <= kStopDistance || (left <= kBlockedDistance && glm::length(mNavAgent->Velocity()) < kBlockedSpeed);
}

void UnitPathFinding::ModifySpeed(float speed) {
    currentSpeed = speed;
    SetNormalSpeed();
}

// Leaves currentSpeed alone, so SetNormalSpeed can return to the buffed speed afterwards.
void UnitPathFinding::SetFastSpeed() {
    if (mNavAgent) mNavAgent->speed = kLeapSpeed;
}

void UnitPathFinding::SetNormalSpeed() {
    if (mNavAgent) mNavAgent->speed = currentSpeed;
}
