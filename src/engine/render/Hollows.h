#pragma once
#include <span>

#include "engine/render/Solid.h"

namespace engine {

// Darkens the corners of a mesh where other solids stand so near that little light reaches them. The points of
// each solid end at the number in `ends`.
void DarkenHollows(Mesh& mesh, std::span<const Solid> solids, std::span<const size_t> ends);

}  // namespace engine
