#include "engine/render/gl/CanvasPainter.h"

#include <epoxy/gl.h>

#include "engine/render/DrawList.h"
#include "engine/render/gl/Program.h"
#include "engine/render/gl/ShapeBuffer.h"

namespace engine {

namespace {

ShapeBuffer& BufferOf(const CanvasOutput& output) {
    if (!output.onDevice.Get()) output.onDevice.Set(std::make_unique<ShapeBuffer>());
    auto& buffer = static_cast<ShapeBuffer&>(*output.onDevice.Get());
    // One more than the output's version, so that a new buffer, which has version 0, is always filled.
    if (buffer.version != output.version + 1) {
        buffer.version = output.version + 1;
        buffer.Upload(output.vertices, output.indices);
    }
    return buffer;
}

// Limits drawing to the pixels inside all masks of the batch. The stencil buffer counts the masks at each pixel.
void SetMask(const CanvasBatch& batch) {
    const bool isMask = batch.maskStep != MaskStep::None;
    if (!isMask && batch.maskDepth == 0) {
        glDisable(GL_STENCIL_TEST);
        return;
    }
    glEnable(GL_STENCIL_TEST);
    glStencilFunc(GL_EQUAL, batch.maskDepth, 0xFF);
    GLenum change = GL_KEEP;
    if (batch.maskStep == MaskStep::Enter) change = GL_INCR;
    if (batch.maskStep == MaskStep::Leave) change = GL_DECR;
    glStencilOp(GL_KEEP, GL_KEEP, change);
    const GLboolean isSeen = isMask ? GL_FALSE : GL_TRUE;
    glColorMask(isSeen, isSeen, isSeen, isSeen);
}

void SetScissor(const CanvasBatch& batch) {
    if (!batch.isClipped) {
        glDisable(GL_SCISSOR_TEST);
        return;
    }
    glEnable(GL_SCISSOR_TEST);
    // Returns the first pixel whose centre isn't below the edge. The device fills shapes by the same rule, so a cut
    // shape ends exactly where a whole one with this edge would end.
    const auto pixel = [](float edge) { return static_cast<GLint>(std::ceil(edge - 0.5f)); };
    const GLint left = pixel(batch.clip.x), bottom = pixel(batch.clip.y);
    const GLint right = pixel(batch.clip.Right()), top = pixel(batch.clip.Top());
    glScissor(left, bottom, std::max(right - left, 0), std::max(top - bottom, 0));
}

void Draw(const CanvasOutput& output, Brush& brush, const Matrix& place, bool isOverlay) {
    const ShapeBuffer& buffer = BufferOf(output);
    const auto corners = [](const Rect& area) { return Vector4(area.x, area.y, area.Right(), area.Top()); };
    ShaderValues clip;
    for (const CanvasBatch& batch : output.batches) {
        uint32_t features = batch.maskStep == MaskStep::None ? kNothing : kMask;
        if (batch.isClipped && !isOverlay) {
            clip.Set("_Clip", corners(batch.clip));
            features |= kClipped;
        }
        if (batch.fade != Vector4(0)) {
            clip.Set("_Fade", batch.fade);
            clip.Set("_FadeArea", corners(batch.fadeArea));
            features |= kFaded;
        }
        brush.Take({.material = batch.material ? *batch.material : DrawList::UsualShape(),
                    .texture = batch.texture,
                    .lights = &clip,
                    .features = features});
        if (isOverlay) SetScissor(batch);
        SetMask(batch);
        buffer.Draw(batch.firstIndex, batch.indexCount, place);
        if (batch.maskStep != MaskStep::None) glColorMask(GL_TRUE, GL_TRUE, GL_TRUE, GL_TRUE);
    }
    glDisable(GL_SCISSOR_TEST);
    glDisable(GL_STENCIL_TEST);
}

}  // namespace

void CanvasPainter::DrawOverlay(const CanvasOutput& output, Brush& brush) { Draw(output, brush, Matrix(1), true); }

void CanvasPainter::DrawInWorld(const CanvasOutput& output, Brush& brush, const Matrix& place) {
    Draw(output, brush, place, false);
}

}  // namespace engine
