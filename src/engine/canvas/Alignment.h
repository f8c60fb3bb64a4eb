#pragma once

namespace engine {

// Position of an element within the space that it has.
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

// Returns the share of the free space that lies to the left of the aligned element and above it: 0, 0.5 or 1.
inline Vector2 FreeSpaceBefore(Alignment alignment) {
    const int index = static_cast<int>(alignment);
    return {0.5f * static_cast<float>(index % 3), 0.5f * static_cast<float>(index / 3)};
}

}  // namespace engine
