#include "city/bag/BagModel.h"
#include "debug/GMTools.h"
#include "debug/tools/ScreenShotUtil.h"
#include "debug/tools/ShowHierarchyManager.h"
#include "engine/device/Device.h"
#include "engine/device/Files.h"
#include "protocol/RouteName.h"
#include "server/hero/Heroes.h"
#include "server/player/TestGrants.h"
#include "tests/support/GameTest.h"
#include "ui/windows/UIManager.h"

namespace {

constexpr int kStranger = 20016;
constexpr int kSoldiers = 10101, kHero = 20001;  // the ids that the menu suggests

class DebugToolsTest : public GameTest {
protected:
    void StartAsDeveloper(bool hasGrants = true) {
        Device::Current().facts.isForDevelopers = true;
        server::TestGrants::Current().areAllowed = hasGrants;
        Start();
    }
    void OpenPage(const std::string& page) {
        Tap("Debug");
        Tap(page);
    }
    bool AskForHero() {
        OpenPage("UserInfo");
        Type("6120001", std::to_string(kStranger));
        Tap("Add Hero");
        Wait(0.5);
        bool hasHim = false;
        Change([&](server::Player& player) { hasHim = server::Heroes(player).Has(kStranger); });
        return hasHim;
    }
};

TEST_F(DebugToolsTest, ADeveloperGrantsHimselfAHero) {
    StartAsDeveloper();
    EXPECT_TRUE(AskForHero());
}

TEST_F(DebugToolsTest, WhatTheMenuSuggestsCanBeHad) {
    StartAsDeveloper();
    Change([](server::Player& player) {
        player.Get<Msg::SoldierList>().soldiers = {};
        player.Get<Msg::HeroInfo>().heros.clear();
    });
    OpenPage("UserInfo");
    for (const char* button : {"Add Soldier", "Add Wound", "Add Hero"}) Tap(button);
    Settle();
    Change([](server::Player& player) {
        EXPECT_EQ(player.Get<Msg::SoldierList>().soldiers[kSoldiers], 100);
        EXPECT_EQ(player.Get<Msg::SoldierList>().WoundedSoldiers[kSoldiers], 100);
        EXPECT_TRUE(server::Heroes(player).Has(kHero));
    });
}

TEST_F(DebugToolsTest, AnOrdinaryServerRefuses) {
    StartAsDeveloper(/*hasGrants=*/false);
    EXPECT_FALSE(AskForHero());
}

TEST_F(DebugToolsTest, AnOrdinaryDeviceHasNoMenu) {
    Start();
    EXPECT_FALSE(Sees("Debug"));
}

TEST_F(DebugToolsTest, CommandsBecomeGrants) {
    StartAsDeveloper();
    AllowError("error code");
    const std::pair<const char*, std::vector<Msg::TestAddObjects>> kLines[] = {{"/5001010 100 5", {{5001010, 100, 5}}},
                                                                               {"§5001010 many", {{5001010, 0, 0}}},
                                                                               {"/scancd 7", {{-2, 0, 0}}},
                                                                               {"/add_wounded", {{10105, 1000, 6}}},
                                                                               {"/SCANCD", {}},
                                                                               {"/ 5001010", {}},
                                                                               {"/", {}},
                                                                               {"/addHeroItems 7", {}}};
    for (const auto& [line, grants] : kLines) {
        const int before = CountSent(RouteName::TestAddObjects);
        GMTools::UseTools(line);
        Settle();
        std::vector<Msg::TestAddObjects> sent;
        for (const auto& grant : Sent<Msg::TestAddObjects>(RouteName::TestAddObjects)) sent.push_back(*grant);
        sent.erase(sent.begin(), sent.begin() + before);
        EXPECT_TRUE(sent == grants) << line;
    }
}

TEST_F(DebugToolsTest, AllThatAHeroNeedsIsInTheBagOnce) {
    StartAsDeveloper();
    OpenPage("UserInfo");
    Type("/notice hello", fmt::format("/addHeroItems {}", kStranger));
    Tap("Run");
    Wait(1);
    const auto grants = Sent<Msg::TestAddObjects>(RouteName::TestAddObjects);
    ASSERT_GT(grants.size(), 2u);
    const auto& bag = Model<BagModel>()->GetAllBagCount();
    const auto shards = std::ranges::find(bag, grants[0]->id, [](const auto& item) { return item->id; });
    ASSERT_NE(shards, bag.end());
    EXPECT_EQ((*shards)->count, 1000);
}

TEST_F(DebugToolsTest, TheHierarchySwitchesAnObjectOffAndOn) {
    StartAsDeveloper();
    const auto thing = SceneObject::Create("Thing");
    thing->SetSiblingIndex(0);
    const auto inner = SceneObject::Create("Inner", thing);
    OpenPage("Quality");
    Tap("ShowHierarchy");
    Tap("Close");
    Tap("ShowHierarchyContent_cell");
    Wait(0.2);
    Tap(UIManager::GetCurrentUI()->Owner().GetComponentsInChildren<ShowHierarchyCell>().at(1)->Owner().FindInside(
        "icon"));
    Tap("Hide");
    EXPECT_FALSE(inner->IsActive());
    ExpectError("Thing/Inner  不存在此物体");
    Tap("Hide");
    Tap("Show");
    EXPECT_TRUE(inner->IsActive());
}

TEST_F(DebugToolsTest, TheSmallToolsWorkInAnyScene) {
    Start();
    TakePicture("tools");  // from now on there is something to draw with
    Template::Parse(
        R"(<object><object name="eye"><Camera/></object><ScreenShotUtil captureCamera="eye" width="70" height="40"/>
                       <TestHUD gameDataType="Chapter_Main_City" alliaceName="OAK" cityName="Ada" lev="3"/></object>)",
        "tools")
        ->Instantiate();
    Template::Parse(
        R"(<object class="TestScrollView"><list id="scrollView" cell="TestItem_cell" size="400 400"/></object>)",
        "list")
        ->Instantiate(UIManager::GetWindowRoot());
    WaitFor("name:1");
    EXPECT_TRUE(std::ranges::any_of(UIManager::GetHUDRoot()->GetComponentsInChildren<Text>(true),
                                    [](const auto& text) { return text->GetText() == "(OAK)Ada"; }));
    Press("C");
    WaitUntil([] { return Files::Exists(ScreenShotUtil::GetPicturePath()); }, "the picture");
}

}  // namespace
