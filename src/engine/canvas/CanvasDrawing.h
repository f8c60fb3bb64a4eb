#pragma once
#include <vector>

#include "engine/canvas/UIMesh.h"
#include "engine/render/Material.h"

namespace engine {

// What a canvas hands to the renderer: a run of triangles that share texture, material and clip. Vertices
// are in the canvas's drawing space, which for a screen overlay is pixels from the lower left corner.
struct CanvasBatch {
    Ref<Texture> texture;    // nothing: plain white
    Ref<Material> material;  // nothing: the usual one
    bool isClipped = false;
    Rect clip;               // in drawing space
    uint32_t firstIndex = 0, indexCount = 0;
};

struct CanvasOutput {
    std::vector<UIVertex> vertices;
    std::vector<uint32_t> indices;
    std::vector<CanvasBatch> batches;
    uint32_t version = 0;  // grows whenever vertices or indices change
};

}  // namespace engine
