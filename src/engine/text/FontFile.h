#pragma once

struct hb_font_t;
struct FT_FaceRec_;

namespace engine {

// One of the glyphs that make up a character. `place` is measured from the pen, the point on the base line at which the
// character starts, in font sizes.
struct PlacedGlyph {
    uint32_t index = 0;
    Vector2 place{0};
};

// Settings for drawing a glyph.
struct GlyphLook {
    float size = 24;      // font size in pixels
    int quarter = 0;      // position within a pixel at which the glyph starts, in quarters from the left
    bool isBold = false;  // whether to draw the glyph bold, even if the font itself isn't
    bool isSlanted = false;
};

// The picture of a glyph.
struct GlyphPicture {
    int left = 0, top = 0;  // the picture's upper left corner in pixels, measured from the pen on the base line
    int width = 0, height = 0;
    bool isColored = false;       // if true, four bytes per pixel, as for an emoji; otherwise one, the opacity
    std::vector<uint8_t> pixels;  // the top row first
};

// One file of an installed font. It knows its characters and their widths, and draws them.
class FontFile {
public:
    struct Place {
        std::string path;
        int index = 0;  // index of the font within the file, which can hold several
        bool isBold = false, isSlanted = false;
    };
    explicit FontFile(Place place);
    ~FontFile();
    FontFile(const FontFile&) = delete;

    int Id() const { return id_; }  // returns a number that no other font file has while the program runs
    bool Has(char32_t character) const;
    // Returns an icon by its name, such as "sword"; fonts of icons contain such names.
    std::optional<uint32_t> GlyphNamed(std::string_view name) const;
    bool IsColored() const { return isColored_; }  // returns whether the font draws emoji
    // Number of units into which the shaper divides the font size; it measures all lengths in them.
    static constexpr int kShaperUnits = 1 << 14;
    hb_font_t* Shaper() const { return shaper_; }
    // Factor for the font size. Emoji are drawn smaller than their font intends, so that they fit into a line.
    float Scale() const { return scale_; }
    // Height above and below the base line, in font sizes.
    float Ascent() const { return ascent_; }
    float Descent() const { return descent_; }

    GlyphPicture Draw(std::span<const PlacedGlyph> glyphs, const GlyphLook& look) const;

private:
    void DrawOutline(const PlacedGlyph& glyph, const GlyphLook& look, GlyphPicture& picture) const;
    void DrawColored(const PlacedGlyph& glyph, const GlyphLook& look, GlyphPicture& picture) const;

    Place place_;
    int id_ = 0;
    hb_font_t* shaper_ = nullptr;
    FT_FaceRec_* face_ = nullptr;  // null if the file can't be read
    bool isColored_ = false;
    float scale_ = 1, ascent_ = 1, descent_ = 0.25f;
};

}  // namespace engine
