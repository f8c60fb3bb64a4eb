#pragma once

namespace engine {

struct GlyphPicture;

// A picture that is described instead of drawn by hand: a glyph in a frame. docs/templates.md has examples.
struct SpriteLook {
    // A character or emoji, or the name of one in the icon font: "sword".
    std::string glyph;
    float glyphSize = 0.62f;  // size of the glyph or of a whole model, as a share of the sprite's height
    Color color;              // colour of the glyph; emoji keep their own
    // Name of a model that replaces the glyph. Used only if there is a graphics device.
    std::string portrait;
    float portraitPart = 0;     // share of the model that is shown, from its top: 1 is all of it; 0 shows only its head
    float portraitTurn = 155;   // direction from which the model is seen, in degrees; people look towards 180
    std::string portraitPaint;  // name of a material for the model; empty if the model keeps its own colours
    std::string portraitMood;   // expression of the model's face: a clip of Talk; empty if the face is at rest
    std::string portraitHolds;  // name of a model that the person of the portrait shows on the left hand

    enum class Frame { None, Panel, Cut, Circle, Hexagon, Diamond, Shield };
    Frame frame = Frame::None;
    Color top{0.16f, 0.22f, 0.32f, 1}, bottom{0.07f, 0.1f, 0.16f, 1};
    Color line{0.35f, 0.5f, 0.65f, 1};
    float lineWidth = 3, radius = 14;

    // Badge: a small glyph in the lower left corner. Corner: a short text in the lower right one, such as "III".
    std::string badge;
    Color badgeColor;
    std::string corner;

    int width = 128, height = 128;
    // Widths of the left, bottom, right and top edges that keep their size when the sprite is stretched, in pixels.
    Vector4 border{0};

    BOUND_RECORD(SpriteLook)
};

// Returns whether the text can be drawn as a glyph: it is a character, or a name that the icon font has.
bool IsGlyph(const std::string& glyph);

// Returns the picture with four bytes per pixel and the top row first. A portrait takes the place of the glyph.
std::vector<uint8_t> DrawSprite(const SpriteLook& look, const GlyphPicture* portrait = nullptr);

}  // namespace engine
