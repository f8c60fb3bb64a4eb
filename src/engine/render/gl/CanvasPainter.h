#pragma once
#include "engine/canvas/CanvasDrawing.h"
#include "engine/render/gl/Brush.h"

namespace engine {

// Draws the output of a canvas.
class CanvasPainter {
public:
    // Draws the canvas over the whole picture; one unit is one pixel.
    static void DrawOverlay(const CanvasOutput& output, Brush& brush);
    // Draws the canvas in the world. `place` is the canvas's matrix, relative to the camera.
    static void DrawInWorld(const CanvasOutput& output, Brush& brush, const Matrix& place);
};

}  // namespace engine
