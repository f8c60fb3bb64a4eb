#pragma once
#include <span>
#include <string>

#include "engine/Bind.h"
#include "engine/Math.h"
#include "engine/render/Mesh.h"

namespace engine {

// One coloured piece of a model. Models are put together from such pieces instead of being drawn by hand.
struct Solid {
    // "Cube", "Sphere", "Cylinder", "Cone", "Pyramid", "Dome", "Roof" (a ridge along z), "Ramp" (rises
    // towards z), "Ring", "Hull" (a ship's body along z), "Plane" or "Land" (uneven ground that is flat in its
    // middle). All stand on their position, except "Sphere" and "Ring", which have it in their middle.
    std::string shape = "Cube";
    Vector3 position{0}, angles{0}, size{1};
    Color color{0.8f, 0.8f, 0.8f, 1};
    float bevel = 0;  // how wide the softened edges of a cube are
    float taper = 1;  // how large the top of a cube or cylinder, the tail of a hull, or the flat of a land is
    int sides = 0;    // of what is round; 0: as many as its size needs
    float glow = 0;   // 1: shines by itself
    Pattern pattern = Pattern::Worn;

    static bool IsShape(std::string_view name);

    BOUND_RECORD(Solid)
};

// Puts the pieces together into one mesh. Equal lists give the same mesh.
Ref<Mesh> BuildMesh(std::span<const Solid> solids);

}  // namespace engine
