#pragma once

struct SoundPart;

// Somebody who speaks a language that nobody knows. The syllables were recorded by real people; the melody is ours.
class Speech {
public:
    // Each take says the next sentence of the part, on average at the height `pitch`. The same seed gives the same
    // melody.
    Speech(const SoundPart& part, int take, float pitch, uint32_t seed);
    static void Check(const SoundPart& part, int take);  // throws std::runtime_error if nobody can say the sentence
    size_t Frames() const { return samples_.size(); }
    float Next() { return place_ < samples_.size() ? samples_[place_++] : 0; }

private:
    std::vector<float> samples_;
    size_t place_ = 0;
};
