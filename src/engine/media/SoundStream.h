#pragma once
#include <cstddef>

#include "engine/media/MediaDecoder.h"

struct SwrContext;

namespace engine {

inline constexpr int kSoundRate = 48000;  // frames a second; a frame is one number for each ear

// A sound that is read frame by frame while it plays.
class SoundStream {
public:
    virtual ~SoundStream() = default;
    // Fills `stereo` with the next frames and returns their number. Only at the end of the sound, there are fewer than
    // requested.
    virtual size_t Read(std::span<float> stereo) = 0;
    virtual void Restart(int64_t frame = 0) = 0;  // the next Read begins with this frame
    virtual int64_t Length() const = 0;  // length of the whole sound in frames
};

// A sound that is decoded while it is read, such as a long piece of music or the sound of a video.
class DecodedSound : public SoundStream {
public:
    // `Source`: a path, or the content of a file in memory. `speed` also changes the pitch: at 2, the sound is an
    // octave higher.
    template <class Source>
    explicit DecodedSound(const Source& source, double speed = 1)
        : decoder_(source, MediaDecoder::Part::Sound), speed_(speed) {}
    ~DecodedSound() override;

    size_t Read(std::span<float> stereo) override;
    void Restart(int64_t frame = 0) override;
    int64_t Length() const override { return static_cast<int64_t>(decoder_.Length() * kSoundRate / speed_); }
    float Tag(const char* name) const { return decoder_.Tag(name); }

private:
    bool DecodeMore();

    MediaDecoder decoder_;
    double speed_;
    SwrContext* converter_ = nullptr;
    std::vector<float> ready_;
    size_t taken_ = 0;   // number of samples in `ready_` that have been read
    double begins_ = 0;  // second of the sound with which it has begun
};

// A short sound that is kept decoded in memory and shared by all its players.
class SampledSound : public SoundStream {
public:
    using Samples = std::vector<int16_t>;
    // `speed` also changes the pitch. A `clearness` below 1 softens high frequencies.
    explicit SampledSound(std::shared_ptr<const Samples> samples, double speed = 1, float volume = 1,
                          float clearness = 1)
        : samples_(std::move(samples)), speed_(speed), volume_(volume), clearness_(clearness) {}

    size_t Read(std::span<float> stereo) override;
    void Restart(int64_t frame = 0) override { place_ = speed_ * static_cast<double>(frame); }
    int64_t Length() const override {
        return static_cast<int64_t>(std::ceil(static_cast<double>(samples_->size() / 2) / speed_));
    }

private:
    std::shared_ptr<const Samples> samples_;
    double speed_;
    float volume_, clearness_;
    std::array<float, 2> softened_{};  // last samples that were read, for each ear
    double place_ = 0;                 // frame that is read next; it may lie between two of `samples_`
};

}  // namespace engine
