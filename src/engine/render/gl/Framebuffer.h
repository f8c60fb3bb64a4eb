#pragma once
#include "engine/render/Texture.h"

namespace engine {

// A picture into which the device can draw. The buffer for depth and masks is created when the picture is first bound,
// because pictures that only receive copies don't need it.
class Framebuffer : public DeviceCopy {
public:
    static Framebuffer& Of(const RenderTexture& texture);
    // Creates a buffer with several samples per pixel. When it is copied, the edges in its picture become smooth.
    Framebuffer(int width, int height, int samples);
    ~Framebuffer() override;

    int Width() const { return width_; }
    int Height() const { return height_; }
    int Samples() const { return samples_; }
    void Bind() const;
    void Clear(Color color) const;
    void CopyTo(const Framebuffer& other) const;
    void Discard() const;                            // drops the content, so that a phone needn't write it to memory
    Ref<Texture> CopyDistances() const;              // returns a copy of the current depth buffer, for shaders
    void ShowInWindow(int width, int height) const;  // copies the picture to the window, whose size is given in pixels
    Ref<Texture> Read() const;

    // Further buffers of the same size for processing this picture, created at the first request. `Twin` is a texture;
    // `WithSamples` has several samples per pixel.
    const Ref<RenderTexture>& Twin() const;
    const Framebuffer& WithSamples(int samples) const;

private:
    explicit Framebuffer(const RenderTexture& texture);
    void AddDepth() const;

    unsigned id_ = 0, color_ = 0;
    mutable unsigned depth_ = 0;
    int width_, height_, samples_ = 0;
    mutable Ref<Texture> distances_;
    mutable unsigned distancesId_ = 0;
    mutable Ref<RenderTexture> twin_;
    mutable std::unique_ptr<Framebuffer> withSamples_;
};

}  // namespace engine
