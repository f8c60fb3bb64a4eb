#pragma once
#include <cstdint>
#include <vector>

namespace engine {

// The small relief of a surface, which the few triangles of a model cannot have.
enum class Pattern : uint8_t {
    Worn,     // nothing but traces of time
    Plates,   // metal plates with seams and rivets
    Ribs,     // bent sheet metal
    Tiles,    // a roof
    Paving,   // slabs on the ground
    Planks,   // also logs and crates
    Windows,  // a wall with a window, in which there is light
    Grate,    // a metal floor that one can look through
    Stripes,  // a warning
    Soil,     // for the shaders of grounds: two uneven pictures, one rough and one fine
};

constexpr int kPatternPixels = 256;  // along each side
constexpr float kPatternMetres = 2;  // what one picture covers

// Two numbers for each pixel, from the bottom row to the top: how light the surface is there (half: as the
// surface itself) and how much it shines. Its edges fit together.
std::vector<uint8_t> PaintPattern(Pattern pattern);

}  // namespace engine
