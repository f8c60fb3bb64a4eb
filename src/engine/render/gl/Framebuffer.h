#pragma once
#include "engine/render/Texture.h"

namespace engine {

// Something that can be drawn into, with room for distances and masks.
class Framebuffer : public DeviceCopy {
public:
    static Framebuffer& Of(const RenderTexture& texture);
    // One whose edges become smooth when it is copied: each pixel has that many samples.
    Framebuffer(int width, int height, int samples);
    ~Framebuffer() override;

    int Width() const { return width_; }
    int Height() const { return height_; }
    int Samples() const { return samples_; }
    void Bind() const;
    void Clear(Color color) const;
    void CopyTo(const Framebuffer& other) const;
    void Discard() const;                            // its content, which a phone then need not write to its memory
    Ref<Texture> CopyDistances() const;              // of what has been drawn so far, as shaders read them
    void ShowInWindow(int width, int height) const;  // stretched to its size in pixels
    Ref<Texture> Read() const;

    // Others of the same size for whoever works on this picture, made when they are first asked for: a
    // texture, and one with several samples for each pixel.
    const Ref<RenderTexture>& Twin() const;
    const Framebuffer& WithSamples(int samples) const;

private:
    explicit Framebuffer(const RenderTexture& texture);
    void AddDepth();

    unsigned id_ = 0, color_ = 0, depth_ = 0;
    int width_, height_, samples_ = 0;
    mutable Ref<Texture> distances_;
    mutable unsigned distancesId_ = 0;
    mutable Ref<RenderTexture> twin_;
    mutable std::unique_ptr<Framebuffer> withSamples_;
};

}  // namespace engine
