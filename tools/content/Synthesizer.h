#pragma once
#include <vector>

struct SoundLook;

// Plays a described sound: a number for each ear in turn, kSoundRate times a second. The same description always
// gives the same sound. Throws std::runtime_error for a note that does not exist.
std::vector<float> Synthesize(const SoundLook& look);
// Throws the mistakes that playing the sound would find, without playing it.
void CheckSound(const SoundLook& look);
