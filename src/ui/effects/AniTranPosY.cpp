/*
 * Moves the object at an even speed between two heights, Distance below and above where it was
 * created.
 */
#include "ui/effects/AniTranPosY.h"

#include "engine/render/ParticleSystem.h"

BIND(AniTranPosY, Distance, RandomDistance, Frequecy)

void AniTranPosY::OnCreate() {
    Distance += Spread(0, RandomDistance).Pick();
    IsUp = Spread(0, 1).Pick() < 0.5f;
    chuShiPos = Owner().Position().y;
}

void AniTranPosY::OnFrame() {
    Vector3 position = Owner().Position();
    const float end = chuShiPos + (IsUp ? -Distance : Distance);
    position.y = MoveTowards(position.y, end, Frequecy * Clock::DeltaTime());
    Owner().SetPosition(position);
    // MoveTowards doesn't overshoot and returns the end itself, so the exact comparison works.
    if (position.y == end) IsUp = !IsUp;
}
