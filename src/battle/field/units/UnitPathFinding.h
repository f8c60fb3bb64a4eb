#pragma once

namespace engine {
class CapsuleCollider;
class NavigationAgent;
class NavigationObstacle;
}  // namespace engine

// Moves a unit over the field. While it stands, other units walk around it. Does nothing for a unit that can't move.
class UnitPathFinding {
public:
    void InitPathFinding(SceneObject& unit, float originSpeed, float turnSpeed, float acceleration,
                         const CapsuleCollider& collider);
    Handle<NavigationAgent> GetNavMeshAgent() const { return mNavAgent; }
    Handle<NavigationObstacle> GetNavMeshObstacle() const { return mNavObstacle; }

    void UnitMoveTo(Vector3 position);
    void DisableNavAgent();       // stops the unit; others then walk around it
    bool IsOpenObstacle() const;  // whether other units walk around this one
    void DisaleObstacle();
    bool IsStop() const;  // whether the unit has arrived, or can't get any nearer

    float GetUnitSpeed() const { return mOriginSpeed; }
    void ModifySpeed(float speed);
    void SetFastSpeed();  // sets the speed for a leap at an enemy
    void SetNormalSpeed();

private:
    Handle<NavigationAgent> mNavAgent;
    Handle<NavigationObstacle> mNavObstacle;
    float mOriginSpeed = 0, currentSpeed = 0;  // speed without buffs; current speed, with buffs
};
