#pragma once

namespace engine {
class Animator;
}

// A staged fight in the city. All its figures play the same animation when a guide asks for it.
class AnimationLogicForDefence : public Component {
public:
    void OnEnable() override;
    void OnDisable() override;
    void PlayWalk();
    void PlayAttack();
    void PlayDie();
    void PlayHeroGo();
    void DestoryAni();

private:
    BOUND(AnimationLogicForDefence)
    void TellAll(const char* flag);
    void Clash();
    void Win(const char* flag);  // the enemies fall, and the others play the animation `flag`

    std::vector<Handle<Animator>> Animators;
};
