/*
 * Draws a row of navigation buttons and below it whatever CustomOnGUI requests, or a notice if
 * that is empty.
 */
#include "debug/ZNDebugMenuPage.h"

#include "debug/DebugGui.h"
#include "debug/OvrenDebugMenu.h"
#include "engine/device/Screen.h"

void ZNDebugMenuPage::OnGUI(DebugGui& gui) {
    const Vector2 size = Vector2(Screen::Width() / 8, Screen::Height() / 8);
    gui.BeginRow();
    // A tap changes the menu's index at once, but this page still draws to its end; the other one
    // appears in the next frame.
    if (gui.Button(gui.Flow(size), "<<<")) menu_.ChangeSheet(-1);
    if (gui.Button(gui.Flow(size), ">>>")) menu_.ChangeSheet(1);
    if (gui.Button(gui.Flow({size.x * 2, size.y}), "Back to Table Of Contents")) menu_.SetSheet(0);
    if (gui.Button(gui.Flow(size), "Close")) menu_.Close();
    gui.EndRow();
    if (CustomOnGUI)
        CustomOnGUI(gui);
    else
        gui.Label(gui.Flow({800, 100}), "Nothing has been added to this debug menu page! [" + Name + "]");
}
