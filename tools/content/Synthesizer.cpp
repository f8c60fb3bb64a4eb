#include "Synthesizer.h"

#include <numbers>

#include "Arrangement.h"
#include "Chords.h"
#include "Noise.h"
#include "Recording.h"
#include "SoundLook.h"
#include "Soundfont.h"
#include "Speech.h"
#include "Voice.h"
#include "engine/content/TemplateValue.h"
#include "engine/media/SoundStream.h"

namespace {

using Wave = SoundPart::Wave;
using engine::kSoundRate;

constexpr float kTurn = 2 * std::numbers::pi_v<float>;
constexpr float kRoomTail = 1.5f, kHallTail = 3;  // seconds after which a room and a concert hall are silent
constexpr float kMaxSeconds = 600;
// Volume of the parts before a speaker's one, while the speaker is heard, and the seconds in which it changes.
constexpr float kBelowSpeech = 0.4f, kYielding = 0.3f;
constexpr size_t kSteady = 32;  // frames after which loudness and brightness are calculated anew
// How much a note of music differs in loudness, as a share of it, and by how many seconds it comes late. A note on a
// beat is louder by the share `kAccent` than one beside it, and the first one of a bar by `kDownbeat` than others.
constexpr float kTouch = 0.16f, kLatest = 0.014f, kAccent = 0.16f, kDownbeat = 0.08f;
// The same of a drum's blows, and the half tones by which they differ: no stick meets the same place twice.
constexpr float kDrumTouch = 0.26f, kDrumAccent = 0.26f, kDrumPitch = 0.3f;
// For recorded instruments:
constexpr float kRoll = 0.028f;  // seconds between the strings of a plucked chord
constexpr int kBow = 4;          // chords that a section plays with one bow or breath
constexpr float kSlur = 0.08f;   // seconds in which a horn's or a choir's note ends while the next one begins
// Length in seconds up to which such a note is a short stroke, and the time in which that grows loud.
constexpr float kShort = 0.35f, kStroke = 0.015f;
constexpr float kSoloEcho = 2;  // share by which a soloist's echo is louder than that of others
// How a soloist plays: how long notes sway, and how the pitch moves from one note to the next. Clarinets, brass and
// whole sections hold theirs still.
struct Soloist {
    std::string_view instrument;
    float pitch = 0, loudness = 0, pace = 0;  // half tones; share of the loudness; times a second
    float glide = 0.06f;                      // seconds between two slurred notes that are near each other
    bool isBlown = false;
    float slide = 1;  // in free music, factor of that time for a leap, which strings let hear
    // For bowed glass, whose recordings whistle and differ in loudness: the multiple of a note's frequency above which
    // it is softened, and the loudness that each note gets then. 0: as it was recorded.
    float bright = 0, even = 0;
};
constexpr std::array kSoloists{Soloist{"Violin", 0.15f, 0.05f, 5.9f, 0.065f, false, 2},
                               Soloist{"Viola", 0.14f, 0.05f, 5.6f, 0.07f, false, 2},
                               Soloist{"Cello", 0.19f, 0.05f, 5.2f, 0.075f, false, 2},
                               Soloist{"Flute", 0.12f, 0.15f, 5.1f, 0.035f, true},
                               Soloist{"Pan Flute", 0.07f, 0.1f, 4.8f, 0.045f, true},
                               Soloist{"Recorder", 0.04f, 0.06f, 4.9f, 0.03f, true},
                               Soloist{"Oboe", 0.13f, 0.05f, 5.5f, 0.035f, true},
                               Soloist{"English Horn", 0.13f, 0.05f, 5.1f, 0.04f, true},
                               Soloist{"Clarinet", 0, 0, 0, 0.035f, true},
                               Soloist{"Bassoon", 0.07f, 0.05f, 5.0f, 0.04f, true},
                               Soloist{"Bowed Glass", 0.1f, 0.1f, 3.6f, 0.13f, false, 1, 2, 0.12f}};
constexpr float kHighestGlass = 850;  // Hertz above which even high notes of bowed glass are softened
// F5 of bowed glass: the hall makes this note 3 dB louder than those beside it. `kLessRinging` makes up for that.
constexpr int kRingingGlass = 77;
constexpr float kLessRinging = 0.68f;
// It is never quite even: by what part of a sway it is early or late, and how often a second that changes.
constexpr float kUneven = 0.16f, kChanging = 0.7f;
// Share by which a longer note, if it lasts a second, swells until its middle, and the part of that for a slurred end
// of it.
constexpr float kBreath = 0.4f, kSlurred = 0.25f;
constexpr float kWidestSlur = 9;                    // half tones between two notes
constexpr float kShortestSlur = 0.2f;               // seconds of a note, in music that is played freely
constexpr float kScoop = 0.22f, kScooping = 0.09f;  // half tones below a new long note, and seconds until it is in tune
constexpr float kCutShort = 0.05f;  // seconds in which a note ends before the next one is tongued or bowed anew
constexpr float kShade = 1800;      // Hertz above which a soloist's tone loses more than below when it gets softer
// Seconds by which a soloist lingers before a long note that follows a short one, and hurries on after it. In the
// middle of a phrase, a soloist is behind the accompaniment by `kBehind` seconds, and catches up with it until the end.
constexpr float kLean = 0.024f, kBehind = 0.05f;
// In music that is played freely, a soloist lets a note grow until the part `kFullest` of it. `kGrowing` replaces
// `kBreath`. A slurred note of more than `kLong` seconds grows, too, by the share `kLongSlurred` of that.
constexpr float kFullest = 0.66f, kGrowing = 0.6f, kLong = 1, kLongSlurred = 0.6f;
constexpr float kLeap = 5;  // half tones from which on an interval is a leap
// Seconds for which a soloist is heard to breathe in before a phrase, and how loud, as a share of the notes.
constexpr float kInhaling = 0.3f, kInhaled = 0.05f;
constexpr float kStruck = 0.06f;  // seconds after its attack for which a note still sounds struck or tongued
// The second player of brass and choirs: half tones between the two recordings, seconds and half tones between the two
// players, share of the loudness, and how far to the side.
constexpr int kNeighbour = 3;
constexpr int kStrokes = 3;  // recordings of a drum, or of a section's short notes, that are heard in turn
constexpr float kSecondLate = 0.017f, kSecondTune = 0.06f, kSecondShare = 0.6f, kSecondSeat = 0.3f;
// The recordings of brass and choirs sway by up to 14 dB, because their players are out of tune. Seconds before and
// after a moment that count as that moment, and as its surroundings; and by how much a moment is changed at most.
constexpr float kMoment = 0.03f, kSurroundings = 0.3f, kMostSteadied = 2.2f;
constexpr float kFullTone = 30'000, kDarkest = 0.55f;  // Hertz that a loud note reaches; share of it at its beginning
constexpr float kClimb = 0.02f;  // share by which a tune gets louder with each half tone above its first note
constexpr float kSeat = 0.012f;  // how far to the left a section plays a note for each half tone above C4

// Loudness that the bass and the treble of music have at least, as a share of its middle's. Music with less gets more
// of them, but at most `kMostBass` and `kMostTreble` times as much.
constexpr float kBassShare = 0.65f, kMostBass = 1.8f, kTrebleShare = 0.22f, kMostTreble = 2.5f;
// In Hertz: the end of the bass, the beginning and the end of the middle, and the beginning of the treble.
constexpr float kBass = 160, kMiddle = 250, kMiddleEnd = 1500, kTreble = 3500;
// Instruments that are played softly were recorded with nothing above `kHighest` Hertz. So the treble gets overtones,
// until all that is above has this share of the middle's loudness.
constexpr float kHighest = 6000, kHighestShare = 0.115f;
constexpr float kSoon = 0.004f;    // part by which the measured power of the treble follows it in each frame
constexpr float kSilence = 1e-7f;  // power that is too low for overtones
// Music swells and calms down again once in this number of chords, by this share of its loudness.
constexpr float kPhrase = 4, kSwell = 0.2f;
constexpr float kRubato = 0.025f;  // share by which music is slower between two phrases, and faster in their middle
// Music that doesn't loop slows down in this number of last chords. At its end, a beat is longer by the share
// kRitardando.
constexpr float kEnding = 3, kRitardando = 0.3f;
// For music that is played freely (`SoundLook::free`), at its most: the usual and the fewest bars of a phrase; the part
// of it after which it is loudest; the decibels by which its beginning and its end are softer; the share by which a
// beat is longer at its end; and the seconds for which a soloist breathes before the next one.
constexpr float kPhraseBars = 4, kShortestPhrase = 3, kClimax = 0.6f, kSoftBeginning = 3, kSoftEnd = 5, kLinger = 0.12f,
                kBreathing = 0.22f;
// Share of the light notes of an accompaniment that go to a neighbouring note of the chord, or are left out.
constexpr float kVaried = 0.24f, kLeftOut = 0.1f;
constexpr float kWide = 200;      // Hertz below which music sounds alike at both ears
constexpr int kNextNoise = 7919;  // distance between the seeds of two notes' noise
constexpr float kLasting = 0.9f;  // seconds from which on a note is heard from a wide place instead of a point
// By how much the parts of another take differ, in octaves of their loudness, brightness, pitch and pace.
constexpr float kTakeForce = 0.7f, kTakePlace = 0.4f, kTakePitch = 0.16f, kTakePace = 0.25f;
constexpr int kTakeApart = 100;  // more notes than a sound with takes has
// Seconds whose loudness people hear as one. A take that becomes louder has no wave above `kHighestWave`, nor above
// `kMostRaised` times the volume of the sound: a ticking would become a crack.
constexpr float kHeardAtOnce = 0.4f, kHighestWave = 0.95f, kMostRaised = 1.6f;
constexpr float kShortestTone = 0.06f;  // seconds that a wave lasts if its pitch is to be recognised
constexpr float kInaudible = 0.001f;    // height of a wave that nobody hears at the end of a short sound
// The height of the waves below which a last chord is softer than the wind, and the seconds in which it then fades out.
constexpr float kLastHeight = 0.015f, kLastFading = 1;
// Loudness of the tone that widens a note, as a share of it, and the half tones by which it is out of tune.
constexpr float kWidening = 0.3f, kSpread = 0.07f;

// `SoundLook::even` compares the loudness of this number of seconds with that of the whole music. A passage that has
// less than the share kSoftest of its power is treated as if it had that share, so that the music can still fade out.
constexpr ptrdiff_t kPassage = 13;
constexpr double kSoftest = 0.1;

// ---- Notes ----

float FrequencyOf(float pitch) { return 440 * std::exp2((pitch - 69) / 12); }

// The phrases of music that is played freely. They begin where a tune does, and each fourth bar after that.
class Phrases {
public:
    explicit Phrases(const SoundLook& look) : free_(look.free), bar_(look.bar) {
        if (free_ <= 0) return;
        std::set<float> sections{0, look.length};
        const auto isTune = [](const SoundPart& part) {
            const bool isDrum = !part.instrument.empty() && Soundfont::Current().IsDrum(part.instrument);
            return !isDrum && part.notes.find_first_of("ABCDEFG") != part.notes.npos &&
                   part.notes.find('+') == part.notes.npos;
        };
        for (const SoundPart& part : look.parts) {
            const float end = part.until > 0 ? part.until : look.length;
            if (isTune(part) && end - part.at >= kPhraseBars * look.bar)
                for (const float beat : {part.at, end})
                    if (std::fmod(beat, look.bar) == 0) sections.insert(beat);
        }
        for (auto section = sections.begin(); std::next(section) != sections.end(); ++section) {
            const float bars = (*std::next(section) - *section) / look.bar;
            const float count = std::max(1.0f, std::round(bars / kPhraseBars));
            for (float i = 0; i < count; ++i) begins_.push_back(*section + look.bar * std::ceil(i * bars / count));
        }
        begins_.push_back(look.length);
    }

