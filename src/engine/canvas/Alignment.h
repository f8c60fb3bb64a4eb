#pragma once
#include "engine/Math.h"

namespace engine {

// Where something stands in the space that it has.
enum class Alignment {
    UpperLeft,
    UpperCenter,
    UpperRight,
    MiddleLeft,
    MiddleCenter,
    MiddleRight,
    LowerLeft,
    LowerCenter,
    LowerRight,
};

// What part of the free space lies to the left of the aligned thing, and above it: 0, 0.5 or 1.
inline Vector2 FreeSpaceBefore(Alignment alignment) {
    const int index = static_cast<int>(alignment);
    return {0.5f * static_cast<float>(index % 3), 0.5f * static_cast<float>(index / 3)};
}

}  // namespace engine
