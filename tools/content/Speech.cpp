#include "Speech.h"

#include <complex>
#include <numbers>

#include "Noise.h"
#include "SoundLook.h"
#include "Speakers.h"
#include "Syllables.h"
#include "engine/content/TemplateValue.h"
#include "engine/media/SoundStream.h"

namespace {

using engine::kSoundRate;

// The model is an average of many sentences, and so a little dull and blurred. In a shout, the treble is louder.
constexpr double kTilt = 0.78, kShoutingTilt = 0.55, kDistinct = 1.12;
// Calm speech gets this many times its part above this frequency in addition. Otherwise it would sound as if it came
// through a door, and a phone would lose most of it.
constexpr float kBrightFrom = 1200, kBrighter = 3;
// The same for recorded syllables, whose speaker was soft above 6000 Hz.
constexpr float kSoftFrom = 5500, kLouder = 2.2f;
constexpr float kShoutsFrom = 60, kShoutsAt = 72;  // notes between which speech becomes a shout
constexpr float kShoutsLower = 30;                 // half tones by which they are lower in a throat twice as large
// No throat keeps a tone: part of its stray that changes with each turn, half tones that it strays, and half tones by
// which single turns differ.
constexpr float kDrifts = 0.06f, kStrays = 0.9f, kTrembles = 0.07f;
constexpr float kOwnMelody = 0.4f;  // share of the model's own melody: for example, consonants lower the pitch
constexpr float kSoftHiss = 0.45f;  // loudness of an "s"; as it is spoken, it would stand out from the music
constexpr float kSeizes = 0.004f, kReleases = 0.06f, kFaintest = 0.04f;  // seconds and the lowest loudness of `Even`
// Numbers of each spectrum without its warping; samples of what follows a turn of the folds
constexpr int kStraight = 200, kResponse = 640, kPulseSize = 384, kAirSize = 65;

struct Letter {
    char letter;
    std::string_view sound;
    bool isVowel = false;
};
// `sound` is the model's name for it.
constexpr Letter kLetters[] = {
    {'a', "aa", true}, {'e', "eh", true}, {'i', "iy", true}, {'o', "ao", true}, {'u', "uw", true}, {'b', "b"},
    {'d', "d"},        {'f', "f"},        {'g', "g"},        {'h', "hh"},       {'k', "k"},        {'l', "l"},
    {'m', "m"},        {'n', "n"},        {'p', "p"},        {'r', "dx"},       {'s', "s"},        {'t', "t"},
    {'v', "v"},        {'w', "w"},        {'y', "y"},        {'z', "z"},
};

const Letter& LetterOf(char letter) {
    const auto found = std::ranges::find(kLetters, letter, &Letter::letter);
    if (found == std::end(kLetters)) throw std::runtime_error(fmt::format("nobody can say \"{}\"", letter));
    return *found;
}

// Reads words such as "sela-vino-tan?". A syllable has one vowel. It ends before the last consonant that precedes the
// next one. The last but one of each word is stressed.
Sentence ReadSentence(std::string_view text) {
    Sentence sentence;
    if (std::string_view(".,!?").find(text.back()) != std::string_view::npos) {
        sentence.end = text.back();
        text.remove_suffix(1);
    }
    sentence.sounds.emplace_back();
    for (const std::string_view word : engine::Split(text, "-")) {
        const size_t first = sentence.syllables.size();
        const auto isVowel = [&](size_t i) { return i < word.size() && LetterOf(word[i]).isVowel; };
        for (size_t i = 0, from = 0; i < word.size(); ++i) {
            if (isVowel(i))
                sentence.syllables.push_back(
                    {.beginsWord = sentence.syllables.size() == first, .vowel = LetterOf(word[i]).sound});
            const bool hasVowel =
                std::any_of(word.begin() + static_cast<ptrdiff_t>(from), word.begin() + static_cast<ptrdiff_t>(i) + 1,
                            [](char letter) { return LetterOf(letter).isVowel; });
            const bool isLast = i + 1 == word.size();
            if (!isLast && !(hasVowel && (isVowel(i + 1) || isVowel(i + 2)))) continue;
            if (!hasVowel) throw std::runtime_error(fmt::format("a syllable of \"{}\" has no vowel", word));
            for (size_t place = from; place <= i; ++place)
                sentence.sounds.push_back({LetterOf(word[place]).sound, static_cast<int>(sentence.syllables.size()) - 1,
                                           static_cast<int>(place - from), static_cast<int>(i - place)});
            sentence.syllables.back().letters = word.substr(from, i + 1 - from);
            from = i + 1;
        }
        const size_t size = sentence.syllables.size() - first;
        if (size > 0) sentence.syllables[first + (size > 1 ? size - 2 : 0)].isStressed = true;
    }
    if (sentence.syllables.empty()) throw std::runtime_error("a sentence has no words");
    sentence.sounds.push_back({.syllable = static_cast<int>(sentence.syllables.size()) - 1});
    return sentence;
}

// How sentences rise and fall, in parts of the speaker's range.
struct Intonation {
    char end;
    float fall;    // from the first syllable to the last
    float turn;    // during the last syllable
    float stress;  // of stressed syllables
};
constexpr Intonation kIntonations[] = {
    {'.', 2, -1.2f, 1}, {'?', 0.5f, 2.4f, 1}, {'!', 2.5f, -1.6f, 1}, {',', 2.5f, -0.5f, 0.6f}};  // ",": grief

// Returns the half tones above the middle of the voice, for each frame.
std::vector<float> MelodyOf(const Sentence& sentence, std::span<const Frame> frames, float range, Noise& noise) {
    const Intonation& intonation = *std::ranges::find(kIntonations, sentence.end, &Intonation::end);
    std::vector<float> stresses;
    for (const Syllable& syllable : sentence.syllables)
        stresses.push_back(syllable.isStressed ? intonation.stress * (1 + 0.35f * noise.Next()) : 0.25f * noise.Next());
    const Syllable &first = sentence.syllables.front(), &last = sentence.syllables.back();
    std::vector<float> melody;
    float soft = 0, softer = 0;  // muscles need a moment
    for (size_t i = 0; i < frames.size(); ++i) {
        const float now = static_cast<float>(i) * kFrame;
        const auto over = [&](float from) { return std::clamp((now - from) / (last.until - from), 0.0f, 1.0f); };
        float height = intonation.fall * (0.5f - over(first.from)) + intonation.turn * over(last.from);
        for (size_t s = 0; s < stresses.size(); ++s) {
            const Syllable& syllable = sentence.syllables[s];
            const float middle = std::lerp(syllable.from, syllable.until, 0.4f);
            const float far = (now - middle) / (now < middle ? 0.07f : 0.09f);
            height += stresses[s] * std::exp(-far * far);
        }
        const float wanted = range * height + kOwnMelody * frames[i].pitch;
        soft = i ? std::lerp(soft, wanted, 0.3f) : wanted;
        softer = i ? std::lerp(softer, soft, 0.3f) : wanted;
        melody.push_back(softer);
    }
    return melody;
}

// What the vocal folds give in each turn. They open slowly and close fast, so that it isn't a sharp click, which would
// sound like a machine. The treble is mostly breath. Above `clear` Hertz, breath is louder than the tone.
struct Folds {
    std::vector<float> pulse, air;
    explicit Folds(double clear) : pulse(kPulseSize), air(kAirSize) {
        Design(pulse, kPulseSize * 3 / 4,
               [&](double frequency) { return std::polar(ToneAt(frequency / clear), Opening(frequency)); });
        Design(air, kAirSize / 2, [&](double frequency) {
            const double tone = ToneAt(frequency / clear);
            return std::complex<double>(std::sqrt(1 - tone * tone));
        });
    }

private:
    static double ToneAt(double ratio) { return 1 / std::sqrt(1 + ratio * ratio); }

