/*
 * Small components that switch scene objects on and off, at once or after a delay. LoadingLook
 * instead destroys its object when the event ChangeScenes arrives.
 */
#include "battle/field/looks/EffectParts.h"

#include "core/OvrenEventManager.h"

BIND(EffectConfigOnPosePLay, EffectObjs)
BIND(ParticleController, ps)
BIND(Delay, delayTime)
BIND(LoadingLook)

void EffectConfigOnPosePLay::Play(bool isPlay) {
    for (const auto& effect : EffectObjs) {
        if (!effect) continue;
        // Switching off first makes an effect that is already active start again.
        effect->SetActive(false);
        effect->SetActive(isPlay);
    }
}

void ParticleController::EnableGo() { ps->SetActive(true); }
void ParticleController::DisableGo() { ps->SetActive(false); }

// Sets each descendant itself, so children that were inactive on their own are switched too.
static void SetAllActive(SceneObject& object, bool isActive) {
    object.SetActive(isActive);
    for (SceneObject* child : object.Children()) SetAllActive(*child, isActive);
}

void Delay::Init() {
    SetAllActive(Owner(), false);
    // A second Init during the delay restarts the wait instead of leaving two calls pending.
    CancelCall(&Delay::DelayFunc);
    CallAfter(delayTime, &Delay::DelayFunc);
}

void Delay::DelayFunc() { SetAllActive(Owner(), true); }

void LoadingLook::OnCreate() { OvrenEventManager::RegisterMessage(EventName::ChangeScenes, this, &LoadingLook::End); }

void LoadingLook::End() { Owner().Destroy(); }
