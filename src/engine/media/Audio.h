#pragma once
#include <atomic>
#include <mutex>

#include "engine/Engine.h"
#include "engine/media/SoundStream.h"

namespace engine {

// A sound that is being played. Game code plays sounds with an AudioSource.
class Voice {
public:
    explicit Voice(std::unique_ptr<SoundStream> stream);

    // `clearness`: 1 plays the sound as it is; less softens its high frequencies.
    void SetVolume(float left, float right, float clearness = 1);
    void SetLoop(bool loop);
    void SetPaused(bool paused);
    bool IsPlaying() const;  // returns false while the sound is paused and after its end
    bool HasEnded() const;

private:
    friend class Audio;
    void MixInto(std::span<float> stereo);
    bool IsBackground() const;
    bool IsFanfare() const;
    bool IsHeard() const { return !paused_ || nowLeft_ > 0 || nowRight_ > 0; }  // a paused voice still fades out
    void Skip(int64_t frames);
    void CatchUp();

    std::unique_ptr<SoundStream> stream_;
    // `position_`: frame up to which the sound has been played. `read_`: frame up to which the stream has been read.
    // They differ while the sound can't be heard.
    int64_t position_ = 0, read_ = 0;
    float left_ = 0, right_ = 0;  // volume at each ear, as requested by the last SetVolume
    // Volume that is heard now; below 0 until the voice is first heard. It follows `left_` and `right_` within a few
    // milliseconds, to avoid clicks, and a pause as well. Music and loops fade out more slowly when they pause.
    float nowLeft_ = -1, nowRight_ = -1;
    float clearness_ = 1, softLeft_ = 0, softRight_ = 0;  // the softened samples that were mixed last
    bool loop_ = false, paused_ = false, ended_ = false;
};

// Softens music, fanfares and all that loops while it exists, so that the player can follow a conversation: a little
// while the player reads, and more while somebody speaks.
class SoftBackground {
public:
    SoftBackground() { ++count_; }
    ~SoftBackground() { --count_; }
    SoftBackground(const SoftBackground&) = delete;
    SoftBackground& operator=(const SoftBackground&) = delete;

    static bool Exists() { return count_ > 0; }

private:
    static inline std::atomic<int> count_ = 0;  // atomic because the loudspeaker's thread reads it
};

// Mixes all voices. Music and all that loops is the background: it makes room for loud short sounds, so that a great
// blow or a fanfare is heard. Without a loudspeaker, the clock moves the voices on, so that they still end in time.
class Audio : public Module {
public:
    // Makes everything as loud as players expect from a phone at half volume, which is the default.
    static constexpr float kGain = 2;

    static Audio& Current() { return Engine::Get<Audio>(); }
    ~Audio() override;

    // Makes the game audible. Returns false if the device has no sound; the game then runs silently.
    bool OpenLoudspeaker();
    // `from`: second of the sound at which it begins.
    std::shared_ptr<Voice> Play(std::unique_ptr<SoundStream> sound, float left, float right, bool loop,
                                double from = 0);

    // For tests, which have no loudspeaker: from now on, each frame also mixes the sound that would be heard, and
    // stores it for TakeRecording.
    void Record() { isRecording_ = true; }
    std::vector<float> TakeRecording() { return std::exchange(recording_, {}); }

    void OnPhase(Phase phase) override;
    void OnPause(bool paused) override;

private:
    static constexpr size_t kDelay = 144;  // sound frames by which the limiter delays everything, to see what comes

    // Returns the volume that leaves room for short sounds, after `sample` of them. `loudness` follows it.
    static float VolumeFor(float& loudness, float sample, float room, float softest);
    void Mix(std::span<float> stereo);
    void Limit(std::span<float> stereo);

    std::vector<std::shared_ptr<Voice>> voices_;
    unsigned loudspeaker_ = 0;
    std::vector<float> background_, fanfares_;
    float foreground_ = 0, foregroundBass_ = 0;  // loudness of the short sounds and of their bass a moment ago
    // The samples that were mixed last, without their treble: of the short sounds for both ears together, and of the
    // background for each ear.
    float bassOfForeground_ = 0;
    std::array<float, 2> bass_{};
    float belowWords_ = 1, fanfareVolume_ = 1;  // volume of the background and of fanfares because of SoftBackground
    float limit_ = 1;                           // volume of the limiter
    float limitAhead_ = 1;                      // volume that it needs once the last mixed frame is heard
    std::vector<float> delayed_ = std::vector<float>(2 * kDelay);
    bool isRecording_ = false;
    double unmixed_ = 0;  // part of a sound frame that wasn't mixed in the game's previous frame
    std::vector<float> recording_;
};

}  // namespace engine