    bool AreFree() const { return free_ > 0; }
    int IndexAt(float beat) const {
        const auto next = std::ranges::upper_bound(begins_, beat + 0.001f);
        return std::clamp(static_cast<int>(next - begins_.begin()), 1, static_cast<int>(begins_.size()) - 1) - 1;
    }
    // Returns whether a phrase ends between two notes, so that there is time for a breath.
    bool EndBetween(float beat, float next) const {
        return AreFree() && IndexAt(beat) != IndexAt(next) && !IsLeadIn(IndexAt(beat));
    }
    // Returns the loudness of a note, as a share of the loudest one's in its phrase.
    float LoudnessAt(float beat) const {
        const float over = OverAt(beat);
        if (IsLeadIn(IndexAt(beat))) return std::pow(10.0f, -free_ * kSoftBeginning * (1 - over) / 20);
        const float way = over < kClimax ? 1 - over / kClimax : (over - kClimax) / (1 - kClimax);
        return std::pow(10.0f, -free_ * (over < kClimax ? kSoftBeginning : kSoftEnd) * way * way / 20);
    }
    // Returns how near a beat is to the middle of its phrase: 1 there, and 0 at both ends.
    float NearMiddle(float beat) const { return AreFree() ? std::sin(kTurn / 2 * OverAt(beat)) : 0; }
    // Returns by how many beats a note comes later. Phrases are as long as without any freedom: before they slow down,
    // they are faster.
    float DelayAt(float beat) const {
        const int i = IndexAt(beat);
        const float over = OverAt(beat);
        if (IsLeadIn(i)) return 0;
        return free_ * kLinger * (begins_[i + 1] - begins_[i]) * over * (over - 1) * (8 * over - 1) / 7;
    }

private:
    // Returns whether a phrase is so short that it only leads to the next one: it grows until then.
    bool IsLeadIn(int i) const { return begins_[i + 1] - begins_[i] < kShortestPhrase * bar_; }
    float OverAt(float beat) const {
        const int i = IndexAt(beat);
        return std::clamp((beat - begins_[i]) / (begins_[i + 1] - begins_[i]), 0.0f, 1.0f);
    }

