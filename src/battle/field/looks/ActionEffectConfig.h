#pragma once

// An effect that goes with something that a fighter does, such as dust below his steps. It comes from the pool and goes
// back by itself.
class ActionEffectConfig : public Component {
public:
    void StartPlay(float delay) { CallAfter(delay, &ActionEffectConfig::PlayEffect); }

private:
    BOUND(ActionEffectConfig)
    void PlayEffect();
    void Recycle();

    float showTime = 1;  // seconds
};
