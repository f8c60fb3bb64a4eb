/*
 * Implements the items that make up a menu page. In each frame an item passes its stored state to
 * DebugGui, takes back what the player has done and calls its handlers. Simple items draw in a
 * rectangle set by SetupRect, which UpdateRect adapts to a new column width; the larger ones let
 * Flow place their controls.
 */
#include "debug/menu/ZNDebugMenuItem.h"

#include "debug/menu/OvrenDebugMenu.h"
#include "engine/device/Screen.h"

namespace {

constexpr float kIndent = 20, kFieldHeight = 50;
constexpr Vector2 kSmallButton{100, 40};

}  // namespace

void ZNDebugMenuItem::SetupRect(float xOffset, float yOffset, float width, float height, int column) {
    Column = column;
    Rect = {xOffset, yOffset, width, height};
}

void ZNDebugMenuItem::UpdateRect(float width) {
    // Column 1 with a width of 909 starts at (909 + 20) * 1 + 20 = 949. The vertical position and
    // the height stay as they were set.
    Rect.x = (width + kIndent) * static_cast<float>(Column) + kIndent;
    Rect.width = width;
}

void ZNDebugMenuItem::OnGUI(DebugGui&) {}

ZNDebugMenuLabel::ZNDebugMenuLabel(std::string text, ZNDebugMenuLabelHandler onTick) : LabelText(std::move(text)) {
    if (onTick) ZNDebugMenuLabelTick.Add(std::move(onTick));
}

void ZNDebugMenuLabel::OnGUI(DebugGui& gui) {
    // Runs before the text is requested, so that a handler's change shows in the same frame.
    ZNDebugMenuLabelTick(*this);
    gui.Label(Rect, LabelText);
}

ZNDebugMenuButton::ZNDebugMenuButton(std::string text, ZNDebugMenuButtonItemHandler onClick, std::string customData)
    : ButtonText(std::move(text)), CustomData(std::move(customData)) {
    if (onClick) ZNDebugMenuButtonClick.Add(std::move(onClick));
}

void ZNDebugMenuButton::OnGUI(DebugGui& gui) {
    if (gui.Button(Rect, ButtonText)) ZNDebugMenuButtonClick(*this);
}

ZNDebugMenuToggle::ZNDebugMenuToggle(std::string text, bool isOn, ZNDebugMenuToggleHandler onChange,
                                     std::string customData)
    : CustomData(std::move(customData)), text_(std::move(text)), isOn_(isOn) {
    if (onChange) ZNDebugMenuToggleClick.Add(std::move(onChange));
}

void ZNDebugMenuToggle::OnGUI(DebugGui& gui) {
    const bool isOn = gui.Toggle(Rect, text_, isOn_);
    // Stores the new state before calling the handlers, and compares with the old one, so they run
    // only on a change.
    if (isOn != std::exchange(isOn_, isOn)) ZNDebugMenuToggleClick(*this, isOn);
}

// ---- Text fields

ZNDebugMenuAutoTextField::ZNDebugMenuAutoTextField(std::string text, ZNDebugMenuAutoTextFieldHandler onChange,
                                                   std::string customData)
    : Text(std::move(text)), CustomData(std::move(customData)) {
    if (onChange) ZNDebugMenuTextFieldHandler.push_back(std::move(onChange));
}

// Ignores the requested height; a plain text field is 50 high.
void ZNDebugMenuAutoTextField::SetupRect(float xOffset, float yOffset, float width, float, int column) {
    ZNDebugMenuItem::SetupRect(xOffset, yOffset, width, kFieldHeight, column);
}

void ZNDebugMenuAutoTextField::OnGUI(DebugGui& gui) {
    const std::string typed = gui.TextField(Rect, Text);
    // Text already holds the new input when the handlers run.
    if (typed == std::exchange(Text, typed)) return;
    // Each handler gets the typed text, not the result of the handler before it, and the last
    // result stays. The field takes it over when it is requested in the next frame.
    for (const auto& handler : ZNDebugMenuTextFieldHandler) Text = handler(*this, typed);
}

ZNDebugMenuTextField::ZNDebugMenuTextField(std::string buttonText, std::string text, ClickHandler onClick,
                                           std::string customData, ZNDebugMenuAutoTextFieldHandler onChange)
    : ZNDebugMenuAutoTextField(std::move(text), std::move(onChange), std::move(customData)),
      ButtonText(std::move(buttonText)) {
    if (onClick) ZNDebugMenuTextFieldClick.Add(std::move(onClick));
}

