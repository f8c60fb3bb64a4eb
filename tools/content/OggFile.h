#pragma once
#include <span>

#include "engine/data/Bytes.h"

// Packs a sound, a number for each ear in turn, into a file that the game plays. The same sound always gives the
// same bytes. Throws MediaError when that fails.
Bytes EncodeOgg(std::span<const float> stereo);
