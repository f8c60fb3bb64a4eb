#pragma once
#include "engine/canvas/Alignment.h"
#include "engine/canvas/UIMesh.h"
#include "engine/render/Texture.h"

namespace engine {

class ShapedText;

// How letters are drawn.
enum class FontStyle { Normal, Bold, Italic, BoldItalic };

// On which side a text that has right-to-left letters begins. Other texts always begin on the left.
enum class TextDirection {
    Usual,  // follows the game's language, see Text::SetUsualDirection
    ByFirstLetter,
    LeftToRight,
    RightToLeft,
};

// How a text is set; sizes are in canvas units.
struct TextSettings {
    std::string font;  // an installed family; empty means the game's default font
    int fontSize = 24;
    FontStyle fontStyle = FontStyle::Normal;
    Color color;
    // Whether these tags have an effect: <b>, <i>, <size=30>, <color=red>, <color="#ff0000">, <color=#ff0000c0>.
    bool richText = true;
    TextDirection direction = TextDirection::ByFirstLetter;

    Vector2 extent{0};        // size of the area for the text; a width of 0 allows lines of any length
    Vector2 pivot{0.5f};      // the point of that area from which all positions are measured
    float pixelsPerUnit = 1;  // pixels of the screen for one unit of the canvas
    Alignment alignment = Alignment::UpperLeft;
    float lineSpacing = 1;
    bool wrap = true;  // whether lines that are too long are broken
    bool cut = false;  // whether lines that do not fit into the height are left out
    // If true, the text gets the largest font size from `smallestFit` to `largestFit` at which all of it fits.
    bool bestFit = false;
    int smallestFit = 10, largestFit = 40;

    bool operator==(const TextSettings&) const = default;
};

// A text that is divided into lines, with a quad for each character.
//
// Positions in the text count UTF-16 units. All coordinates and sizes are in pixels of the screen (units times
// `pixelsPerUnit`), measured from the pivot; y grows upwards.
class TextLayout {
public:
    // Texts are cut off after this number of UTF-16 units, because no player reads longer ones.
    static constexpr int kMaxLength = 16000;

    TextLayout();
    explicit TextLayout(std::string_view text, const TextSettings& settings);
    TextLayout(TextLayout&&) noexcept;
    TextLayout& operator=(TextLayout&&) noexcept;
    ~TextLayout();

    // Sets text and settings; computes again only what has changed.
    void Set(std::string_view text, const TextSettings& settings);

    // The lines as they are shown. There is always at least one; a line feed at the end of the text adds another.
    struct Line {
        int first = 0;  // position of the line's first character; the line ends where the next one begins
        float left = 0, right = 0, top = 0, bottom = 0;
        float baseline = 0;
    };
    const std::vector<Line>& Lines() const { return lines_; }
    int Length() const;                         // length of the text in UTF-16 units
    int FontSize() const { return fontSize_; }  // differs from the settings if the text was fitted to its area

    // Four corners for each UTF-16 unit, and for one more at the end: upper left, upper right, lower right,
    // lower left. Where nothing is drawn (spaces, line feeds, tags) all four are one point.
    const std::vector<UIVertex>& Quads();
    // The texture that contains the pictures of the characters.
    const Ref<Texture>& GetTexture() const { return texture_; }
    // Returns whether the quads are up to date. They aren't if the GlyphAtlas has a new texture.
    bool IsCurrent() const;

    // Returns the size of the text if its lines have at most this width; 0 allows any width.
    Vector2 SizeWithin(float width) const;

    // Returns where the caret stands before this character: a rectangle without width.
    Rect CaretAt(int position) const;
    // Returns the position of the caret that is nearest to this point.
    int PositionAt(Vector2 point) const;
    // Returns the rectangles that cover a range of the text, line by line.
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
    float LeadingEdge(uint32_t cluster) const;  // edge of the cluster on the side where reading starts
    float TrailingEdge(uint32_t cluster) const;

    std::string text_;
    TextSettings settings_;
    std::unique_ptr<ShapedText> shaped_;
    int fontSize_ = 0;
    float scale_ = 1;  // converts sizes of the shaped text to pixels
    std::vector<Line> lines_;
    std::vector<uint32_t> firstClusters_;  // first cluster of each line, and one more for the end
    std::vector<float> lefts_;             // left edge of each cluster
    std::vector<UIVertex> quads_;
    struct Measured {
        float width = -1;
        Vector2 size{0};
    };
    // Results of SizeWithin: the first one for the width 0, the other for the latest other width.
    mutable std::array<Measured, 2> measured_;
    Ref<Texture> texture_;
};

}  // namespace engine
