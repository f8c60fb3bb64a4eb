#pragma once
#include "engine/canvas/UIMesh.h"
#include "engine/render/DeviceCopy.h"

namespace engine {

// The coloured triangles of canvases, sprites and particles, on the graphics device.
class ShapeBuffer : public DeviceCopy {
public:
    ShapeBuffer();
    ~ShapeBuffer() override;

    void Upload(std::span<const UIVertex> vertices, std::span<const uint32_t> indices);
    // Draws a part of the triangles, transformed by the matrix.
    void Draw(size_t firstIndex, size_t count, const Matrix& place) const;

    uint32_t version = 0;  // not used here; the code that fills the buffer can note in it which content it holds

private:
    unsigned layout_ = 0, vertices_ = 0, indices_ = 0;
};

}  // namespace engine
