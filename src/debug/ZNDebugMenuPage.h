#pragma once
#include <string>

class DebugGui;
class OvrenDebugMenu;

// A page of the developers' menu.
class ZNDebugMenuPage {
public:
    ZNDebugMenuPage(OvrenDebugMenu& menu, std::string name) : Name(std::move(name)), menu_(menu) {}

    const std::string Name;
    std::function<void(DebugGui& gui)> CustomOnGUI;  // what it shows

    void OnGUI(DebugGui& gui);

private:
    OvrenDebugMenu& menu_;
};
