#include "Syllables.h"

#include <numbers>

#include "Noise.h"
#include "Recording.h"
#include "engine/media/SoundStream.h"

namespace {

using engine::kSoundRate;

// All in samples: the length of a turn, from 480 Hz to 86; by how many of them two places are compared; and the
// distance between two places where there is no tone.
constexpr int kShortestTurn = 100, kLongestTurn = 560, kCompared = 480, kHiss = 192;
constexpr float kAlike = 0.7f;  // likeness from which two places belong to a tone

// Seconds that a syllable lasts, and how much longer the stressed ones and the last one are.
constexpr float kSyllable = 0.175f, kStressed = 1.2f, kLast = 1.4f;
constexpr double kConsonant = 0.065;  // seconds at the beginning that keep their pace
// Seconds in which a syllable grows loud, fades into the next one, and fades at the end of a sentence.
constexpr float kBegins = 0.03f, kJoins = 0.12f, kEnds = 0.2f;
constexpr float kClosed = 0.02f;     // seconds for which the mouth is closed before a "t" and the like
constexpr float kUnstressed = 0.8f;  // loudness
constexpr int kWhispers = 4;         // in each turn
constexpr float kWhisper = 0.3f;     // loudness of the greatest share of breath
constexpr float kStillLoud = 0.5f;   // part of a vowel's greatest power, below which it fades

// Returns how alike the samples around two places are: 1 if they are the same.
float Likeness(std::span<const float> samples, int a, int b) {
    const int from = std::max(-kCompared / 2, -std::min(a, b));
    const int until = std::min(kCompared / 2, static_cast<int>(samples.size()) - std::max(a, b));
    float both = 0, one = 1e-9f, other = 1e-9f;
    for (int i = from; i < until; ++i) {
        both += samples[a + i] * samples[b + i];
        one += samples[a + i] * samples[a + i];
        other += samples[b + i] * samples[b + i];
    }
    return both / std::sqrt(one * other);
}

// Returns the samples of a turn at this place, or 0 if there is no tone.
int PeriodAt(std::span<const float> samples, int place) {
    std::array<float, kLongestTurn + 1> likeness{};
    for (int period = kShortestTurn; period <= kLongestTurn; ++period)
        if (place >= period / 2 && place + period - period / 2 < static_cast<int>(samples.size()))
            likeness[period] = Likeness(samples, place - period / 2, place + period - period / 2);
    const float most = *std::ranges::max_element(likeness);
    if (most < kAlike) return 0;
    // Two turns are as alike as one.
    for (int period = kShortestTurn; period < kLongestTurn; ++period)
        if (likeness[period] > 0.9f * most && likeness[period] >= likeness[period - 1] &&
            likeness[period] >= likeness[period + 1])
            return period;
    return 0;
}

}  // namespace

// A turn of a tone begins where its wave is highest.
std::vector<Syllables::Turn> Syllables::TurnsOf(std::span<const float> samples) {
    const int size = static_cast<int>(samples.size());
    std::vector<Turn> turns;
    for (int place = 0; place < size;) {
        const int period = PeriodAt(samples, place);
        int best = place;
        if (period && !turns.empty() && turns.back().isTone) {
            // The next turn is where the wave is most like the last one.
            const int last = static_cast<int>(turns.back().place);
            float most = -1;
            for (int at = last + period * 4 / 5; at <= std::min(size - 1, last + period * 6 / 5); ++at) {
                const float likeness = Likeness(samples, last, at);
                if (likeness <= most) continue;
                most = likeness;
                best = at;
            }
        } else if (period) {
            const auto turn = samples.subspan(place, std::min(period, size - place));
            best += static_cast<int>(std::ranges::max_element(turn) - turn.begin());
        }
        turns.push_back({.place = static_cast<float>(best), .isTone = period > 0});
        place = best + (period ? period : kHiss);
    }
    // All syllables end with a tone. The hiss after its last turn would hum if it were repeated.
    while (turns.size() > 1 && !turns.back().isTone) turns.pop_back();
    for (size_t i = 0; i < turns.size(); ++i) {
        turns[i].before = i > 0 ? turns[i].place - turns[i - 1].place : kHiss;
        turns[i].after = i + 1 < turns.size() ? turns[i + 1].place - turns[i].place : turns[i].before;
    }
    return turns;
}

