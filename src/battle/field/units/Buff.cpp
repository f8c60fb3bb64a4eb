#include "battle/field/units/Buff.h"

#include "battle/field/looks/FigureLook.h"
#include "battle/field/units/BaseUnitController.h"
#include "core/AudioManager.h"
#include "core/OvrenObjectPool.h"

namespace RTS {

BIND(Buff)

void Buff::Init(int id) {
    buffId = id;
    mState = BuffState::IN_DELAY;
    CallAfter(Info.Delay, &Buff::TakeEffect);
}

void Buff::TakeEffect() {
    Owner().SetActive(!controller || controller->IsLive());  // fallen units show no effects
    mState = BuffState::EFFECTIVE;
    CallAfter(Info.Duration, &Buff::FadeAway);
    if (controller) controller->CheckAddBlood(buffId, from);
}

void Buff::FadeAway() {
    CancelAllCalls();
    mState = BuffState::FINISHED;
    OnFinish(buffId);
    Owner().Destroy();
}

}  // namespace RTS

// Makes the unit nearly invisible while the buff lasts.
class BuffInvisible : public BuffRoot {
public:
    void PlayEffect(BaseUnitController& unit) override { disguise_.PutOn(unit.Owner(), matName); }
    void OnDestroy() override { disguise_.TakeOff(); }

private:
    BOUND(BuffInvisible)
    std::string matName;
    Disguise disguise_;
};

BIND(BuffRoot)
BIND(BuffInvisible, matName)
BIND(BuffSound)

void BuffSound::InitSound(const std::string& name, float delay, Vector3 position) {
    soundName = name;
    playPosition = position;
    CallAfter(delay, &BuffSound::PlayBuffSound);
}

void BuffSound::PlayBuffSound() {
    AudioManager::PlayPVEFXSound(soundName, playPosition);
    CallAfter(0.5, &BuffSound::Recycle);
}

void BuffSound::Recycle() { OvrenObjectPool::Recycle(this); }
