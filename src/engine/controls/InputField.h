#pragma once
#include "engine/controls/Control.h"

namespace engine {

class Text;
class TextCursor;

// A text that the player types. A tap gives it the keyboard; a tap elsewhere, or the Return key, ends the
// editing. A RectMask around its text keeps one that is longer than the field inside.
//
// Positions and lengths count UTF-16 units.
class InputField : public Control {
public:
    const std::string& GetText() const { return text_; }
    // Limit and check apply as if it were typed. Those who listen hear of it at once, but only of a real change.
    void SetText(const std::string& text);
    // Tells everyone as if it had changed, and leaves it as it is.
    void RaiseChange(const std::string& text);

    BoundCalls change, end, select, deselect;  // what its template says; come first. All get the text.
    BoundCalls submit;                         // the Return key does this, after `end`, and he goes on typing
    Signal<std::string> onChange;
    Signal<std::string> onEndEdit;
    Signal<std::string> onSelect, onDeselect;

    int characterLimit = 0;    // 0: none
    bool isMultiline = false;  // the Return key begins a new line
    bool marksAll = false;     // a tap marks its text, so that typing replaces it
    // Asked for each character before it is added at a position: what to add in its place, or 0 for nothing.
    Delegate<char32_t(const std::string& text, int position, char32_t added)> onValidate;

    // Takes the keyboard, with all of its text marked, so that typing replaces it.
    void Focus();
    bool IsFocused() const { return isFocused_; }
    int CaretPosition() const { return caret_; }
    void SetCaretPosition(int position);
    void MoveCaretToEnd();

    Handle<Text> TextElement() const { return textElement_; }     // shows the text
    Handle<Graphic> Placeholder() const { return placeholder_; }  // is seen while there is none

    void OnCreate() override;
    void OnDisable() override;
    void OnPointerDown(const PointerEvent& event) override;
    void OnSelect() override;
    void OnDeselect() override;
    void OnUpdateSelected() override;

private:
    BOUND(InputField)
    int Length() const;
    // Puts a text in place of a range, as far as limit and check let it.
    void Replace(int first, int last, std::u16string_view added);
    void Type(std::u16string_view text);  // at the caret, or in place of what is marked
    std::u16string Checked(const std::u16string& before, std::u16string_view added, const std::u16string& after) const;
    void Press(const std::string& key);
    void MoveCaretByLine(float lines);
    void EndEdit();

    void ShowText();
    void ShowCursor();
    void CaretMoved();

    std::string text_;
    Handle<Text> textElement_;
    Handle<Graphic> placeholder_;
    bool isFocused_ = false;
    int64_t focusFrame_ = 0;
    int caret_ = 0;
    bool isAllMarked_ = false;
    double caretTime_ = 0;  // real time of its last move; from then on it blinks
    Handle<TextCursor> cursor_;
    Vector2 textPlace_{0};  // of the text element, while it is not scrolled
};

}  // namespace engine
