/*
 * Times a buff through two calls in a row: the delay, then the duration.
 */
#include "battle/field/Buff.h"

#include "gds/FightBuff.h"

namespace RTS {

BIND(Buff)

void Buff::Init(const Ovren::GDS::FightBuff& row) {
    ID = row.GetID();
    duration_ = static_cast<float>(row.GetTime()) / 1000;
    // A delay of 500 and a time of 3000 let it start after 0.5 seconds and end after 3.5.
    CallAfter(static_cast<float>(row.GetDelay()) / 1000, &Buff::TakeEffect);
}

void Buff::TakeEffect() {
    Owner().SetActive(true);
    CallAfter(duration_, &Buff::FadeAway);
    OnEffective(ID);
}

void Buff::FadeAway() {
    // NotifyBuffFinish can come during the delay, when TakeEffect is still pending.
    CancelAllCalls();
    OnFinish(ID);
    Owner().Destroy();
}

}  // namespace RTS
