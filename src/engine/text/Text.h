#pragma once
#include <string>
#include <vector>

#include "engine/canvas/Graphic.h"
#include "engine/text/TextLayout.h"

namespace engine {

// A text on a canvas.
//
// Right to left: a text is given as it is typed, and the engine joins Arabic letters and puts them into their
// order. Where the game does that itself, because it breaks the lines by hand (see ToDisplayOrder), the text
// holds the joined forms of the letters (U+FB50…, U+FE70…), which nobody types. The engine knows such a text
// by them and shows it as it stands, from left to right; it is never put into order twice.
class Text : public Graphic {
public:
    const std::string& GetText() const { return text_; }
    virtual void SetText(std::string text);

    int GetFontSize() const { return fontSize_; }
    void SetFontSize(int size);
    // How far a character moves the pen, in whole units; a surrogate pair counts with its first half.
    int AdvanceOf(char16_t character) const;

    Alignment GetAlignment() const { return alignment_; }
    void SetAlignment(Alignment alignment);
    void SetLineSpacing(float factor);
    bool HasRichText() const { return richText_; }  // understands tags, see TextSettings
    void SetRichText(bool on);
    bool CutsOff() const { return cut_; }  // leaves out lines that do not fit into the height
    // The largest size within a range with which all fits, in place of the font size.
    void SetBestFit(bool on);
    void SetFitRange(int smallest, int largest);

    // On which side a text with right-to-left letters begins: for this element, and for all that have no
    // direction of their own.
    TextDirection GetDirection() const { return direction_; }
    void SetDirection(TextDirection direction);
    static void SetUsualDirection(TextDirection direction);

    // What this element would do with a text in such a room: TextLayout(text, SettingsFor(extent)).
    TextSettings SettingsFor(Vector2 extent) const;
    // The text as it is shown now, with its lines and quads, in pixels.
    TextLayout& Layout();
    float PixelsPerUnit() const;

    float PreferredWidth();   // of its longest line, when nothing is broken
    float PreferredHeight();  // in the width that it has

    // For carets, in the space of its rectangle; positions count UTF-16 units.
    Rect CaretAt(int position);                    // a rectangle without width
    int PositionAt(Vector2 point);                 // of the nearest caret
    std::vector<Rect> Cover(int first, int last);  // what a marked range covers, line by line

    void OnCreate() override { LayoutChanged(); }  // a template fills the fields without a word
    Vector2 MinSize() override { return Vector2(0); }
    Vector2 PreferredSize() override { return {PreferredWidth(), PreferredHeight()}; }
    Ref<Texture> GetTexture() const override { return layout_.GetTexture(); }
    bool IsMadeForPixels() const override { return true; }
    // Four vertices for each UTF-16 unit, in the order of TextLayout::Quads.
    void BuildMesh(UIMesh& mesh) override;
    // Told by the GlyphAtlas: the pictures of the characters have new places.
    void CharactersMoved();

protected:
    // What is drawn. A kind of text with a markup of its own gives what it has made of it.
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
