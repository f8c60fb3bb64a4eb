#include "engine/controls/InputField.h"

#include <unicode/utf16.h>

#include "engine/canvas/CanvasGroup.h"
#include "engine/canvas/UIRect.h"
#include "engine/controls/TextCursor.h"
#include "engine/device/Device.h"
#include "engine/input/Input.h"
#include "engine/input/TouchRouter.h"
#include "engine/text/DisplayOrder.h"
#include "engine/text/Text.h"
#include "engine/text/Unicode.h"

namespace engine {

BIND(InputField, text_, textElement_, placeholder_, characterLimit, isMultiline, marksAll, change, end, submit, select,
     deselect)

namespace {

constexpr double kBlink = 0.5;  // seconds for which the blinking caret is shown, and then hidden
constexpr float kCaretWidth = 3, kUnderline = 2;
constexpr float kMarkOpacity = 0.35f;

bool IsControlCharacter(char32_t character) { return character < 0x20 || character == 0x7F; }

// Returns whether the paragraph around this position is read from right to left.
bool RunsToTheLeft(std::u16string_view text, int position, TextDirection direction) {
    const size_t first = position > 0 ? text.rfind(u'\n', position - 1) + 1 : 0;
    const size_t end = std::min(text.find(u'\n', position), text.size());
    const std::vector<int8_t> levels = ReadingLevels(text.substr(first, end - first), direction);
    return !levels.empty() && std::ranges::find(levels, 0) == levels.end();
}

}  // namespace

void InputField::OnCreate() {
    Control::OnCreate();
    if (!textElement_) textElement_ = GetComponentInChildren<Text>(true);
    if (textElement_) {
        textElement_->SetRichText(false);  // shows tags that the player types, such as <b>, as plain text
        textPlace_ = textElement_->GetRect().AnchoredPosition();
    }
    ShowText();
}

// ---- The text ----

int InputField::Length() const { return static_cast<int>(ToUtf16(text_).size()); }

void InputField::SetText(const std::string& text) {
    const std::string checked = ToUtf8(Checked({}, ToUtf16(text), {}));
    if (checked == text_) return;
    text_ = checked;
    caret_ = std::min(caret_, Length());
    ShowText();
    RaiseChange(checked);
}

void InputField::RaiseChange(const std::string& text) { AnnounceChange(change, onChange, text); }

void InputField::Replace(int first, int last, std::u16string_view added) {
    const std::u16string text = ToUtf16(text_);
    const std::u16string before = text.substr(0, first), after = text.substr(last);
    const std::u16string accepted = Checked(before, added, after);
    caret_ = first + static_cast<int>(accepted.size());
    isAllMarked_ = false;
    const std::string changed = ToUtf8(before + accepted + after);
    if (changed == text_) return CaretMoved();
    text_ = changed;
    ShowText();
    RaiseChange(changed);
}

void InputField::Type(std::u16string_view text) {
    Replace(isAllMarked_ ? 0 : caret_, isAllMarked_ ? Length() : caret_, text);
}

std::u16string InputField::Checked(const std::u16string& before, std::u16string_view added,
                                   const std::u16string& after) const {
    std::u16string accepted;
    for (size_t i = 0; i < added.size();) {
        char32_t character = 0;
        U16_NEXT(added, i, added.size(), character);
        if (IsControlCharacter(character) && !(isMultiline && character == '\n')) continue;
        if (onValidate) {
            const auto position = static_cast<int>(before.size() + accepted.size());
            character = onValidate(ToUtf8(before + accepted + after), position, character);
            if (character == 0) continue;
        }
        const size_t length = before.size() + accepted.size() + after.size() + U16_LENGTH(character);
        if (characterLimit > 0 && length > static_cast<size_t>(characterLimit)) break;
        AppendCharacter(accepted, character);
    }
    return accepted;
}

void InputField::ShowText() {
    if (textElement_)
        textElement_->SetText(composed_.empty() ? text_ : ToUtf8(ToUtf16(text_).insert(caret_, composed_)));
    if (placeholder_) placeholder_->SetEnabled(text_.empty() && composed_.empty());
    CaretMoved();
}

void InputField::ShowComposed(const std::string& text) {
    const std::u16string composed = ToUtf16(text);
    if (composed == composed_) return;
    if (isAllMarked_) Type({});
    composed_ = composed;
    ShowText();
}

int InputField::ShownCaret() const { return caret_ + static_cast<int>(composed_.size()); }

// ---- Editing ----

void InputField::Focus() {
    if (!IsUsable()) return;
    TouchRouter::Current().Select(&Owner());
    isAllMarked_ = !text_.empty();
    MoveCaretToEnd();
}

void InputField::OnSelect() {
    isFocused_ = true;
    focusFrame_ = Clock::FrameCount();
    Input::Current().isEditingText = true;
    isAllMarked_ = marksAll && !text_.empty();
    MoveCaretToEnd();
    const std::string text = text_;
    Announce(select, onSelect, text);
}

void InputField::OnDeselect() { EndEdit(); }

void InputField::OnDisable() {
    Control::OnDisable();
    if (!isFocused_) return;
    // Select ends the editing through OnDeselect, but only if the component is active, so `EndEdit` follows here.
    TouchRouter::Current().Select(nullptr);
    EndEdit();
}

void InputField::EndEdit() {
    if (!isFocused_) return;
    const std::string composed = Input::Current().TakeComposedText();
    ShowComposed("");
    if (!composed.empty()) Type(ToUtf16(composed));
    isFocused_ = isAllMarked_ = false;
    Input::Current().isEditingText = false;
    CaretMoved();
    const std::string text = text_;
    Announce(end, onEndEdit, text);
    Announce(deselect, onDeselect, text);
}

// The press that selects the field puts the caret at the end of the text; later presses move the caret to the finger.
// The second press of a double tap keeps a marked text marked.
void InputField::OnPointerDown(const PointerEvent& event) {
    Control::OnPointerDown(event);
    if (!isFocused_ || focusFrame_ == Clock::FrameCount() || !textElement_) return;
    if (isAllMarked_ && Clock::RealTime() - caretTime_ < LongestTapPause()) return;
    if (const auto point = textElement_->GetRect().ScreenToLocal(event.position))
        SetCaretPosition(textElement_->PositionAt(*point));
}

void InputField::OnUpdateSelected() {
    if (isFocused_ && !IsUsable()) return TouchRouter::Current().Select(nullptr);
    const auto strokes = Input::Current().Keystrokes();
    if (!strokes.empty()) ShowComposed("");
    for (const Keystroke& stroke : strokes) {
        if (!isFocused_) return;
        if (stroke.text.empty())
            Press(stroke.key);
        else
            Type(ToUtf16(stroke.text));
    }
    if (!isFocused_) return;
    ShowComposed(Input::Current().ComposedText());
    ShowCursor();
}

void InputField::Press(const std::string& key) {
    if (key == "Keypad Enter") return Press("Return");
    const std::u16string text = ToUtf16(text_);
    const int length = static_cast<int>(text.size());
    const int previous = PreviousCharacter(text, caret_), next = NextCharacter(text, caret_);
    if (key == "Select") {
        isAllMarked_ = length > 0;
        return MoveCaretToEnd();
    }
    if (key == "Paste") {
        std::u16string pasted = ToUtf16(Device::Current().PasteText());
        // Turns line breaks into blanks, because a field of one line would drop them. Then the words around them would
        // stick together.
        if (!isMultiline) std::ranges::replace(pasted, u'\n', u' ');
        return Type(pasted);
    }
    if (isAllMarked_ && (key == "Copy" || key == "Cut")) Device::Current().CopyText(text_);
    if (isAllMarked_ && key == "Cut") return Type({});
    if (key == "Backspace" || key == "Delete") {
        if (isAllMarked_) return Type({});
        if (key == "Backspace") return Replace(previous, caret_, {});
        return Replace(caret_, next, {});
    }
    if (key == "Return" && isMultiline) return Type(u"\n");
    if (key == "Return" && !submit.empty()) {
        Announce(end, onEndEdit, std::string(text_));
        return RunCalls(submit, *this);
    }
    // Hides the key from other code: on a phone, the back key then only closes the keyboard.
    if (key == "Escape") Input::Current().TakeKey(key);
    if (key == "Return" || key == "Escape") return TouchRouter::Current().Select(nullptr);
    if (key == "Left" || key == "Right") {
        const bool runsLeft = textElement_ && RunsToTheLeft(text, caret_, textElement_->SettingsFor({}).direction);
        return SetCaretPosition((key == "Left") == runsLeft ? next : previous);
    }
    if (key == "Home") return SetCaretPosition(0);
    if (key == "End") return SetCaretPosition(length);
    if (key == "Up") return MoveCaretByLine(1);
    if (key == "Down") return MoveCaretByLine(-1);
}

// ---- The caret ----

void InputField::SetCaretPosition(int position) {
    caret_ = std::clamp(position, 0, Length());
    isAllMarked_ = false;
    CaretMoved();
}

void InputField::MoveCaretToEnd() {
    caret_ = Length();
    CaretMoved();
}

void InputField::MoveCaretByLine(float lines) {
    if (!textElement_) return;
    const Rect caret = textElement_->CaretAt(caret_);
    SetCaretPosition(textElement_->PositionAt(caret.Center() + Vector2(0, lines * caret.height)));
}

// Scrolls the text so that the caret stays in view: to the left, or upwards if the field has several lines.
void InputField::CaretMoved() {
    caretTime_ = Clock::RealTime();
    if (!textElement_) return;
    UIRect& place = textElement_->GetRect();
    place.SetAnchoredPosition(textPlace_);
    const Handle<SceneObject> parent = textElement_->Owner().Parent();
    if (isFocused_ && parent && parent->Rect()) {
        const Rect caret = textElement_->CaretAt(ShownCaret()), view = parent->Rect()->LocalRect();
        const Vector3 corner = textElement_->Owner().PointToWorld({caret.x + kCaretWidth, caret.y, 0});
        const Vector3 edge = parent->PointToLocal(corner);
        const Vector2 way = isMultiline ? Vector2(0, std::max(view.y - edge.y, 0.0f))
                                        : Vector2(std::min(view.Right() - edge.x, 0.0f), 0);
        place.SetAnchoredPosition(textPlace_ + way);
    }
    ShowCursor();
}

void InputField::ShowCursor() {
    if (!textElement_ || (!isFocused_ && !cursor_)) return;
    if (!cursor_) {
        const auto object = SceneObject::Create("Cursor", &textElement_->Owner());
        cursor_ = object->AddComponent<TextCursor>();
        object->AddComponent<CanvasGroup>();  // marks what isn't always seen: no text takes its colour from a cursor
        cursor_->SetCatchesTouches(false);
        // The cursor gets the pivot of the text, so that both measure positions from the same point.
        cursor_->GetRect().SetPivot(textElement_->GetRect().Pivot());
        cursor_->GetRect().Stretch();
    }
    const Color color = textElement_->GetColor();
    if (isAllMarked_) return cursor_->Show(textElement_->Cover(0, Length()), color.WithAlpha(kMarkOpacity));
    Rect caret = textElement_->CaretAt(ShownCaret());
    caret.width = kCaretWidth;
    std::vector<Rect> marks;
    if (!composed_.empty()) marks = textElement_->Cover(caret_, ShownCaret());
    for (Rect& mark : marks) mark.height = kUnderline;
    if (isFocused_ && std::fmod(Clock::RealTime() - caretTime_, 2 * kBlink) < kBlink) marks.push_back(caret);
    cursor_->Show(marks, color);
    if (!isFocused_) return;
    const UIRect& place = textElement_->GetRect();
    const Vector2 low = place.LocalToScreen({caret.x, caret.y});
    const Vector2 size = place.LocalToScreen({caret.Right(), caret.Top()}) - low;
    Input::Current().caret = {low.x, low.y, size.x, size.y};
}

}  // namespace engine
