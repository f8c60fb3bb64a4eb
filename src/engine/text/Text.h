#pragma once
#include "engine/canvas/Graphic.h"
#include "engine/text/TextLayout.h"

namespace engine {

// A text on a canvas.
//
// Right-to-left texts are given as they are typed: the engine joins Arabic letters and puts them into display order.
// Some game code does that itself, because it breaks the lines by hand (see ToDisplayOrder). Its texts contain the
// joined forms of letters (U+FB50…, U+FE70…), which keyboards don't type. The engine recognises such texts by these
// letters and shows them unchanged, from left to right, so that no text is ordered twice.
class Text : public Graphic {
public:
    const std::string& GetText() const { return text_; }
    virtual void SetText(std::string text);

    int GetFontSize() const { return fontSize_; }
    void SetFontSize(int size);
    // Returns the width of a character in canvas units, rounded. For a surrogate pair, the first half returns the font
    // size and the second half 0.
    int AdvanceOf(char16_t character) const;

    Alignment GetAlignment() const { return alignment_; }
    void SetAlignment(Alignment alignment);
    void SetLineSpacing(float factor);
    bool HasRichText() const { return richText_; }  // whether tags such as <b> set the look
    void SetRichText(bool on);
    bool CutsOff() const { return cut_; }  // whether lines that don't fit into the height are left out
    // If set, the text gets the largest size within the range of SetFitRange at which all of it fits. The font size
    // only matters if the range has no upper limit (0): then it is the limit.
    void SetBestFit(bool on);
    void SetFitRange(int smallest, int largest);

    // The side on which a text with right-to-left letters begins. SetUsualDirection sets it for all texts that have no
    // direction of their own.
    TextDirection GetDirection() const { return direction_; }
    void SetDirection(TextDirection direction);
    static void SetUsualDirection(TextDirection direction);

    // Returns the settings with which this element would lay out a text in an area of the size `extent`, for measuring
    // texts: TextLayout(text, SettingsFor(extent)).
    TextSettings SettingsFor(Vector2 extent) const;
    // The text as it is shown now, with its lines and quads, in pixels.
    TextLayout& Layout();
    float PixelsPerUnit() const;

    float PreferredWidth();   // width of the longest line if only line feeds begin new lines
    float PreferredHeight();  // height of the text at its current width

    // For carets and selected text, in the space of the text's rectangle. Positions count UTF-16 units.
    Rect CaretAt(int position);                    // place of the caret: a rectangle without width
    int PositionAt(Vector2 point);                 // position of the caret that is nearest to the point
    std::vector<Rect> Cover(int first, int last);  // rectangles that cover a range of the text, line by line

    // Has the layout computed, because an XML file fills the fields without calling the setters.
    void OnCreate() override { LayoutChanged(); }
    Vector2 MinSize() override { return Vector2(0); }
    Vector2 PreferredSize() override { return {PreferredWidth(), PreferredHeight()}; }
    Ref<Texture> GetTexture() const override { return layout_.GetTexture(); }
    bool IsMadeForPixels() const override { return true; }
    // Builds four vertices for each UTF-16 unit, in the order of TextLayout::Quads.
    void BuildMesh(UIMesh& mesh) override;
    // Has the mesh built again, because the GlyphAtlas has given the pictures of the characters new places.
    void CharactersMoved();

protected:
    // The text to draw. Derived classes with their own markup return the converted text.
    virtual const std::string& ShownText() const { return text_; }

private:
    BOUND(Text)
    template <class T>
    void Change(T& field, T value);

    std::string text_;
    std::string font_;
    int fontSize_ = 24;
    FontStyle fontStyle_ = FontStyle::Normal;
    Alignment alignment_ = Alignment::UpperLeft;
    float lineSpacing_ = 1;
    bool richText_ = true, wrap_ = true, cut_ = false;
    bool bestFit_ = false;
    int smallestFit_ = 10, largestFit_ = 40;
    TextDirection direction_ = TextDirection::Usual;
    TextLayout layout_;
};

}  // namespace engine
