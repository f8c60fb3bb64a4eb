#pragma once
#include <span>

#include "engine/render/Solid.h"

namespace engine {

// Darkens the points of a mesh that get little light because other solids are close. `ends` contains, for each solid,
// the index after its last point.
void DarkenHollows(Mesh& mesh, std::span<const Solid> solids, std::span<const size_t> ends);

}  // namespace engine
