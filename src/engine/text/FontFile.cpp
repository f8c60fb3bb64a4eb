#include "engine/text/FontFile.h"

#include <ft2build.h>
#include FT_FREETYPE_H
#include FT_OUTLINE_H
#include <hb-ot.h>
#include <hb.h>

#define STB_IMAGE_RESIZE_STATIC
#define STB_IMAGE_RESIZE_IMPLEMENTATION
#pragma GCC diagnostic push
#pragma GCC diagnostic ignored "-Wunused-function"
#include <stb/stb_image_resize.h>
#pragma GCC diagnostic pop

namespace engine {

namespace {

constexpr float kEmojiScale = 0.88f;
constexpr float kSlant = 0.2f;
constexpr float kBoldStroke = 1 / 28.f;  // how much wider strokes become if a glyph is drawn bold, in font sizes
constexpr int kLongestSide = 2048;       // pixels along a side of a glyph's picture; only broken fonts need more

FT_Library Library() {
    static const FT_Library library = [] {
        FT_Library opened = nullptr;
        if (FT_Init_FreeType(&opened)) LogError("no text can be drawn: FreeType does not start");
        return opened;
    }();
    return library;
}

// Adds a glyph to the picture and enlarges the picture if necessary. Where glyphs overlap, the denser pixel counts.
void AddPart(GlyphPicture& picture, const FT_Bitmap& part, int left, int top) {
    const int width = static_cast<int>(part.width), height = static_cast<int>(part.rows);
    if (width == 0 || height == 0) return;
    GlyphPicture whole;
    const bool isFirst = picture.pixels.empty();
    whole.left = isFirst ? left : std::min(left, picture.left);
    whole.top = isFirst ? top : std::max(top, picture.top);
    whole.width = (isFirst ? left + width : std::max(left + width, picture.left + picture.width)) - whole.left;
    whole.height = whole.top - (isFirst ? top - height : std::min(top - height, picture.top - picture.height));
    if (whole.width > kLongestSide || whole.height > kLongestSide) return;

    whole.pixels.resize(static_cast<size_t>(whole.width) * whole.height);
    const auto put = [&whole](const uint8_t* row, int x, int y, int count) {
        uint8_t* target = &whole.pixels[static_cast<size_t>(y) * whole.width + x];
        for (int i = 0; i < count; ++i) target[i] = std::max(target[i], row[i]);
    };
    for (int y = 0; y < picture.height; ++y)
        put(&picture.pixels[static_cast<size_t>(y) * picture.width], picture.left - whole.left,
            whole.top - picture.top + y, picture.width);
    for (int y = 0; y < height; ++y)
        put(part.buffer + static_cast<ptrdiff_t>(y) * part.pitch, left - whole.left, whole.top - top + y, width);
    picture = std::move(whole);
}

// Converts BGRA pixels, whose colours are multiplied by their opacity, to RGBA pixels with the full colours.
void ToPlainColors(std::vector<uint8_t>& pixels) {
    for (size_t i = 0; i < pixels.size(); i += 4) {
        const int alpha = pixels[i + 3];
        std::swap(pixels[i], pixels[i + 2]);
        for (size_t c = i; c < i + 3; ++c)
            pixels[c] = static_cast<uint8_t>(alpha == 0 ? 255 : std::min(255, pixels[c] * 255 / alpha));
    }
}

}  // namespace

FontFile::FontFile(Place place) : place_(std::move(place)) {
    static int count = 0;
    id_ = ++count;

    hb_blob_t* file = hb_blob_create_from_file(place_.path.c_str());
    hb_face_t* face = hb_face_create(file, place_.index);
    shaper_ = hb_font_create(face);
    hb_face_destroy(face);
    unsigned size = 0;
    const char* bytes = hb_blob_get_data(file, &size);  // valid as long as the shaper's face exists
    hb_blob_destroy(file);
    if (FT_New_Memory_Face(Library(), reinterpret_cast<const FT_Byte*>(bytes), size, place_.index, &face_)) {
        face_ = nullptr;
        LogError("the font {} cannot be read", place_.path);
    }

    isColored_ = face_ && FT_HAS_COLOR(face_) && FT_HAS_FIXED_SIZES(face_);
    if (isColored_) scale_ = kEmojiScale;
    hb_font_set_scale(shaper_, kShaperUnits, kShaperUnits);
    hb_font_extents_t extents;
    if (hb_font_get_h_extents(shaper_, &extents) && extents.ascender > 0) {
        ascent_ = static_cast<float>(extents.ascender) / kShaperUnits;
        descent_ = static_cast<float>(-extents.descender) / kShaperUnits;
    }
}

FontFile::~FontFile() {
    if (face_) FT_Done_Face(face_);
    hb_font_destroy(shaper_);
}

bool FontFile::Has(char32_t character) const {
    hb_codepoint_t glyph = 0;
    return hb_font_get_nominal_glyph(shaper_, character, &glyph);
}

std::optional<uint32_t> FontFile::GlyphNamed(std::string_view name) const {
    hb_codepoint_t glyph = 0;
    if (!hb_font_get_glyph_from_name(shaper_, name.data(), static_cast<int>(name.size()), &glyph)) return std::nullopt;
    return glyph;
}

GlyphPicture FontFile::Draw(std::span<const PlacedGlyph> glyphs, const GlyphLook& look) const {
    GlyphPicture picture;
    if (!face_) return picture;
    for (const PlacedGlyph& glyph : glyphs)
        isColored_ ? DrawColored(glyph, look, picture) : DrawOutline(glyph, look, picture);
    return picture;
}

void FontFile::DrawOutline(const PlacedGlyph& glyph, const GlyphLook& look, GlyphPicture& picture) const {
    const float size = look.size * 64;  // FreeType measures in 1/64 pixel
    FT_Set_Char_Size(face_, 0, static_cast<FT_F26Dot6>(size), 72, 72);
    // Hints move edges only vertically onto pixels. Horizontally the spacing stays as designed.
    if (FT_Load_Glyph(face_, glyph.index, FT_LOAD_TARGET_LIGHT | FT_LOAD_NO_BITMAP)) return;
    if (face_->glyph->format != FT_GLYPH_FORMAT_OUTLINE) return;
    FT_Outline& outline = face_->glyph->outline;
    if (look.isBold && !place_.isBold) {
        const auto stroke = static_cast<FT_Pos>(size * kBoldStroke);
        FT_Outline_Embolden(&outline, stroke);
        FT_Outline_Translate(&outline, -stroke / 2, -stroke / 2);
    }
    if (look.isSlanted && !place_.isSlanted) {
        const FT_Matrix slant = {0x10000, static_cast<FT_Fixed>(kSlant * 0x10000), 0, 0x10000};
        FT_Outline_Transform(&outline, &slant);
    }
    FT_Outline_Translate(&outline, static_cast<FT_Pos>(glyph.place.x * size) + look.quarter * 16,
                         static_cast<FT_Pos>(glyph.place.y * size));
    if (FT_Render_Glyph(face_->glyph, FT_RENDER_MODE_NORMAL)) return;
    AddPart(picture, face_->glyph->bitmap, face_->glyph->bitmap_left, face_->glyph->bitmap_top);
}

void FontFile::DrawColored(const PlacedGlyph& glyph, const GlyphLook& look, GlyphPicture& picture) const {
    if (!picture.pixels.empty()) return;  // the first glyph has the emoji's whole picture
    if (FT_Select_Size(face_, 0) || FT_Load_Glyph(face_, glyph.index, FT_LOAD_COLOR)) return;
    const FT_GlyphSlot slot = face_->glyph;
    if (slot->bitmap.pixel_mode != FT_PIXEL_MODE_BGRA || slot->bitmap.width == 0) return;

    const float scale = look.size / static_cast<float>(face_->size->metrics.y_ppem);
    const auto scaled = [scale](auto length) {
        return static_cast<int>(std::lround(static_cast<float>(length) * scale));
    };
    picture.isColored = true;
    picture.left = scaled(slot->bitmap_left);
    picture.top = scaled(slot->bitmap_top);
    picture.width = std::clamp(scaled(slot->bitmap.width), 1, kLongestSide);
    picture.height = std::clamp(scaled(slot->bitmap.rows), 1, kLongestSide);
    picture.pixels.resize(static_cast<size_t>(picture.width) * picture.height * 4);
    stbir_resize_uint8_generic(slot->bitmap.buffer, static_cast<int>(slot->bitmap.width),
                               static_cast<int>(slot->bitmap.rows), slot->bitmap.pitch, picture.pixels.data(),
                               picture.width, picture.height, picture.width * 4, 4, 3, STBIR_FLAG_ALPHA_PREMULTIPLIED,
                               STBIR_EDGE_ZERO, STBIR_FILTER_MITCHELL, STBIR_COLORSPACE_LINEAR, nullptr);
    ToPlainColors(picture.pixels);
}

}  // namespace engine
