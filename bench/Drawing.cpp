/*
 * Ends with glFinish, so that timers around DrawNow include the graphics work.
 */
#include "Drawing.h"

#include <epoxy/gl.h>

#include "engine/render/SceneDrawing.h"

void DrawNow() {
    Engine::Get<SceneDrawing>().DrawScreen();
    glFinish();
}
