#include "Voice.h"

#include <fstream>
#include <numbers>

#include "SoundLook.h"
#include "engine/content/TemplateValue.h"
#include "engine/media/SoundStream.h"

// A vowel that somebody has spoken.
struct Voice::Spoken {
    std::string_view speaker, vowel, file;
    float from, until;             // seconds in the file
    float pitch;                   // about, in Hertz
    std::vector<float> samples{};  // of the file, up to the vowel's end
    std::vector<float> turns{};    // place of the loudest moment in each turn of the vocal folds, in samples
};

namespace {

using engine::kSoundRate;

constexpr const char* kSpeakers = "/usr/share/pocketsphinx/test/data/";
constexpr const char* kSpeakersPackage = "pocketsphinx-testdata";  // Debian package of the recordings
constexpr float kSpokenRate = 16'000;                              // samples a second of all recordings
constexpr float kHum = 0.03f;                                      // part of it that a sample changes, up to 76 Hertz
constexpr float kDullness = 0.2f;  // share of each sample that is heard at once without pressure; less is duller
constexpr float kStrain = 5;       // half tones by which the voice is lower without pressure
constexpr float kFallen = 1.6f;    // the higher, the later a call leaves its first note
// Random waves a second that are heard as breath before the vocal folds close, and their loudness.
constexpr float kBreathPace = 1100, kBreathForce = 0.3f;
constexpr float kUnevenPace = 0.006f, kUnevenForce = 0.08f;  // differences between two turns of the vocal folds
// Hertz around which the power of a shout lies. The waves of people who only speak get more treble until theirs does,
// too: the difference between two samples is added up to `kMostAdded` times.
constexpr float kClear = 1500, kMostAdded = 8, kAddedStep = 0.25f;
// Seconds before and after the loudest moment of a turn that are heard. With more, the waves of a deep speaker would
// overlap so often that the call would sound like several people.
constexpr float kLongest = 0.006f;
// The recordings end below 8 kHz, most of them at 5. The air that a shout carries above that is noise, as loud as the
// treble of the voice at that moment, times `kAir`. It lies between the two shares of a change that a sample keeps.
constexpr float kAir = 3.6f, kAirFrom = 0.5f, kAirUntil = 0.3f;
constexpr size_t kAhead = 4096;  // more samples than the waves of a turn have

// Vowels that are spoken openly and evenly. The old speaker reads a book, and the other two talk to a machine.
std::vector<Voice::Spoken>& AllSpoken() {
    thread_local std::vector<Voice::Spoken> all{
        {"young", "o", "something.raw", 0.51f, 0.61f, 133},
        {"young", "aw", "numbers.raw", 1.42f, 1.70f, 106},
        {"young", "uh", "something.raw", 1.66f, 1.76f, 108},
        {"young", "eh", "something.raw", 1.02f, 1.24f, 100},
        {"young", "ai", "numbers.raw", 2.44f, 2.58f, 100},
        {"middle", "ai", "cards/004.wav", 0.37f, 0.58f, 108},
        {"middle", "ay", "cards/004.wav", 0.97f, 1.10f, 90},
        {"middle", "a", "cards/005.wav", 2.82f, 2.93f, 92},
        {"middle", "uh", "cards/003.wav", 0.84f, 0.99f, 95},
        {"middle", "eh", "cards/003.wav", 0.31f, 0.41f, 95},
        {"old", "a", "librivox/sense_and_sensibility_01_austen_64kb-0880.wav", 0.62f, 0.82f, 76},
        {"old", "ah", "librivox/sense_and_sensibility_01_austen_64kb-0870.wav", 0.76f, 0.94f, 110},
        {"old", "au", "librivox/sense_and_sensibility_01_austen_64kb-0870.wav", 3.52f, 3.78f, 98},
        {"old", "ae", "librivox/sense_and_sensibility_01_austen_64kb-0870.wav", 1.07f, 1.22f, 119},
        {"old", "ai", "librivox/sense_and_sensibility_01_austen_64kb-0930.wav", 0.46f, 0.59f, 74},
        {"old", "ey", "librivox/sense_and_sensibility_01_austen_64kb-0930.wav", 1.39f, 1.51f, 92},
    };
    return all;
}

// Returns how alike the waves around two places are, from -1 to 1.
float Likeness(const std::vector<float>& samples, size_t one, size_t other, size_t width) {
    float product = 0, first = 0, second = 0;
    for (size_t i = 0; i < 2 * width; ++i) {
        const float left = samples[one + i - width], right = samples[other + i - width];
        product += left * right;
        first += left * left;
        second += right * right;
    }
    return product / std::sqrt(first * second + 1e-9f);
}

void ReadSamples(Voice::Spoken& spoken) {
    const std::string path = fmt::format("{}{}", kSpeakers, spoken.file);
    std::ifstream file(path, std::ios::binary);
    if (!file) throw std::runtime_error(fmt::format("there is no recording {}: install {}", path, kSpeakersPackage));
    // All files have 16 bits for each sample. Some also have a short header, which lies far before the vowel.
    std::vector<int16_t> waves(static_cast<size_t>((spoken.until + 0.05f) * kSpokenRate));
    file.read(reinterpret_cast<char*>(waves.data()), static_cast<std::streamsize>(2 * waves.size()));
    float hum = 0;  // of the microphone
    for (const int16_t wave : waves) {
        const auto sample = static_cast<float>(wave);
        hum += kHum * (sample - hum);
        spoken.samples.push_back(sample - hum);
    }
}

// Finds the turns of the vocal folds: from one to the next, the waves are most alike.
void FindTurns(Voice::Spoken& spoken) {
    auto length = static_cast<size_t>(kSpokenRate / spoken.pitch);
    const auto begin = spoken.samples.begin() + static_cast<ptrdiff_t>(spoken.from * kSpokenRate);
    const auto first = std::max_element(begin, begin + static_cast<ptrdiff_t>(length));
    auto turn = static_cast<size_t>(first - spoken.samples.begin());
    float rest = 0;  // fraction of a sample by which the turn is later
    while (static_cast<float>(turn) < spoken.until * kSpokenRate) {
        spoken.turns.push_back(static_cast<float>(turn) + rest);
        const auto likeness = [&](size_t far) { return Likeness(spoken.samples, turn, turn + far, length); };
        size_t next = length * 4 / 5;
        for (size_t far = next + 1; far <= length * 5 / 4; ++far)
            if (likeness(far) > likeness(next)) next = far;
        // The highest point of a curve through three of them lies between two samples.
        const float before = likeness(next - 1), now = likeness(next), after = likeness(next + 1);
        rest += 0.5f * (before - after) / std::min(-1e-6f, before - 2 * now + after);
        const float whole = std::round(rest);
        turn += next + static_cast<ptrdiff_t>(whole);
        rest -= whole;
        length = (length + next) / 2;
    }
}

// Returns the frequency around which the power of the vowel lies.
float ClearnessOf(const Voice::Spoken& spoken) {
    double power = 0, ofTreble = 0;
    for (auto i = static_cast<size_t>(spoken.from * kSpokenRate); i < spoken.samples.size(); ++i) {
        power += std::pow(spoken.samples[i], 2);
        ofTreble += std::pow(spoken.samples[i] - spoken.samples[i - 1], 2);
    }
    return static_cast<float>(std::sqrt(ofTreble / power)) * kSpokenRate / (2 * std::numbers::pi_v<float>);
}

void Clear(Voice::Spoken& spoken) {
    const std::vector<float> dull = spoken.samples;
    for (float treble = 0; treble < kMostAdded && ClearnessOf(spoken) < kClear; treble += kAddedStep)
        for (size_t i = 1; i < dull.size(); ++i) spoken.samples[i] = dull[i] + treble * (dull[i] - dull[i - 1]);
}

const Voice::Spoken& Say(std::string_view speaker, std::string_view vowel) {
    for (Voice::Spoken& spoken : AllSpoken()) {
        if (spoken.speaker != speaker || spoken.vowel != vowel) continue;
        if (!spoken.turns.empty()) return spoken;
        ReadSamples(spoken);
        FindTurns(spoken);
        Clear(spoken);
        float loudest = 0;
        for (const float turn : spoken.turns)
            loudest = std::max(loudest, std::abs(spoken.samples[static_cast<size_t>(turn)]));
        for (float& sample : spoken.samples) sample /= loudest;
        return spoken;
    }
    throw std::runtime_error(fmt::format("the {} speaker has never said \"{}\"", speaker, vowel));
}

// Returns the height of a smooth curve through samples, between samples[0] and samples[1].
float Between(const float* samples, float way) {
    const float before = samples[-1], left = samples[0], right = samples[1], after = samples[2];
    const float rise = right - before;
    const float bend = 2 * before - 5 * left + 4 * right - after;
    return left + 0.5f * way * (rise + way * (bend + way * (3 * (left - right) + after - before)));
}

std::string_view WordOf(const SoundPart& part, int take) {
    const auto words = engine::Split(part.says, " ");
    return words.empty() ? std::string_view() : words[take % words.size()];
}

bool IsBreathed(std::string_view word) { return word.starts_with('h'); }

}  // namespace

