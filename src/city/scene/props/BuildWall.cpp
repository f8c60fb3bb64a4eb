#include "city/scene/props/BuildWall.h"

#include "engine/motion/Animator.h"

BIND(BuildWall, animator)

void BuildWall::ClearAllState() {
    for (const char* flag : {"up", "fall", "instant"}) animator->SetBool(flag, false);
    animator->Play("idle");
}

void BuildWall::Play(const char* flag) {
    ClearAllState();
    animator->SetBool(flag, true);
}
