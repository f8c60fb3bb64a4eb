#pragma once
#include "engine/motion/Animations.h"
#include "engine/motion/Rig.h"

namespace engine {

// Plays clips by their names on the objects below its own.
class ClipPlayer : public Component, public Animated {
public:
    Ref<ClipSet> clips;
    std::string autoPlay;  // name of the clip that starts whenever the component is enabled
    float speed = 1;
    float blend = 0.1f;  // seconds in which one clip blends into the next

    // Plays a clip from its start; returns false if there is none with this name. Without a name, plays `autoPlay` or
    // the first clip.
    bool Play(std::string_view name);
    void Play();
    // Shows the model as it is `time` seconds after the start of a clip.
    void Pose(std::string_view name, float time);
    void Stop();

    // Return whether a clip, or the clip with this name, is playing. After its end, the model keeps its last pose.
    bool IsPlaying() const;
    bool IsPlaying(std::string_view name) const;
    // Returns the position in the clip in seconds. It keeps growing when the clip repeats.
    float Time() const { return mixer_.Time(); }
    float NormalisedTime() const;  // `Time` in lengths of the clip, so 1 is the end of its first round
    std::string ClipName() const;  // name of the clip that was played last; empty after Stop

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
