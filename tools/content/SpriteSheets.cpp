/*
 * Draws one PNG for each sprite file, with its sprites side by side on an opaque ground. The
 * places come first, because they decide the height with which the texture is made. The ground is
 * then filled in, and each sprite is blended over it.
 */
#include "SpriteSheets.h"

#include "engine/content/Assets.h"
#include "engine/content/SpriteFile.h"
#include "engine/content/XmlFile.h"
#include "engine/device/Files.h"
#include "engine/render/Texture.h"

namespace {

constexpr int kSheetWidth = 3200, kGap = 8;
constexpr std::array<uint8_t, 4> kGround = {38, 50, 66, 255};

// `look` points into the `SpriteFile` given to `Arrange`, which must outlive the places.
struct SpritePlace {
    int left, top;
    const SpriteLook* look;
};

// Places the sprites in rows, in the order of their names. Sets the height of the sheet.
std::vector<SpritePlace> Arrange(const SpriteFile& sprites, int& height) {
    std::vector<SpritePlace> places;
    int left = kGap, top = kGap, rowHeight = 0;
    for (const auto& [name, look] : sprites.looks) {
        // The gap at the right edge counts too: alone in a row, a sprite 3184 wide just fits, as 8
        // + 3184 + 8 = 3200.
        if (left + look.width + kGap > kSheetWidth) {
            left = kGap;
            top += rowHeight + kGap;
            rowHeight = 0;
        }
        places.push_back({left, top, &look});
        left += look.width + kGap;
        rowHeight = std::max(rowHeight, look.height);
    }
    // The loop adds a row's height only when the next row begins, so the last one is added here.
    height = top + rowHeight + kGap;
    return places;
}

void Lay(std::span<const uint8_t> picture, const SpritePlace& place, std::span<uint8_t> sheet) {
    for (int row = 0; row < place.look->height; ++row)
        for (int column = 0; column < place.look->width; ++column) {
            const uint8_t* pixel = &picture[(row * place.look->width + column) * 4];
            uint8_t* below = &sheet[((place.top + row) * kSheetWidth + place.left + column) * 4];
            // Alpha is left out, so the sheet keeps the ground's 255. Adding 127 rounds to the
            // nearest: 255 with alpha 128 over 38 gives 147, not 146.
            for (int channel = 0; channel < 3; ++channel)
                below[channel] =
                    static_cast<uint8_t>((pixel[channel] * pixel[3] + below[channel] * (255 - pixel[3]) + 127) / 255);
        }
}

}  // namespace

void DrawSpriteSheets(const std::string& folder) {
    for (const std::string& name : Assets::Current().List("sprites")) {
        const auto content = Assets::Current().Open(name);
        const SpriteFile sprites = SpriteFile::Read(engine::XmlFile(name, content->Text()));
        int height = 0;
        const std::vector<SpritePlace> places = Arrange(sprites, height);
        Texture sheet(kSheetWidth, height);
        const std::span<uint8_t> pixels = sheet.Edit();
        for (size_t at = 0; at < pixels.size(); at += 4) std::ranges::copy(kGround, &pixels[at]);
        for (const SpritePlace& place : places) Lay(engine::DrawSprite(*place.look), place, pixels);
        // "sprites/birds.xml" becomes "birds": 5 letters from place 8, as 13 - 7 - 1 = 5.
        const std::string atlas = name.substr(name.find('/') + 1, name.find('.') - name.find('/') - 1);
        Files::Write(fmt::format("{}/{}.png", folder, atlas), sheet.EncodePng());
    }
}
