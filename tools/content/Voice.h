#pragma once
#include "Noise.h"

struct SoundPart;

// Somebody who calls without words. Real people have spoken the vowels. What each turn of their vocal folds sounds like
// is taken apart, and put together again in the rhythm of a call: higher, longer and harder.
class Voice {
public:
    struct Spoken;

    // `pitch` and `to` are the notes at the beginning and at the end. A voice with another seed is rough elsewhere.
    // Each take calls the next word that the part says. Throws std::runtime_error if its speaker hasn't said the vowel.
    Voice(const SoundPart& part, int take, float pitch, float to, uint32_t seed);
    // Returns the next sample. `over` is the fraction of the call that has been heard, `pressure` that of the lungs.
    float Next(float over, float pressure);

private:
    void AddTurn(float over, float pressure);  // lets the vocal folds turn once more, or breath pass through them
    void AddWaves(float place, float volume);  // `place` is the number of a turn in the recording

    const Spoken& spoken_;
    float pitch_, to_, throat_, rough_;
    float breathLasts_;    // seconds before the vocal folds close; an "h" is longer
    float peak_, peakAt_;  // half tones above the way between the notes, and their place in the call
    Noise noise_;
    std::vector<float> ahead_;  // what will be heard, from `place_` on; after the last sample comes the first
    size_t place_ = 0;
    float seconds_ = 0, untilTurn_ = 0;  // `untilTurn_` counts samples
    float breaks_ = 0;                   // how much softer every second turn is, which is heard as a hoarse voice
    bool isOddTurn_ = false;
    float voice_ = 0, heard_ = 0;  // the last sample before and after air and dullness
    float lowHiss_ = 0, air_ = 0;  // noise below the frequencies of the air, and between them
};
