#pragma once

namespace engine {

// A pattern that gives a surface small details, because models have few triangles.
enum class Pattern : uint8_t {
    Worn,     // only slight traces of wear
    Plates,   // metal plates with seams and rivets
    Ribs,     // corrugated metal
    Tiles,    // roof tiles
    Paving,   // paving slabs
    Planks,   // wooden planks, also for logs and crates
    Windows,  // a wall with a lit window
    Grate,    // a metal floor with holes
    Stripes,  // warning stripes
    Soil,     // two uneven pictures for the shaders of grounds, one coarse and one fine
    Turf,     // two brightnesses for the shaders of grounds: tufts of grass, and earth with pebbles
    Cracks,   // dry earth; its brightness tells shaders how far the nearest crack is
    Strands,  // hair that falls from the top
    Metal,    // smooth metal, in which the sky and the ground are reflected
    Skin,     // smooth skin, which stays warm in the shade
    Cloth,    // woven cloth with folds, and seams with stitches
    Brocade,  // cloth with woven stars, for capes and robes
    Leather,  // leather with creases, and a seam along its middle
    Armour,   // like `Metal`, with engraved lines, rivets and scratches around the middle of a breastplate
};

constexpr int kPatterns = static_cast<int>(Pattern::Armour) + 1;
constexpr int kPatternPixels = 256;  // width and height of a pattern's picture

// Returns the width and height of the area that one picture covers. Clothes are seen from near by, so theirs is small.
constexpr float PatternMetres(Pattern pattern) { return pattern >= Pattern::Cloth ? 0.5f : 2.f; }

// Returns two bytes for each pixel, with the bottom row first: the brightness (half means unchanged) and the glow of
// the surface. For `Soil` and `Turf`, they are the two pictures. Opposite edges fit together, so that the pattern can
// repeat.
std::vector<uint8_t> PaintPattern(Pattern pattern);

}  // namespace engine
