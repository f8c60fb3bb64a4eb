#pragma once
#include <cstdint>
#include <span>
#include <vector>

#include "engine/Math.h"

namespace engine {

// Cuts a polygon into triangles: three indices of its points for each, all in the polygon's own direction.
// It may have dents but must not cross itself.
std::vector<uint32_t> Triangulate(std::span<const Vector2> polygon);

// Above 0 when the points run counter-clockwise, with y upwards.
float SignedArea(std::span<const Vector2> polygon);

}  // namespace engine
