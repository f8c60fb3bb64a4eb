#include "Voice.h"

#include <numbers>

#include "SoundLook.h"
#include "engine/content/TemplateValue.h"
#include "engine/media/SoundStream.h"

namespace {

using engine::kSoundRate;

constexpr float kHalfTurn = std::numbers::pi_v<float>;
constexpr int kThroatRests = 32;  // frames after which the shape of the throat is calculated anew
constexpr float kStrain = 5;      // half tones by which the voice is lower without pressure
constexpr float kOpen = 0.52f;    // part of each turn in which the vocal folds are open
constexpr float kSudden = 2.4f;   // the higher, the more suddenly they close, and the brighter the voice
constexpr float kDullest = 1000, kBrightest = 12000;  // Hertz above which a voice without and with pressure is softer
constexpr float kAir = 0.45f, kHiss = 0.15f;          // loudness of the breath in the throat and at the teeth
constexpr float kClear = 6;                           // the higher, the more treble the voice has
constexpr float kUnevenPace = 0.04f, kUnevenForce = 0.2f;  // differences between two turns of the vocal folds
// The overtones of a high voice lie far apart. If the lowest resonance were as narrow as a deep voice's, it would let
// only one of them through, and the voice would hoot like an owl. So for each Hertz above `kHigh`, it is `kWider` Hertz
// wide.
constexpr float kHigh = 200, kWider = 1.5f;

constexpr float kFall = 1.6f;         // the higher, the later a call leaves its first note
constexpr float kDriftPace = 7;       // random places a second that a straying voice passes
constexpr float kVowelDrift = 0.06f;  // share by which its resonances wander for each half tone

// The three lowest frequencies at which the throat of a man resounds while he shouts a vowel.
using Vowel = std::array<float, 3>;
Vowel VowelOf(char letter) {
    switch (letter) {
        case 'a': return {840, 1350, 2600};  // father
        case 'e': return {620, 1700, 2600};  // bed
        case 'i': return {400, 2100, 2850};  // see
        case 'o': return {600, 1000, 2500};  // more
        case 'u': return {430, 1010, 2300};  // you
        case 'y': return {670, 1250, 2500};  // but
        default: throw std::runtime_error(fmt::format("there is no vowel {}", letter));
    }
}

}  // namespace

void Voice::Resonance::Set(float frequency, float width) {
    const float share = std::exp(-kHalfTurn * width / kSoundRate);
    beforeLast = -share * share;
    last = 2 * share * std::cos(2 * kHalfTurn * std::min(frequency, 0.45f * kSoundRate) / kSoundRate);
    input = 1 - last - beforeLast;
}

float Voice::Resonance::Pass(float sample) {
    const float next = input * sample + last * now + beforeLast * before;
    before = now;
    return now = next;
}

Voice::Voice(const SoundPart& part, int take, float pitch, float to, uint32_t seed)
    : pitch_(pitch), to_(to), throat_(part.throat), rough_(part.rough), stray_(part.stray), fall_(kFall), noise_(seed) {
    if (const auto words = engine::Split(part.says, " "); !words.empty()) vowels_ = words[take % words.size()];
    const bool isBreathed = vowels_.starts_with('h');
    if (isBreathed) vowels_.erase(0, 1);
    if (vowels_.empty()) throw std::runtime_error("a voice without a vowel");
    for (const char letter : vowels_) VowelOf(letter);
    breathLasts_ = isBreathed ? 0.045f : 0.008f;
    if (stray_ <= 0) return;
    // No two calls have the same curve.
    peak_ = stray_ * (1.2f + noise_.Next());
    peakAt_ = 0.3f + 0.15f * noise_.Next();
    fall_ = kFall + 0.7f * noise_.Next();
}

float Voice::Drift::Next(Noise& noise, float step) {
    way += step;
    if (way >= 1) {
        way = 0;
        from = std::exchange(to, noise.Next());
    }
    return from + (to - from) * way * way * (3 - 2 * way);
}

