#pragma once

class BaseUnitController;

// Keeps the enemies that a unit sees and can hit, and chooses the enemy to fight. For a tower, these are the enemies in
// its attack range.
class UnitAction : public Object {
public:
    explicit UnitAction(BaseUnitController& owner) : owner_(&owner) {}

    void EnterRange(BaseUnitController& enemy);
    void ExitRange(BaseUnitController& enemy);
    size_t GetmEnemiesCount() const { return mEnemiesInRange.size(); }

    // Returns the nearest enemy in sight that isn't invisible, or nothing.
    Handle<BaseUnitController> FindNearest() const;
    // Returns the nearest enemy in sight that isn't invisible. If there is none, returns the nearest one on the whole
    // field that the unit can hit.
    Handle<BaseUnitController> FindEnemy() const;
    // Returns an enemy in sight that isn't invisible and is nearer than `distance`, or nothing. Of several, it is the
    // one that came into sight last.
    Handle<BaseUnitController> FindEnemyByDistance(float distance) const;

private:
    bool CanReach(const BaseUnitController& enemy) const;
    void EnemyDieHandler(BaseUnitController& enemy);

    BaseUnitController* owner_;
    std::vector<Handle<BaseUnitController>> mEnemiesInRange;  // the enemies in sight, in the order in which they came
};
