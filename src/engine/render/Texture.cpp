/*
 * Holds pictures as pixels in memory, converts them from and to PNG and JPEG, and tracks the area
 * that still has to be uploaded. Decoding creates a texture, fills it and marks it as changed;
 * code that edits pixels itself has to call Apply. A render texture has no pixels in memory, so
 * encoding it gives an empty file unless it is first copied with Read.
 */
#include "engine/render/Texture.h"

#include <stdexcept>

#include "engine/render/gl/Framebuffer.h"
#include "engine/render/gl/GraphicsDevice.h"

#define STB_IMAGE_STATIC
#define STB_IMAGE_IMPLEMENTATION
#define STBI_ONLY_PNG
#define STBI_ONLY_JPEG
#define STBI_NO_STDIO
#define STB_IMAGE_WRITE_STATIC
#define STB_IMAGE_WRITE_IMPLEMENTATION
#define STBI_WRITE_NO_STDIO
#pragma GCC diagnostic push
#pragma GCC diagnostic ignored "-Wunused-function"
#pragma GCC diagnostic ignored "-Wsign-compare"
#include <stb/stb_image.h>
#include <stb/stb_image_write.h>
#pragma GCC diagnostic pop

namespace engine {

namespace {
constexpr int kLongestSide = 8192;                 // pixels; a texture with a longer side is refused
constexpr int64_t kMaxPixels = int64_t{16} << 20;  // largest picture that is decoded; a damaged file may state any size

// Appends data to the file that the library writes, a vector of bytes.
void Append(void* file, void* data, int size) {
    const auto* bytes = static_cast<const uint8_t*>(data);
    auto& written = *static_cast<std::vector<uint8_t>*>(file);
    // The library may deliver a file in several pieces, so each goes to the end.
    written.insert(written.end(), bytes, bytes + size);
}

}  // namespace

Texture::Texture(int width, int height, Format format) : Texture(width, height, format, Storage::Memory) {}

Texture::Texture(int width, int height, Format format, Storage storage)
    : width_(width), height_(height), format_(format) {
    // Checked before memory is reserved: with both sides at 8192, four bytes a pixel come to 256
    // MiB.
    if (width < 1 || height < 1 || width > kLongestSide || height > kLongestSide)
        throw std::invalid_argument(fmt::format("a texture cannot be {} x {} pixels", width, height));
    if (storage == Storage::Memory) pixels_.resize(static_cast<size_t>(width) * height * PixelSize());
}

Ref<Texture> Texture::Decode(std::span<const uint8_t> file) {
    const int length = static_cast<int>(std::min<size_t>(file.size(), INT32_MAX));
    int width = 0, height = 0, channels = 0;
    // Reads only the picture's size, so that one that is too large is refused before its pixels
    // are decoded.
    if (!stbi_info_from_memory(file.data(), length, &width, &height, &channels))
        throw std::runtime_error("the file is no PNG or JPEG picture");
    // A picture of 16384 x 1024 pixels just passes here, but the constructor refuses it for its
    // longer side.
    if (int64_t{width} * height > kMaxPixels)
        throw std::runtime_error(fmt::format("the picture is too large: {} x {} pixels", width, height));
    const auto texture = MakeRef<Texture>(width, height);
    // Asks for four bytes a pixel whatever the file has, so the result fills pixels_ exactly.
    const std::unique_ptr<stbi_uc, decltype(&stbi_image_free)> pixels(
        stbi_load_from_memory(file.data(), length, &width, &height, &channels, texture->PixelSize()), &stbi_image_free);
    if (!pixels) throw std::runtime_error(fmt::format("the picture is damaged ({})", stbi_failure_reason()));
    std::copy_n(pixels.get(), texture->pixels_.size(), texture->pixels_.begin());
    texture->Apply();
    return texture;
}

std::vector<uint8_t> Texture::EncodePng() const {
    std::vector<uint8_t> file;
    if (pixels_.empty()) return file;
    // This level takes half the time of the library's default; the file gets a few percent larger.
    stbi_write_png_compression_level = 5;
    stbi_write_png_to_func(&Append, &file, width_, height_, PixelSize(), pixels_.data(), width_ * PixelSize());
    return file;
}

std::vector<uint8_t> Texture::EncodeJpeg() const {
    constexpr int kQuality = 88;
    std::vector<uint8_t> file;
    if (!pixels_.empty())
        stbi_write_jpg_to_func(&Append, &file, width_, height_, PixelSize(), pixels_.data(), kQuality);
    return file;
}

void Texture::Apply(int x, int y, int width, int height) {
    // The far edges are computed before x and y are raised to 0. In a texture of 100 x 100, the
    // area (90, -5, 20, 10) thus becomes 90 to 100 across and 0 to 5 down.
    const int right = std::min(x + width, width_), bottom = std::min(y + height, height_);
    x = std::max(x, 0);
    y = std::max(y, 0);
    if (x >= right || y >= bottom) return;
    // An accepted area ends at 1 or more, so 0 means that nothing is marked yet. The minimum with
    // the initial 0 would stretch the first area to the upper left corner.
    const bool isFirst = changedRight_ == 0;
    changedLeft_ = isFirst ? x : std::min(changedLeft_, x);
    changedTop_ = isFirst ? y : std::min(changedTop_, y);
    changedRight_ = std::max(changedRight_, right);
    changedBottom_ = std::max(changedBottom_, bottom);
}

Ref<Texture> RenderTexture::Read() const {
    return GraphicsDevice::IsReady() ? Framebuffer::Of(*this).Read() : MakeRef<Texture>(Width(), Height());
}

}  // namespace engine
