#pragma once

namespace engine {
class Animator;
}

// A staged fight in the city: all who take part do the same on a guide's word.
class AnimationLogicForDefence : public Component {
public:
    void PlayWalk();
    void PlayAttack();
    void PlayDie();
    void PlayHeroGo();
    void DestoryAni();

private:
    BOUND(AnimationLogicForDefence)
    void TellAll(const char* flag);

    std::vector<Handle<Animator>> Animators;
};
