#include "ui/effects/ParticleMove.h"

#include "engine/render/ParticleSystem.h"

BIND(ParticleMove, ps, speed)

void ParticleMove::SetTarget(Handle<SceneObject> tf) {
    target = std::move(tf);
    ps->SetSpace(ParticleSystem::Space::Custom, &Owner());
}

void ParticleMove::Play(Handle<SceneObject> tf) {
    SetTarget(std::move(tf));
    if (!ps->IsPlaying()) ps->Play();
}

void ParticleMove::OnFrame() {
    if (!target || !ps->IsPlaying()) return;
    const Vector3 goal = Owner().PointToLocal(target->Position());
    const float part = 1 - std::pow(1 - speed, Clock::DeltaTime() * 30);
    for (auto& particle : ps->Particles()) particle.position = Lerp(particle.position, goal, part);
}
