#pragma once

struct SoundLook;

// Returns the samples of a described sound, for the left and the right ear in turn, kSoundRate times a second. Its
// takes follow each other, all equally long. The same description always gives the same sound. Throws
// std::runtime_error for a note that does not exist.
std::vector<float> Synthesize(const SoundLook& look);
// Returns whether the sound has tones that must fit the music, so that only its loudness may vary.
bool IsTuned(const SoundLook& look);
// Throws if the sound can't be played, for example because a note does not exist.
void CheckSound(const SoundLook& look);
