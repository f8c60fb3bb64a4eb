#pragma once

// The effect shown where a unit is hit. It comes from the pool and returns there by itself.
class DamageEffect : public Component {
public:
    void PlayeEffect();

private:
    BOUND(DamageEffect)
    void Recyle();

    float showTime = 1;  // seconds until the effect returns to the pool
};
