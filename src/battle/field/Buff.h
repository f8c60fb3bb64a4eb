#pragma once

class BaseUnitController;
namespace Ovren::GDS {
class FightBuff;
}

namespace RTS {

// One instance of a buff on a unit, as the effect that shows it. The unit itself reckons with the buff from the first
// moment on; what is seen and what heals comes after the buff's delay.
class Buff : public Component {
public:
    Delegate<void(int)> OnFinish;     // with the buff's id
    Delegate<void(int)> OnEffective;  // its delay is over

    void Init(const Ovren::GDS::FightBuff& row);
    void NotifyBuffFinish() { FadeAway(); }  // before its time

private:
    BOUND(Buff)
    void TakeEffect();
    void FadeAway();

    int ID = 0;
    float duration_ = 0;  // seconds
};

}  // namespace RTS
