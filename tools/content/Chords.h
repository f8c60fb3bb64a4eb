#pragma once

struct SoundLook;

// Returns the number of a note, counted in half tones: 69 for "A4". Throws std::runtime_error if there is no such note.
float PitchOf(std::string_view note);

// The chords of a sound, one after the other and again from the first.
class Chords {
public:
    explicit Chords(const SoundLook& look);
    // Returns a note of the chord that belongs to the beat. The notes count from 1; beyond the last one they go on an
    // octave higher.
    float NoteAt(float beat, int number) const;
    // Returns whether the chord that belongs to the beat has the note, in any octave.
    bool HaveAt(float beat, float pitch) const;

private:
    using Chord = std::vector<float>;
    const Chord& ChordAt(float beat) const;

    float bar_;
    std::vector<std::vector<Chord>> bars_;  // a bar has one chord or more, all equally long
};
