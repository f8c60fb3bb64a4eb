#pragma once

class BaseUnitController;

enum class BuffState : int32_t { NOT_STARTED = 0, IN_DELAY = 1, EFFECTIVE = 2, FINISHED = 3 };

struct BuffInfo {
    // Delay: seconds until the visible effect and the healing begin. Duration: seconds from then until the buff ends.
    float Delay = 0, Duration = 0;
};

namespace RTS {

// One instance of a buff on a unit, and the effect that shows it. The buff changes the unit's values at once. The
// visible effect and the healing start after the buff's delay.
class Buff : public Component {
public:
    Handle<BaseUnitController> controller, from;  // the unit that carries the buff; the unit that has cast it
    BuffInfo Info;
    Delegate<void(int)> OnFinish;  // called with the buff's id when this instance ends

    void Init(int id);
    BuffState State() const { return mState; }
    void NotifyBuffFinish() { FadeAway(); }  // ends the buff before its time

private:
    BOUND(Buff)
    void TakeEffect();
    void FadeAway();

    int buffId = 0;
    BuffState mState = BuffState::NOT_STARTED;
};

}  // namespace RTS

// Base class of components that change the look of a unit while it has a buff.
class BuffRoot : public Component {
public:
    virtual void PlayEffect(BaseUnitController& /*unit*/) {}

private:
    BOUND(BuffRoot)
};

// Plays the sound of a buff some time after the cast. The object comes from the pool and returns there by itself.
class BuffSound : public Component {
public:
    void InitSound(const std::string& name, float delay, Vector3 position);

private:
    BOUND(BuffSound)
    void PlayBuffSound();
    void Recycle();

    std::string soundName;
    Vector3 playPosition{0};
};
