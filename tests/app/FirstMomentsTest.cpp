#include "app/App.h"
#include "city/scene/BaseBuilding.h"
#include "city/scene/CityManager.h"
#include "core/OvrenTimer.h"
#include "tests/support/GameTest.h"
#include "ui/windows/TransitionalControl.h"
#include "ui/windows/UIManager.h"
#include "world/features/radar/HitMaskUI.h"

using FirstMomentsTest = GameTest;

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
    Start();
    Quit();
    Launch();
    patience = 60;
    WaitUntil([] { return CityManager::GetInstance() && UIManager::Instance(); }, "the city to begin");
    ASSERT_FALSE(CityManager::GetInstance()->IsLoadCityFinish());
    UIManager::OpenConfirmPopupWithTwoButtonUi({"Quit the game?"});
    ReachCity();
    Tap("Cancel");
    WaitUntilGone("Quit the game?");
    BackToMainScreen();
    Tap("portrait");
    WaitForWindow(UIName::UI_PlayerInfo_win);
}

TEST_F(FirstMomentsTest, WhoLogsInSeesHisCityOnceItStands) {
    Start();
    Quit();
    Launch();
    patience = 60;
    WaitUntil([] { return CityManager::GetInstance() && UIManager::Instance(); }, "the city to begin");
    const auto isCovered = [] { return bool(SceneObject::FindComponent<TransitionalControl>()); };
    EXPECT_TRUE(isCovered());
    bool isAlarmed = false;  // for a single picture, too
    WaitUntil(
        [&] {
            isAlarmed |= bool(SceneObject::FindComponent<HitMaskUI>());
            return !isCovered();
        },
        "the view of the city");
    EXPECT_FALSE(isAlarmed);
    EXPECT_TRUE(SceneObject::FindComponent<BaseBuilding>());
}

TEST_F(FirstMomentsTest, TheBackKeyRestsBetweenTwoScenes) {
    Start();
    UIManager::LoadSceneForName("MainPlain");
    Press("Escape");
    Wait(0.3);
    EXPECT_FALSE(UIManager::IsHasBaseUi(UIName::UI_ConfirmPopupWithTwoButton));
}
