#pragma once
#include <vector>

#include "engine/canvas/UIMesh.h"
#include "engine/render/DeviceCopy.h"
#include "engine/render/Material.h"

namespace engine {

// Masks of any shape lie on a count for each pixel (the stencil buffer), which is 0 at the start of a canvas.
enum class MaskStep : uint8_t {
    None,
    Enter,  // draws no colour, but raises the count by 1 where the picture is more than half opaque
    Leave,  // the same triangles again lower it
};

// What a canvas hands to the renderer: a run of triangles that share texture, material and clip. Vertices
// are in the canvas's drawing space, which for a screen overlay is pixels from the lower left corner. Both
// sides of a triangle are seen.
struct CanvasBatch {
    Ref<Texture> texture;    // nothing: plain white
    Ref<Material> material;  // nothing: the usual one
    bool isClipped = false;
    Rect clip;          // in drawing space
    Rect fadeArea;      // where there is a fade: towards the edges of this area…
    Vector4 fade{0};    // …over so much of its left, lower, right and upper side
    int maskDepth = 0;  // drawn only where the count of masks is this
    MaskStep maskStep = MaskStep::None;
    uint32_t firstIndex = 0, indexCount = 0;
};

// All that a canvas shows, ready to be drawn.
struct CanvasOutput {
    std::vector<UIVertex> vertices;
    std::vector<uint32_t> indices;
    std::vector<CanvasBatch> batches;
    uint32_t version = 0;  // another one, unlike that of any other canvas, whenever something here changes
    float veil = 0;        // opacity of a plain colour over the whole canvas that dims what lies behind; 0 means none
    DeviceCopySlot onDevice;
};

}  // namespace engine
