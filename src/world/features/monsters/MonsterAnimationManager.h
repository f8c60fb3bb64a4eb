#pragma once
#include "engine/motion/ClipPlayer.h"

enum class MonsterAnimation : int32_t { None = 0, Die = 1, Attack = 2 };

// Names of the animation clips of a monster or a boss.
struct AnimationName {
    std::vector<std::string> attack, die, idle, run;
};

// Plays the animation clips of one part of a monster's model: clips for idling and running in random order, until the
// monster has to fight or die.
class AnimationControl : public Component {
public:
    void InitAnimation(const AnimationName& clips) { animations = clips; }
    std::string GetAnimationByState(MonsterAnimation state) const;
    void Play(const std::string& name);
    void Play(MonsterAnimation state) { Play(GetAnimationByState(state)); }
    // Plays the clip for this state after the current one; then no other clip follows. `None` lets the part idle and
    // run again.
    void PrePlay(MonsterAnimation state);
    void AutoChangeState(bool init);
    void OnUpdate();

private:
    BOUND(AnimationControl)
    Handle<ClipPlayer> animation;
    std::string curAnimation, nextAnimation;
    std::optional<AnimationName> animations;
};

// Plays the animation clips of all parts of a monster's model.
class MonsterAnimationManager : public Component {
public:
    void InitAnimation(const AnimationName& clips);
    void Play(MonsterAnimation state);
    void PrePlay(MonsterAnimation state);
    void OnUpdate();

private:
    BOUND(MonsterAnimationManager)
    std::vector<Handle<AnimationControl>> controls;
};

// Shows the child object with a given name and hides the others. No template of the game uses it.
class MonsterShowHelp : public Component {
public:
    void MonsterShow(const std::string& name);

private:
    BOUND(MonsterShowHelp)
};
