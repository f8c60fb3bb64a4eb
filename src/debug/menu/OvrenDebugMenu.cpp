/*
 * Shows the current page inside a DebugGui window that nearly fills the screen. DebugScreen calls
 * OnGUI in each frame; it does nothing while the menu is closed, and otherwise first fits the
 * window and column widths to the screen, then lets the page draw. Pages are found by name but
 * selected by their index, which is their order of creation.
 */
#include "debug/menu/OvrenDebugMenu.h"

#include "app/App.h"
#include "engine/device/Screen.h"
#include "ui/windows/UIManager.h"

BIND(OvrenDebugMenu)

static bool IsGameLoaded() { return App::GetGameMode() != GameMode::StartLoading; }

void OvrenDebugMenu::Open() {
    _visible = true;
    if (IsGameLoaded()) UIManager::ShowBlockLoadingUI();
}

void OvrenDebugMenu::Close() {
    _visible = false;
    if (IsGameLoaded()) UIManager::HideBlockLoadingUI();
}

ZNDebugMenuPage& OvrenDebugMenu::GetMenuPage(const std::string& pageName) {
    for (const auto& page : MenuPages)
        if (page->Name == pageName) return *page;
    return *MenuPages.emplace_back(std::make_unique<ZNDebugMenuPage>(*this, pageName));
}

void OvrenDebugMenu::ChangeSheet(int amount) {
    const int count = static_cast<int>(MenuPages.size());
    _currentPage += amount;
    // With 5 pages, -1 from page 0 gives 4; going past the end gives 0, however far. Without pages
    // the index can become -1, which the casts to size_t turn into a number beyond the end.
    if (_currentPage < 0) _currentPage = count - 1;
    if (_currentPage >= count) _currentPage = 0;
}

std::string OvrenDebugMenu::GetCurrentPageName() const {
    const auto page = static_cast<size_t>(_currentPage);
    return page < MenuPages.size() ? MenuPages[page]->Name : "Debug Window";
}

void OvrenDebugMenu::FitToScreen() {
    constexpr int kMargin = 32;
    // The width of -1 forces the first calculation, even on a screen of 992 x 736, which matches
    // the default window size.
    if (MenuItemWidth >= 0 && Screen::Width() == WindowWidth + kMargin && Screen::Height() == WindowHeight + kMargin)
        return;
    WindowWidth = Screen::Width() - kMargin;
    WindowHeight = Screen::Height() - kMargin;
    // On a screen 1920 wide the window gets 1888, and each of the two columns (1888 - 40 - 30) / 2
    // = 909.
    MenuItemWidth = (WindowWidth - 2 * kIndent - 3 * kItemHorizontalSpacing) / 2;
    for (const auto& page : MenuPages) page->Dirty = true;
}

void OvrenDebugMenu::OnGUI(DebugGui& gui) {
    if (!_visible) return;
    FitToScreen();
    constexpr float kEdge = kIndent, kHeight = kMenuItemHeight;
    const Vector2 size(WindowWidth, WindowHeight);
    gui.BeginWindow({kEdge, kEdge, size.x, size.y}, GetCurrentPageName());
    if (const auto page = static_cast<size_t>(_currentPage); page < MenuPages.size()) {
        MenuPages[page]->OnGUI(gui);
    } else if (MenuPages.empty()) {
        gui.Label({kEdge, kEdge, size.x - 2 * kEdge, kHeight}, "No menu pages have been setup for the debug menu!");
        if (gui.Button({kEdge, kEdge + kHeight + kItemVerticalSpacing, static_cast<float>(MenuItemWidth), kHeight},
                       "Close"))
            Close();
    }
    gui.EndWindow();
}
