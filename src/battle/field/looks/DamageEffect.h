#pragma once

// What is seen where somebody is hit. It comes from the pool and goes back by itself.
class DamageEffect : public Component {
public:
    void PlayeEffect();

private:
    BOUND(DamageEffect)
    void Recyle();

    float showTime = 1;  // seconds
};
