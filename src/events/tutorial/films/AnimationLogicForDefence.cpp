#include "events/tutorial/films/AnimationLogicForDefence.h"

#include "engine/motion/Animator.h"

BIND(AnimationLogicForDefence, Animators)

void AnimationLogicForDefence::PlayWalk() { TellAll("walk"); }
void AnimationLogicForDefence::PlayAttack() { TellAll("attack"); }
void AnimationLogicForDefence::PlayDie() { TellAll("die"); }
void AnimationLogicForDefence::PlayHeroGo() { TellAll("go"); }
void AnimationLogicForDefence::DestoryAni() { Owner().Destroy(); }

void AnimationLogicForDefence::TellAll(const char* flag) {
    for (const auto& animator : Animators) animator->SetBool(flag, true);
}
