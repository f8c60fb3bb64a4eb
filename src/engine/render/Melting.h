#pragma once
#include "engine/render/Solid.h"

namespace engine {

// Adds one smooth surface around solids that flow into each other, such as the parts of a face.
void AddMelted(Mesh& mesh, std::span<const Solid> solids);

}  // namespace engine
