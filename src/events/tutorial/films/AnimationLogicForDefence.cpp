/*
 * Repeats a set of fight sounds while the object is enabled, under background music of its own.
 * PlayWalk and PlayHeroGo go through Win, which cancels the repetition and plays the sounds of
 * victory. PlayAttack and PlayDie only set a flag in the animators, so the noise goes on.
 */
#include "events/tutorial/films/AnimationLogicForDefence.h"

#include "core/AudioManager.h"
#include "engine/motion/Animator.h"

BIND(AnimationLogicForDefence, Animators)

void AnimationLogicForDefence::OnEnable() {
    constexpr double kBlows = 0.1;  // AudioManager leaves out those that come too close together
    AudioManager::SetHigherBgm(AudioManager::PVEBGSoundName);
    CallEvery(kBlows, &AnimationLogicForDefence::Clash);
}

void AnimationLogicForDefence::OnDisable() {
    if (AudioManager::Instance()) AudioManager::ClearHigherBgm();
}

void AnimationLogicForDefence::PlayWalk() { Win("walk"); }
void AnimationLogicForDefence::PlayAttack() { TellAll("attack"); }
void AnimationLogicForDefence::PlayDie() { TellAll("die"); }
void AnimationLogicForDefence::PlayHeroGo() { Win("go"); }
void AnimationLogicForDefence::DestoryAni() { Owner().Destroy(); }

void AnimationLogicForDefence::Clash() {
    for (const char* sound : {"battle_spear", "battle_hit", "battle_hurt", "battle_rifle"})
        AudioManager::PlayPVEFXSound(sound, Owner().Position());
}

void AnimationLogicForDefence::Win(const char* flag) {
    TellAll(flag);
    CancelCall(&AnimationLogicForDefence::Clash);
    AudioManager::PlayPVEFXSound("battle_kill", Owner().Position());
    AudioManager::PlaySfx(AudioManager::BattleWon);
}

// Flags are set here but not reset: after PlayAttack and then PlayWalk, "attack" and "walk" are
// both true.
void AnimationLogicForDefence::TellAll(const char* flag) {
    for (const auto& animator : Animators) animator->SetBool(flag, true);
}
