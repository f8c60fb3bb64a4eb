/*
 * Copies a sprite's rectangle row by row out of its sheet into a new texture of the same pixel
 * format.
 */
#include "engine/render/CutOut.h"

namespace engine {

Ref<Texture> CutOut(const Sprite& sprite) {
    const Texture& sheet = *sprite.texture;
    const int width = static_cast<int>(sprite.area.width), height = static_cast<int>(sprite.area.height);
    // `Top()` counts up from the lower edge, rows count down: in a sheet of height 100, a `Top()`
    // of 30 gives row 70.
    const int left = static_cast<int>(sprite.area.x), top = sheet.Height() - static_cast<int>(sprite.area.Top());
    const int pixel = sheet.PixelSize();
    const auto picture = MakeRef<Texture>(width, height, sheet.PixelFormat());
    for (int row = 0; row < height; ++row)
        std::ranges::copy(sheet.Pixels().subspan(((top + row) * sheet.Width() + left) * pixel, width * pixel),
                          picture->Edit().begin() + row * width * pixel);
    return picture;
}

}  // namespace engine
