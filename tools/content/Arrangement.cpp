#include "Arrangement.h"

#include "Chords.h"
#include "SoundLook.h"
#include "Soundfont.h"
#include "engine/content/TemplateValue.h"

namespace {

constexpr size_t kAbrupt = 3;  // voices that begin or end at one beat and are heard as a seam
// Share of its loudness that a voice has in the half bars farther from its section and next to it.
constexpr float kFar = 0.35f, kNear = 0.65f;
// The same of a drum's roll, which lasts half a bar, and in each quarter of that is louder.
constexpr float kSwelling[] = {0.1f, 0.17f, 0.27f, 0.4f};
constexpr float kSoftStick = 0.12f;  // seconds in which each blow of a cymbal's roll grows loud

bool HasNotes(const SoundPart& part) { return part.notes.find_first_of("ABCDEFG") != part.notes.npos; }
std::string_view FirstNote(const SoundPart& part) {
    for (const std::string_view note : engine::Split(part.notes, " "))
        if (note != "-") return note;
    return {};
}

// Joins the sections of a piece. Voices are numbers of its parts.
class Arrangement {
public:
    explicit Arrangement(const SoundLook& look) : look_(look), chords_(look), parts_(look.parts) {}

    std::vector<SoundPart> Join() {
        std::set<float> borders;
        for (const SoundPart& part : look_.parts) borders.insert({part.at, EndOf(part)});
        for (const float border : borders) {
            // A loop's end is its beginning. The last bars of other music are its end.
            if (border == 0 || (!look_.loop && border + 2 * look_.bar > look_.length)) continue;
            JoinAt(border);
        }
        return std::move(parts_);
    }

private:
    using Voices = std::vector<size_t>;

    float EndOf(const SoundPart& part) const { return part.until > 0 ? part.until : look_.length; }
    static float StepOf(const SoundPart& part) { return part.step > 0 ? part.step : part.length; }

    void JoinAt(float border) {
        Voices begin, end;
        for (size_t i = 0; i < look_.parts.size(); ++i) {
            const SoundPart& part = look_.parts[i];
            if (part.at == border || part.at + look_.length == border) begin.push_back(i);
            if (EndOf(part) == border) end.push_back(i);
        }
        const Voices come = Without(begin, end), go = Without(end, begin);
        if (come.size() + go.size() < kAbrupt) return;
        const float bar = look_.bar, half = bar / 2;
        for (const size_t i : EverySecond(come)) {
            Add(i, border - bar, border - half, kFar);
            Add(i, border - half, border, kNear);
        }
        for (const size_t i : EverySecond(go)) {
            Add(i, border, border + half, kNear);
            Add(i, border + half, border + bar, kFar);
        }
        for (const size_t i : go)
            if (HoldLast(i, border + half)) break;
        if (look_.free > 0 || std::ranges::count_if(come, [&](size_t i) { return IsDrum(look_.parts[i]); }) < 2) return;
        const auto drum = std::ranges::find(look_.parts, "Taiko Drum", &SoundPart::instrument);
        if (drum != look_.parts.end()) Roll(*drum, border);
        const auto cymbal = std::ranges::find_if(come, [&](size_t i) { return IsCymbal(look_.parts[i]); });
        if (cymbal != come.end()) Roll(look_.parts[*cymbal], border);
    }

    // Returns the voices whose instrument doesn't go on with one of the others.
    Voices Without(const Voices& voices, const Voices& others) const {
        Voices left;
        std::ranges::copy_if(voices, std::back_inserter(left), [&](size_t i) {
            return std::ranges::none_of(others, [&](size_t other) {
                const SoundPart &one = look_.parts[i], &two = look_.parts[other];
                return one.instrument == two.instrument && (!IsDrum(one) || FirstNote(one) == FirstNote(two));
            });
        });
        return left;
    }