    float free_, bar_;
    std::vector<float> begins_;  // beats, and the end of the music
};

// ---- Instruments ----

// A low-pass filter. It is applied twice, which sounds rounder than once.
class Softener {
public:
    void SetCutoff(float frequency) { part_ = 1 - std::exp(-kTurn * std::min(frequency, 20'000.0f) / kSoundRate); }
    float Pass(float sample) {
        first_ += (sample - first_) * part_;
        return second_ += (first_ - second_) * part_;
    }

private:
    float part_ = 1, first_ = 0, second_ = 0;
};

// Returns only what is above a frequency.
class Sharpener {
public:
    explicit Sharpener(float frequency) {
        for (Softener& step : steps_) step.SetCutoff(frequency);
    }
    float Pass(float sample) {
        for (Softener& step : steps_) sample -= step.Pass(sample);
        return sample;
    }

private:
    std::array<Softener, 3> steps_;  // the steeper the filter, the less is left of what is below
};

// A band-pass filter, which makes a whistle, a hiss or a scratch of noise. It keeps the loudness of the noise.
class Narrower {
public:
    explicit Narrower(float narrow) : width_(1 / std::max(narrow, 0.1f)) {}
    void SetMiddle(float frequency) {
        const float warped = std::tan(kTurn / 2 * std::min(frequency, 20'000.0f) / kSoundRate);
        first_ = 1 / (1 + warped * (warped + width_));
        second_ = warped * first_;
    }
    float Pass(float sample) { return std::sqrt(width_) * Split(sample).first; }
    // Returns what is above the middle instead.
    float PassAbove(float sample) {
        const auto [band, low] = Split(sample);
        return sample - width_ * band - low;
    }

private:
    std::pair<float, float> Split(float sample) {
        const float rest = sample - low_, band = first_ * band_ + second_ * rest;
        const float low = low_ + second_ * band_ + second_ * second_ / first_ * rest;
        band_ = 2 * band - band_;
        low_ = 2 * low - low_;
        return {band, low};
    }

    float width_, first_ = 0, second_ = 0, band_ = 0, low_ = 0;
};

// Returns only what is above `kWide`. Unlike a Sharpener, it is steep and raises nothing.
class BassRemover {
public:
    BassRemover() {
        for (Narrower& step : steps_) step.SetMiddle(kWide);
    }
    float Pass(float sample) {
        for (Narrower& step : steps_) sample = step.PassAbove(sample);
        return sample;
    }

private:
    static constexpr float kEven = 0.7071f;
    std::array<Narrower, 2> steps_{Narrower(kEven), Narrower(kEven)};
};

// A plucked string: a wave that runs in a loop and gets softer with each turn. It sounds brighter if it is plucked
// harder; `strength` is 1 for a usual touch.
class String {
public:
    String(float frequency, float strength, uint32_t seed) {
        // One turn takes half a frame less than `waves_` has, and as much longer as the last step of Next delays it.
        // Without that step, high notes would be out of tune.
        const float turn = kSoundRate / frequency + 0.5f;
        waves_.resize(std::max(2, static_cast<int>(turn - 0.3f)));
        const float delay = turn - static_cast<float>(waves_.size());
        tuning_ = (1 - delay) / (1 + delay);
        Noise noise(seed);
        Softener softener;
        softener.SetCutoff((4000 + 4 * frequency) * strength * strength);
        // The finger pulls at a sixth of the string, and scratches it. The softener needs the first turn to settle.
        const size_t size = waves_.size(), finger = size / 6 + 1;
        float sum = 0;
        for (size_t i = 0; i < 2 * size; ++i)
            waves_[i % size] = softener.Pass((i % size < finger ? 1 : -0.2f) + kScratch * noise.Next());
        for (const float wave : waves_) sum += wave;
        for (float& wave : waves_) wave -= sum / static_cast<float>(size);
    }
    float Next() {
        float& wave = waves_[place_];
        const float now = wave;
        place_ = (place_ + 1) % waves_.size();
        const float softened = 0.498f * (now + waves_[place_]);
        wave = tuning_ * (softened - tuned_) + before_;
        before_ = softened;
        tuned_ = wave;
        return now;
    }

private:
    static constexpr float kScratch = 0.25f;

    std::vector<float> waves_;
    size_t place_ = 0;
    float tuning_ = 0, before_ = 0, tuned_ = 0;
};

// The wooden body of a plucked instrument: it resounds at its own frequencies, whatever the note is.
class Body {
public:
    Body() {
        air_.SetMiddle(240);
        wood_.SetMiddle(620);
        lid_.SetMiddle(1350);
    }
    float Pass(float sample) {
        return 0.6f * sample + 0.35f * (air_.Pass(sample) + wood_.Pass(sample)) + 0.2f * lid_.Pass(sample);
    }

private:
    Narrower air_{3}, wood_{4}, lid_{4};
};

// Triangle, Saw and Sine return the height of a wave, from -1 to 1. `turn` counts whole waves; only its fraction
// matters.
float Triangle(double turn) { return static_cast<float>(4 * std::abs(turn - std::floor(turn + 0.5)) - 1); }
float Saw(double turn) { return static_cast<float>(2 * (turn - std::floor(turn + 0.5))); }
float Sine(double turn) { return std::sin(kTurn * static_cast<float>(turn - std::floor(turn))); }

// One note while it is played; `part` is the fraction of it that is over. Notes with different seeds have different
// noise, and sway differently.
class Note {
public:
    Note(Wave wave, float pitch, float to, float strength, uint32_t seed)
        : wave_(wave), pitch_(pitch), to_(to), noise_(seed), sway_(5.2f + 0.5f * noise_.Next()) {
        if (wave == Wave::Pluck) string_.emplace(FrequencyOf(pitch), strength, seed);
    }

    float Next(float part) {
        if (to_ != pitch_ || step_ == 0) step_ = FrequencyOf(pitch_ + (to_ - pitch_) * part) / kSoundRate;
        turn_ += step_;
        seconds_ += 1.0f / kSoundRate;
        // A lasting tone of a flute or of strings begins to sway after a moment.
        if (wave_ == Wave::Triangle || wave_ == Wave::Pad)
            turn_ += step_ * kSway * std::clamp(3 * seconds_ - 0.7f, 0.0f, 1.0f) * Sine(sway_ * seconds_);
        switch (wave_) {
            case Wave::Sine: return Sine(turn_);
            case Wave::Triangle: return Triangle(turn_) + 0.05f * noise_.Next();  // a flute, with some breath
            case Wave::Saw: return Saw(turn_);
            case Wave::Pluck: return body_.Pass(string_->Next());
            case Wave::Bell:  // its overtones fade first
                return Sine(turn_ + 0.19 * std::exp(-6 * part) * Sine(turn_ * 3.51)) +
                       0.22f * std::exp(-3 * part) * Sine(turn_ * 2.003) +
                       0.12f * std::exp(-14 * part) * Sine(turn_ * 5.42);
            case Wave::Pad:  // three tones that are slightly out of tune
                return (Saw(turn_) + Saw(turn_ * 1.004) + Saw(turn_ * 0.9965)) / 3;
            case Wave::Drum:  // falls from the stroke to its own pitch
                turn_ += 3 * std::exp(-40 * part) * step_;
                // A phone's speaker plays no low tones: there, the skin's overtones and the stroke are the drum.
                return Sine(turn_) + 0.35f * std::exp(-7 * part) * (Sine(turn_ * 3.6) + Sine(turn_ * 5.9)) +
                       0.5f * std::exp(-35 * part) * noise_.Next();
            case Wave::Noise: return noise_.Next();
            case Wave::Voice: break;   // class Voice
            case Wave::Speech: break;  // class Speech
        }
        return 0;
    }

private:
    static constexpr float kSway = 0.006f;

    Wave wave_;
    float pitch_, to_, step_ = 0, seconds_ = 0;
    double turn_ = 0;
    std::optional<String> string_;
    Body body_;
    Noise noise_;
    float sway_;  // times a second
};

// Makes a recorded note as loud at each moment as it is around it.
void Steady(std::vector<float>& stereo) {
    const size_t blocks = stereo.size() / 2 / kSteady;
    std::vector<double> sums(blocks + 1);  // power of all blocks before each one
    for (size_t i = 0; i < 2 * kSteady * blocks; ++i) sums[i / 2 / kSteady + 1] += stereo[i] * stereo[i];
    for (size_t i = 0; i < blocks; ++i) sums[i + 1] += sums[i];
    const auto powerAround = [&](size_t block, float seconds) {
        const auto width = static_cast<size_t>(seconds * kSoundRate / kSteady);
        const size_t begin = block - std::min(block, width), end = std::min(blocks, block + width + 1);
        return (sums[end] - sums[begin]) / static_cast<double>(end - begin) + kSilence;
    };
    float before = 1;
    for (size_t block = 0; block < blocks; ++block) {
        const double wanted = std::sqrt(powerAround(block, kSurroundings) / powerAround(block, kMoment));
        const float change = std::clamp(static_cast<float>(wanted), 1 / kMostSteadied, kMostSteadied);
        for (size_t i = 0; i < kSteady; ++i) {
            const float now = Lerp(before, change, static_cast<float>(i) / kSteady);
            for (const size_t ear : {0, 1}) stereo[2 * (block * kSteady + i) + ear] *= now;
        }
        before = change;
    }
}

// Lets both ears hear only the left microphone of a recorded note: below `kWide` Hertz, or, if the note comes from one
// place, at all frequencies. The microphones of basses and pianos often oppose each other, so a single loudspeaker
// would lose half of the note.
void Focus(std::vector<float>& stereo, bool isFromOnePlace) {
    double leftPower = kSilence, rightPower = kSilence;
    for (size_t i = 0; i < stereo.size(); i += 2) {
        leftPower += stereo[i] * stereo[i];
        rightPower += stereo[i + 1] * stereo[i + 1];
    }
    const auto volume = isFromOnePlace ? static_cast<float>(std::sqrt((leftPower + rightPower) / 2 / leftPower)) : 1;
    BassRemover left, right;
    for (size_t i = 0; i < stereo.size(); i += 2) {
        float &atLeft = stereo[i], &atRight = stereo[i + 1];
        atLeft *= volume;
        atRight = isFromOnePlace ? atLeft : right.Pass(atRight) + atLeft - left.Pass(atLeft);
    }
}

// ---- The room ----

// Returns each sample again after the given number of frames.
class Delay {
public:
    explicit Delay(int frames) : sound_(frames) {}
    float& Now() { return sound_[place_]; }
    void GoOn() { place_ = place_ + 1 < sound_.size() ? place_ + 1 : 0; }

private:
    std::vector<float> sound_;
    size_t place_ = 0;
};

// Scatters a sound: returns it in many small echoes, which are together as loud.
class Scatterer {
public:
    explicit Scatterer(int frames) : echo_(frames) {}
    float Pass(float sample) {
        const float late = echo_.Now() - kScattered * sample;
        echo_.Now() = sample + kScattered * late;
        echo_.GoOn();
        return late;
    }

private:
    static constexpr float kScattered = 0.6f;

    Delay echo_;
};

// The echoes of a hall, which come ever closer together and differ a little for each ear. Each wall sends its echo to
// all walls: so no tone rings on longer than others.
class Hall {
public:
    // `reflected`: part of the sound that the walls return. `bright`: the higher, the less treble is lost there.
    Hall(int ear, float reflected, float bright) : reflected_(reflected), bright_(bright) {
        constexpr std::array kDistances{1931, 2311, 2689, 3067, 3449, 3833, 4211, 4597};
        constexpr std::array kSurfaces{613, 677, 743, 811, 883, 953, 1021, 1087};
        for (size_t i = 0; i < kWalls; ++i)
            walls_.push_back({Delay(kDistances[i] + 37 * ear), Scatterer(kSurfaces[i] + 23 * ear)});
        for (const int distance : {541, 337, 211}) corners_.emplace_back(distance + 23 * ear);
    }

    float Echo(float sample) {
        for (Scatterer& corner : corners_) sample = corner.Pass(sample);
        std::array<float, kWalls> echoes;
        float heard = 0;
        for (size_t i = 0; i < kWalls; ++i) {
            Wall& wall = walls_[i];
            wall.softened += (wall.echo.Now() - wall.softened) * bright_;
            echoes[i] = wall.surface.Pass(wall.softened);
            heard += i % 2 == 0 ? echoes[i] : -echoes[i];
        }
        // Mixes all echoes without making them louder (a Hadamard matrix).
        for (size_t step = 1; step < kWalls; step *= 2)
            for (size_t i = 0; i < kWalls; ++i)
                if ((i & step) == 0) {
                    const float first = echoes[i], second = echoes[i + step];
                    echoes[i] = first + second;
                    echoes[i + step] = first - second;
                }
        for (size_t i = 0; i < kWalls; ++i) {
            walls_[i].echo.Now() = sample + echoes[i] * reflected_ / std::sqrt(static_cast<float>(kWalls));
            walls_[i].echo.GoOn();
        }
        return kLoudness * heard;
    }

private:
    static constexpr size_t kWalls = 8;
    static constexpr float kLoudness = 0.24f;
    struct Wall {
        Delay echo;
        Scatterer surface;
        float softened = 0;
    };
    float reflected_, bright_;
    std::vector<Wall> walls_;
    std::vector<Scatterer> corners_;
};

// ---- The whole sound ----

constexpr uint32_t SeedOf(int take) { return 0x9E3779B9 * static_cast<uint32_t>(take + 1); }

class Performance {
public:
    explicit Performance(const SoundLook& look, int take = 0)
        : look_(look), parts_(JoinSections(look)), chords_(look), phrases_(look), take_(take) {
        float seconds = look.length * look.beat;
        if (seconds <= 0)
            for (const SoundPart& part : look.parts) seconds = std::max(seconds, EndOf(part));
        if (look.room > 0 && !look.loop) seconds += look.chords.empty() ? kRoomTail : kHallTail;
        seconds += DelayAt(look.length) * look.beat;
        if (!(seconds > 0 && seconds < kMaxSeconds)) throw std::runtime_error("a sound has no sensible length");
        stereo_.resize(2 * static_cast<size_t>(seconds * kSoundRate));
        soloists_.resize(stereo_.size());
    }

    void Check() {
        for (const SoundPart& part : parts_)
            ForEachNote(part, [&](const SoundPart& played, float, float pitch, int, const Slur&) {
                for (int take = 0; played.wave == Wave::Voice && take < look_.takes; ++take)
                    Voice(played, take, pitch, pitch, 1);
                for (int take = 0; played.wave == Wave::Speech && take < look_.takes; ++take)
                    Speech::Check(played, take);
                for (int take = 0; !played.recording.empty() && take < look_.takes; ++take)
                    Recording(played, take, pitch, pitch);
            });
    }

    std::vector<float> Play() {
        for (const SoundPart& part : parts_)
            ForEachNote(part, [&](const SoundPart& played, float beat, float pitch, int place, const Slur& slur) {
                PlayNote(played, beat, pitch, place, slur);
            });
        if (look_.room > 0) AddRoom();
        if (!look_.chords.empty()) CentreBass();
        if (!look_.chords.empty()) Balance();
        if (look_.even > 0) EvenOut();
        float loudest = 0;
        for (const float sample : stereo_) loudest = std::max(loudest, std::abs(sample));
        if (loudest == 0) return std::move(stereo_);
        for (float& sample : stereo_) {
            sample /= loudest;
            if (look_.drive > 0) sample = std::tanh(look_.drive * sample) / std::tanh(look_.drive);
            sample *= look_.volume;
        }
        if (!look_.chords.empty() && look_.length > 0 && !look_.loop) EndWithLastChord();
        return std::move(stereo_);
    }

private:
    // How a note of a tune follows the one before, and leads to the next.
    struct Slur {
        float before = 0, after = 0;  // pitches of the neighbours in the same bow or breath; 0: none
        float late = 0;               // seconds after its beat
        bool isNewBreath = false;
        bool isFollowed = false;  // whether the next note begins anew at the end of this one
    };

    // Returns by how many beats a note comes later because the music slows down before its end.
    float DelayAt(float beat) const {
        if (look_.loop || look_.length <= 0 || look_.chords.empty()) return 0;
        const float ending = kEnding * look_.bar, over = std::max(0.0f, beat + ending - look_.length);
        return kRitardando * over * over / (2 * ending);
    }
    static float StepOf(const SoundPart& part) { return part.step > 0 ? part.step : part.length; }
    float EndOf(const SoundPart& part) const {
        const auto notes = static_cast<float>(engine::Split(part.notes, " ").size());
        return (part.at + StepOf(part) * (notes - 1) + part.length) * look_.beat;
    }

    // Returns whether an instrument that is blown or bowed plays one note at a time.
    static bool IsSolo(const SoundPart& part) { return IsLasting(part) && part.notes.find('+') == std::string::npos; }
    static bool IsLasting(const SoundPart& part) {
        return !part.instrument.empty() && Soundfont::Current().IsLasting(part.instrument);
    }
    static bool IsPlucked(const SoundPart& part) {
        return part.instrument.empty() ? part.wave == Wave::Pluck : Soundfont::Current().IsPlucked(part.instrument);
    }

    // Calls `act` with the part, the note's beat and pitch, its place in the chord, and its slur.
    template <class Act>
    void ForEachNote(const SoundPart& part, const Act& act) {
        const std::vector<std::string_view> notes = engine::Split(part.notes, " ");
        const float step = StepOf(part);
        if (notes.empty() || step <= 0) throw std::runtime_error("a part without notes or length");
        const auto beatOf = [&](int i) { return part.at + step * static_cast<float>(i); };
        const float end = part.until > 0 ? part.until : look_.length;
        const auto isOver = [&](int i) {
            return look_.length > 0 ? beatOf(i) >= end : i >= static_cast<int>(notes.size());
        };
        if (IsSolo(part)) {
            Tune tune;
            for (int i = 0; !isOver(i); ++i)
                if (const std::string_view note = notes[i % notes.size()]; note != "-")
                    tune.emplace_back(beatOf(i), PitchAt(note, beatOf(i)) + 12 * part.octave);
            return ForEachOfTune(part, tune, act);
        }
        const bool isSection = IsLasting(part) && part.length >= step;
        const bool isFigure = phrases_.AreFree() && IsFigure(part);
        const auto pitchesAt = [&](int i) {
            std::vector<float> pitches;
            if (notes[i % notes.size()] == "-") return pitches;
            if (isFigure) {
                if (const int number = VariedNote(part, notes, i, beatOf(i)))
                    pitches.push_back(chords_.NoteAt(beatOf(i), number) + 12 * part.octave);
                return pitches;
            }
            for (const std::string_view note : engine::Split(notes[i % notes.size()], "+"))
                pitches.push_back(PitchAt(note, beatOf(i)) + 12 * part.octave);
            return pitches;
        };
        for (int i = 0; !isOver(i); ++i) {
            const std::vector<float> pitches = pitchesAt(i);
            for (int place = 0; place < static_cast<int>(pitches.size()); ++place) {
                // A section goes on with the notes that are also in the next chord, until it changes the bow.
                const auto isHeld = [&](int chord) {
                    return isSection && chord % kBow != 0 && std::ranges::count(pitchesAt(chord), pitches[place]) > 0;
                };
                if (isHeld(i) && std::ranges::count(pitchesAt(i - 1), pitches[place]) > 0) continue;
                SoundPart played = part;
                for (int next = i + 1; !isOver(next) && isHeld(next); ++next) played.length += step;
                act(played, beatOf(i), pitches[place], place, Slur{});
            }
        }
    }

    using Tune = std::vector<std::pair<float, float>>;  // beats and pitches

    // Calls `act` for each note of a tune that one player plays. They don't overlap.
    template <class Act>
    void ForEachOfTune(const SoundPart& part, const Tune& tune, const Act& act) {
        const bool isGroup = Soundfont::Current().IsGroup(part.instrument),
                   isAlone = !SoloistOf(part).instrument.empty();
        const int size = static_cast<int>(tune.size());
        const float end = look_.length <= 0 ? INFINITY : part.until > 0 ? part.until : look_.length;
        const auto beatAt = [&](int i) { return i < size ? tune[i].first : end; };
        const auto lastsAt = [&](int i) { return beatAt(i + 1) - beatAt(i); };
        const auto isSlurred = [&](int i) { return i > 0 && i < size && !isGroup && IsSlurred(part, tune, i); };
        const auto lateAt = [&](int i) {
            if (i >= size || look_.chords.empty()) return 0.0f;
            const float drift = kLatest * (0.5f + 0.5f * Sine(0.13 * tune[i].first + 0.1 * part.pan)) +
                                (isAlone ? look_.free * kBehind * phrases_.NearMiddle(tune[i].first) : 0);
            if (!phrases_.AreFree() || i == 0 || i + 1 == size) return drift;
            return drift + (lastsAt(i) > 1.4f * lastsAt(i - 1)   ? kLean
                            : lastsAt(i) < 0.7f * lastsAt(i - 1) ? -kLean / 2
                                                                 : 0);
        };
        bool isNewBreath = true;
        for (int i = 0; i < size; ++i) {
            const auto [beat, pitch] = tune[i];
            const bool isLast = phrases_.EndBetween(beat, beatAt(i + 1));
            Slur slur{.before = isSlurred(i) ? tune[i - 1].second : 0,
                      .after = isSlurred(i + 1) ? tune[i + 1].second : 0,
                      .late = lateAt(i),
                      .isNewBreath = std::exchange(isNewBreath, isLast)};
            SoundPart played = part;
            played.volume *= std::clamp(1 + kClimb * (pitch - tune[0].second), 0.8f, 1.25f);
            if (beatAt(i + 1) < INFINITY) {
                // Seconds by which the note reaches into the next one: of several players, some change the bow later.
                const float over = isAlone ? kCutShort / 2 : kSlur;
                const float seconds = SecondAt(beatAt(i + 1)) + lateAt(i + 1) - SecondAt(beat) - slur.late;
                const float free = (seconds + (isLast ? -kBreathing : slur.after > 0 ? 0 : over)) / look_.beat;
                slur.isFollowed = isAlone && !isLast && slur.after == 0 && free < part.length;
                played.length = slur.after > 0 ? free : std::min(part.length, free);
            }
            act(played, beat, pitch, 0, slur);
        }
    }

    // Returns whether a part accompanies with single notes of the chords, as a harp or a guitar does.
    static bool IsFigure(const SoundPart& part) {
        return !part.instrument.empty() && !IsLasting(part) && part.notes.find('+') == part.notes.npos &&
               part.notes.find_first_of("ABCDEFG") == part.notes.npos;
    }

    // Returns the number of a figure's note in its chord, or 0 if it is left out. Nobody plays a figure exactly the
    // same way for minutes: its light notes, which are every second one, vary. Half a bar before the next phrase, they
    // rest.
    int VariedNote(const SoundPart& part, const std::vector<std::string_view>& notes, int i, float beat) const {
        const auto numberOf = [&](int place) { return std::atoi(notes[(place + notes.size()) % notes.size()].data()); };
        const int number = numberOf(i);
        if (i % 2 == 0 || std::fmod(beat, look_.bar) == 0) return number;
        if (phrases_.EndBetween(beat, beat + look_.bar / 2)) return 0;
        Noise chance(SeedOf(i) + static_cast<uint32_t>(&part - parts_.data()));
        chance.Next();
        const float choice = (1 + chance.Next()) / 2;
        if (choice < kLeftOut * look_.free) return 0;
        if (choice > (kLeftOut + kVaried) * look_.free || number < 3) return number;
        const auto isFree = [&](int other) { return other != numberOf(i - 1) && other != numberOf(i + 1); };
        return isFree(number + 1) ? number + 1 : isFree(number - 1) ? number - 1 : number;
    }

    // Returns whether a soloist plays a note with the same bow or breath as the one before it. Each bar begins anew,
    // and short notes do.
    bool IsSlurred(const SoundPart& part, const Tune& tune, int i) const {
        const auto [before, pitchBefore] = tune[i - 1];
        const auto [beat, pitch] = tune[i];
        const float next = i + 1 < static_cast<int>(tune.size()) ? tune[i + 1].first : INFINITY;
        const float shortest = std::min({beat - before, next - beat, part.length}) * look_.beat;
        const float interval = std::abs(pitch - pitchBefore);
        const bool isSameBar = std::floor(before / look_.bar + 0.001f) == std::floor(beat / look_.bar + 0.001f);
        return isSameBar && shortest >= (phrases_.AreFree() ? kShortestSlur : kShort) && beat - before <= part.length &&
               interval > 0 && interval <= kWidestSlur;
    }

    float PitchAt(std::string_view note, float beat) const {
        return std::isdigit(note[0]) ? chords_.NoteAt(beat, std::atoi(std::string(note).c_str())) : PitchOf(note);
    }

    // Returns the second at which the music reaches a beat.
    float SecondAt(float beat) const {
        const float phrase = beat / (kPhrase * look_.bar);
        const float rubato = phrases_.AreFree()      ? phrases_.DelayAt(beat)
                             : !look_.chords.empty() ? kRubato * kPhrase * look_.bar / kTurn * Sine(phrase)
                                                     : 0;
        return std::max(0.0f, (beat + rubato + DelayAt(beat)) * look_.beat);
    }

    void PlayNote(const SoundPart& part, float beat, float pitch, int place, const Slur& slur) {
        // In music and in further takes, no two notes are equally loud and exactly in time. Otherwise it would sound
        // like a machine.
        const bool isMusic = !look_.chords.empty();
        const float touch = isMusic || take_ > 0 ? player_.Next() : 0;
        const bool isFree = phrases_.AreFree();
        const float phrase = beat / (kPhrase * look_.bar);
        const float swell = isFree ? phrases_.LoudnessAt(beat) : isMusic ? 1 + kSwell * Sine(phrase - 0.25) : 1;
        const bool isDrum = isMusic && !part.instrument.empty() && Soundfont::Current().IsDrum(part.instrument);
        const float accent = !isMusic || std::fmod(beat, look_.bar) < 0.01f ? 0
                             : beat - std::floor(beat) > 0.01f              ? (isDrum ? kDrumAccent : kAccent)
                                                                            : kDownbeat;
        const float strength = (1 + (isDrum ? kDrumTouch : kTouch) * touch) * swell * (1 - accent);
        const float late = IsSolo(part)
                               ? slur.late
                               : kLatest * std::abs(touch) + (IsPlucked(part) ? kRoll * static_cast<float>(place) : 0);
        const auto begin = static_cast<size_t>(std::max(0.0f, SecondAt(beat) + late) * kSoundRate);
        const float left = strength * std::min(1.0f, 1 - part.pan), right = strength * std::min(1.0f, 1 + part.pan);
        // No two bursts of noise are equal either: repeated exactly, shots and blows would rattle like a machine.
        const int character = isMusic ? static_cast<int>(touch * 1'000'000) : kNextNoise * notes_++;
        const auto seed = 0x9E3779B9 + static_cast<uint32_t>(character);
        if (!part.instrument.empty()) {
            if (isMusic) stroke_ += touch > 0 ? 1 : 2;  // the next note uses another recording, but no cycle is heard
            PlayRecorded(part, begin, pitch, strength, slur);
            if (isFree && slur.isNewBreath) Inhale(part, begin, strength);
            if (isMusic && Soundfont::Current().IsGroup(part.instrument)) PlaySecond(part, begin, pitch, strength);
            return;
        }
        PlayNote(part, begin, pitch, strength, left, right, seed);
        // A second tone, with opposite signs at the ears, widens lasting notes. In a phone's single speaker it cancels
        // itself out.
        const bool isWide =
            part.wave != Wave::Speech && part.wave != Wave::Sine && part.wave != Wave::Drum && part.wave != Wave::Pluck;
        if (isWide && part.length * look_.beat > kLasting)
            PlayNote(part, begin, pitch + kSpread, strength, kWidening * left, -kWidening * right, ~seed);
    }

    void PlayNote(const SoundPart& part, size_t frame, float pitch, float strength, float left, float right,
                  uint32_t seed) {
        const float to = part.to.empty() ? pitch : PitchOf(part.to) + 12 * part.octave;
        Note note(part.wave, pitch, to, strength, seed);
        Softener softener;
        Narrower narrower(part.narrow);
        std::optional<Voice> voice;
        if (part.wave == Wave::Voice) voice.emplace(part, take_, pitch, to, seed);
        std::optional<Speech> speech;
        if (part.wave == Wave::Speech) {
            speech.emplace(part, take_, pitch, seed);
            YieldTo(frame, speech->Frames());
        }
        std::optional<Recording> recording;
        if (!part.recording.empty()) recording.emplace(part, take_, pitch, to);
        const auto length = static_cast<size_t>(part.length * look_.beat * kSoundRate);
        const size_t frames = stereo_.size() / 2;
        float loudness = 0, change = 0;
        for (size_t i = 0; i < length; ++i) {
            const float over = static_cast<float>(i) / static_cast<float>(length);
            if (i % kSteady == 0) {
                change = (LoudnessAt(part, i + kSteady, length) - loudness) / kSteady;
                softener.SetCutoff(BrightnessAt(part, over) * strength);
                narrower.SetMiddle(BrightnessAt(part, over));
            }
            loudness += change;
            const auto next = [&] {
                if (recording) return recording->Next(over);
                if (speech) return speech->Next();
                return voice ? voice->Next(over, std::sqrt(std::max(0.0f, loudness / part.volume))) : note.Next(over);
            };
            const float wave = next() * loudness;
            const float sample = part.narrow > 0 ? narrower.Pass(wave) : softener.Pass(wave);
            if (frame >= frames) {
                if (!look_.loop) return;
                frame = 0;
            }
            stereo_[2 * frame] += sample * left;
            stereo_[2 * frame + 1] += sample * right;
            ++frame;
        }
    }

    // Softens all that has been played so far, while somebody speaks for a number of frames.
    void YieldTo(size_t frame, size_t frames) {
        for (size_t i = 0; i < stereo_.size(); ++i) {
            const size_t now = i / 2, end = frame + frames;
            const size_t apart = now < frame ? frame - now : now > end ? now - end : 0;
            const float away = std::min(1.0f, static_cast<float>(apart) / (kYielding * kSoundRate));
            stereo_[i] *= Lerp(kBelowSpeech, 1, away);
            soloists_[i] *= Lerp(kBelowSpeech, 1, away);
        }
    }

    // Adds the second player of a group, who uses another recording. One recording alone sounds like a single player.
    void PlaySecond(SoundPart part, size_t begin, float pitch, float strength) {
        part.pan += part.pan > 0 ? -kSecondSeat : kSecondSeat;
        const auto late = static_cast<size_t>(kSecondLate * kSoundRate);
        PlayRecorded(part, begin + late, pitch - kSecondTune, kSecondShare * strength, {}, kNeighbour);
    }

    static Soloist SoloistOf(const SoundPart& part) {
        const auto found = std::ranges::find(kSoloists, part.instrument, &Soloist::instrument);
        return found != kSoloists.end() ? *found : Soloist{};
    }

    // Lets somebody who blows an instrument breathe in before a phrase.
    void Inhale(const SoundPart& part, size_t begin, float strength) {
        const auto early = static_cast<size_t>(1.1f * kInhaling * kSoundRate);
        if (!SoloistOf(part).isBlown || begin < early) return;
        const float left = std::min(1.0f, 1 - part.pan), right = std::min(1.0f, 1 + part.pan);
        const SoundPart air{.wave = Wave::Noise,
                            .length = kInhaling / look_.beat,
                            .attack = 0.7f * kInhaling,
                            .hold = 0.75f,
                            .volume = kInhaled * part.volume * strength,
                            .bright = 900,
                            .brightTo = 2200,
                            .narrow = 1};
        PlayNote(air, begin - early, 60, 1, left, right, static_cast<uint32_t>(begin));
    }

    // Returns how many seconds later in its recording a slurred note has to begin, so that its waves go on where those
    // of the note before are. Otherwise both could cancel each other out while they are heard together.
    float FitToTail(const std::vector<float>& note, float begin, float pitchBefore) const {
        const auto first = static_cast<size_t>(begin * kSoundRate), size = tail_.size();
        const auto period = static_cast<size_t>(kSoundRate / FrequencyOf(pitchBefore));
        size_t best = 0;
        float most = 0;
        constexpr size_t kStep = 8;  // a few samples of each wave are enough
        for (size_t late = 0; late < period && 2 * (first + late + size) <= note.size(); late += 2) {
            float likeness = 0;
            for (size_t i = 0; i < size; i += kStep)
                likeness += tail_[i] * note[2 * (first + late + i)] * static_cast<float>(i * (size - i));
            if (likeness > most) most = likeness, best = late;
        }
        return static_cast<float>(best) / kSoundRate;
    }

    // Adds a note of a recorded instrument. A harder touch makes it brighter, too.
    void PlayRecorded(const SoundPart& part, size_t begin, float pitch, float strength, const Slur& slur,
                      int neighbour = 0) {
        Soundfont& soundfont = Soundfont::Current();
        const float volume = part.volume * strength;
        const float force = std::min(1.0f, volume);  // above 1, the microphone is nearer
        const bool isSolo = IsSolo(part), isSlurred = slur.before > 0;
        const Soloist player = isSolo ? SoloistOf(part) : Soloist{};
        // Two slurred notes are heard together while the pitch moves from one to the other. Both follow it.
        const auto glideTo = [&](float other) {
            const float interval = std::abs(other - pitch);
            const float slide = phrases_.AreFree() && interval >= kLeap ? player.slide : 1;
            return other > 0 ? player.glide * (1 + interval / 12) * slide : 0;
        };
        const float fromBefore = glideTo(slur.before), toAfter = glideTo(slur.after);
        const float seconds = part.length * look_.beat + (fromBefore + toAfter) / 2;
        begin -= std::min(begin, static_cast<size_t>(fromBefore / 2 * kSoundRate));
        float attack = soundfont.AttackOf(part.instrument, pitch) + (isSlurred ? kStruck : 0);
        const bool isShort = seconds < kShort, isBegun = isShort || isSlurred;
        const float start = static_cast<float>(begin) / kSoundRate;
        const auto wayOver = [](float now, float glide) {
            const float way = glide > 0 ? std::clamp(now / glide, 0.0f, 1.0f) : 0;
            return way * way * (3 - 2 * way);
        };
        const auto swayAt = [&](float now) {  // goes on through a slur, and grows with a long note
            const double time = start + now;
            const float grown = isSlurred ? 0.35f + 1.3f * now : 2 * now - 0.5f;
            return std::clamp(grown, 0.0f, 1.0f) * std::min(1.3f, 0.8f + 0.35f * now) *
                   Sine(player.pace * time + kUneven * Sine(kChanging * time));
        };
        const auto tune = [&](float second) {
            const float now = second - attack;
            const float scoop =
                isBegun || player.instrument.empty() ? 0 : -kScoop * std::clamp(1 - now / kScooping, 0.0f, 1.0f);
            return scoop + player.pitch * swayAt(now) +
                   (isSlurred ? (slur.before - pitch) * (1 - wayOver(now, fromBefore)) : 0) +
                   (slur.after > 0 ? (slur.after - pitch) * wayOver(now - seconds + toAfter, toAfter) : 0);
        };
        if (isShort && !isSlurred && !look_.chords.empty() && player.instrument.empty() && IsLasting(part))
            neighbour += kNeighbour * (stroke_ % kStrokes - 1);
        std::vector<float> note =
            !look_.chords.empty() && soundfont.IsDrum(part.instrument)
                ? soundfont.Strike(part.instrument, pitch, force, seconds + attack, stroke_ % kStrokes,
                                   kDrumPitch * Noise(static_cast<uint32_t>(begin + 1)).Next())
                : soundfont.Play(part.instrument, pitch, force, seconds + attack,
                                 isSolo ? Soundfont::Sway(tune) : nullptr, neighbour);
        if (soundfont.IsGroup(part.instrument)) Steady(note);
        if (!look_.chords.empty()) Focus(note, /*isFromOnePlace=*/!IsLasting(part));
        // A long note begins earlier, so that it is heard in time. A short one loses its slow beginning, and a slurred
        // one has none.
        if (isSlurred) attack += FitToTail(note, attack, slur.before);
        const auto early = static_cast<size_t>(attack * kSoundRate);
        const size_t skipped = isBegun ? early : early - std::min(early, begin), frames = stereo_.size() / 2;
        const bool isGrowing = phrases_.AreFree() && !player.instrument.empty();
        const float breath =
            IsLasting(part) && !isShort ? (isGrowing ? kGrowing : kBreath) * std::min(1.0f, seconds) : 0;
        const float slurred = isGrowing && seconds > kLong ? kLongSlurred : kSlurred;
        const float atBegin = isSlurred ? slurred * breath : breath,
                    atEnd = slur.after > 0 ? kSlurred * breath : breath;
        const float seat = IsLasting(part) && !isSolo ? kSeat * (pitch - 60) : 0;
        const float pan = std::clamp(part.pan - seat, -1.0f, 1.0f);
        const float left = std::min(1.0f, 1 - pan), right = std::min(1.0f, 1 + pan);
        const float rise = isShort && !isSlurred && IsLasting(part) ? std::max(part.attack, kStroke) : part.attack;
        // The note ends when the next one has taken over.
        const float ending = slur.after > 0 ? toAfter : slur.isFollowed ? kCutShort : 0;
        const size_t heard =
            ending > 0 ? std::min(note.size() / 2, early + static_cast<size_t>(seconds * kSoundRate)) : note.size() / 2;
        tail_.clear();
        for (size_t i = heard - std::min(heard, static_cast<size_t>(toAfter * kSoundRate)); i < heard; ++i)
            tail_.push_back(note[2 * i]);
        Softener leftSoftener, rightSoftener, leftShade, rightShade;
        leftShade.SetCutoff(kShade);
        rightShade.SetCutoff(kShade);
        const Soloist voice = SoloistOf(part);
        const float softened = std::min(voice.bright * FrequencyOf(pitch), kHighestGlass);
        const float even = std::lround(pitch) == kRingingGlass ? kLessRinging * voice.even : voice.even;
        const float louder = even > 0 ? even * force / LoudnessBelow(note, softened) : 1;
        float loudness = 0, change = 0, shade = 0;
        size_t frame = isBegun ? begin : begin - (early - skipped);
        const auto length = static_cast<size_t>(seconds * kSoundRate);
        for (size_t i = skipped; i < heard; ++i, ++frame) {
            if ((i - skipped) % kSteady == 0) {
                const float now = static_cast<float>(i - skipped + kSteady) / kSoundRate;
                const float since = static_cast<float>(i + kSteady) / kSoundRate - attack;
                const float way = std::min(1.0f, now / seconds);
                const float over = !isGrowing       ? way
                                   : way < kFullest ? 0.5f * way / kFullest
                                                    : 1 - 0.5f * (1 - way) / (1 - kFullest);
                const float swell = 1 - (over < 0.5f ? atBegin : atEnd) * (1 - Sine(0.5f * over));
                const float swayed = 1 + player.loudness * swayAt(since);
                const float opened = swell * swayed * std::min(1.0f, now / rise);
                const float damped = part.hold > 0 ? LoudnessAt(part, i - skipped + kSteady, length) / part.volume : 1;
                const float taken = isSlurred ? Sine(0.25f * std::min(1.0f, since / fromBefore)) : 1;
                const float leaving = ending > 0 ? Sine(0.25f * std::clamp((seconds - since) / ending, 0.0f, 1.0f)) : 1;
                change = (opened * damped * taken * leaving * louder * volume / force - loudness) / kSteady;
                shade = isSolo ? std::min(0.0f, (opened - 1) / 2) : 0;
                const float bright = part.bright > 0    ? part.bright
                                     : voice.bright > 0 ? softened
                                                        : kFullTone * std::pow(force, 0.25f);
                leftSoftener.SetCutoff(bright * Lerp(kDarkest, 1, opened));
                rightSoftener.SetCutoff(bright * Lerp(kDarkest, 1, opened));
            }
            loudness += change;
            if (frame >= frames) {
                if (!look_.loop) return;
                frame = 0;
            }
            const auto shaded = [&](float wave, Softener& softener) {
                return wave + shade * (wave - softener.Pass(wave));
            };
            const float atLeft = shaded(leftSoftener.Pass(note[2 * i]), leftShade) * loudness * left;
            const float atRight = shaded(rightSoftener.Pass(note[2 * i + 1]), rightShade) * loudness * right;
            stereo_[2 * frame] += atLeft;
            stereo_[2 * frame + 1] += atRight;
            if (!isSolo) continue;
            soloists_[2 * frame] += atLeft;
            soloists_[2 * frame + 1] += atRight;
        }
    }

    // Returns how loud a note is below a frequency, after its attack.
    static float LoudnessBelow(const std::vector<float>& stereo, float frequency) {
        Softener softener;
        softener.SetCutoff(frequency);
        const size_t end = std::min(stereo.size() / 2, static_cast<size_t>(2 * kSoundRate)), begin = end / 4;
        float power = 0;
        for (size_t i = 0; i < end; ++i) {
            const float wave = softener.Pass(stereo[2 * i] + stereo[2 * i + 1]);
            if (i >= begin) power += wave * wave;
        }
        return std::sqrt(power / static_cast<float>(end - begin));
    }

    static float BrightnessAt(const SoundPart& part, float over) {
        if (part.bright <= 0) return kSoundRate;
        return part.brightTo > 0 ? part.bright * std::pow(part.brightTo / part.bright, over) : part.bright;
    }

    static float LoudnessAt(const SoundPart& part, size_t frame, size_t length) {
        const float over = std::min(1.0f, static_cast<float>(frame) / static_cast<float>(length));
        const float seconds = static_cast<float>(frame) / kSoundRate;
        const float rise = part.attack > 0 ? std::min(1.0f, seconds / part.attack) : 1;
        const float fading = std::max(0.0f, (over - part.hold) / std::max(0.001f, 1 - part.hold));
        return part.volume * rise * std::exp(-4.5f * fading) * std::min(1.0f, 12 * (1 - over));  // ends without a click
    }

    // Adds the echo of a room. Music is played in a concert hall: the louder its echo, the longer it lasts. A loop goes
    // through the hall twice, so that it begins with its own echo.
    void AddRoom() {
        const size_t frames = stereo_.size() / 2;
        for (const int ear : {0, 1}) {
            Hall hall = look_.chords.empty() ? Hall(ear, 0.64f, 0.5f) : Hall(ear, Lerp(0.61f, 0.85f, look_.room), 0.7f);
            const auto echo = [&](size_t i) { return hall.Echo(stereo_[i] + kSoloEcho * soloists_[i]); };
            if (look_.loop)
                for (size_t i = 0; i < frames; ++i) echo(2 * i + ear);
            for (size_t i = 0; i < frames; ++i) stereo_[2 * i + ear] += echo(2 * i + ear) * look_.room;
        }
    }

    // Ends a piece when its last chord has become softer than the wind that follows it. Otherwise nothing would be
    // heard for some seconds.
    void EndWithLastChord() {
        size_t end = stereo_.size() / 2;
        const auto height = [&](size_t i) { return std::max(std::abs(stereo_[2 * i]), std::abs(stereo_[2 * i + 1])); };
        while (end > 0 && height(end - 1) < kLastHeight) --end;
        const size_t fading = std::min(end, static_cast<size_t>(kLastFading * kSoundRate));
        for (size_t i = 0; i < 2 * fading; ++i)
            stereo_[2 * end - 1 - i] *= static_cast<float>(i / 2) / static_cast<float>(fading);
        stereo_.resize(2 * end);
    }

    // Takes the difference between the ears from the bass. The hall gives each ear another echo of it.
    void CentreBass() {
        const size_t frames = stereo_.size() / 2, end = look_.loop ? std::min<size_t>(frames, kSoundRate) : 0;
        BassRemover difference;
        // As in Balance, the filter hears the end of a loop before its beginning.
        for (size_t i = frames - end; i < frames; ++i) difference.Pass(stereo_[2 * i] - stereo_[2 * i + 1]);
        for (size_t i = 0; i < frames; ++i) {
            const float middle = stereo_[2 * i] + stereo_[2 * i + 1];
            const float side = difference.Pass(stereo_[2 * i] - stereo_[2 * i + 1]);
            stereo_[2 * i] = (middle + side) / 2;
            stereo_[2 * i + 1] = (middle - side) / 2;
        }
    }

    // Brings bass and treble nearer to those of recorded music. Soft instruments together would sound dull and thin.
    void Balance() {
        std::vector<float> bass(stereo_.size()), treble(stereo_.size()), air(stereo_.size());
        double bassSum = 0, middleSum = 0, trebleSum = 0, highestSum = 0, airSum = 0;
        // The filters hear the end of a loop before its beginning. Otherwise it would begin with a click each time.
        const size_t frames = stereo_.size() / 2, end = look_.loop ? std::min<size_t>(frames, kSoundRate) : 0;
        for (const size_t ear : {0, 1}) {
            Softener low, belowMiddle, middle;
            Softener treblesBass;
            Sharpener onlyTreble(kTreble), onlyHighest(kHighest), onlyAir(kHighest);
            float power = 0;
            low.SetCutoff(kBass);
            belowMiddle.SetCutoff(kMiddle);
            middle.SetCutoff(kMiddleEnd);
            treblesBass.SetCutoff(kTreble);
            for (size_t frame = frames - end; frame < 2 * frames; ++frame) {
                const size_t i = 2 * (frame % frames) + ear;
                bass[i] = low.Pass(stereo_[i]);
                treble[i] = stereo_[i] - treblesBass.Pass(stereo_[i]);
                const float high = onlyTreble.Pass(stereo_[i]);
                power += (high * high - power) * kSoon;
                air[i] = onlyAir.Pass(high * high / std::sqrt(power + kSilence));
                bassSum += bass[i] * bass[i];
                middleSum += std::pow(middle.Pass(stereo_[i] - belowMiddle.Pass(stereo_[i])), 2);
                trebleSum += high * high;
                highestSum += std::pow(onlyHighest.Pass(stereo_[i]), 2);
                airSum += air[i] * air[i];
            }
        }
        const auto more = [&](float share, double sum, float most) {
            const double wanted = share * std::sqrt(middleSum / std::max(sum, 1e-9));
            return static_cast<float>(std::clamp<double>(wanted, 1, most)) - 1;
        };
        const float moreBass = more(kBassShare, bassSum, kMostBass);
        const float moreTreble = more(kTrebleShare, trebleSum, kMostTreble) + look_.treble - 1;
        const double missing = std::max(0.0, kHighestShare * kHighestShare * middleSum - highestSum);
        const auto moreAir = static_cast<float>(std::sqrt(missing / std::max(airSum, 1e-9)));
        for (size_t i = 0; i < stereo_.size(); ++i)
            stereo_[i] += moreBass * bass[i] + moreTreble * treble[i] + moreAir * air[i];
    }

    // Raises soft passages and lowers loud ones. Their instruments stay as loud compared with each other.
    void EvenOut() {
        const size_t frames = stereo_.size() / 2;
        const auto seconds = static_cast<ptrdiff_t>(std::max<size_t>(1, frames / kSoundRate));
        const double length = static_cast<double>(frames) / static_cast<double>(seconds);  // of a second, in frames
        const auto at = [&](ptrdiff_t second) {
            return look_.loop ? (second + kPassage * seconds) % seconds : std::clamp<ptrdiff_t>(second, 0, seconds - 1);
        };
        std::vector<double> powers(seconds), volumes(seconds);
        for (const size_t ear : {0, 1}) {
            Sharpener withoutBass(kMiddle);
            for (size_t i = 0; i < frames; ++i)
                powers[at(static_cast<ptrdiff_t>(static_cast<double>(i) / length))] +=
                    std::pow(withoutBass.Pass(stereo_[2 * i + ear]), 2);
        }
        const double usual = std::reduce(powers.begin(), powers.end()) / static_cast<double>(seconds) + kSilence;
        for (ptrdiff_t second = 0; second < seconds; ++second) {
            double power = 0;
            for (ptrdiff_t i = -(kPassage / 2); i <= kPassage / 2; ++i) power += powers[at(second + i)] / kPassage;
            volumes[second] = std::pow(std::max(power / usual, kSoftest), -look_.even / 2);
        }
        for (size_t i = 0; i < frames; ++i) {
            const double place = static_cast<double>(i) / length - 0.5, before = std::floor(place);
            const auto second = static_cast<ptrdiff_t>(before);
            const double volume = std::lerp(volumes[at(second)], volumes[at(second + 1)], place - before);
            for (const size_t ear : {0, 1}) stereo_[2 * i + ear] *= static_cast<float>(volume);
        }
    }

    const SoundLook& look_;
    std::vector<SoundPart> parts_;
    Chords chords_;
    Phrases phrases_;
    int take_;
    Noise player_{SeedOf(take_)};
    int notes_ = kTakeApart * take_;        // number of notes that have been played, also in the takes before
    std::vector<float> stereo_, soloists_;  // all that is heard, and what soloists play of it
    int stroke_ = 0;                        // counts the notes of recorded instruments
    std::vector<float> tail_;               // end of the last note, while which a slurred one begins
};

// Returns whether the part plays notes that can be in tune with music.
bool IsTone(const SoundPart& part, float beat) {
    if (!part.recording.empty()) return false;
    if (!part.to.empty() && part.wave != Wave::Sine && part.wave != Wave::Triangle) return false;  // a growl, an engine
    if (!part.instrument.empty()) return !Soundfont::Current().IsDrum(part.instrument);
    const bool isNoise =
        part.wave == Wave::Noise || part.wave == Wave::Drum || part.wave == Wave::Voice || part.wave == Wave::Speech;
    return !isNoise && part.length * beat > kShortestTone;
}

// Returns the description of another take: a larger or smaller thing is struck. Its parts sound harder or softer, and
// brighter or duller, because it is struck at another place.
SoundLook OfTake(SoundLook look, int take) {
    Noise chance(~SeedOf(take));
    const auto by = [&](float octaves) { return std::exp2(octaves * chance.Next()); };
    const float pace = by(kTakePace);
    const float pitch = kTakePitch * chance.Next();
    for (SoundPart& part : look.parts) {
        part.volume *= by(kTakeForce);
        part.length *= pace;  // each part still begins when something is seen
        part.step *= pace;
        const float place = by(kTakePlace);
        part.bright *= place;
        part.brightTo *= place;
        // Tones stay in tune, and among drums, another note is another drum. If each take has a recording of its own,
        // the takes differ anyway, and a person who calls would become another one.
        const bool hasOwnRecording = part.recording.find(' ') != std::string::npos;
        if (part.instrument.empty() && !IsTone(part, look.beat) && !hasOwnRecording) part.octave += pitch;
    }
    return look;
}

// Returns the loudness of the loudest moment. Bass counts less, because ears hear it less.
float LoudnessOf(std::span<const float> stereo) {
    std::array<Softener, 2> bass;
    for (Softener& ear : bass) ear.SetCutoff(kMiddle);
    const size_t moment = 2 * std::min(stereo.size() / 2, static_cast<size_t>(kHeardAtOnce * kSoundRate));
    std::vector<double> sums{0};  // power of all samples before each one
    for (size_t i = 0; i < stereo.size(); ++i)
        sums.push_back(sums.back() + std::pow(stereo[i] - bass[i % 2].Pass(stereo[i]), 2));
    double most = kSilence;
    for (size_t i = moment; i < sums.size(); ++i) most = std::max(most, sums[i] - sums[i - moment]);
    return static_cast<float>(std::sqrt(most));
}

// Makes all takes equally loud. Otherwise a player would hardly hear some answers in a conversation.
void Level(std::span<std::vector<float>> takes, float volume) {
    std::vector<float> loudness;
    float usual = 0;  // logarithm
    for (const auto& take : takes) {
        loudness.push_back(LoudnessOf(take));
        usual += std::log(loudness.back()) / static_cast<float>(takes.size());
    }
    const float most = std::min(kHighestWave, kMostRaised * volume);
    for (size_t i = 0; i < takes.size(); ++i) {
        const float highest = std::abs(*std::ranges::max_element(takes[i], {}, [](float s) { return std::abs(s); }));
        const float change = std::min(std::exp(usual) / loudness[i], most / std::max(highest, kInaudible));
        for (float& sample : takes[i]) sample *= change;
    }
}

// Cuts off the silence in which a short sound ends: all takes are kept in memory.
size_t HeardFrames(std::span<const float> stereo) {
    size_t end = stereo.size();
    while (end > 0 && std::abs(stereo[end - 1]) < kInaudible) --end;
    return (end + 1) / 2;
}

}  // namespace

std::vector<float> Synthesize(const SoundLook& look) {
    if (look.takes <= 1) return Performance(look).Play();
    std::vector<std::vector<float>> takes;
    size_t frames = 1;
    for (int take = 0; take < look.takes; ++take) {
        SoundLook description = take > 0 ? OfTake(look, take) : look;
        const std::string number = std::to_string(take + 1);
        std::erase_if(description.parts, [&](const SoundPart& part) {
            return !part.takes.empty() && std::ranges::count(engine::Split(part.takes, " "), number) == 0;
        });
        takes.push_back(Performance(description, take).Play());
        frames = std::max(frames, HeardFrames(takes.back()));
    }
    Level(takes, look.volume);
    std::vector<float> sound;
    for (auto& take : takes) {
        take.resize(2 * frames);
        sound.insert(sound.end(), take.begin(), take.end());
    }
    return sound;
}

bool IsTuned(const SoundLook& look) {
    // Engines that run together must differ, and a loop is as soft as an engine.
    return !look.loop && std::ranges::any_of(look.parts, [&](const auto& part) { return IsTone(part, look.beat); });
}

void CheckSound(const SoundLook& look) { Performance(look).Check(); }
