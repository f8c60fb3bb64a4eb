#pragma once

namespace engine {
class CapsuleCollider;
class NavigationAgent;
class NavigationObstacle;
}  // namespace engine

// Walks a unit over the field. While it stands, the others walk around it. One that cannot move does neither.
class UnitPathFinding {
public:
    void InitPathFinding(SceneObject& unit, float originSpeed, float turnSpeed, float acceleration,
                         const CapsuleCollider& collider);
    Handle<NavigationAgent> GetNavMeshAgent() const { return mNavAgent; }
    Handle<NavigationObstacle> GetNavMeshObstacle() const { return mNavObstacle; }

    void UnitMoveTo(Vector3 position);
    void DisableNavAgent();       // it stands
    bool IsOpenObstacle() const;  // the others walk around it
    void DisaleObstacle();
    bool IsStop() const;  // it has arrived, or cannot get any nearer

    float GetUnitSpeed() const { return mOriginSpeed; }
    void ModifySpeed(float speed);
    void SetFastSpeed();  // it leaps at somebody
    void SetNormalSpeed();

private:
    Handle<NavigationAgent> mNavAgent;
    Handle<NavigationObstacle> mNavObstacle;
    float mOriginSpeed = 0, currentSpeed = 0;  // without buffs, and with them
};
