/*
 * Manages the pictures that the device draws into, and the copies between them. A framebuffer
 * either draws into the texture of a RenderTexture, found through Of, or into its own buffer with
 * several samples, which is then copied into a plain one. Bind adds the depth buffer at first use,
 * and helpers such as Twin and CopyDistances are also created on demand, which is why those
 * members are mutable. Most methods leave another framebuffer binding behind, so drawing has to
 * start with Bind.
 */
#include "engine/render/gl/Framebuffer.h"

#include <epoxy/gl.h>

#include "engine/render/gl/DeviceTexture.h"

namespace engine {

Framebuffer& Framebuffer::Of(const RenderTexture& texture) {
    if (!texture.framebuffer_.Get()) texture.framebuffer_.Set(std::unique_ptr<DeviceCopy>(new Framebuffer(texture)));
    return static_cast<Framebuffer&>(*texture.framebuffer_.Get());
}

Framebuffer::Framebuffer(const RenderTexture& texture) : width_(texture.Width()), height_(texture.Height()) {
    // Creates the texture's storage if it doesn't exist yet, since it must be there to be
    // attached.
    const GLuint picture = DeviceTexture::Of(texture).Id();
    glGenFramebuffers(1, &id_);
    glBindFramebuffer(GL_FRAMEBUFFER, id_);
    glFramebufferTexture2D(GL_FRAMEBUFFER, GL_COLOR_ATTACHMENT0, GL_TEXTURE_2D, picture, 0);
}

Framebuffer::Framebuffer(int width, int height, int samples) : width_(width), height_(height), samples_(samples) {
    glGenFramebuffers(1, &id_);
    glBindFramebuffer(GL_FRAMEBUFFER, id_);
    glGenRenderbuffers(1, &color_);
    glBindRenderbuffer(GL_RENDERBUFFER, color_);
    glRenderbufferStorageMultisample(GL_RENDERBUFFER, samples, GL_RGBA8, width, height);
    glFramebufferRenderbuffer(GL_FRAMEBUFFER, GL_COLOR_ATTACHMENT0, GL_RENDERBUFFER, color_);
}

// The framebuffer must be bound already, because the new buffer is attached to the bound one.
void Framebuffer::AddDepth() const {
    glGenRenderbuffers(1, &depth_);
    glBindRenderbuffer(GL_RENDERBUFFER, depth_);
    // The number of samples must equal that of the colours, or the framebuffer is incomplete. 0
    // samples, as for a texture, gives ordinary storage.
    glRenderbufferStorageMultisample(GL_RENDERBUFFER, samples_, GL_DEPTH24_STENCIL8, width_, height_);
    glFramebufferRenderbuffer(GL_FRAMEBUFFER, GL_DEPTH_STENCIL_ATTACHMENT, GL_RENDERBUFFER, depth_);
}

Framebuffer::~Framebuffer() {
    if (!IsOnDevice()) return;
    // The device ignores the number 0, so parts that were never created need no check.
    glDeleteFramebuffers(1, &id_);
    glDeleteFramebuffers(1, &distancesId_);
    glDeleteRenderbuffers(1, &color_);
    glDeleteRenderbuffers(1, &depth_);
}

void Framebuffer::Bind() const {
    glBindFramebuffer(GL_FRAMEBUFFER, id_);
    if (!depth_) AddDepth();
}

void Framebuffer::Clear(Color color) const {
    Bind();
    // Clearing obeys the scissor rectangle and the depth mask, so leftovers from earlier draws
    // would keep parts of the old content.
    glDisable(GL_SCISSOR_TEST);
    glDepthMask(GL_TRUE);
    // Colours are stored multiplied with their opacity, as in uploaded textures: (1, 0.5, 0) at
    // opacity 0.5 becomes (0.5, 0.25, 0).
    glClearColor(color.r * color.a, color.g * color.a, color.b * color.a, color.a);
    glClear(GL_COLOR_BUFFER_BIT | GL_DEPTH_BUFFER_BIT | GL_STENCIL_BUFFER_BIT);
}

void Framebuffer::CopyTo(const Framebuffer& other) const {
    glBindFramebuffer(GL_READ_FRAMEBUFFER, id_);
    // Binds the number directly instead of calling Bind, so the target gets no depth buffer just
    // for a copy. If this picture has several samples, both sizes must be equal, or the device
    // refuses the copy.
    glBindFramebuffer(GL_DRAW_FRAMEBUFFER, other.id_);
    glDisable(GL_SCISSOR_TEST);
    glBlitFramebuffer(0, 0, width_, height_, 0, 0, other.width_, other.height_, GL_COLOR_BUFFER_BIT, GL_NEAREST);
}

void Framebuffer::Discard() const {
    Bind();
    const GLenum parts[] = {GL_COLOR_ATTACHMENT0, GL_DEPTH_STENCIL_ATTACHMENT};
    glInvalidateFramebuffer(GL_FRAMEBUFFER, 2, parts);
}

Ref<Texture> Framebuffer::CopyDistances() const {
    if (!distances_) {
        distances_ = MakeRef<DepthTexture>(width_, height_);
        distances_->filter = Texture::Filter::Nearest;
        // The format has to be the same as in AddDepth, because depth can't be copied between
        // different formats.
        const GLuint picture = DeviceTexture::Make(*distances_, DeviceTexture::Content::DepthAndMasks).Id();
        glGenFramebuffers(1, &distancesId_);
        glBindFramebuffer(GL_FRAMEBUFFER, distancesId_);
        glFramebufferTexture2D(GL_FRAMEBUFFER, GL_DEPTH_STENCIL_ATTACHMENT, GL_TEXTURE_2D, picture, 0);
    }
    glBindFramebuffer(GL_READ_FRAMEBUFFER, id_);
    glBindFramebuffer(GL_DRAW_FRAMEBUFFER, distancesId_);
    glDisable(GL_SCISSOR_TEST);
    glBlitFramebuffer(0, 0, width_, height_, 0, 0, width_, height_, GL_DEPTH_BUFFER_BIT, GL_NEAREST);
    // Makes this framebuffer the target again, so that the caller can go on drawing. The next call
    // overwrites the returned texture.
    Bind();
    return distances_;
}

void Framebuffer::ShowInWindow(int width, int height) const {
    glBindFramebuffer(GL_READ_FRAMEBUFFER, id_);
    // Framebuffer 0 is the window. A different size is scaled smoothly.
    glBindFramebuffer(GL_DRAW_FRAMEBUFFER, 0);
    glDisable(GL_SCISSOR_TEST);
    glBlitFramebuffer(0, 0, width_, height_, 0, 0, width, height, GL_COLOR_BUFFER_BIT, GL_LINEAR);
}

Ref<Texture> Framebuffer::Read() const {
    const auto picture = MakeRef<Texture>(width_, height_);
    // The pixels come back already multiplied. Without this mark, uploading the picture again
    // would multiply them a second time.
    picture->isMultiplied = true;
    const size_t row = static_cast<size_t>(width_) * 4;
    std::vector<uint8_t> pixels(row * height_);
    Bind();
    glPixelStorei(GL_PACK_ALIGNMENT, 1);
    glReadPixels(0, 0, width_, height_, GL_RGBA, GL_UNSIGNED_BYTE, pixels.data());
    // The device delivers the bottom row first: with a height of 3, row 0 of the picture is row 2
    // of `pixels`.
    for (int y = 0; y < height_; ++y) std::copy_n(&pixels[row * (height_ - 1 - y)], row, &picture->Edit()[row * y]);
    return picture;
}

const Ref<RenderTexture>& Framebuffer::Twin() const {
    if (!twin_) twin_ = MakeRef<RenderTexture>(width_, height_);
    return twin_;
}

const Framebuffer& Framebuffer::WithSamples(int samples) const {
    // Another number of samples replaces the buffer, so a reference from an earlier call is no
    // longer valid then.
    if (!withSamples_ || withSamples_->Samples() != samples)
        withSamples_ = std::make_unique<Framebuffer>(width_, height_, samples);
    return *withSamples_;
}

}  // namespace engine
