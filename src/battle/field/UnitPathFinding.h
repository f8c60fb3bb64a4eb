#pragma once

class UnitController;
namespace engine {
class NavigationAgent;
class NavigationObstacle;
}  // namespace engine

// Walks a unit over the field. While it stands, the others walk around it.
class UnitPathFinding : public Object {
public:
    UnitPathFinding(UnitController& unit, float speed);
    ~UnitPathFinding() override;

    void UnitMoveTo(Vector3 position);
    void DisableNavAgent();  // it stands
    bool DisableObstacle();  // the others may walk through it; false when they could already
    bool IsStop() const;     // it has arrived, or cannot get any nearer

    void ModifySpeed(float speed);   // until the next change
    void SetFastSpeed(bool isFast);  // it leaps at somebody

private:
    void ApplySpeed();

    Handle<NavigationAgent> mNavAgent;
    Handle<NavigationObstacle> mNavObstacle;
    float speed_;
    bool isFast_ = false;
};
