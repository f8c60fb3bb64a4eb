#pragma once
#include "engine/Engine.h"
#include "engine/render/Texture.h"
#include "engine/text/FontFile.h"

namespace engine {

// The pictures of all characters that texts show, in one texture, so that a canvas can draw them together.
//
// When the texture is full, a new one replaces it: either a larger one, or one without the characters that are no
// longer shown. Texts keep the old texture until their meshes are built again, so nothing flickers.
class GlyphAtlas : public Module {
public:
    static GlyphAtlas& Get() { return Engine::Get<GlyphAtlas>(); }
    GlyphAtlas();

    struct Glyph {
        int16_t left = 0, top = 0;  // the picture's upper left corner in pixels, measured from the pen on the base line
        uint16_t width = 0, height = 0;
        uint16_t x = 0, y = 0;  // position of the picture in the texture, from its upper left corner
        bool isColored = false;
    };
    // Returns the picture of a character and draws it at the first request. Glyphs that belong together become one
    // picture.
    Glyph Find(const FontFile& font, std::span<const PlacedGlyph> glyphs, const GlyphLook& look);
    const Ref<Texture>& GetTexture() const { return texture_; }

    void OnPhase(Phase phase) override;

private:
    // A row of the texture for pictures of similar height.
    struct Shelf {
        int top = 0, height = 0, used = 0;
    };

    Glyph Add(const GlyphPicture& picture);
    bool FindPlace(Glyph& glyph);
    void MakeRoom();
    void Start(int size);
    void Write(const GlyphPicture& picture, const Glyph& glyph);

    Ref<Texture> texture_;
    std::unordered_map<uint64_t, Glyph> glyphs_;
    std::vector<Shelf> shelves_;
    int64_t cleanedInFrame_ = 0;
    bool isFull_ = false;
    bool textsAreOld_ = false;  // whether the meshes of texts still refer to an older texture
};

}  // namespace engine
