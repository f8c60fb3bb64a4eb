#include "alliance/members/AllianceModel.h"
#include "city/buildings/BuildingInfoModel.h"
#include "city/scene/CityManager.h"
#include "city/scene/MainPlainLand.h"
#include "city/screen/TopBar.h"
#include "engine/device/Screen.h"
#include "engine/input/Input.h"
#include "engine/render/Camera.h"
#include "events/tutorial/GuideManager.h"
#include "tests/support/GameTest.h"
#include "tests/support/OnTheMap.h"
#include "ui/text/LocalizationMgr.h"
#include "ui/windows/MainUiButton.h"
#include "ui/windows/UIManager.h"

using HudEntriesTest = GameTest;

static std::string HallIsMissing() {
    return Word("Tips.LeagueLocked", {BuildingInfoModel::GetBuildingTypeForId(BuildType::WarShip)->GetUnlockLV()});
}

TEST_F(HudEntriesTest, FromTheMapTheAllianceButtonLeadsToTheClosedHall) {
    GiveShipLevel(8);
    Start();
    const auto buildings = Model<BuildingInfoModel>();
    ASSERT_FALSE(buildings->GetUnlockStateByBuildType(BuildType::WarShip));
    OnTheMap::FlyOut(*this);
    Tap("Alliance");
    Tap(Word("Tips.UnlockBuilding"));
    WaitFor(HallIsMissing());
    WaitUntil([] { return CityManager::GetInstance() && CityManager::GetInstance()->IsLoadCityFinish(); }, "the city");
    WaitUntil([] { return UIManager::GetGuideManager()->IsHaveFingerGuide(); }, "the finger at the hall");
    const auto plot =
        CityManager::GetInstance()->GetMainPlainLandByBlockId(buildings->GetBlockIdByType(BuildType::WarShip));
    const Vector2 seenAt(Camera::Main()->WorldToScreen(plot->Owner().Position()));
    EXPECT_LT(glm::distance(seenAt, Screen::Size() / 2.0f), 150);
}

TEST_F(HudEntriesTest, AnInvitationNeedsTheAllianceHall) {
    GiveShipLevel(8);
    Start();
    const std::string join = "LeagueRecommend(Clone)/" + Word("Btn.JoinRally");
    Wait(31);
    Tap(join);
    WaitFor(HallIsMissing());
    EXPECT_EQ(TopWindow(), UIName::UI_City);
    TapPlot(Model<BuildingInfoModel>()->GetBlockIdByType(BuildType::WarShip));
    WaitUntil([] { return AllianceModel::IsHallThere(); }, "the hall to be open");
    Wait(2);
    Tap("Alliance");
    Wait(1);
    BackToMainScreen();
    Tap(join);
    WaitForWindow(UIName::UI_Alliance);
}

TEST_F(HudEntriesTest, ShopAndAllianceComeOneAfterTheOtherAndMoveNoOtherButton) {
    Start();
    const Vector3 missions = Find("Missions")->Position();
    for (const auto& [ship, hasShop, hasAlliance] : {std::tuple(2, false, false), {3, true, false}, {4, true, true}}) {
        GiveShipLevel(ship);
        Restart();
        EXPECT_EQ(Sees("Shop"), hasShop) << ship;
        EXPECT_EQ(Sees("Alliance"), hasAlliance) << ship;
        EXPECT_LT(glm::distance(Find("Missions")->Position(), missions), 1) << ship;
    }
}

TEST_F(HudEntriesTest, TheOpenedHallBringsTheAllianceButtonAtOnce) {
    GiveShipLevel(3);
    Start();
    TapPlot(Model<BuildingInfoModel>()->GetBlockIdByType(BuildType::WarShip));
    WaitFor("Alliance");
}

TEST_F(HudEntriesTest, AButtonCanHaveTheFingerPointAtAPlot) {
    Start();
    const auto button = UIManager::GetCityUI()->GetComponentInChildren<MainUiButton>();
    button->StartRoutine(button->InitUiEffect(CityManager::GetInstance()->GetBuildingObj(1)));
    Wait(0.7);
    EXPECT_FALSE(UIManager::GetGuideManager()->IsHaveFingerGuide());
    Wait(0.2);
    EXPECT_TRUE(UIManager::GetGuideManager()->IsHaveFingerGuide());
}

TEST_F(HudEntriesTest, AWindowTakesTheBackButtonOverAndGivesItBack) {
    Start();
    Tap("Heroes");
    WaitForWindow(UIName::UI_HeroList);
    int taps = 0;
    TopBar::Current()->SetBackAction([&] { ++taps; });
    Tap("backBtn");
    EXPECT_EQ(TopWindow(), UIName::UI_HeroList);
    TopBar::Current()->RestoreBackAction();
    Tap("backBtn");
    WaitForWindow(UIName::UI_City);
    EXPECT_EQ(taps, 1);
}

// The player's portrait stands on the main screen where the back button was.
TEST_F(HudEntriesTest, QuickTapsOnTheBackButtonOpenNothingOnTheMainScreen) {
    Start();
    Tap("Heroes");
    WaitForWindow(UIName::UI_HeroList);
    Tap("backBtn");
    const Vector2 place = Input::Current().PointerPosition();
    for (int again = 0; again < 6; ++again) {
        Wait(0.1);
        Tap(place);
    }
    Wait(1);
    EXPECT_EQ(TopWindow(), UIName::UI_City);
}
