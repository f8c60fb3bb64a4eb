/*
 * Creates the menu on its own object, hangs one item on each of four pages, and from then on draws
 * the opening button while the menu is closed.
 */
#include "debug/DebugMenuManager.h"

#include "debug/DebugMenuPages.h"
#include "debug/menu/OvrenDebugMenu.h"
#include "engine/device/Screen.h"

BIND(DebugMenuManager)

void DebugMenuManager::OnCreate() {
    // Must come first, since ConfigureDebugMenu looks the menu up through Instance() and adds no
    // pages if there is none.
    Owner().AddComponent<OvrenDebugMenu>();
    ConfigureDebugMenu();
}

void DebugMenuManager::ConfigureDebugMenu() {
    constexpr float kHeight = OvrenDebugMenu::kMenuItemHeight;
    const auto& menu = OvrenDebugMenu::Instance();
    if (!menu) return;
    menu->GetMenuPage("Table of Contents").AddItem(MakeRef<ZNDebugMenuTableOfContents>(*menu), kHeight);
    menu->GetMenuPage("UserInfo").AddItem(MakeRef<DebugMenuUserInfo>(), kHeight);
    menu->GetMenuPage("Quality").AddItem(MakeRef<DebugMenuQuality>(), kHeight);
    menu->GetMenuPage("Function").AddItem(MakeRef<DebugMenuFunction>(), kHeight);
}

void DebugMenuManager::OnGUI(DebugGui& gui) {
    const auto& menu = OvrenDebugMenu::Instance();
    const Vector2 screen = Screen::Size();
    // Half the button's width is taken off to centre it: a screen 1280 wide gives x = 590.
    if (!menu->IsOpen() && gui.Button({screen.x / 2 - 50, screen.y / 12, 100, 40}, "Debug")) menu->Open();
}
