#pragma once

namespace engine {
class Animator;
}

// A staged fight in the city. All its figures play the same animation when a guide asks for it.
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
