#include "app/App.h"
#include "battle/screen/ExpeditionPlotUI.h"
#include "city/scene/random/RandomEventFollowTarget.h"
#include "city/scene/random/RandomEventNPCController.h"
#include "core/AppState.h"
#include "engine/content/Scenes.h"
#include "engine/device/Preferences.h"
#include "engine/input/Input.h"
#include "events/tutorial/OvrenTaskManager.h"
#include "gds/ExpeditionMission.h"
#include "platform/SDKManager.h"
#include "player/PlayerInfoModel.h"
#include "tests/support/BattlePlayer.h"
#include "tests/support/GameTest.h"
#include "tests/support/Pupil.h"
#include "ui/windows/UIManager.h"

// Two players share a device. The second one logs in without a new start of the game.

namespace {

constexpr int kMaren = 20001, kJoric = 20007, kStagedGuide = 9602, kShip = 1;

struct Moment {
    const char* name;
    std::function<void()> reach;
};

class MomentTest : public GameTest {
protected:
    MomentTest() { patience = 60; }

    BattlePlayer battle{*this};
    const Moment pausedBattle{"a battle that stands still", [this] {
                                  battle.Load(102, {kMaren, kJoric});
                                  battle.screen->ShowSetting();
                                  WaitUntil([] { return Clock::TimeScale() == 0; }, "the pause");
                              }};
    const Moment lockedGuide{"a locked guide", [this] {
                                 OvrenTaskManager::Instance()->StarGuideTask({0}, kStagedGuide, 0);
                                 WaitUntil(&OvrenTaskManager::CanNotShowCity, "the lock");
                             }};
};

class LoginTest : public MomentTest {
protected:
    LoginTest() {
        Choose(1);
        GiveHero(kMaren);  // the hero who walks through the city
        GiveShipLevel(4);  // opens the gifts of the day
        Start();
        Quit();
    }
    static void Choose(int account) { Preferences::SetInt("LocalAccount", account); }

    void ChangePlayers() {
        const int64_t first = Uid();
        Choose(1 - Preferences::GetInt("LocalAccount"));
        SDKManager::SDKSender().Logout();
        WaitUntil([&] { return Uid() != first; }, "the other player");
        EXPECT_FALSE(Server().IsInGame(first));
    }

    // Enters the city and describes everything that opens by itself, and whether all controls react.
    std::string Meet() {
        ReachCity();
        Wait(3);
        std::string met = Model<PlayerInfoModel>()->GetPlayerInfo()->name;
        for (; TopWindow() != UIName::UI_City; Back()) met += ", " + TopWindow();
        if (const auto people = SceneObject::FindComponent<RandomEventNPCController>())
            for (const auto& place : people->Owner().GetComponentsInChildren<RandomEventFollowTarget>())
                if (place->patrolNpc) met += ", somebody who walks";
        met += fmt::format(", pace {}, fingers {}", Clock::TimeScale(), Input::Current().isMultiTouch ? 2 : 1);
        Tap("bag button");
        WaitUntil([] { return !UIManager::CurrentUI(); }, "the bag");
        BackToMainScreen();
        TapPlot(kShip);
        WaitFor("Upgrade");
        Tap("StarMapBtn");
        WaitUntil([] { return AppState::GetGameMode() == GameMode::World; }, "the map");
        return met;
    }
};

TEST_F(LoginTest, TheNextPlayerMeetsWhatHeWouldMeetAfterANewStart) {
    Launch();
    const std::string expected = Meet();
    EXPECT_THAT(expected, testing::HasSubstr("SignIn7Days_win, somebody who walks"));
    const auto goToMap = [&] { Tap("StarMapBtn"); };
    const auto fight = [&] { battle.Load(101, {kMaren, kJoric}); };  // a story is told only once
    const Moment moments[] = {
        {"the main screen", [] {}},
        {"an open window", [&] { Tap("bag button"); }},
        {"the map", [&] { goToMap(), Wait(3); }},
        {"a scene that is just coming", [&] { goToMap(), Step(2); }},
        {"a scene that has just come",
         [&] { goToMap(), WaitUntil([] { return UIManager::IsScene("WorldMap"); }, "the map"); }},
        {"a login that has just begun", [&] { SDKManager::SDKSender().Logout(), Step(3); }},
        {"a battle", fight},
        pausedBattle,
        lockedGuide,
    };
    for (const Moment& moment : moments) {
        SCOPED_TRACE(moment.name);
        Quit();
        Choose(0);
        GiveHero(kMaren);
        GiveHero(kJoric);
        Start();
        moment.reach();
        ChangePlayers();
        EXPECT_EQ(Meet(), expected);
    }
}

TEST_F(LoginTest, AlsoATutorialCanBeLeftAtAnyPoint) {
    Launch();
    const std::string expected = Meet();
    Pupil pupil(*this);
    for (const int touches : {1, 20, 40}) {
        SCOPED_TRACE(touches);
        Quit();
        Choose(0);
        LaunchAsNewPlayer();  // the tutorial goes on at the saved step
        WaitUntil(&Pupil::IsLed, "the tutorial");
        for (int i = 0; i < touches; ++i) pupil.Act(), Wait(1);
        ChangePlayers();
        EXPECT_EQ(Meet(), expected);
    }
}

// The server has thrown the player out: because of a login on another device, or because it is closed.
using ThrownOutTest = MomentTest;

TEST_F(ThrownOutTest, APlayerLearnsWhyWhateverIsOpen) {
    AllowError("network is error");
    const Moment moments[] = {
        {"the main screen", [] {}},
        {"a question",
         [] {
             UIManager::OpenConfirmPopupUI({"Spend 5 crystals?", 1, 5});
         }},
        {"a flight that is just beginning", [&] { Tap("StarMapBtn"), Step(2); }},
        {"a flight", [&] { Tap("StarMapBtn"), WaitUntil([] { return UIManager::IsScene("WorldMap"); }, "the map"); }},
        {"a story", [&] { ExpeditionPlotUI::ShowOverAll(1, {}), WaitFor("Skip"); }},
        pausedBattle,
        lockedGuide,
    };
    for (const Moment& moment : moments) {
        SCOPED_TRACE(moment.name);
        GiveHero(kMaren);
        GiveHero(kJoric);
        Start();
        moment.reach();
        Server().Kick(Uid(), 1);
        Push(Msg::KickPlayer{.type = 1});
        Wait(10);
        EXPECT_EQ(TopWindow(), UIName::UI_ConfirmPopup);
        Press("Escape");
        Wait(1);
        EXPECT_EQ(TopWindow(), UIName::UI_ConfirmPopup);
        Tap("Quit");
        Wait(1);
        EXPECT_NE(TopWindow(), UIName::UI_ConfirmPopup);
        Quit();
    }
}

}  // namespace
