#pragma once
#include "engine/canvas/UIMesh.h"
#include "engine/render/Mesh.h"

namespace engine {

struct View;

// A point of a band. The band always turns its broad side to the camera.
struct RibbonPoint {
    Vector3 position{0};  // in the world
    float width = 1;
    Color color;
    float along = 0;  // position along the texture; 1 is the end of its first copy
};

void AddRibbon(UIMesh& mesh, std::span<const RibbonPoint> points, const View& view);
Mesh::Box BoundsOf(std::span<const RibbonPoint> points);

}  // namespace engine
