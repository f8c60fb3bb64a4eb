#pragma once
#include "engine/render/DeviceCopy.h"

namespace engine {

// A picture in memory. It is uploaded to the graphics device when it is first drawn, and again after a change. So
// textures can be made and read without a device.
class Texture : public Asset {
public:
    enum class Format { Color, Gray };  // four bytes a pixel, or one
    enum class Filter { Smooth, Nearest };
    enum class Wrap { Clamp, Repeat };

    Texture(int width, int height, Format format = Format::Color);
    // Decodes PNG or JPEG; throws with the reason when that fails.
    static Ref<Texture> Decode(std::span<const uint8_t> file);
    std::vector<uint8_t> EncodePng() const;
    std::vector<uint8_t> EncodeJpeg() const;  // a tenth as large, but not exact, and without transparency

    int Width() const { return width_; }
    int Height() const { return height_; }
    Format PixelFormat() const { return format_; }
    int PixelSize() const { return format_ == Format::Color ? 4 : 1; }

    // Returns the pixels, with the top row first.
    std::span<const uint8_t> Pixels() const { return pixels_; }
    std::span<uint8_t> Edit() { return pixels_; }  // the pixels, for changing them; call `Apply` afterwards
    void Apply() { Apply(0, 0, width_, height_); }
    void Apply(int x, int y, int width, int height);       // marks only this area for the next upload
    bool HasChanged() const { return changedRight_ > 0; }  // whether pixels have changed since the last upload

    Filter filter = Filter::Smooth;
    Wrap wrap = Wrap::Clamp;
    // If true, the graphics device also stores smaller copies, which look calmer when the texture is shown much
    // smaller.
    bool hasSmallerCopies = false;
    bool isMultiplied = false;  // if true, colours are already multiplied by their opacity, as the device needs them

protected:
    enum class Storage { Memory, DeviceOnly };
    Texture(int width, int height, Format format, Storage storage);

private:
    friend class DeviceTexture;

    int width_, height_;
    Format format_;
    std::vector<uint8_t> pixels_;
    int changedLeft_ = 0, changedTop_ = 0, changedRight_ = 0, changedBottom_ = 0;  // area that hasn't been uploaded yet
    DeviceCopySlot onDevice_;
};

// A texture that cameras draw into. Its picture lives on the graphics device only.
class RenderTexture : public Texture {
public:
    RenderTexture(int width, int height) : Texture(width, height, Format::Color, Storage::DeviceOnly) {}
    // Returns a copy of the current picture; without a device, an empty one. Use a copy for pictures that are drawn
    // only once. The device may lose the original, and needs several times as much memory for it.
    Ref<Texture> Read() const;

private:
    friend class Framebuffer;
    DeviceCopySlot framebuffer_;
};

}  // namespace engine
