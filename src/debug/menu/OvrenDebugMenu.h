#pragma once
#include "debug/menu/DebugGui.h"
#include "debug/menu/ZNDebugMenuPage.h"

// The developers' menu: a window over the game that shows one of the menu's pages at a time.
class OvrenDebugMenu : public DebugScreen {
public:
    // Distances in pixels: kIndent between the window's edge and its columns, the other two between neighbouring items.
    static constexpr int kIndent = 20, kItemHorizontalSpacing = 10, kItemVerticalSpacing = 10;
    static constexpr int kMenuItemHeight = 50;  // pixels; height of most items

    static const Handle<OvrenDebugMenu>& Instance() { return instance_; }

    void Open();  // shows the menu; if the game has loaded, also blocks its touches until the menu is closed
    void Close();
    bool IsOpen() const { return _visible; }

    // Returns the page with this name; creates it if there is none.
    ZNDebugMenuPage& GetMenuPage(const std::string& pageName);
    void SetSheet(int sheet) { _currentPage = sheet; }
    void ChangeSheet(int amount);  // goes `amount` pages forward; the first page follows the last
    std::string GetCurrentPageName() const;

    std::vector<std::unique_ptr<ZNDebugMenuPage>> MenuPages;
    int WindowWidth = 960, WindowHeight = 704;
    int MenuItemWidth = -1;  // width of a column; below 0 until the window has been shown

    void OnCreate() override { instance_ = this; }
    void OnGUI(DebugGui& gui) override;

private:
    BOUND(OvrenDebugMenu)
    void FitToScreen();

    static inline Handle<OvrenDebugMenu> instance_;
    int _currentPage = 0;
    bool _visible = false;
};
