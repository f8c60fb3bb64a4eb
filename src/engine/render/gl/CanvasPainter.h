#pragma once
#include "engine/canvas/CanvasDrawing.h"
#include "engine/render/gl/Brush.h"

namespace engine {

// Draws a canvas, whose drawing space the matrix brings into the space of the picture.
class CanvasPainter {
public:
    // Over the whole picture, one unit for each pixel.
    static void DrawOverlay(const CanvasOutput& output, Brush& brush);
    // Somewhere in the world, relative to the camera.
    static void DrawInWorld(const CanvasOutput& output, Brush& brush, const Matrix& place);
};

}  // namespace engine
