#include <gtest/gtest.h>

#include "debug/DebugGui.h"
#include "debug/OvrenDebugMenu.h"
#include "debug/ZNDebugMenuPage.h"
#include "engine/Engine.h"
#include "engine/device/Screen.h"
#include "engine/input/AutoPlayer.h"

namespace {

class DebugMenuTest : public testing::Test {
protected:
    DebugMenuTest() {
        Clock::SetManual(1000);
        Screen::SetSize(1280, 720);
        menu = SceneObject::Create("debug")->AddComponent<OvrenDebugMenu>();
    }
    Engine engine;
    AutoPlayer player;
    Handle<OvrenDebugMenu> menu;
};

TEST_F(DebugMenuTest, PagesFollowEachOther) {
    menu->Open();
    player.Tap("Close");
    EXPECT_FALSE(menu->IsOpen());
    for (const char* name : {"Contents", "Player", "Quality", "Contents"}) menu->GetMenuPage(name);
    menu->Open();
    player.WaitFor("Contents");
    player.Tap("<<<");
    player.WaitFor("Quality");
    player.Tap(">>>");
    player.WaitFor("Contents");
    menu->SetSheet(7);
    player.WaitFor("Debug Window");
}

TEST_F(DebugMenuTest, APageAsksForItsControlsInEveryFrame) {
    std::string name = "Ada";
    bool isFast = false;
    int taps = 0;
    menu->GetMenuPage("Player").CustomOnGUI = [&](DebugGui& gui) {
        name = gui.TextField(gui.Flow({300, 60}), name);
        if (isFast) gui.Label(gui.Flow({300, 60}), "Running");
        isFast = gui.Toggle(gui.Flow({300, 60}), "Fast", isFast);
        gui.BeginScroll({20, 400, 600, 100}, {600, 300});
        if (gui.Button({0, 0, 200, 60}, "Level up")) ++taps;
        gui.EndScroll();
    };
    menu->Open();
    player.Wait(0.1);
    player.Type("Ada", "Grace");
    EXPECT_EQ(name, "Grace");
    player.Tap("Fast");
    player.WaitFor("Running");
    EXPECT_TRUE(isFast);
    player.Tap("Level up");
    EXPECT_EQ(taps, 1);
}

}  // namespace
