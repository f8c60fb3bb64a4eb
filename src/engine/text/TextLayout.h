#pragma once
#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "engine/canvas/Alignment.h"
#include "engine/canvas/UIMesh.h"
#include "engine/render/Texture.h"

namespace engine {

class ShapedText;

// How letters are drawn.
enum class FontStyle { Normal, Bold, Italic, BoldItalic };

// On which side a text that has right-to-left letters begins. Other texts always begin on the left.
enum class TextDirection {
    Usual,  // as the game's language has it, see Text::SetUsualDirection
    ByFirstLetter,
    LeftToRight,
    RightToLeft,
};

// How a text is set; sizes are in units of the canvas.
struct TextSettings {
    std::string font;  // an installed family; empty: the game's usual one
    int fontSize = 24;
    FontStyle fontStyle = FontStyle::Normal;
    Color color;
    bool richText = true;  // <b>, <i>, <size=30>, <color=red>, <color="#ff0000">, <color=#ff0000c0>
    TextDirection direction = TextDirection::ByFirstLetter;

    Vector2 extent{0};        // the room for it; lines are as long as they like where the width is 0
    Vector2 pivot{0.5f};      // the point of the room from which all places are measured
    float pixelsPerUnit = 1;  // characters are drawn for this size on the screen
    Alignment alignment = Alignment::UpperLeft;
    float lineSpacing = 1;
    bool wrap = true;  // lines that are too long are broken
    bool cut = false;  // lines that do not fit into the height are left out
    // The largest size between these two with which all fits.
    bool bestFit = false;
    int smallestFit = 10, largestFit = 40;

    bool operator==(const TextSettings&) const = default;
};

// A text set into lines, with a quad for each character.
//
// Positions in the text count UTF-16 units. All places and sizes are in pixels of the screen, that is units
// times `pixelsPerUnit`, measured from the pivot; y grows upwards.
class TextLayout {
public:
    // Nobody reads more at once; what is longer ends there.
    static constexpr int kMaxLength = 16000;

    TextLayout();
    explicit TextLayout(std::string_view text, const TextSettings& settings);
    TextLayout(TextLayout&&) noexcept;
    TextLayout& operator=(TextLayout&&) noexcept;
    ~TextLayout();

    // Does only what the difference to the previous text and settings needs.
    void Set(std::string_view text, const TextSettings& settings);

    // The lines as they are rendered. There is always one, and one more after a line feed at the end.
    struct Line {
        int first = 0;  // its first character; a line reaches up to the next one's
        float left = 0, right = 0, top = 0, bottom = 0;
        float baseline = 0;
    };
    const std::vector<Line>& Lines() const { return lines_; }
    int Length() const;                         // of the text
    int FontSize() const { return fontSize_; }  // differs from the settings after a best fit

    // Four corners for each UTF-16 unit, and for one more at the end: upper left, upper right, lower right,
    // lower left. Where nothing is drawn (spaces, line feeds, tags) all four are one point.
    const std::vector<UIVertex>& Quads();
    // The picture of the characters that the quads refer to.
    const Ref<Texture>& GetTexture() const { return texture_; }
    // Whether the quads would still be the same. The picture is sometimes made anew.
    bool IsCurrent() const;

    // The size that the text takes in lines of this width; 0: as long as they like.
    Vector2 SizeWithin(float width) const;

    // Where the caret stands before this character: a rectangle without width.
    Rect CaretAt(int position) const;
    // The position of the caret that is nearest to this point.
    int PositionAt(Vector2 point) const;
    // What a range of the text covers, line by line.
    std::vector<Rect> Cover(int first, int last) const;

private:
    void Arrange();
    void PlaceClusters(uint32_t begin, uint32_t end, float left);
    void DrawQuads();
    void DrawCluster(uint32_t index, Vector3 pen, UIVertex* corners) const;
    int FittingSize() const;
    float ScaleFor(int fontSize) const;
    size_t LineOf(int position) const;
    float EdgeAt(size_t line, int position) const;
    float LeadingEdge(uint32_t cluster) const;  // where it begins to be read
    float TrailingEdge(uint32_t cluster) const;

    std::string text_;
    TextSettings settings_;
    std::unique_ptr<ShapedText> shaped_;
    int fontSize_ = 0;
    float scale_ = 1;  // from the sizes in the shaped text to pixels
    std::vector<Line> lines_;
    std::vector<uint32_t> firstClusters_;  // of each line; one more for the end
    std::vector<float> lefts_;             // of each cluster
    std::vector<UIVertex> quads_;
    struct Measured {
        float width = -1;
        Vector2 size{0};
    };
    mutable std::array<Measured, 2> measured_;  // in one line, and within the width last asked for
    Ref<Texture> texture_;
};

}  // namespace engine