    // Returns the phase by which the slow opening shifts a frequency: that of a resonance, turned round in time.
    static double Opening(double frequency) {
        constexpr double kPlace = 210, kWidth = 160, kTurn = 2 * std::numbers::pi / kSpeechRate;
        const auto wave = std::polar(1.0, -kTurn * frequency);
        const auto pole = std::polar(std::exp(-kTurn * kWidth / 2), kTurn * kPlace);
        return 2 * std::arg((1.0 - pole * wave) * (1.0 - std::conj(pole) * wave)) + 2 * kTurn * frequency;
    }

    // Fills the samples with the waves of a spectrum that meet in the one at `middle`.
    template <class Spectrum>
    static void Design(std::vector<float>& samples, int middle, Spectrum spectrum) {
        constexpr int kWaves = 512;
        std::array<std::complex<double>, kWaves> waves;
        std::array<std::complex<double>, 2 * kWaves> turns;
        for (int i = 0; i < 2 * kWaves; ++i) turns[i] = std::polar(1.0, std::numbers::pi * i / kWaves);
        for (int wave = 1; wave < kWaves; ++wave) waves[wave] = spectrum(0.5 * kSpeechRate * wave / kWaves);
        const double size = static_cast<double>(samples.size());
        for (int i = 0; i < static_cast<int>(samples.size()); ++i) {
            double sum = 0;
            for (int wave = 1; wave < kWaves; ++wave) {
                const std::complex<double>& turn = turns[(wave * (i - middle)) & (2 * kWaves - 1)];
                sum += waves[wave].real() * turn.real() - waves[wave].imag() * turn.imag();
            }
            const double edge = std::sin(std::numbers::pi * (i + 0.5) / size);
            samples[i] = static_cast<float>(sum / kWaves * std::sqrt(edge));
        }
    }
};

// Returns what is heard after a click in the throat, with the mouth as it is in this frame.
std::array<float, kResponse> ResponseOf(const Frame::Cepstrum& cepstrum) {
    std::array<double, kStraight + 1> straight{}, before{};
    for (int i = kWarped - 1; i >= 0; --i) {
        before = straight;
        straight[0] = cepstrum[i] - kWarp * before[0];
        straight[1] = (1 - kWarp * kWarp) * before[0] - kWarp * before[1];
        for (int j = 2; j <= kStraight; ++j) straight[j] = before[j - 1] - kWarp * (before[j] - straight[j - 1]);
    }
    std::array<float, kStraight + 1> weights;
    for (int i = 0; i <= kStraight; ++i) weights[i] = static_cast<float>(i * straight[i]);
    std::array<float, kResponse + 1> backwards{};  // the response, from its end to its beginning
    backwards[kResponse] = static_cast<float>(std::exp(straight[0]));
    for (int i = 1; i < kResponse; ++i) {
        constexpr int kLanes = 8;  // that the processor adds up together
        const float* const latest = &backwards[kResponse - i];
        const int last = std::min(i, kStraight);
        std::array<float, kLanes> sums{};
        int k = 1;
        for (; k + kLanes <= last + 1; k += kLanes)
            for (int lane = 0; lane < kLanes; ++lane) sums[lane] += weights[k + lane] * latest[k + lane];
        for (; k <= last; ++k) sums[0] += weights[k] * latest[k];
        backwards[kResponse - i] = std::accumulate(sums.begin(), sums.end(), 0.0f) / static_cast<float>(i);
    }
    std::array<float, kResponse> response;
    std::reverse_copy(backwards.begin() + 1, backwards.end(), response.begin());
    return response;
}

// Adds the part above a frequency once more, `more` times as loud.
void Brighten(std::vector<float>& waves, float rate, float from, float more) {
    const float follows = 1 - std::exp(-2 * std::numbers::pi_v<float> * from / rate);
    float below = 0;
    for (float& wave : waves) {
        below += follows * (wave - below);
        wave += more * (wave - below);
    }
}

// Takes away half of the differences in loudness between syllables, so that soft ones are heard above music, too.
void Even(std::vector<float>& waves, float rate) {
    const float falls = std::exp(-1 / (kReleases * rate)), rises = 1 - std::exp(-1 / (kSeizes * rate));
    float loudest = 1e-9f, height = 0, loudness = 0;
    for (const float wave : waves) loudest = std::max(loudest, std::abs(wave));
    for (float& wave : waves) {
        height = std::max(std::abs(wave), falls * height);
        loudness += rises * (height - loudness);
        wave /= std::sqrt(std::max(loudness / loudest, kFaintest));
    }
}

// Returns the waves with the game's number of samples a second. Their loudest moment is 1.
std::vector<float> Resample(const std::vector<float>& waves, double rate) {
    constexpr int kNear = 8;
    std::vector<float> samples;
    float loudest = 1e-9f;
    for (double at = kNear; at + kNear < static_cast<double>(waves.size()); at += rate / kSoundRate) {
        double sum = 0;
        for (int i = static_cast<int>(at) - kNear + 1; i <= static_cast<int>(at) + kNear; ++i) {
            const double turn = std::numbers::pi * (at - i);
            const double part = std::abs(turn) < 1e-6 ? 1 : std::sin(turn) / turn;
            sum += waves[i] * part * (0.5 + 0.5 * std::cos(turn / kNear));
        }
        samples.push_back(static_cast<float>(sum));
        loudest = std::max(loudest, std::abs(samples.back()));
    }
    for (float& sample : samples) sample /= loudest;
    return samples;
}

Sentence SentenceOf(const SoundPart& part, int take) {
    const auto sentences = engine::Split(part.says, " ");
    if (sentences.empty()) throw std::runtime_error("speech needs a sentence");
    return ReadSentence(sentences[take % sentences.size()]);
}

}  // namespace