float Voice::Next(float over, float pressure) {
    if (static_cast<int>(std::lround(seconds_ * kSoundRate)) % kThroatRests == 0) Shape(over, pressure);
    seconds_ += 1.0f / kSoundRate;
    const float voiced = std::clamp((seconds_ - breathLasts_) / 0.02f, 0.0f, 1.0f);
    const float white = noise_.Next();
    float sample = voiced * Buzz(pressure) +
                   white * (kAir * (0.5f + 1.5f * rough_) * (0.4f + flow_) * voiced + 0.7f * (1 - voiced));
    for (Resonance& resonance : throatResounds_) sample = resonance.Pass(sample);
    const float treble = sample - std::exchange(shaped_, sample);
    hiss_ += 0.35f * (white - hiss_);
    return sample + kClear * treble + kHiss * (white - hiss_) * (0.3f + flow_ + 1.5f * (1 - voiced));
}

void Voice::Shape(float over, float pressure) {
    float pitch = pitch_ + (to_ - pitch_) * std::pow(over, fall_) - kStrain * (1 - pressure);
    std::array<float, 4> drifts{};
    if (stray_ > 0) {
        constexpr float kStep = kDriftPace * kThroatRests / kSoundRate;
        for (size_t i = 0; i < drifts.size(); ++i) drifts[i] = stray_ * drifts_[i].Next(noise_, kStep);
        const float fromPeak = (over - peakAt_) / (over < peakAt_ ? peakAt_ : 0.4f);
        pitch += peak_ * std::exp(-3 * fromPeak * fromPeak) + 0.5f * drifts[0];
    }
    const float frequency = 440 * std::exp2((pitch - 69) / 12);
    step_ = frequency / kSoundRate;
    const float place = over * static_cast<float>(vowels_.size() - 1);
    const auto first = static_cast<size_t>(place), second = std::min(first + 1, vowels_.size() - 1);
    const float way = place - static_cast<float>(first), eased = way * way * (3 - 2 * way);
    const Vowel from = VowelOf(vowels_[first]), to = VowelOf(vowels_[second]);
    for (size_t i = 0; i < throatResounds_.size(); ++i) {
        const auto number = static_cast<float>(i);
        float resounds = throat_ * (i < from.size() ? from[i] + (to[i] - from[i]) * eased : 500 + 1000 * number);
        if (i < from.size()) resounds *= 1 + kVowelDrift * drifts[i + 1];
        // The mouth opens for a shout, and always so far that the tone itself is not lost.
        if (i == 0) resounds = std::max(resounds * (0.85f + 0.2f * pressure), frequency);
        const float width = 95 + 30 * number + 4 * number * number;
        throatResounds_[i].Set(resounds, i == 0 ? std::max(width, kWider * (frequency - kHigh)) : width);
    }
}

void Voice::BeginTurn() {
    isOddTurn_ = !isOddTurn_;
    breaks_ += 0.2f * ((0.5f + 0.5f * noise_.Next() < rough_ ? 1.0f : 0.0f) - breaks_);
    const float odd = isOddTurn_ ? breaks_ : -breaks_;
    pace_ = 1 + kUnevenPace * (1 + 2 * rough_) * noise_.Next() + 0.05f * odd;
    force_ = 1 - kUnevenForce * std::abs(noise_.Next()) - 0.5f * std::max(odd, 0.0f);
}

float Voice::Buzz(float pressure) {
    turn_ += step_ * pace_;
    if (turn_ >= 1) {
        turn_ -= 1;
        BeginTurn();
    }
    const float part = turn_ / kOpen;
    constexpr float kFlow = 4.75f;  // makes the greatest flow 1
    const float flow = part < 1 ? kFlow * std::pow(part, kSudden) * (1 - part) : 0;
    // The ear hears how the flow changes.
    const float change = (flow - std::exchange(flow_, flow)) / (4 * step_);
    const float bright = kDullest + (kBrightest - kDullest) * pressure;
    dulled_ += (change - dulled_) * (1 - std::exp(-2 * kHalfTurn * bright / kSoundRate));
    return force_ * dulled_;
}