const Syllables::Recorded& Syllables::Load(const std::string& name) {
    thread_local std::map<std::string, Recorded> known;
    Recorded& recorded = known[name];
    if (!recorded.samples.empty()) return recorded;
    recorded.samples = Recording::SamplesOf(name);
    recorded.turns = TurnsOf(recorded.samples);
    float loudest = 0;
    for (size_t at = 0; at + kCompared <= recorded.samples.size(); at += kCompared / 4) {
        float power = 0;
        for (const float sample : std::span(recorded.samples).subspan(at, kCompared)) power += sample * sample;
        loudest = std::max(loudest, power);
        if (power > kStillLoud * loudest) recorded.loudUntil = at + kCompared / 2;
    }
    return recorded;
}

Syllables::Syllables(Sentence& sentence, std::string_view speaker, float pace) {
    for (Syllable& syllable : sentence.syllables) {
        const bool isFirst = places_.empty(), isLast = &syllable == &sentence.syllables.back();
        const bool isClosed = std::string_view("bdgkpt").find(syllable.letters[0]) != std::string_view::npos;
        if (!isFirst) places_.back().fadesOut = isClosed ? kClosed : kJoins;
        const float length = kSyllable * (syllable.isStressed ? kStressed : 1) * (isLast ? kLast : 1) / pace;
        const float from = isFirst ? 0 : places_.back().until + (isClosed ? kClosed : 0);
        places_.push_back({.syllable = &Load(fmt::format("{}_{}", speaker, syllable.letters)),
                           .from = from,
                           .until = from + length,
                           .fadesIn = isFirst || isClosed ? 0 : kBegins,
                           .fadesOut = kEnds,
                           .loudness = syllable.isStressed ? 1 : kUnstressed,
                           .isLast = isLast});
        syllable.from = from + std::min(static_cast<float>(kConsonant), length / 2);
        syllable.until = from + length;
    }
}

double Syllables::Place::LoudnessAt(double now) const {
    const auto fade = [](double past, double width) {
        if (width == 0) return past < 0 ? 0.0 : 1.0;
        return std::clamp(0.5 + past / width, 0.0, 1.0);
    };
    const double fades = fade(until - now, fadesOut);
    return loudness * fade(now - from, fadesIn) * (isLast ? fades * fades : fades);
}

// The vowel passes as quickly as the sentence has to.
const Syllables::Turn& Syllables::Place::TurnAt(double now, float rate) const {
    const double heard = std::max(0.0, now - from), length = until - from;
    const double recorded = static_cast<double>(isLast ? syllable->samples.size() : syllable->loudUntil) / rate;
    const double begin = std::min(kConsonant, length / 2);
    const double at = heard < begin ? heard : begin + (heard - begin) * (recorded - begin) / (length - begin);
    return *std::ranges::min_element(syllable->turns, {},
                                     [&](const Turn& turn) { return std::abs(turn.place - rate * at); });
}

std::vector<float> Syllables::Say(float rate, float rough, Noise& noise,
                                  const std::function<float(double)>& height) const {
    const double end = Length() + kEnds / 2;
    std::vector<float> waves(static_cast<size_t>(end * rate) + 3 * kLongestTurn);
    const auto add = [&](const Recorded& syllable, const Turn& turn, double place, double loudness) {
        const std::vector<float>& samples = syllable.samples;
        const int middle = static_cast<int>(turn.place), to = static_cast<int>(place);
        const int from = std::max(-static_cast<int>(turn.before), -std::min(middle, to));
        const int until = std::min({static_cast<int>(turn.after), static_cast<int>(samples.size()) - middle,
                                    static_cast<int>(waves.size()) - to});
        for (int i = from; i < until; ++i) {
            const double far = i / (i < 0 ? turn.before : turn.after);
            waves[to + i] +=
                static_cast<float>(loudness * (0.5 + 0.5 * std::cos(std::numbers::pi * far))) * samples[middle + i];
        }
    };
    for (double place = kLongestTurn; place < kLongestTurn + end * rate;) {
        const double now = (place - kLongestTurn) / rate;
        double loudest = 0, next = kHiss;
        for (const Place& part : places_) {
            const double loudness = part.LoudnessAt(now);
            if (loudness <= 0) continue;
            const Turn& turn = part.TurnAt(now, rate);
            if (loudness > loudest) {
                loudest = loudness;
                next = turn.isTone ? rate * std::exp2((69 - height(now)) / 12) / 440 : kHiss;
            }
            add(*part.syllable, turn, place, loudness);
            // Turns without any order are breath.
            for (int i = 0; turn.isTone && i < kWhispers; ++i)
                add(*part.syllable, turn, place + next * (0.5 + 0.5 * noise.Next()),
                    loudness * kWhisper * rough * noise.Next());
        }
        place += next;
    }
    return waves;
}
