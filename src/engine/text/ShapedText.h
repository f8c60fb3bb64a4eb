#pragma once
#include "engine/text/FontFile.h"
#include "engine/text/RichText.h"
#include "engine/text/TextLayout.h"

namespace engine {

class Font;

// The drawn characters of a text in one long row, before they are divided into lines. Sizes are in canvas units, before
// TextLayout scales the text.
class ShapedText {
public:
    // Characters that are drawn as one: a letter with its marks, an emoji of several parts, joined letters.
    struct Cluster {
        enum class Kind : uint8_t { Drawn, Space, LineFeed };

        const FontFile* font = nullptr;  // null if nothing is drawn
        float width = 0;
        uint32_t firstGlyph = 0;
        uint16_t glyphCount = 0;
        uint16_t first = 0, length = 1;  // position and length in the text
        uint16_t shown = 0;              // position in the text without tags and invisible characters
        uint16_t part = 0;               // index of the StyledPart with its style
        int8_t level = 0;                // text at odd levels runs to the left
        Kind kind = Kind::Drawn;
        bool mayStartLine = false;
    };

    // Sets the text. Only the settings for characters are used, not those for the area of the text.
    void Set(std::u16string text, const Font& font, const TextSettings& settings);

    int Length() const { return static_cast<int>(text_.size()); }
    const std::vector<Cluster>& Clusters() const { return clusters_; }
    std::span<const PlacedGlyph> GlyphsOf(const Cluster& cluster) const {
        return {glyphs_.data() + cluster.firstGlyph, cluster.glyphCount};
    }
    const CharacterStyle& StyleOf(const Cluster& cluster) const { return parts_[cluster.part].style; }
    float Width() const;  // width of the text if its lines end only at line feeds

    struct Line {
        uint32_t begin = 0, end = 0;  // indices of the line's clusters; `end` is after the last one
        float width = 0;              // without the spaces at its end
        int fontSize = 0;             // largest font size in the line
        bool cutsWord = false;        // whether the last word is longer than a whole line and continues in the next one
    };
    // Divides the text into lines of at most this width; 0 means any width.
    std::vector<Line> Break(float width) const;

private:
    friend class TextShaper;
    void FindLineStarts() const;
    Line MakeLine(uint32_t begin, uint32_t end) const;

    std::u16string text_;
    std::u16string shown_;  // the text without tags and invisible characters
    std::vector<StyledPart> parts_;
    std::vector<PlacedGlyph> glyphs_;
    mutable std::vector<Cluster> clusters_;
    // Whether the clusters' `mayStartLine` has been computed. Break computes it when a line is too long for the first
    // time.
    mutable bool knowsLineStarts_ = false;
};

}  // namespace engine
