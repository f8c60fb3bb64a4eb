#include "engine/media/AudioClip.h"

#include <random>

#include "engine/content/Assets.h"

namespace engine {

namespace {

constexpr float kMaxVariation = 12;  // half tones
// A sound that varies is also less clear by chance: by this share for each half tone, and at most by kMaxDullness.
constexpr float kDulling = 0.3f, kMaxDullness = 0.6f;
constexpr float kMostTakes = 16;
constexpr double kShort = 10;  // seconds; a sound of at most this length is decoded once and kept in memory

// The scale on which a sound climbs, in half tones. All its notes go with each other. After the last one, it begins
// again.
constexpr std::array kScale{0, 2, 4, 7, 9};
constexpr double kSoon = 2.5;    // seconds within which a repetition is a step higher
constexpr double kAtOnce = 0.1;  // seconds within which equal sounds belong to the same step

// Returns the random numbers for all sounds. They don't come from `Dice`: a battle must have the same result with and
// without sound.
std::minstd_rand& Chance() {
    static std::minstd_rand chance{std::random_device()()};
    return chance;
}

const bool known = Assets::Teach<AudioClip>({
    .word = "sound",
    .suffixes = {".ogg", ".mp3", ".wav"},
    .read = [](const AssetFile& file) -> Ref<Asset> { return AudioClip::Decode(file.bytes); },
});

}  // namespace

Ref<AudioClip> AudioClip::Decode(Bytes bytes) {
    auto clip = MakeRef<AudioClip>();
    auto file = std::make_shared<const Bytes>(std::move(bytes));
    DecodedSound sound(file);
    const auto takes = static_cast<size_t>(std::clamp(sound.Tag("takes"), 1.0f, kMostTakes));
    clip->length_ = static_cast<double>(sound.Length()) / kSoundRate / static_cast<double>(takes);
    if (const float vary = sound.Tag("vary"); vary > 0) clip->vary_ = std::min(vary, kMaxVariation);
    clip->isTuned_ = sound.Tag("tuned") > 0;
    clip->climbs_ = sound.Tag("climb") > 0;
    if (clip->length_ > kShort) {
        clip->file_ = std::move(file);
        return clip;
    }
    SampledSound::Samples samples;
    std::vector<float> block(2 * kSoundRate / 10);
    while (const size_t count = sound.Read(block)) {
        if (samples.size() > 4 * takes * kShort * kSoundRate) throw MediaError("a sound is longer than it says");
        for (size_t i = 0; i < 2 * count; ++i)
            samples.push_back(static_cast<int16_t>(std::clamp(block[i] * 32768, -32768.0f, 32767.0f)));
    }
    size_t frames = samples.size() / 2 / takes;
    // The decoder may return a little more or less than the length that the file states. Then a take would end with the
    // first tick of the next one, or begin too late.
    if (takes > 1 && frames > 0) {
        frames = static_cast<size_t>(std::lround(clip->length_ * kSoundRate));
        samples.resize(2 * frames * takes);
    }
    if (frames == 0) throw MediaError("a sound is empty");
    clip->length_ = static_cast<double>(frames) / kSoundRate;
    for (auto from = samples.begin(); clip->takes_.size() < takes; from += 2 * frames)
        clip->takes_.push_back(std::make_shared<const SampledSound::Samples>(from, from + 2 * frames));
    std::ranges::shuffle(clip->takes_, Chance());
    return clip;
}

float AudioClip::Climb() const {
    const double pause = Clock::RealTime() - lastPlayed_;
    if (pause > kAtOnce) {
        step_ = pause < kSoon ? (step_ + 1) % std::ssize(kScale) : 0;
        lastPlayed_ = Clock::RealTime();
    }
    return static_cast<float>(kScale[step_]);
}

std::unique_ptr<SoundStream> AudioClip::Play(double speed) const {
    if (takes_.empty()) return std::make_unique<DecodedSound>(file_, speed);
    auto& chance = Chance();
    std::uniform_real_distribution<float> change(-vary_, vary_);
    const float halfTones = (isTuned_ ? 0 : change(chance)) + (climbs_ ? Climb() : 0), decibels = change(chance);
    const float dullness = std::min(std::abs(change(chance)) * kDulling, kMaxDullness);
    const auto next = takes_.begin() + static_cast<ptrdiff_t>(chance() % ((takes_.size() + 1) / 2));
    std::rotate(next, next + 1, takes_.end());
    return std::make_unique<SampledSound>(takes_.back(), speed * std::exp2(halfTones / 12),
                                          std::pow(10.0f, decibels / 20), 1 - dullness);
}

}  // namespace engine
