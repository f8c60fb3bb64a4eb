#pragma once
#include "engine/motion/Animations.h"
#include "engine/motion/Rig.h"

namespace engine {

// Plays clips by their names on the objects below its own.
class ClipPlayer : public Component, public Animated {
public:
    Ref<ClipSet> clips;
    std::string autoPlay;  // this clip begins whenever the object is switched on
    float speed = 1;
    float blend = 0.1f;  // seconds in which a clip flows into the next

    // From its beginning; false when there is no such clip. Without a name: the one that plays by itself, or
    // the first.
    bool Play(std::string_view name);
    void Play();
    // Lets the model stand as it does at a moment of a clip.
    void Pose(std::string_view name, float time);
    void Stop();

    // A clip that is over no longer plays, though the model stays as it left it.
    bool IsPlaying() const;
    bool IsPlaying(std::string_view name) const;
    float Time() const { return mixer_.Time(); }  // since the clip began
    float NormalisedTime() const;                 // in lengths of the clip
    std::string ClipName() const;                 // the last one played

    void Animate(float seconds) override;
    void OnEnable() override;
    void OnDisable() override;

private:
    BOUND(ClipPlayer)

    ClipMixer mixer_;
    std::optional<Rig> rig_;
    bool isPosed_ = false;
};

}  // namespace engine
