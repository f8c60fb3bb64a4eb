#pragma once
#include "engine/render/Mesh.h"

namespace engine {

// One coloured part of a model. Models are built from such simple shapes, so the game needs no 3D files.
struct Solid {
    // "Cube", "Sphere", "Cylinder", "Cone", "Pyramid", "Dome", "Roof" (with a ridge along z), "Ramp" (rises towards z),
    // "Ring", "Hull" (a ship's body along z), "Plane", "Land" (uneven ground with a flat middle), "Peaks" (a mountain
    // with smaller ones beside it, which looks different at each place), "Blade" (has edges left and right), "Skirt"
    // (cloth that hangs in folds), or "Cloth" (a cape or flag that waves). `position` is at the foot, but in the middle
    // of a sphere or ring.
    std::string shape = "Cube";
    Vector3 position{0}, angles{0}, size{1};
    Color color{0.8f, 0.8f, 0.8f, 1};
    float bevel = 0;  // how wide the softened edges of a cube or cylinder are
    // Size of the top of a cube, cylinder, blade or skirt, of a hull's tail, or of the flat part of a land, relative to
    // the whole. "Peaks" with a taper of 0.4 are only the highest 40 % of the mountain: snow for the same "Peaks" in
    // another colour.
    float taper = 1;
    int sides = 0;   // sides of round shapes, folds of a skirt or cloth, or rows of triangles in "Land" and "Peaks"; 0
                     // chooses a suitable number
    float glow = 0;  // 0 means lit by the scene, 1 lit only by itself
    Pattern pattern = Pattern::Worn;
    // How far the solid flows into other melted solids of the same model, without an edge between them. With 0, it
    // keeps a surface of its own. A solid that `carves` is taken away from the melted solids before it.
    float melt = 0;
    bool carves = false;

    static bool IsShape(std::string_view name);

    BOUND_RECORD(Solid)
};

// Builds one mesh from several solids. Equal lists give the same mesh.
Ref<Mesh> BuildMesh(std::span<const Solid> solids);

}  // namespace engine
