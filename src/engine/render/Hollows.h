#pragma once
#include "engine/render/Solid.h"

namespace engine {

// Darkens the points of a mesh that get little light because other solids are close. `solids` are the shapes from which
// the mesh was built. `ends` contains, for each solid, the index after its last point in the mesh. The first `melted`
// solids are one body, so they don't darken each other.
void DarkenHollows(Mesh& mesh, std::span<const Solid> solids, std::span<const size_t> ends, size_t melted);

}  // namespace engine
