#include <gtest/gtest.h>

#include "debug/menu/DebugGui.h"
#include "debug/menu/OvrenDebugMenu.h"
#include "debug/menu/ZNDebugMenuPage.h"
#include "engine/Engine.h"
#include "engine/device/Screen.h"
#include "tests/support/AutoPlayer.h"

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
    Vector2 position(0);
    menu->GetMenuPage("Player").CustomOnGUI = [&](DebugGui& gui) {
        name = gui.TextField(gui.Flow({300, 60}), name);
        if (isFast) gui.Label(gui.Flow({300, 60}), "Running");
        isFast = gui.Toggle(gui.Flow({300, 60}), "Fast", isFast);
        gui.BeginScroll({20, 400, 600, 100}, {0, 0, 600, 300}, position);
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

TEST_F(DebugMenuTest, ItemsStandInTwoColumnsAndTellOfChangesOnce) {
    int changes = 0;
    std::string sent;
    ZNDebugMenuPage& page = menu->GetMenuPage("Player");
    const auto loud = MakeRef<ZNDebugMenuAutoTextField>(
        "quiet", [](ZNDebugMenuAutoTextField&, const std::string& text) { return ToUpper(text); });
    page.AddItem(MakeRef<ZNDebugMenuLabel>("top"), 100);
    page.AddItem(loud, 50);
    page.AddItem(MakeRef<ZNDebugMenuToggle>("Fast", false, [&](ZNDebugMenuToggle&, bool) { ++changes; }), 50);
    page.GoToNextColumn();
    page.AddVerticalSpace(100);
    const auto line = MakeRef<ZNDebugMenuTextField>(
        "Say", "hello", [&](ZNDebugMenuTextField&, const std::string& text) { sent = text; });
    page.AddItem(line, 50);
    menu->Open();
    player.Type("quiet", "a");
    player.Tap("Fast");
    player.Tap("Say");
    player.Wait(0.2);
    EXPECT_EQ(loud->Text, "A");
    EXPECT_EQ(changes, 1);
    EXPECT_EQ(sent, "hello");
    EXPECT_EQ(line->Rect.x, 589 + 40);
    Screen::SetSize(1920, 1080);
    player.Step(2);
    EXPECT_EQ(line->Rect.x, 909 + 40);
}

TEST_F(DebugMenuTest, AScrollAreaGoesOnAfterTheItemsThatItKeeps) {
    const auto area = MakeRef<ZNDebugScrollArea>();
    menu->GetMenuPage("Long").AddVerticalSpace(100);
    menu->GetMenuPage("Long").AddItem(area, 300);
    for (const char* name : {"one", "two", "three"}) area->AddItem(MakeRef<ZNDebugMenuLabel>(name), 50);
    area->ClearAfterFirstNItems(2);
    const auto next = MakeRef<ZNDebugMenuLabel>("next");
    area->AddItem(next, 50);
    menu->Open();
    player.WaitFor("next");
    EXPECT_EQ(next->Rect.y, 130);
    EXPECT_FALSE(player.Sees("three"));
}

}  // namespace
