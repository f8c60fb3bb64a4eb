#include "debug/menu/ZNDebugMenuPage.h"

#include "debug/menu/OvrenDebugMenu.h"
#include "engine/device/Screen.h"

namespace {

constexpr float kItemVerticalSpacing = OvrenDebugMenu::kItemVerticalSpacing;
constexpr float kContentArea = 0.925f;  // width of the page's content, as a share of the width of its scroll area

float BottomOf(const ZNDebugMenuItem& item) { return item.Rect.y + item.Rect.height; }

}  // namespace

void DebugColumns::Add(Ref<ZNDebugMenuItem> item, float width, float height) {
    item->SetupRect(_currentXOffset, _currentYOffset, width, height, _currentColumn);
    _currentYOffset += height + kItemVerticalSpacing;
    items_.push_back(std::move(item));
}

void DebugColumns::BeginNextColumn() {
    _currentYOffset = kTop;
    if (++_currentColumn >= kMaxColumns) LogWarning("ZNDebugMenuPage - Debug menu item outside bounds!");
}

void DebugColumns::PlaceItems(float width) {
    if (!std::exchange(Dirty, false)) return;
    for (const auto& item : items_) item->UpdateRect(width);
}

DebugColumns::Items DebugColumns::ItemsOf(int column) const {
    Items found;
    std::ranges::copy_if(items_, std::back_inserter(found), [&](const auto& item) { return item->Column == column; });
    return found;
}

// ---- A page

void ZNDebugMenuPage::AddItem(Ref<ZNDebugMenuItem> item, float height) {
    Add(std::move(item), static_cast<float>(menu_.MenuItemWidth), height);
}

void ZNDebugMenuPage::GoToNextColumn() { BeginNextColumn(); }

void ZNDebugMenuPage::ClearItems() {
    items_.clear();
    _currentXOffset = kLeft;
    _currentYOffset = kTop;
}

void ZNDebugMenuPage::OnGUI(DebugGui& gui) {
    const auto width = static_cast<float>(menu_.MenuItemWidth * (UseFullWidth ? 2 : 1));
    PlaceItems(width);
    ShowNavigation(gui);
    if (CustomOnGUI) return CustomOnGUI(gui);
    if (items_.empty())
        return gui.Label({20, _currentYOffset, 250, 250},
                         "Nothing has been added to this debug menu page! [" + Name + "]");
    for (int column = 0; column < kMaxColumns; ++column) ShowColumn(gui, ItemsOf(column), width);
}

void ZNDebugMenuPage::ShowNavigation(DebugGui& gui) {
    const Vector2 size = Vector2(Screen::Width() / 8, Screen::Height() / 8);
    gui.BeginRow();
    if (gui.Button(gui.Flow(size), "<<<")) menu_.ChangeSheet(-1);
    if (gui.Button(gui.Flow(size), ">>>")) menu_.ChangeSheet(1);
    if (gui.Button(gui.Flow(Vector2(Screen::Width() / 4, size.y)), "Back to Table Of Contents")) menu_.SetSheet(0);
    if (gui.Button(gui.Flow(size), "Close")) menu_.Close();
    gui.EndRow();
}

void ZNDebugMenuPage::ShowColumn(DebugGui& gui, const Items& column, float width) {
    if (column.empty()) return;
    const Rect first = column.front()->Rect;
    const float bottom = BottomOf(*column.back()), height = static_cast<float>(menu_.WindowHeight);
    const bool scrolls = bottom - first.y > height - 100;
    if (scrolls)
        gui.BeginScroll({first.x, first.y, width + 20, height - 70}, {first.x, first.y, width + 20, bottom + 10},
                        scrollPosition_);
    for (const auto& item : column) item->OnGUI(gui);
    if (scrolls) gui.EndScroll();
}

// ---- A scroll area

ZNDebugScrollArea::ZNDebugScrollArea() { ClearItems(); }

void ZNDebugScrollArea::AddItem(Ref<ZNDebugMenuItem> item, float height) {
    Add(std::move(item), Rect.width * kContentArea, height);
}

void ZNDebugScrollArea::GoToNextColumn() {
    BeginNextColumn();
    _currentXOffset = static_cast<float>(_currentColumn) * (std::trunc(Rect.width) + 40);
}

void ZNDebugScrollArea::ClearItems() {
    ClearAfterFirstNItems(0);
    Dirty = true;
}

void ZNDebugScrollArea::ClearAfterFirstNItems(int n) {
    _currentYOffset =
        static_cast<float>(n) * (OvrenDebugMenu::kMenuItemHeight + kItemVerticalSpacing) + kItemVerticalSpacing;
    items_.resize(std::min<size_t>(items_.size(), n));
    scrollPosition_ = Vector2(0);
}

void ZNDebugScrollArea::UpdateRect(float width) {
    Rect.x = (width + 20) * static_cast<float>(Column);
    Rect.width = width;
    Dirty = true;
}

void ZNDebugScrollArea::OnGUI(DebugGui& gui) {
    PlaceItems(std::trunc(Rect.width) * (UseFullWidth ? 2 : 1) * kContentArea);
    if (CustomOnGUI) return CustomOnGUI(gui);
    if (items_.empty()) return gui.Label(Rect, "Nothing has been added to this debug scroll area!");
    for (int number = 0; number < kMaxColumns; ++number) {
        const Items column = ItemsOf(number);
        if (column.empty()) continue;
        gui.BeginScroll(Rect, {0, 0, Rect.width, BottomOf(*column.back()) + 10}, scrollPosition_);
        for (const auto& item : column) item->OnGUI(gui);
        gui.EndScroll();
    }
}
