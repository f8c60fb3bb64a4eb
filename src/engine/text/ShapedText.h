#pragma once
#include <span>
#include <string>
#include <vector>

#include "engine/text/FontFile.h"
#include "engine/text/RichText.h"
#include "engine/text/TextLayout.h"

namespace engine {

class Font;

// The characters of a text as they are drawn, one after the other, before they are set into lines. Sizes are
// those of the text's own font size, in units.
class ShapedText {
public:
    // Characters that are drawn as one: a letter with its marks, an emoji of several parts, joined letters.
    struct Cluster {
        enum class Kind : uint8_t { Drawn, Space, LineFeed };

        const FontFile* font = nullptr;  // nothing: it is not drawn
        float width = 0;
        uint32_t firstGlyph = 0;
        uint16_t glyphCount = 0;
        uint16_t first = 0, length = 1;  // in the text
        uint16_t shown = 0;              // in the text without its tags
        uint16_t part = 0;               // whose style it has
        int8_t level = 0;                // odd: it runs to the left
        Kind kind = Kind::Drawn;
        bool mayStartLine = false;
    };

    // Of the settings only those count that concern the characters, not the room for them.
    void Set(std::u16string text, const Font& font, const TextSettings& settings);

    int Length() const { return static_cast<int>(text_.size()); }
    const std::vector<Cluster>& Clusters() const { return clusters_; }
    std::span<const PlacedGlyph> GlyphsOf(const Cluster& cluster) const {
        return {glyphs_.data() + cluster.firstGlyph, cluster.glyphCount};
    }
    const CharacterStyle& StyleOf(const Cluster& cluster) const { return parts_[cluster.part].style; }
    float Width() const;  // in one line

    struct Line {
        uint32_t begin = 0, end = 0;  // clusters
        float width = 0;              // without the spaces at its end
        int fontSize = 0;             // the largest
        bool cutsWord = false;        // its last word goes on in the next line, for it is too long for any
    };
    // The lines when they may be this wide; 0: as long as they like.
    std::vector<Line> Break(float width) const;

private:
    friend class TextShaper;
    void FindLineStarts() const;
    Line MakeLine(uint32_t begin, uint32_t end) const;

    std::u16string text_;
    std::u16string shown_;  // without tags and invisible characters
    std::vector<StyledPart> parts_;
    std::vector<PlacedGlyph> glyphs_;
    mutable std::vector<Cluster> clusters_;
    mutable bool knowsLineStarts_ = false;  // they are looked for when a line must be broken
};

}  // namespace engine
