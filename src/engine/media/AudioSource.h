#pragma once
#include "engine/media/AudioClip.h"

namespace engine {

class Voice;

// Plays one sound at a time. Its settings can change while it plays, but another clip is used only from the next `Play`
// on.
class AudioSource : public Component {
public:
    enum class Falloff { Natural, Linear };

    Ref<AudioClip> clip;
    float volume = 1;
    float speed = 1;  // playback speed; changes the pitch, too, from the next `Play` on
    // Second of the clip at which `Play` begins; below 0, it is counted from the clip's end. A loop then goes on with
    // the whole clip.
    double from = 0;
    bool mute = false, loop = false;
    bool playsAtOnce = false;  // if true, the sound starts whenever the component is enabled

    // `spatial`: 0 means equally loud everywhere, 1 as heard from the main camera. Up to `fullDistance` the sound has
    // its full volume. Beyond that, Natural halves the volume with each doubling of the distance. Linear fades it
    // evenly until `lastDistance`. Distant sounds are also duller.
    float spatial = 0;
    float fullDistance = 1, lastDistance = 500;
    Falloff falloff = Falloff::Natural;

    // Plays the clip from its beginning, or continues it after a pause. Does nothing while the component is disabled.
    void Play();
    void Pause();
    void Stop();
    // Returns true from `Play` until the sound has ended or been stopped, even if it is muted, but false during a
    // pause.
    bool IsPlaying() const;

    void OnEnable() override;
    void OnDisable() override { Stop(); }
    void OnLateFrame() override;

private:
    BOUND(AudioSource)
    struct Heard {
        float left, right, clearness = 1;
    };
    Heard VolumeAtEars() const;

    std::shared_ptr<Voice> voice_;
    bool isPaused_ = false;
};

}  // namespace engine
