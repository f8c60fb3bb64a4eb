#pragma once
#include "debug/GMTools.h"
#include "debug/menu/ZNDebugMenuItem.h"

// Debug page that gives the player experience, items, heroes and troops, tries out missions, and runs the commands of
// GMTools.
class DebugMenuUserInfo : public ZNDebugMenuItem {
public:
    DebugMenuUserInfo();
    void OnGUI(DebugGui& gui) override;

private:
    void Field(DebugGui& gui, std::string& text) const;
    bool Button(DebugGui& gui, const std::string& text) const;
    void GrantOf(DebugGui& gui, const std::string& button, int id, std::string& count, DebugObjectType type) const;
    void GrantAny(DebugGui& gui, const std::string& button, std::string& id, std::string& count,
                  DebugObjectType type) const;
    void ShowMission(DebugGui& gui);

    std::string _exp_count = "1000", _key_count = "1000";
    std::string _resource_counts[4] = {"1000", "1000", "1000", "1000"};
    std::string _item_id = "5001010", _item_count = "100";
    std::string _hero_id = "6120001", _hero_count = "1";
    std::string _soldier_id = "10101", _soldier_count = "100";
    std::string _wound_id = "10101", _wound_count = "100";
    std::string _expedition_id = "101";
    std::string command_ = "/notice hello";
    const float btnWidth, btnHeight;
};

// Debug page with the graphics quality and a button that opens the hierarchy of the scene's objects.
class DebugMenuQuality : public ZNDebugMenuItem {
public:
    void OnGUI(DebugGui& gui) override;
};

// Debug page for everything else: the log, the language, scenes, and the safe area of the screen.
class DebugMenuFunction : public ZNDebugMenuItem {
public:
    void OnGUI(DebugGui& gui) override;

private:
    void ShowAccountRow(DebugGui& gui);
    void ShowSceneRow(DebugGui& gui);

    std::string _language = "Unknow", _speed = "0.1";
};
