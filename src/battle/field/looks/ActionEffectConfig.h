#pragma once

// An effect that accompanies an action of a fighter, such as dust below its steps. It comes from the pool and returns
// there by itself.
class ActionEffectConfig : public Component {
public:
    void StartPlay(float delay) { CallAfter(delay, &ActionEffectConfig::PlayEffect); }

private:
    BOUND(ActionEffectConfig)
    void PlayEffect();
    void Recycle();

    float showTime = 1;  // seconds until the effect returns to the pool
};
