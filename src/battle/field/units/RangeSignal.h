#pragma once

class BaseUnitController;

// A ball around a unit that tells it who comes near.
class RangeSignal : public Component {
public:
    static constexpr int ATTACK_RANGE_TYPE = 0, LOOK_RANGE_TYPE = 1;  // as far as it can strike, or see
    int type = ATTACK_RANGE_TYPE;
    Handle<BaseUnitController> cont;  // whom it tells; unless that is said, the unit that carries it

    void OnTriggerEnter(Collider& other) override;
    void OnTriggerExit(Collider& other) override;

private:
    BOUND(RangeSignal)
    Handle<BaseUnitController> FindEnemy(const Collider& other);
};