Voice::Voice(const SoundPart& part, int take, float pitch, float to, uint32_t seed)
    : spoken_(
          Say(part.speaker.empty() ? "old" : part.speaker, WordOf(part, take).substr(IsBreathed(WordOf(part, take))))),
      pitch_(pitch),
      to_(to),
      throat_(part.throat),
      rough_(part.rough),
      breathLasts_(IsBreathed(WordOf(part, take)) ? 0.04f : 0.006f),
      noise_(seed),
      ahead_(kAhead) {
    // No two calls have the same curve.
    peak_ = part.stray * (1.2f + noise_.Next());
    peakAt_ = 0.3f + 0.15f * noise_.Next();
}

float Voice::Next(float over, float pressure) {
    while (untilTurn_ <= 0) AddTurn(over, pressure);
    untilTurn_ -= 1;
    seconds_ += 1.0f / kSoundRate;
    const float voice = std::exchange(ahead_[place_], 0.0f);
    place_ = (place_ + 1) % ahead_.size();
    const float hiss = noise_.Next();
    lowHiss_ += kAirFrom * (hiss - lowHiss_);
    air_ += kAirUntil * (hiss - lowHiss_ - air_);
    const float sample = voice + kAir * std::abs(voice - std::exchange(voice_, voice)) * air_;
    return heard_ += (kDullness + (1 - kDullness) * pressure) * (sample - heard_);
}

