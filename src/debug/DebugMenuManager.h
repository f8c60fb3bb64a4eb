#pragma once
#include "debug/menu/DebugGui.h"

// Fills the developers' menu with its pages, and shows the button that opens it. It exists only on developers' devices.
class DebugMenuManager : public DebugScreen {
public:
    void OnCreate() override;
    void OnGUI(DebugGui& gui) override;

private:
    BOUND(DebugMenuManager)
    static void ConfigureDebugMenu();
};
