#include "engine/media/AudioClip.h"

#include <random>

#include "engine/content/Assets.h"

namespace engine {

namespace {

constexpr float kMaxVariation = 12;  // half tones
constexpr double kShort = 10;        // seconds; a sound of at most this length is decoded once and kept in memory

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
    clip->length_ = static_cast<double>(sound.Length()) / kSoundRate;
    if (const float vary = sound.Tag("vary"); vary > 0) clip->vary_ = std::min(vary, kMaxVariation);
    if (clip->length_ > kShort) {
        clip->file_ = std::move(file);
        return clip;
    }
    SampledSound::Samples samples;
    std::vector<float> block(2 * kSoundRate / 10);
    while (const size_t count = sound.Read(block)) {
        if (samples.size() > 4 * kShort * kSoundRate) throw MediaError("a sound is longer than it says");
        for (size_t i = 0; i < 2 * count; ++i)
            samples.push_back(static_cast<int16_t>(std::clamp(block[i] * 32768, -32768.0f, 32767.0f)));
    }
    if (samples.empty()) throw MediaError("a sound is empty");
    samples.shrink_to_fit();
    clip->length_ = static_cast<double>(samples.size() / 2) / kSoundRate;
    clip->samples_ = std::make_shared<const SampledSound::Samples>(std::move(samples));
    return clip;
}

std::unique_ptr<SoundStream> AudioClip::Play() const {
    if (!samples_) return std::make_unique<DecodedSound>(file_);
    // Sounds don't take random numbers from `Dice`: a battle must have the same result with and without sound.
    static std::minstd_rand chance;
    std::uniform_real_distribution<float> change(-vary_, vary_);
    const float halfTones = change(chance), decibels = change(chance);
    return std::make_unique<SampledSound>(samples_, std::exp2(halfTones / 12), std::pow(10.0f, decibels / 20));
}

}  // namespace engine