void ZNDebugMenuTextField::SetupRect(float xOffset, float yOffset, float width, float height, int column) {
    ZNDebugMenuAutoTextField::SetupRect(xOffset, yOffset, width / 2, height, column);
    buttonRect_ = {Rect.x + Rect.width + xOffset, yOffset, width / 2, height};
}

void ZNDebugMenuTextField::UpdateRect(float width) {
    ZNDebugMenuItem::UpdateRect(width);
    // The base class has given the field the whole column, which is now split. In column 0 with a
    // width of 909, both parts get 454.5 and the button starts at 474.5.
    Rect.width = buttonRect_.width = width / 2;
    buttonRect_.x = Rect.x + Rect.width;
}

void ZNDebugMenuTextField::OnGUI(DebugGui& gui) {
    // Comes before the button, so that a tap hands over the latest text.
    Text = gui.TextField(Rect, Text);
    if (gui.Button(buttonRect_, ButtonText)) ZNDebugMenuTextFieldClick(*this, Text);
}

void ZNDebugMenuProtoSettingManipulator::OnGUI(DebugGui& gui) {
    gui.BeginRow();
    gui.Space(10);
    valueInput = gui.TextField(gui.Flow({150, 40}), valueInput);
    if (gui.Button(gui.Flow(kSmallButton), "Set")) Set();
    // The field has already been requested in this frame, so it is empty from the next one on.
    if (gui.Button(gui.Flow(kSmallButton), "Reset")) valueInput.clear();
    gui.EndRow();
}

void ZNDebugMenuTimeManipulator::OnGUI(DebugGui& gui) {
    gui.BeginRow();
    gui.Space(10);
    // While timeInput has text, this button isn't requested at all, and "Reset" moves to its
    // place.
    if (timeInput.empty() && gui.Button(gui.Flow(kSmallButton), "Set")) Set();
    if (gui.Button(gui.Flow(kSmallButton), "Reset")) timeInput.clear();
    gui.EndRow();
}

// ---- Contents and text areas

void ZNDebugMenuTableOfContents::OnGUI(DebugGui& gui) {
    constexpr size_t kInRow = 4;
    gui.Space(10);
    {
        // The tint ends with this block, so the buttons below keep their usual colour.
        const ZNGUITempColor tint(gui, isSorted_ ? Color{0, 1, 0, 1} : Color());
        if (gui.Button(gui.Flow({400, 50}), "Sort Alphabetically (does not affect the <<< or >>> order)"))
            isSorted_ = !isSorted_;
    }
    gui.Space(10);
    // Holds the indices from 1, because page 0 is the table of contents. The menu must have at
    // least one page, or the unsigned subtraction wraps round.
    std::vector<int> pages(menu_.MenuPages.size() - 1);
    std::iota(pages.begin(), pages.end(), 1);
    // Sorts only the indices, which leaves the menu's own order alone. Names that differ only in
    // case keep their order of creation.
    if (isSorted_) std::ranges::stable_sort(pages, {}, [&](int page) { return ToLower(menu_.MenuPages[page]->Name); });
    gui.BeginScroll(scrollPosition_);
    for (size_t i = 0; i < pages.size(); ++i) {
        // Six pages give a row of four and a row of two; the last button also ends its row, so
        // that EndScroll sees the full height.
        if (i % kInRow == 0) gui.BeginRow();
        // ChangeSheet takes a step, not a page number. The step equals the index because the table
        // is shown while the current page is 0.
        if (gui.Button(gui.Flow(Vector2(Screen::Width() / 8, Screen::Height() / 8)), menu_.MenuPages[pages[i]]->Name))
            menu_.ChangeSheet(pages[i]);
        if (i % kInRow == kInRow - 1 || i + 1 == pages.size()) gui.EndRow();
    }
    gui.EndScroll();
}

void ZNDebugTextArea::Append(const std::string& line) {
    LogInfo("{}", line);
    text_ += line + "\n";
    // EndScroll clamps this to the farthest offset, so the view jumps to the newest line.
    scrollPosition_.y = std::numeric_limits<float>::infinity();
}

void ZNDebugTextArea::OnGUI(DebugGui& gui) {
    constexpr int kFontSize = 20, kLineHeight = 26;
    gui.BeginScroll(scrollPosition_);
    // Each line ends with a break, so three lines give room for four: 26 * 4 = 104 pixels.
    gui.Label(gui.Flow(Vector2(Screen::Width() - 80, kLineHeight * (1 + std::ranges::count(text_, '\n')))), text_,
              kFontSize);
    gui.EndScroll();
}
