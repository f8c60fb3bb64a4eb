#include "Chords.h"

#include "SoundLook.h"
#include "engine/content/TemplateValue.h"

float PitchOf(std::string_view note) {
    constexpr std::string_view kNames = "C D EF G A B";
    const size_t name = note.empty() ? std::string_view::npos : kNames.find(note[0]);
    size_t end = 1;
    float pitch = static_cast<float>(name);
    if (note.size() > 2 && note[1] == '#') ++pitch, ++end;
    if (note.size() > 2 && note[1] == 'b') --pitch, ++end;
    if (name == std::string_view::npos || note[0] == ' ' || note.size() != end + 1 || !std::isdigit(note[end]))
        throw std::runtime_error(fmt::format("there is no note {}", note));
    return pitch + 12 * static_cast<float>(note[end] - '0' + 1);
}

Chords::Chords(const SoundLook& look) : bar_(look.bar) {
    for (const std::string_view bar : engine::Split(look.chords, "|")) {
        bars_.emplace_back();
        for (const std::string_view chord : engine::Split(bar, "/")) {
            bars_.back().emplace_back();
            for (const std::string_view note : engine::Split(chord, " ")) bars_.back().back().push_back(PitchOf(note));
        }
    }
}

float Chords::NoteAt(float beat, int number) const {
    if (bars_.empty() || number < 1) throw std::runtime_error(fmt::format("there is no note {}", number));
    const Chord& chord = ChordAt(beat);
    const int size = static_cast<int>(chord.size()), place = number - 1;
    return chord[place % size] + 12 * static_cast<float>(place / size);
}

bool Chords::HaveAt(float beat, float pitch) const {
    return std::ranges::any_of(ChordAt(beat), [&](float note) { return std::fmod(std::abs(note - pitch), 12) == 0; });
}

const Chords::Chord& Chords::ChordAt(float beat) const {
    const float bars = beat / bar_ + 0.001f, over = bars - std::floor(bars);
    const auto& bar = bars_[static_cast<size_t>(bars) % bars_.size()];
    return bar[static_cast<size_t>(over * static_cast<float>(bar.size()))];
}
