#pragma once

class BaseUnitController;

// A sphere around a unit that reports which enemies enter and leave it.
class RangeSignal : public Component {
public:
    // Values of `type`: the sphere covers the unit's attack range, or its sight.
    static constexpr int ATTACK_RANGE_TYPE = 0, LOOK_RANGE_TYPE = 1;
    int type = ATTACK_RANGE_TYPE;
    Handle<BaseUnitController> cont;  // the unit that gets the reports; by default the unit that carries the sphere

    void OnTriggerEnter(Collider& other) override;
    void OnTriggerExit(Collider& other) override;

private:
    BOUND(RangeSignal)
    Handle<BaseUnitController> FindEnemy(const Collider& other);
};
