#pragma once

class Noise;
struct Syllable {
    std::string_view letters;
    bool isStressed = false;
    float from = 0, until = 0;  // of the vowel, in seconds
};

struct Sentence {
    std::vector<Syllable> syllables;
    char end = '.';
};

// A sentence of a person whose syllables were recorded one by one. They are joined, and each turn of the vocal folds is
// moved to where the melody wants it. What the throat does within a turn stays as it was recorded.
class Syllables {
public:
    // `speaker` is a woman, "chu" or "sal", or a man, "nik", "kal" or "ked" (recordings/README.txt). Also finds the
    // times of the sentence's vowels. Throws std::runtime_error if a syllable was not recorded.
    Syllables(Sentence& sentence, std::string_view speaker, float pace);
    float Length() const { return places_.back().until; }  // seconds
    // Returns the waves, with `rate` samples a second. `rough` is the share of breath, and `height` returns the note
    // for a second of the sentence.
    std::vector<float> Say(float rate, float rough, Noise& noise, const std::function<float(double)>& height) const;

private:
    struct Turn {
        float place, before, after;  // samples; the last two are the distances to the turns around it
        bool isTone;
    };
    struct Recorded {
        std::vector<float> samples;
        std::vector<Turn> turns;
        size_t loudUntil = 0;  // sample at which the vowel begins to fade
    };
    // Where a syllable lies in the sentence. Times are in seconds.
    struct Place {
        const Recorded* syllable;
        float from, until, fadesIn, fadesOut;  // half of each fade lies outside
        float loudness;
        bool isLast;

        double LoudnessAt(double now) const;
        const Turn& TurnAt(double now, float rate) const;
    };
    static const Recorded& Load(const std::string& name);
    static std::vector<Turn> TurnsOf(std::span<const float> samples);

    std::vector<Place> places_;
};