void Speech::Check(const SoundPart& part, int take) {
    Sentence sentence = SentenceOf(part, take);
    if (Syllables::Has(part.speaker)) Syllables(sentence, part.speaker, part.pace);
}

Speech::Speech(const SoundPart& part, int take, float pitch, uint32_t seed) {
    Sentence sentence = SentenceOf(part, take);
    Noise noise(seed + 7919 * static_cast<uint32_t>(take));
    if (Syllables::Has(part.speaker)) {
        const Syllables syllables(sentence, part.speaker, part.pace);
        const std::vector<Frame> frames(static_cast<size_t>(syllables.Length() / kFrame) + 1);
        const std::vector<float> melody = MelodyOf(sentence, frames, part.stray, noise);
        float drift = 0;
        const float rate = kSoundRate * part.throat;
        std::vector<float> waves = syllables.Say(rate, [&](double now) {
            drift += kDrifts * (noise.Next() - drift);
            const size_t frame = std::min(melody.size() - 1, static_cast<size_t>(now / kFrame));
            return pitch + melody[frame] + kStrays * drift + kTrembles * noise.Next();
        });
        Brighten(waves, rate, kSoftFrom, kLouder);
        Even(waves, rate);
        samples_ = Resample(waves, rate);
        return;
    }
    const std::vector<Frame> frames = Speak(sentence, part.speaker.empty() ? "slt" : part.speaker, part.pace);
    const std::vector<float> melody = MelodyOf(sentence, frames, part.stray, noise);
    const auto shoutingAt = [&](float height) {  // a large throat shouts at lower notes
        const float of = height - kShoutsLower * std::log2(part.throat);
        return std::clamp((of - kShoutsFrom) / (kShoutsAt - kShoutsFrom), 0.0f, 1.0f);
    };
    // Whoever shouts presses the vocal folds together, so that less breath passes.
    const Folds folds(std::lerp(5000.0f, 1800.0f, part.rough) * (1 + 1.5f * shoutingAt(pitch)) / part.throat);

    // In a smaller throat, the same waves are faster.
    const float rate = kSpeechRate * part.throat;
    const auto length = static_cast<size_t>(static_cast<float>(frames.size()) * kFrame * rate);
    std::vector<float> waves(length + kPulseSize + kResponse + static_cast<size_t>(rate / 40)), excitation;
    const auto hiss = [&] { return std::numbers::sqrt3_v<float> * noise.Next(); };  // as strong as a pulse
    float drift = 0;
    for (double place = 0; place < static_cast<double>(length);) {
        const double now = place / rate / kFrame;
        const auto left = std::min(frames.size() - 1, static_cast<size_t>(now));
        const auto right = std::min(frames.size() - 1, left + 1);
        const auto share = static_cast<float>(now - std::floor(now));
        drift += kDrifts * (noise.Next() - drift);
        const float height =
            pitch + std::lerp(melody[left], melody[right], share) + kStrays * drift + kTrembles * noise.Next();
        const double shouts = shoutingAt(height);
        Frame::Cepstrum cepstrum;
        for (int i = 0; i < kWarped; ++i)
            cepstrum[i] = std::lerp(frames[left].cepstrum[i], frames[right].cepstrum[i], share) *
                          (i == 1  ? std::lerp(kTilt, kShoutingTilt, shouts)
                           : i > 1 ? kDistinct
                                   : 1);
        const bool isVoiced = frames[left].isVoiced;
        const double period = rate * (isVoiced ? std::exp2((69 - height) / 12) / 440 : 0.0025);
        const auto begin = static_cast<size_t>(place);
        const size_t turn = static_cast<size_t>(place + period) - begin;
        if (isVoiced) {
            excitation.assign(std::max<size_t>(kPulseSize, turn + kAirSize), 0);
            const auto strength = static_cast<float>(std::sqrt(period)) * (1 + 0.04f * noise.Next());
            for (size_t i = 0; i < kPulseSize; ++i) excitation[i] = strength * folds.pulse[i];
            for (size_t i = 0; i < turn; ++i) {
                // Most breath passes while the folds are open.
                const float open =
                    std::sin(std::numbers::pi_v<float> * static_cast<float>(i) / static_cast<float>(turn));
                const float breath = hiss() * (0.6f + 0.8f * open * open);
                for (size_t j = 0; j < kAirSize; ++j) excitation[i + j] += breath * folds.air[j];
            }
        } else {
            excitation.resize(turn);
            for (float& wave : excitation) wave = kSoftHiss * hiss();
        }
        const std::array<float, kResponse> response = ResponseOf(cepstrum);
        for (size_t i = 0; i < excitation.size(); ++i) {
            const size_t heard = std::min<size_t>(kResponse, waves.size() - begin - i);
            for (size_t j = 0; j < heard; ++j) waves[begin + i + j] += excitation[i] * response[j];
        }
        place += period;
    }
    Brighten(waves, rate, kBrightFrom, kBrighter * (1 - shoutingAt(pitch)));
    Even(waves, rate);
    samples_ = Resample(waves, rate);
}
