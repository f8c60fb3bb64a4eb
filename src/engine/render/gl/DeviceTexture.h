#pragma once
#include "engine/render/Texture.h"

namespace engine {

// A texture on the graphics device.
class DeviceTexture : public DeviceCopy {
public:
    // Returns the device's copy of a texture; uploads the pixels that have changed.
    static DeviceTexture& Of(const Texture& texture);
    static DeviceTexture& White();  // a single white pixel, for materials without a texture
    // The kinds of textures that only the device fills. `Make` creates such a texture, still empty.
    enum class Content { Color, Depth, DepthAndMasks };
    static DeviceTexture& Make(const Texture& texture, Content content);
    ~DeviceTexture() override;

    void Bind(int unit) const;
    unsigned Id() const { return id_; }

private:
    DeviceTexture(int width, int height, int storage, int levels);
    void Upload(const Texture& texture);
    void SetSampling(const Texture& texture);

    unsigned id_ = 0;
    int levels_ = 1;
    int filter_ = -1, wrap_ = -1;
};

// A texture of distances, such as those from the sun. The graphics device fills it, and shaders read it.
class DepthTexture : public Texture {
public:
    DepthTexture(int width, int height) : Texture(width, height, Format::Gray, Storage::DeviceOnly) {}
};

}  // namespace engine
