#include "ui/effects/SelfRotate.h"

#include "core/OvrenEventManager.h"
#include "engine/render/ParticleSystem.h"

BIND(SelfRotate, x, y, z, rotateFlag)
BIND(SelfRotateRandom, randomvaluesMin, randomvaluesMax)

void SelfRotate::OnFrame() {
    if (rotateFlag)
        Owner().SetLocalRotation(Owner().LocalRotation() * FromAngles(Vector3(x, y, z) * Clock::DeltaTime()));
}

void SelfRotateRandom::OnCreate() {
    const Spread part(randomvaluesMin, randomvaluesMax);
    for (float* speed : {&x, &y, &z}) *speed *= part.Pick();
    OvrenEventManager::RegisterMessage(EventName::Play_Star_Rotate, this, &SelfRotateRandom::PlayStarRotate);
    OvrenEventManager::RegisterMessage(EventName::Pause_Star_Rotate, this, &SelfRotateRandom::PauseStarRotate);
}
