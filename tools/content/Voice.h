#pragma once
#include "Noise.h"

struct SoundPart;

// Somebody who calls without words: the vocal folds buzz, and the throat shapes the buzz into vowels. The harder the
// lungs press, the higher and brighter the voice, and the wider the mouth.
class Voice {
public:
    // `pitch` and `to` are the notes at the beginning and at the end. A voice with another seed is rough elsewhere.
    // Each take calls the next word that the part says.
    Voice(const SoundPart& part, int take, float pitch, float to, uint32_t seed);
    // Returns the next sample. `over` is the fraction of the call that has been heard, `pressure` that of the lungs.
    float Next(float over, float pressure);

private:
    // A frequency at which the throat resounds.
    struct Resonance {
        float input = 1, last = 0, beforeLast = 0, now = 0, before = 0;
        void Set(float frequency, float width);
        float Pass(float sample);
    };
    // A value that wanders between -1 and 1, and is calm between two random places.
    struct Drift {
        float from = 0, to = 0, way = 1;
        float Next(Noise& noise, float step);
    };
    void Shape(float over, float pressure);  // moves tongue and jaw, and tightens the vocal folds
    void BeginTurn();                        // lets the vocal folds open again
    float Buzz(float pressure);

    std::string vowels_;
    float pitch_, to_, throat_, rough_, stray_;
    float peak_ = 0, peakAt_ = 0.3f, fall_;  // half tones above the way and their place in the call; how late it falls
    std::array<Drift, 4> drifts_;            // of the pitch and of the vowels' three resonances
    float breathLasts_;  // seconds before the vocal folds close; an "h" is longer
    Noise noise_;
    std::array<Resonance, 12> throatResounds_;
    float seconds_ = 0, step_ = 0, turn_ = 1;  // `turn_` is the part of a turn of the vocal folds that is over
    float pace_ = 1, force_ = 1, flow_ = 0;    // the current turn's speed and loudness, and the air that flows
    float dulled_ = 0, shaped_ = 0, hiss_ = 0;
    float breaks_ = 0;  // how much every second turn differs, which is heard as a hoarse voice
    bool isOddTurn_ = false;
};
