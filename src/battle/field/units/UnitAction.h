#pragma once
#include <vector>

class BaseUnitController;

// Whom a unit sees, and whom of them it would fight.
class UnitAction : public Object {
public:
    explicit UnitAction(BaseUnitController& owner) : owner_(&owner) {}

    void EnterRange(BaseUnitController& enemy);
    void ExitRange(BaseUnitController& enemy);
    size_t GetmEnemiesCount() const { return mEnemiesInRange.size(); }

    Handle<BaseUnitController> FindNearest() const;  // of those whom it sees
    // The same; if it sees nobody, the nearest on the whole field.
    Handle<BaseUnitController> FindEnemy() const;
    // One whom it sees and who is nearer than that.
    Handle<BaseUnitController> FindEnemyByDistance(float distance) const;

private:
    bool CanReach(const BaseUnitController& enemy) const;
    void EnemyDieHandler(BaseUnitController& enemy);

    BaseUnitController* owner_;                               // which has this
    std::vector<Handle<BaseUnitController>> mEnemiesInRange;  // in the order in which they came
};
