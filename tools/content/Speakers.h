#pragma once

// People who can speak a language that they have never heard. Each is a model that was trained with the speech of one
// person.

constexpr float kSpeechRate = 32'000, kFrame = 0.005f;  // samples a second; seconds between two states of the mouth
// Numbers by which a frame describes its spectrum: a mel-cepstrum, whose frequencies are warped by `kWarp`.
constexpr int kWarped = 45;
constexpr double kWarp = 0.45;

struct Sound {
    std::string_view name = "pau";          // a pause
    int syllable = 0, place = 0, left = 0;  // place in the syllable, and number of sounds that follow there
};

struct Syllable {
    bool isStressed = false, beginsWord = false;
    std::string_view vowel, letters;
    float from = 0, until = 0;  // of the vowel, in seconds
};

struct Sentence {
    std::vector<Sound> sounds;
    std::vector<Syllable> syllables;
    char end = '.';
};

// What is heard in each 5 ms.
struct Frame {
    using Cepstrum = std::array<double, kWarped>;
    Cepstrum cepstrum;
    bool isVoiced = false;
    float pitch = 0;  // half tones above the usual one of the speaker
};

// Lets somebody say the sentence, and finds the times of its vowels. `speaker` is one of two women, "slt" and "ona", or
// "rms", a man with a deep voice, or "awb", a younger one. Throws std::runtime_error if there is nobody of that name.
std::vector<Frame> Speak(Sentence& sentence, std::string_view speaker, float pace);