void Voice::AddTurn(float over, float pressure) {
    const float place = over * static_cast<float>(spoken_.turns.size() - 1);
    if (seconds_ < breathLasts_) {
        untilTurn_ += kSoundRate / kBreathPace * (1 + 0.8f * noise_.Next());
        return AddWaves(place, noise_.Next() > 0 ? kBreathForce : -kBreathForce);
    }
    const float fromPeak = (over - peakAt_) / (over < peakAt_ ? peakAt_ : 0.4f);
    const float pitch = pitch_ + (to_ - pitch_) * std::pow(over, kFallen) - kStrain * (1 - pressure) +
                        peak_ * std::exp(-3 * fromPeak * fromPeak);
    const float frequency = 440 * std::exp2((pitch - 69) / 12);
    isOddTurn_ = !isOddTurn_;
    breaks_ += 0.2f * ((0.5f + 0.5f * noise_.Next() < rough_ ? 1.0f : 0.0f) - breaks_);
    const float odd = isOddTurn_ ? 0.3f * breaks_ : 0;
    // One turn of the recording fades into the next. If they only took turns, the note would tremble.
    const float volume = 1 - odd - kUnevenForce * std::abs(noise_.Next()), next = place - std::floor(place);
    AddWaves(std::floor(place), volume * (1 - next));
    AddWaves(std::floor(place) + 1, volume * next);
    untilTurn_ += kSoundRate / frequency * (1 + kUnevenPace * (1 + 2 * rough_) * noise_.Next());
}

void Voice::AddWaves(float place, float volume) {
    const std::vector<float>& turns = spoken_.turns;
    const auto turn = static_cast<size_t>(std::clamp(std::round(place), 0.0f, static_cast<float>(turns.size() - 1)));
    const float whole = turn + 1 < turns.size() ? turns[turn + 1] - turns[turn] : turns[turn] - turns[turn - 1];
    const float length = std::min(whole, kLongest * kSpokenRate);
    const float step = throat_ * kSpokenRate / kSoundRate;  // in the recording, for each sample that is heard
    const auto size = std::min(ahead_.size(), static_cast<size_t>(2 * length / step));
    for (size_t i = 0; i < size; ++i) {
        const float at = turns[turn] - length + step * static_cast<float>(i);
        const auto before = static_cast<size_t>(at);
        const float turned = 2 * std::numbers::pi_v<float> * static_cast<float>(i) / static_cast<float>(size);
        ahead_[(place_ + i) % ahead_.size()] += volume * (0.5f - 0.5f * std::cos(turned)) *
                                                Between(&spoken_.samples[before], at - static_cast<float>(before));
    }
}
