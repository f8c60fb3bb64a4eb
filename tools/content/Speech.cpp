#include "Speech.h"

#include <numbers>

#include "Noise.h"
#include "SoundLook.h"
#include "Syllables.h"
#include "engine/content/TemplateValue.h"
#include "engine/media/SoundStream.h"

namespace {

using engine::kSoundRate;

constexpr float kFrame = 0.005f;  // seconds between two notes of a melody
// No throat keeps a tone: part of its stray that changes with each turn, half tones that it strays, and half tones by
// which single turns differ.
constexpr float kDrifts = 0.06f, kStrays = 0.9f, kTrembles = 0.07f;
// The part above this frequency is heard so many times more, because the speakers spoke softly.
constexpr float kSoftFrom = 5500, kLouder = 2.2f;
constexpr float kSeizes = 0.004f, kReleases = 0.06f, kFaintest = 0.04f;  // seconds and the lowest loudness of `Even`

bool IsVowel(char letter) { return std::string_view("aeiou").find(letter) != std::string_view::npos; }

// Reads words such as "sela-vino-tan?". A syllable has one vowel. It ends before the last consonant that precedes the
// next one. The last but one of each word is stressed.
Sentence ReadSentence(std::string_view text) {
    Sentence sentence;
    if (std::string_view(".,!?").find(text.back()) != std::string_view::npos) {
        sentence.end = text.back();
        text.remove_suffix(1);
    }
    for (const std::string_view word : engine::Split(text, "-")) {
        const size_t first = sentence.syllables.size();
        const auto isVowel = [&](size_t i) { return i < word.size() && IsVowel(word[i]); };
        for (size_t i = 0, from = 0; i < word.size(); ++i) {
            const std::string_view letters = word.substr(from, i + 1 - from);
            const bool hasVowel = std::ranges::any_of(letters, IsVowel), isLast = i + 1 == word.size();
            if (!isLast && !(hasVowel && (isVowel(i + 1) || isVowel(i + 2)))) continue;
            if (!hasVowel) throw std::runtime_error(fmt::format("a syllable of \"{}\" has no vowel", word));
            sentence.syllables.push_back({.letters = letters});
            from = i + 1;
        }
        const size_t size = sentence.syllables.size() - first;
        if (size > 0) sentence.syllables[first + (size > 1 ? size - 2 : 0)].isStressed = true;
    }
    if (sentence.syllables.empty()) throw std::runtime_error("a sentence has no words");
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

// Returns the half tones above the middle of the voice, each `kFrame`.
std::vector<float> MelodyOf(const Sentence& sentence, float range, Noise& noise) {
    const Intonation& intonation = *std::ranges::find(kIntonations, sentence.end, &Intonation::end);
    std::vector<float> stresses;
    for (const Syllable& syllable : sentence.syllables)
        stresses.push_back(syllable.isStressed ? intonation.stress * (1 + 0.35f * noise.Next()) : 0.25f * noise.Next());
    const Syllable &first = sentence.syllables.front(), &last = sentence.syllables.back();
    std::vector<float> melody;
    float soft = 0, softer = 0;  // muscles need a moment
    for (float now = 0; now <= last.until; now += kFrame) {
        const auto over = [&](float from) { return std::clamp((now - from) / (last.until - from), 0.0f, 1.0f); };
        float height = intonation.fall * (0.5f - over(first.from)) + intonation.turn * over(last.from);
        for (size_t s = 0; s < stresses.size(); ++s) {
            const Syllable& syllable = sentence.syllables[s];
            const float middle = std::lerp(syllable.from, syllable.until, 0.4f);
            const float far = (now - middle) / (now < middle ? 0.07f : 0.09f);
            height += stresses[s] * std::exp(-far * far);
        }
        const float wanted = range * height;
        soft = melody.empty() ? wanted : std::lerp(soft, wanted, 0.3f);
        softer = melody.empty() ? wanted : std::lerp(softer, soft, 0.3f);
        melody.push_back(softer);
    }
    return melody;
}

// Makes the part above `kSoftFrom` louder.
void Brighten(std::vector<float>& waves, float rate) {
    const float follows = 1 - std::exp(-2 * std::numbers::pi_v<float> * kSoftFrom / rate);
    float below = 0;
    for (float& wave : waves) {
        below += follows * (wave - below);
        wave += kLouder * (wave - below);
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

Syllables SyllablesOf(Sentence& sentence, const SoundPart& part) {
    return {sentence, part.speaker.empty() ? "chu" : part.speaker, part.pace};
}

}  // namespace

void Speech::Check(const SoundPart& part, int take) {
    Sentence sentence = SentenceOf(part, take);
    SyllablesOf(sentence, part);
}

Speech::Speech(const SoundPart& part, int take, float pitch, uint32_t seed) {
    Sentence sentence = SentenceOf(part, take);
    Noise noise(seed + 7919 * static_cast<uint32_t>(take));
    const Syllables syllables = SyllablesOf(sentence, part);
    const std::vector<float> melody = MelodyOf(sentence, part.stray, noise);
    const float rate = kSoundRate * part.throat;  // in a smaller throat, the same waves are faster
    float drift = 0;
    std::vector<float> waves = syllables.Say(rate, part.rough, noise, [&](double now) {
        drift += kDrifts * (noise.Next() - drift);
        const size_t frame = std::min(melody.size() - 1, static_cast<size_t>(now / kFrame));
        return pitch + melody[frame] + kStrays * drift + kTrembles * noise.Next();
    });
    Brighten(waves, rate);
    Even(waves, rate);
    samples_ = Resample(waves, rate);
}
