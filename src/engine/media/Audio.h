#pragma once
#include <memory>
#include <mutex>
#include <vector>

#include "engine/Engine.h"
#include "engine/media/SoundStream.h"

namespace engine {

// One sound that is under way. Game code plays sounds with an AudioSource.
class Voice {
public:
    explicit Voice(std::unique_ptr<SoundStream> stream);

    void SetVolume(float left, float right);
    void SetLoop(bool loop);
    void SetPaused(bool paused);
    bool IsPlaying() const;  // until it has ended, and not while it is paused
    bool HasEnded() const;

private:
    friend class Audio;
    void MixInto(std::span<float> stereo);
    void Skip(int64_t frames);
    void CatchUp();

    std::unique_ptr<SoundStream> stream_;
    int64_t position_ = 0, read_ = 0;     // where the sound is, and where the stream is; they part while nobody listens
    float left_ = 0, right_ = 0;          // the wanted volume
    float nowLeft_ = -1, nowRight_ = -1;  // it changes within a few milliseconds, which avoids clicks
    bool loop_ = false, paused_ = false, ended_ = false;
};

// Mixes all voices, as many as there are. Without a loudspeaker, time still passes for them, by the clock.
class Audio : public Module {
public:
    static Audio& Current() { return Engine::Get<Audio>(); }
    ~Audio() override;

    // Lets the player hear it. False when the device has no sound; the game goes on in silence.
    bool OpenLoudspeaker();
    std::shared_ptr<Voice> Play(std::unique_ptr<SoundStream> sound, float left, float right, bool loop);

    // For tests: from now on every frame also mixes what would be heard, and keeps it until it is taken.
    void Record() { isRecording_ = true; }
    std::vector<float> TakeRecording() { return std::exchange(recording_, {}); }

    void OnPhase(Phase phase) override;
    void OnPause(bool paused) override;

private:
    void Mix(std::span<float> stereo);

    std::vector<std::shared_ptr<Voice>> voices_;
    unsigned loudspeaker_ = 0;
    bool isRecording_ = false;
    double unmixed_ = 0;  // frames, less than one
    std::vector<float> recording_;
};

}  // namespace engine
