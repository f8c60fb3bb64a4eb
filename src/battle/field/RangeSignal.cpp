#include "battle/field/BaseUnitController.h"
#include "engine/physics/Collider.h"

// A ball around a unit that tells it who comes near.
class RangeSignal : public Component {
public:
    void OnTriggerEnter(Collider& other) override {
        if (const auto enemy = FindEnemy(other))
            isAttack ? owner_->EnterAttackRange(*enemy) : owner_->EnterRange(*enemy);
    }
    void OnTriggerExit(Collider& other) override {
        if (const auto enemy = FindEnemy(other)) isAttack ? owner_->ExitAttackRange(*enemy) : owner_->ExitRange(*enemy);
    }

private:
    BOUND(RangeSignal)

    Handle<BaseUnitController> FindEnemy(const Collider& other) {
        if (!owner_) owner_ = GetComponentInParents<BaseUnitController>();
        const auto unit = other.GetComponent<BaseUnitController>();
        return owner_ && unit && unit->group != owner_->group ? unit : nullptr;
    }

    bool isAttack = false;  // as far as it can strike; otherwise, as far as it can see
    Handle<BaseUnitController> owner_;
};

BIND(RangeSignal, isAttack)
