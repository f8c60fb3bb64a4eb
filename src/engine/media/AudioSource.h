#pragma once
#include <memory>

#include "engine/Component.h"
#include "engine/media/AudioClip.h"

namespace engine {

class Voice;

// Plays one sound at a time. Its settings can change while it plays; another clip counts from the next Play.
class AudioSource : public Component {
public:
    enum class Falloff { Natural, Linear };

    Ref<AudioClip> clip;
    float volume = 1;
    bool mute = false, loop = false;
    bool playsAtOnce = false;  // when it is switched on

    // 0: equally loud everywhere; 1: as it sounds at the main camera. Up to the first distance it has its full
    // volume. Beyond, it halves with each doubling of the distance, or fades evenly until the second.
    float spatial = 0;
    float fullDistance = 1, lastDistance = 500;
    Falloff falloff = Falloff::Natural;

    // Starts from the beginning, or goes on after a pause.
    void Play();
    void Pause();
    void Stop();
    bool IsPlaying() const;  // from Play until the clip has ended, also when it is mute; not during a pause

    void OnEnable() override;
    void OnDisable() override { Stop(); }
    void OnLateFrame() override;

private:
    BOUND(AudioSource)
    std::pair<float, float> VolumeAtEars() const;

    std::shared_ptr<Voice> voice_;
    bool isPaused_ = false;
};

}  // namespace engine
