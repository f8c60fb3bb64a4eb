/*
 * Creates textures on the graphics device, copies changed pixels to them and sets how they are
 * sampled. Of is the way in: it finds the copy in the texture's slot or creates it, then uploads
 * the changed rectangle and updates the sampling. Textures without pixels of their own get empty
 * storage from Make, which framebuffers fill later. Creation, uploads and sampling changes happen
 * at one reserved texture unit, which stays the active one afterwards.
 */
#include "engine/render/gl/DeviceTexture.h"

#include <epoxy/gl.h>

#include <bit>

namespace engine {

namespace {

constexpr int kWorkUnit = 15;  // texture unit for uploads; no shader uses so many, so uploading doesn't disturb any

// Returns the pixels with the bottom row first, as the device wants them. Colours are multiplied with their opacity, so
// that edges stay clean when neighbouring pixels are blended.
std::vector<uint8_t> ForDevice(const Texture& texture, int left, int top, int width, int height) {
    const int size = texture.PixelSize();
    std::vector<uint8_t> result(static_cast<size_t>(width) * height * size);
    for (int row = 0; row < height; ++row) {
        // The rows are turned upside down within the rectangle: with top = 2 and height = 4, row 0
        // of the result comes from row 5 of the picture.
        const uint8_t* from =
            &texture.Pixels()[(static_cast<size_t>(top + height - 1 - row) * texture.Width() + left) * size];
        uint8_t* to = &result[static_cast<size_t>(row) * width * size];
        if (size == 1 || texture.isMultiplied) {
            std::copy_n(from, width * size, to);
            continue;
        }
        for (int i = 0; i < width; ++i, from += 4, to += 4) {
            const int opacity = from[3];
            // Adding 127 rounds to the nearest number: 51 at opacity 128 gives (6528 + 127) / 255
            // = 26, where plain division would give 25.
            for (int channel = 0; channel < 3; ++channel)
                to[channel] = static_cast<uint8_t>((from[channel] * opacity + 127) / 255);
            to[3] = static_cast<uint8_t>(opacity);
        }
    }
    return result;
}

}  // namespace

DeviceTexture& DeviceTexture::Of(const Texture& texture) {
    auto* known = static_cast<DeviceTexture*>(texture.onDevice_.Get());
    if (!known) {
        // A texture without pixels has nothing to upload. Its sampling is set when Of is called
        // again and finds the copy.
        if (texture.pixels_.empty()) return Make(texture, Content::Color);
        // Counts the levels down to a single pixel: a longer side of 256 gives 9 levels, from 256
        // to 1, and 300 gives 9 as well.
        const int levels = texture.hasSmallerCopies
                               ? std::bit_width(static_cast<unsigned>(std::max(texture.Width(), texture.Height())))
                               : 1;
        known =
            new DeviceTexture(texture.Width(), texture.Height(), texture.PixelSize() == 4 ? GL_RGBA8 : GL_R8, levels);
        // The slot owns the copy from here on; `known` merely points to it.
        texture.onDevice_.Set(std::unique_ptr<DeviceCopy>(known));
        const_cast<Texture&>(texture).Apply();
        if (texture.PixelSize() == 1)  // shaders can read the single number as brightness or as opacity
            for (const GLenum channel : {GL_TEXTURE_SWIZZLE_G, GL_TEXTURE_SWIZZLE_B, GL_TEXTURE_SWIZZLE_A})
                glTexParameteri(GL_TEXTURE_2D, channel, GL_RED);
    }
    // A right edge of 0 means that no change is waiting, which is how Upload leaves the rectangle.
    if (texture.changedRight_ > 0) known->Upload(texture);
    known->SetSampling(texture);
    return *known;
}

DeviceTexture& DeviceTexture::White() {
    static const Texture* white = [] {
        auto* texture = new Texture(1, 1);
        std::ranges::fill(texture->Edit(), uint8_t{255});
        return texture;
    }();
    return Of(*white);
}

DeviceTexture& DeviceTexture::Make(const Texture& texture, Content content) {
    // Indexed by Content, so the order must be the same as in that enum.
    constexpr int kStorage[] = {GL_RGBA8, GL_DEPTH_COMPONENT16, GL_DEPTH24_STENCIL8};
    auto* made = new DeviceTexture(texture.Width(), texture.Height(), kStorage[static_cast<int>(content)], 1);
    texture.onDevice_.Set(std::unique_ptr<DeviceCopy>(made));
    return *made;
}

DeviceTexture::DeviceTexture(int width, int height, int storage, int levels) : levels_(levels) {
    glGenTextures(1, &id_);
    Bind(kWorkUnit);
    // This storage has a fixed size and format. Later only its pixels can be replaced.
    glTexStorage2D(GL_TEXTURE_2D, levels, storage, width, height);
}

DeviceTexture::~DeviceTexture() {
    if (IsOnDevice()) glDeleteTextures(1, &id_);
}

void DeviceTexture::Bind(int unit) const {
    glActiveTexture(GL_TEXTURE0 + unit);
    glBindTexture(GL_TEXTURE_2D, id_);
}

void DeviceTexture::Upload(const Texture& texture) {
    const int left = texture.changedLeft_, top = texture.changedTop_;
    const int width = texture.changedRight_ - left, height = texture.changedBottom_ - top;
    auto& forgotten = const_cast<Texture&>(texture);
    forgotten.changedLeft_ = forgotten.changedTop_ = forgotten.changedRight_ = forgotten.changedBottom_ = 0;
    Bind(kWorkUnit);
    // Rows are packed without gaps. By default the device expects each row to start at a multiple
    // of 4 bytes, which would skew a gray texture 5 pixels wide.
    glPixelStorei(GL_UNPACK_ALIGNMENT, 1);
    // The device counts rows from the bottom: in a texture 100 high, a change with top = 10 and
    // height = 20 goes to row 70.
    glTexSubImage2D(GL_TEXTURE_2D, 0, left, texture.Height() - top - height, width, height,
                    texture.PixelSize() == 4 ? GL_RGBA : GL_RED, GL_UNSIGNED_BYTE,
                    ForDevice(texture, left, top, width, height).data());
    // The smaller levels are made from level 0, so they would still show the old pixels without
    // this.
    if (levels_ > 1) glGenerateMipmap(GL_TEXTURE_2D);
}

void DeviceTexture::SetSampling(const Texture& texture) {
    const int filter = static_cast<int>(texture.filter), wrap = static_cast<int>(texture.wrap);
    // Both remembered values start at -1, so the first call sets the parameters, and later calls
    // cost nothing until something changes.
    if (filter == filter_ && wrap == wrap_) return;
    filter_ = filter;
    wrap_ = wrap;
    Bind(kWorkUnit);
    const bool isSmooth = texture.filter == Texture::Filter::Smooth;
    const GLint near = isSmooth ? GL_LINEAR : GL_NEAREST;
    const GLint edge = texture.wrap == Texture::Wrap::Repeat ? GL_REPEAT : GL_CLAMP_TO_EDGE;
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MAG_FILTER, near);
    // With smaller levels, the nearest level is chosen and smoothed within, even if the texture's
    // filter isn't Smooth.
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MIN_FILTER, levels_ > 1 ? GL_LINEAR_MIPMAP_NEAREST : near);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_WRAP_S, edge);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_WRAP_T, edge);
}

}  // namespace engine