    static bool IsDrum(const SoundPart& part) {
        return !part.instrument.empty() && Soundfont::Current().IsDrum(part.instrument);
    }
    static bool IsCymbal(const SoundPart& part) { return IsDrum(part) && FirstNote(part) == "A3"; }
    // Returns whether a part can also be heard in the bar beside its section: it fits other chords, too. A fill, a
    // cymbal and a sound without notes belong to one beat.
    bool IsAccompaniment(const SoundPart& part) const {
        if (part.notes.empty()) return false;
        if (!IsDrum(part)) return !HasNotes(part);
        return EndOf(part) - part.at > look_.bar && !IsCymbal(part);
    }
    // Returns every second one of the voices that accompany.
    Voices EverySecond(const Voices& voices) const {
        Voices chosen;
        bool isNext = true;
        for (const size_t i : voices)
            if (IsAccompaniment(look_.parts[i]) && std::exchange(isNext, !isNext)) chosen.push_back(i);
        return chosen;
    }

    // Adds a roll that grows until a beat, on a drum or a cymbal.
    void Roll(const SoundPart& drum, float until) {
        const float quarter = look_.bar / 8;
        for (int i = 0; i < static_cast<int>(std::size(kSwelling)); ++i) {
            SoundPart& part = parts_.emplace_back(drum);
            part.notes = FirstNote(drum);
            part.step = look_.beat < 0.3f ? 0.5f : 0.25f;
            part.until = until - quarter * static_cast<float>(std::size(kSwelling) - 1 - i);
            part.at = part.until - quarter;
            part.volume *= kSwelling[i];
            if (IsCymbal(drum)) part.attack = kSoftStick;
        }
    }

    // Lets a voice play between two beats outside its section, as if it had never begun or ended.
    void Add(size_t voice, float from, float to, float loudness) {
        SoundPart part = look_.parts[voice];
        const std::vector<std::string_view> notes = engine::Split(part.notes, " ");
        const int size = static_cast<int>(notes.size());
        const float step = StepOf(part);
        const int first = static_cast<int>(std::ceil((from - part.at) / step - 0.001f));
        std::string played;
        for (int i = first; part.at + step * static_cast<float>(i) < to - 0.001f; ++i)
            played.append(played.empty() ? "" : " ").append(notes[(i % size + size) % size]);
        if (played.find_first_not_of("- ") == played.npos) return;
        part.at += step * static_cast<float>(first);
        part.until = to;
        part.notes = played;
        part.volume *= loudness;
        if (part.at >= look_.length) part.at -= look_.length, part.until -= look_.length;
        parts_.push_back(part);
    }

    // Lets a soloist hold the last note of a tune until a beat, if it fits the next chord. Returns whether it does.
    bool HoldLast(size_t voice, float until) {
        SoundPart& part = parts_[voice];
        if (part.instrument.empty() || IsDrum(part) || !HasNotes(part) || part.notes.find('+') != part.notes.npos ||
            !Soundfont::Current().IsLasting(part.instrument))
            return false;
        const std::vector<std::string_view> notes = engine::Split(part.notes, " ");
        const float step = StepOf(part), end = EndOf(part);
        std::string played;
        std::string_view last = "-";
        for (int i = 0; part.at + step * static_cast<float>(i) < until; ++i) {
            const bool isOver = part.at + step * static_cast<float>(i) >= end;
            const std::string_view note = isOver ? "-" : notes[i % notes.size()];
            played.append(played.empty() ? "" : " ").append(note);
            if (note != "-") last = note;
        }
        if (!chords_.HaveAt(end, PitchOf(last))) return false;
        part.notes = played;
        part.until = until;
        return true;
    }

    const SoundLook& look_;
    Chords chords_;
    std::vector<SoundPart> parts_;
};

}  // namespace

std::vector<SoundPart> JoinSections(const SoundLook& look) {
    if (look.chords.empty() || look.length <= 0) return look.parts;
    return Arrangement(look).Join();
}
