#include "Recording.h"

#include <filesystem>

#include "SoundLook.h"
#include "engine/content/Assets.h"
#include "engine/media/SoundStream.h"

namespace {

using engine::kSoundRate;

constexpr const char* kOwn = "sounds/recordings/{}.ogg";                 // among the assets
constexpr const char* kSamples = "/usr/share/sonic-pi/samples/{}.flac";  // of the Debian package sonic-pi-samples
constexpr float kAsRecorded = 72;                                        // number of C5

const std::vector<float>& SamplesOfTake(const std::string& names, int take) {
    const auto all = engine::Split(names, " ");
    return Recording::SamplesOf(std::string(all[take % all.size()]));
}

}  // namespace

const std::vector<float>& Recording::SamplesOf(const std::string& name) {
    thread_local std::map<std::string, std::vector<float>> known;
    std::vector<float>& samples = known[name];
    if (!samples.empty()) return samples;
    std::string path = fmt::format(kSamples, name);
    if (!std::filesystem::exists(path)) {
        const auto own = engine::Assets::Current().Open(fmt::format(kOwn, name));
        if (!own)
            throw std::runtime_error(
                fmt::format("there is no recording {}: install the packages of tools/packages.txt", path));
        path = own->path;
    }
    engine::DecodedSound sound(path);
    std::vector<float> stereo(2 * kSoundRate);
    while (const size_t frames = sound.Read(stereo))
        for (size_t i = 0; i < frames; ++i) samples.push_back((stereo[2 * i] + stereo[2 * i + 1]) / 2);
    float loudest = 0;
    for (const float sample : samples) loudest = std::max(loudest, std::abs(sample));
    for (float& sample : samples) sample /= loudest;
    return samples;
}

Recording::Recording(const SoundPart& part, int take, float pitch, float to)
    : samples_(SamplesOfTake(part.recording, take)), place_(part.from * kSoundRate), pitch_(pitch), to_(to) {}

float Recording::Next(float over) {
    const auto before = static_cast<size_t>(place_);
    if (before + 1 >= samples_.size()) return 0;
    const auto rest = static_cast<float>(place_ - std::floor(place_));
    place_ += std::exp2((pitch_ + (to_ - pitch_) * over - kAsRecorded) / 12);
    return samples_[before] + rest * (samples_[before + 1] - samples_[before]);
}
