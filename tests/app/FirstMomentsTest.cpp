#include "app/App.h"
#include "city/scene/CityManager.h"
#include "city/scene/FanPopup.h"
#include "core/OvrenTimer.h"
#include "tests/support/GameTest.h"
#include "tests/support/OnTheMap.h"
#include "ui/windows/UIManager.h"
#include "world/features/radar/HitMaskUI.h"
#include "world/menus/MapCityMenuManager.h"

class FirstMomentsTest : public GameTest {
protected:
    // Logs the player in again, until just before the city is filled with buildings.
    void LogInAgain() {
        Start();
        Quit();
        Launch();
        patience = 60;
        WaitUntil([] { return CityManager::GetInstance() && UIManager::Instance(); }, "the city to begin");
    }
};

TEST_F(FirstMomentsTest, WhatFallsDueIsNoticed) {
    Start();
    bool isNoticed = false;
    OvrenTimer::Instance()->AddSubTimer(MakeRef<SubTimer>(SubTimer{[&] { isNoticed = true; }, Clock::UnixTime() + 60}));
    Pass(55);
    EXPECT_FALSE(isNoticed);
    Pass(7);
    EXPECT_TRUE(isNoticed);
}

TEST_F(FirstMomentsTest, AWindowThatOpensWhileTheCityFillsCanBeClosed) {
    LogInAgain();
    ASSERT_FALSE(CityManager::GetInstance()->IsLoadCityFinish());
    UIManager::OpenConfirmPopupWithTwoButtonUi({"Quit the game?"});
    ReachCity();
    Tap("Cancel");
    WaitUntilGone("Quit the game?");
    BackToMainScreen();
    Tap("portrait");
    WaitForWindow(UIName::UI_PlayerInfo_win);
}

TEST_F(FirstMomentsTest, ForANewcomerTheGiftsOfTheDayWaitUntilTheShipHasGrown) {
    Start();
    Quit();
    Launch();
    ReachCity();
    Wait(3);
    EXPECT_EQ(TopWindow(), UIName::UI_City);
    GiveShipLevel(4);
    WaitForWindow(UIName::UI_ShipLevelUp_fulltips);
    for (int window = 0; window < 6; ++window) {
        Wait(8);
        TopWindow() == UIName::UI_City ? Tap("bag button") : Back();
        Wait(3);
        EXPECT_NE(TopWindow(), UIName::UI_SignIn7Days_win) << "unasked on the first evening";
    }
    Quit();
    Launch();
    WaitForWindow(UIName::UI_SignIn7Days_win);
}

TEST_F(FirstMomentsTest, OnASlowDeviceTheGiftsOfTheDayOpenToo) {
    GiveShipLevel(4);
    Start();
    for (const float frame : {0.1f, 0.2f}) {
        Quit();
        Launch();
        frameTime = frame;
        patience = 600;
        WaitForWindow(UIName::UI_SignIn7Days_win);
    }
}

TEST_F(FirstMomentsTest, TheBackKeyRestsBetweenTwoScenes) {
    Start();
    UIManager::LoadSceneForName("MainPlain");
    Press("Escape");
    Wait(0.3);
    EXPECT_FALSE(UIManager::IsHasBaseUi(UIName::UI_ConfirmPopupWithTwoButton));
}

TEST_F(FirstMomentsTest, TheBackKeyClosesAMenuBeforeItLeavesAPlace) {
    constexpr int kShip = 1;
    Start();
    TapPlot(kShip);
    ASSERT_TRUE(CityManager::GetInstance()->GetFanPopup()->IsShow());
    Press("Escape");
    Wait(1);
    EXPECT_FALSE(CityManager::GetInstance()->GetFanPopup()->IsShow());
    EXPECT_FALSE(UIManager::IsHasBaseUi(UIName::UI_ConfirmPopupWithTwoButton));

    OnTheMap::FlyOut(*this);
    OnTheMap::TapTile(*this, OnTheMap::Home());
    Press("Escape");
    Wait(1);
    EXPECT_FALSE(MapCityMenuManager::Instance()->IsShowMenu());
    EXPECT_FALSE(CityManager::GetInstance());
    Press("Escape");
    WaitUntil([] { return bool(CityManager::GetInstance()); }, "the city");
}
