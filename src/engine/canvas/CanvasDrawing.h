#pragma once
#include "engine/canvas/UIMesh.h"
#include "engine/render/DeviceCopy.h"
#include "engine/render/Material.h"

namespace engine {

// How a batch changes the stencil buffer. That counts, for each pixel, the masks inside which the pixel lies. The count
// is 0 when the drawing of a canvas begins.
enum class MaskStep : uint8_t {
    None,
    Enter,  // draws no colour, but raises the count by 1 where the mask's picture is more than half opaque
    Leave,  // draws the triangles of Enter again, without colour, and lowers the count of masks by 1
};

// A run of triangles with the same texture, material and clip, for the renderer. Vertices are in the canvas's drawing
// space; for a canvas on the screen, these are pixels from the lower left corner. Triangles are visible from both
// sides.
struct CanvasBatch {
    Ref<Texture> texture;    // null means plain white
    Ref<Material> material;  // null means the default material
    bool isClipped = false;
    Rect clip;          // the visible area, in drawing space
    Rect fadeArea;      // the batch fades out towards the edges of this area; unused if `fade` is 0
    Vector4 fade{0};    // width of the fade at the left, lower, right and upper edge
    int maskDepth = 0;  // drawn only on pixels that lie inside this number of masks
    MaskStep maskStep = MaskStep::None;
    uint32_t firstIndex = 0, indexCount = 0;
};

// Everything that a canvas shows, ready to be drawn.
struct CanvasOutput {
    std::vector<UIVertex> vertices;
    std::vector<uint32_t> indices;
    std::vector<CanvasBatch> batches;
    uint32_t version = 0;  // changes with each change of this output; no other canvas ever has the same version
    // Opacity of a plain colour that covers the whole canvas and dims the scene behind it; 0 means none.
    float veil = 0;
    DeviceCopySlot onDevice;
};

}  // namespace engine
