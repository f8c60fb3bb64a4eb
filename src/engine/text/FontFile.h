#pragma once
#include <cstdint>
#include <memory>
#include <optional>
#include <span>
#include <string>
#include <string_view>
#include <vector>

#include "engine/Math.h"

struct hb_font_t;
struct FT_FaceRec_;

namespace engine {

// One of the glyphs that a character is drawn with; its place is measured in font sizes from the pen.
struct PlacedGlyph {
    uint32_t index = 0;
    Vector2 place{0};
};

// How a glyph is to be drawn.
struct GlyphLook {
    float size = 24;      // of the font, in pixels
    int quarter = 0;      // how far to the right the pen stands inside its pixel, in quarters
    bool isBold = false;  // made so when the file itself is not
    bool isSlanted = false;
};

// A glyph as pixels.
struct GlyphPicture {
    int left = 0, top = 0;  // the upper left corner, from the pen on the base line
    int width = 0, height = 0;
    bool isColored = false;       // four bytes a pixel, as in an emoji; otherwise one, how much is covered
    std::vector<uint8_t> pixels;  // rows from the top
};

// One file of an installed font: knows its characters, how wide they are, and draws them.
class FontFile {
public:
    struct Place {
        std::string path;
        int index = 0;  // a file can hold several
        bool isBold = false, isSlanted = false;
    };
    explicit FontFile(Place place);
    ~FontFile();
    FontFile(const FontFile&) = delete;

    int Id() const { return id_; }  // unique while the program runs
    bool Has(char32_t character) const;
    std::optional<uint32_t> GlyphNamed(std::string_view name) const;  // fonts of icons name theirs: "sword"
    bool IsColored() const { return isColored_; }                     // holds emoji
    // All sizes of the shaper are in these parts of the font size.
    static constexpr int kShaperUnits = 1 << 14;
    hb_font_t* Shaper() const { return shaper_; }
    // Emoji are drawn somewhat smaller than their font wants it, to fit into a line.
    float Scale() const { return scale_; }
    // Above the base line and below it, in font sizes.
    float Ascent() const { return ascent_; }
    float Descent() const { return descent_; }

    GlyphPicture Draw(std::span<const PlacedGlyph> glyphs, const GlyphLook& look) const;

private:
    void DrawOutline(const PlacedGlyph& glyph, const GlyphLook& look, GlyphPicture& picture) const;
    void DrawColored(const PlacedGlyph& glyph, const GlyphLook& look, GlyphPicture& picture) const;

    Place place_;
    int id_ = 0;
    hb_font_t* shaper_ = nullptr;
    FT_FaceRec_* face_ = nullptr;  // nothing: the file cannot be read
    bool isColored_ = false;
    float scale_ = 1, ascent_ = 1, descent_ = 0.25f;
};

}  // namespace engine
