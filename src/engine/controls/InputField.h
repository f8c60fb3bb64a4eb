#pragma once
#include "engine/controls/Control.h"

namespace engine {

class Text;
class TextCursor;

// A text field. A tap selects it for typing. A tap elsewhere ends the editing. So does the Return key, unless the field
// has several lines or `submit` has calls. If the text is longer than the field, a RectMask around it hides the rest.
//
// Positions and lengths count UTF-16 units.
class InputField : public Control {
public:
    const std::string& GetText() const { return text_; }
    // Sets the text, after applying the limit and `onValidate` as if it were typed. If the text changes, calls the
    // listeners at once.
    void SetText(const std::string& text);
    // Calls the listeners as if the text had changed, but doesn't change it.
    void RaiseChange(const std::string& text);

    // Calls from the XML file for each of these events. They run before the listeners and get the text.
    BoundCalls change, end, select, deselect;
    BoundCalls submit;  // calls that the Return key runs after `end`; the player can then continue typing
    Signal<std::string> onChange;
    Signal<std::string> onEndEdit;
    Signal<std::string> onSelect, onDeselect;

    int characterLimit = 0;    // maximum length of the text; 0 means no limit
    bool isMultiline = false;  // whether the Return key begins a new line
    bool marksAll = false;     // whether a tap that selects the field marks its whole text, so that typing replaces it
    // Called for each character before it is added to `text` at `position`. Returns the character to add instead, or 0
    // to add none.
    Delegate<char32_t(const std::string& text, int position, char32_t added)> onValidate;

    // Selects the field for typing, with its whole text marked, so that typing replaces it.
    void Focus();
    bool IsFocused() const { return isFocused_; }
    int CaretPosition() const { return caret_; }
    void SetCaretPosition(int position);
    void MoveCaretToEnd();

    Handle<Text> TextElement() const { return textElement_; }     // the element that shows the text
    Handle<Graphic> Placeholder() const { return placeholder_; }  // the graphic that is shown while the text is empty

    void OnCreate() override;
    void OnDisable() override;
    void OnPointerDown(const PointerEvent& event) override;
    void OnSelect() override;
    void OnDeselect() override;
    void OnUpdateSelected() override;

private:
    BOUND(InputField)
    int Length() const;
    // Replaces the characters from `first` up to, but not including, `last`, as far as the limit and `onValidate`
    // allow.
    void Replace(int first, int last, std::u16string_view added);
    void Type(std::u16string_view text);  // adds text at the caret, or replaces the marked text
    std::u16string Checked(const std::u16string& before, std::u16string_view added, const std::u16string& after) const;
    void Press(const std::string& key);
    void MoveCaretByLine(float lines);
    void EndEdit();

    void ShowText();
    void ShowComposed(const std::string& text);
    int ShownCaret() const;  // index of the caret in the shown text: behind the text that an input method is composing
    void ShowCursor();
    void CaretMoved();

    std::string text_;
    // Text that an input method is composing: shown at the caret, but not part of `text_` yet.
    std::u16string composed_;
    Handle<Text> textElement_;
    Handle<Graphic> placeholder_;
    bool isFocused_ = false;
    int64_t focusFrame_ = 0;
    int caret_ = 0;
    bool isAllMarked_ = false;
    double caretTime_ = 0;  // real time at which the caret last moved, from which its blinking is counted
    Handle<TextCursor> cursor_;
    Vector2 textPlace_{0};  // anchored position of the text element while it isn't scrolled
};

}  // namespace engine
