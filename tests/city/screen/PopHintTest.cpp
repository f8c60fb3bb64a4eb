/*
 * Checks which notices open over the city, in which order and at which moment. The tests change
 * the player on the server's side or push messages straight to the client, let time pass, and
 * compare the current window with the expected one. Several causes compete for the same screen:
 * new levels, rewards that wait, offers, a recommended alliance and the question for an opinion.
 * Most of the checks therefore depend on the order of calls and on how long each wait lasts.
 */
#include "alliance/members/joining/RecommendAllianceModel.h"
#include "city/buildings/ship/ShiplevelUpUnlockUI.h"
#include "city/screen/LocalPopHintManager.h"
#include "core/PlayerPreferenceData.h"
#include "events/tutorial/OvrenTaskManager.h"
#include "net/ModelManager.h"
#include "player/PlayerInfoModel.h"
#include "protocol/RouteName.h"
#include "rules/BuildType.h"
#include "rules/RecruitRules.h"
#include "rules/TaskGoal.h"
#include "server/city/City.h"
#include "server/player/Level.h"
#include "tests/support/GameTest.h"
#include "ui/text/LocalizationMgr.h"
#include "ui/windows/UIManager.h"

namespace {

// A player in the city who gets notices about events.
class PopHintTest : public GameTest {
protected:
    PopHintTest() {
        Start();
        PlayerPreferenceData::SaveIntToPref(PlayerPreferenceData::MainPlainExpand, 3);  // no flights here
    }
    // Lets the ship and the player grow while a window is open. The notices follow once the window is closed.
    void Reach(int shipLevel, int experience) {
        // This has to be open before the levels change, because it holds the notices back. The
        // check at the end proves that none of them came up over it during the wait.
        UIManager::OpenMenuUI(UIName::UI_CommonSetting_win);
        Change([=](server::Player& player) {
            // Level ids are 100 plus the level, so Reach(5, 4000) sets 105.
            server::City(player).SetLevelId(1, 100 + shipLevel);
            server::GainExperience(player, experience);
        });
        Wait(3);
        EXPECT_EQ(Next(), UIName::UI_CommonSetting_win);
    }
    // Goes on to a later day, when the game has been running for some minutes.
    void EndFirstDay() {
        Push(Msg::SecondDayLoginRewardInfo{.got = true});
        Pass(600);
    }
    // Closes what is open, and says what that was.
    std::string Next() {
        // Read before closing, since the wait below gives the next notice time to open. Repeated
        // calls thus walk through the waiting windows one by one.
        const std::string window = UIManager::GetCurrentUIName();
        UIManager::CloseUI();
        Wait(5);
        return window;
    }
};

TEST_F(PopHintTest, OneNoticeFollowsTheOtherAndNoneComesTwice) {
    EXPECT_EQ(UIManager::GetCurrentUIName(), UIName::UI_City);
    Reach(5, 4000);
    // A set leaves the order of the two notices open, yet still catches a repeat: the same window
    // twice would leave one element and fail the comparison.
    const std::set<std::string> seen = {Next(), Next()};
    const std::set<std::string> expected = {std::string(UIName::UI_PlayerLevelUp_fulltips),
                                            std::string(UIName::UI_ShipLevelUp_fulltips)};
    EXPECT_EQ(seen, expected);
    Wait(5);
    EXPECT_EQ(UIManager::GetCurrentUIName(), UIName::UI_City);
    const auto travel = [this] {
        Tap("StarMapBtn");
        Tap("CityMapBtn");
        Wait(5);
        return UIManager::GetCurrentUIName();
    };
    Push(Msg::SecondDayLoginRewardInfo{.got = true});
    EXPECT_EQ(travel(), UIName::UI_City) << "nothing is offered to newcomers";
    Reach(10, 0);
    WaitForWindow(UIName::UI_ShipLevelUp_fulltips);
    Back();
    Wait(5);
    BackToMainScreen();  // the gifts of the day have opened
    EXPECT_EQ(travel(), UIName::UI_City) << "the reward of a task waits";
    // With no main tasks and the chapter's reward already taken, nothing is left to claim, so the
    // offer that was held back a moment ago can come.
    Push(Msg::MainTasks{});
    Push(Msg::StoryTasks{.ChapterRewardGot = true});
    EXPECT_EQ(travel(), UIName::UI_MonthlyCard_win) << "offered after a journey, not right after the new level";
    Back();
    Wait(5);
    EXPECT_EQ(UIManager::GetCurrentUIName(), UIName::UI_City);
}

TEST_F(PopHintTest, ANewLevelOfThePlayerNeedsNoWindowToClose) {
    // Unlike Reach, this opens no window first, so the notice cannot depend on one being closed.
    Change([](server::Player& player) { server::GainExperience(player, 2000); });
    WaitForWindow(UIName::UI_PlayerLevelUp_fulltips);
}

TEST_F(PopHintTest, ANewLevelOfTheShipIsAlsoAnnouncedToPlayersWhoHurryToTheNextTask) {
    PlayerPreferenceData::SaveIntToPref("chapter_star_2", 1);  // otherwise the tap would begin that chapter's story
    GiveShipLevel(4);
    // Far shorter than the waits elsewhere, so that the tap can come before the notice opens by
    // itself.
    Wait(0.5);
    // The new level has completed the first tasks. A tap on a completed one would only take its reward.
    const Msg::TaskInfo callForHeroes{.TaskId = 3021, .State = 1};
    Push(Msg::StoryTasks{.Tasks = {MakeRef<Msg::TaskInfo>(callForHeroes)}, .Chapter = 2});
    Tap("taskTipsGo");
    WaitForWindow(UIName::UI_ShipLevelUp_fulltips);
    Back();
    // The notice only delays what the tap asked for; the guide goes on once it is closed.
    EXPECT_TRUE(OvrenTaskManager::IsInGuide()) << "the way to the alliances";
}

TEST_F(PopHintTest, ANewLevelOfTheShipIsAnnouncedBeforeTheRewardOfAChapter) {
    GiveShipLevel(3);
    Change([](server::Player& player) {
        // With each task taken, the chapter's own reward is what the tap would claim next.
        for (const auto& task : player.Get<Msg::StoryTasks>().Tasks) task->State = TaskState::Taken;
    });
    Wait(0.5);
    Tap("taskTipsGo");
    WaitForWindow(UIName::UI_ShipLevelUp_fulltips);
    EXPECT_EQ(CountSent(RouteName::GetChapterReward), 0);
    Back();
    WaitForWindow(UIName::UI_City);
    // The first tap was spent on the notice and sent no request. This one sends exactly one.
    Tap("taskTipsGo");
    Settle();
    EXPECT_EQ(CountSent(RouteName::GetChapterReward), 1);
}

TEST_F(PopHintTest, TheGuideOfALevelAlsoFollowsTheBackKey) {
    Reach(4, 0);
    EXPECT_EQ(Next(), UIName::UI_ShipLevelUp_fulltips);
    EXPECT_TRUE(OvrenTaskManager::IsInGuide());
}

TEST_F(PopHintTest, ALevelTellsOfEachBuildingAndEachAreaThatItOpens) {
    Reach(5, 0);
    EXPECT_TRUE(Sees(Word("Tips.NewBuilding")));
    const auto opened = ShiplevelUpUnlockUI::OpenedBy(5);
    const auto isLand = [](const UnclockType& news) { return news.Type == UnclockType::Land; };
    EXPECT_EQ(std::ranges::count_if(opened, isLand), 1);
    EXPECT_TRUE(Sees(Word("Tips.UnlockNewBlock", {2}))) << Describe();
}

TEST_F(PopHintTest, ALevelNamesTheHeroesWhoAnswerCallsFromThenOn) {
    constexpr int kBram = 20004, kTamsin = 20015;
    // She must join before the level rises, or the notice would be right to name her.
    GiveHero(kTamsin);
    Reach(RecruitRules::FirstLevelOf(kBram), 0);
    // The text keys carry the hero's id without the 20000: 20004 is Hero.4 and 20015 is Hero.15.
    EXPECT_TRUE(Sees(Word("Hero.4"))) << Describe();
    EXPECT_FALSE(Sees(Word("Hero.15"))) << "she has joined before";
}

TEST_F(PopHintTest, TheRewardsOfALevelAlsoFollowTheBackKey) {
    Reach(1, 4000);
    // Stops the test here, as the key would otherwise act on some other window.
    ASSERT_EQ(UIManager::GetCurrentUIName(), UIName::UI_PlayerLevelUp_fulltips);
    Back();
    EXPECT_TRUE(UIManager::IsShowingRewards());
}

TEST_F(PopHintTest, ARecommendedAllianceIsTheOnlyNewsAtThatMoment) {
    // Asks for one look directly, so that each call stands for a single moment. The alliance uses
    // up the first, and the question that was already waiting comes with the second.
    const auto look = [] { LocalPopHintManager::Instance()->RefreshTips(); };
    EndFirstDay();
    Model<PlayerInfoModel>()->CheckRateNotice();
    Model<RecommendAllianceModel>()->IsNew = true;
    look();
    EXPECT_EQ(UIManager::GetCurrentUIName(), UIName::UI_City);
    look();
    EXPECT_EQ(UIManager::GetCurrentUIName(), UIName::UI_RateNotice_win);
}

TEST_F(PopHintTest, NothingOpensUnderAFingerThatTaps) {
    EndFirstDay();
    UIManager::OpenMenuUI(UIName::UI_CommonSetting_win);
    Model<PlayerInfoModel>()->CheckRateNotice();
    Wait(1);
    // Next() would not do here: its wait could let the question open before the finger is down.
    UIManager::CloseUI();
    WaitForWindow(UIName::UI_City);
    Hold("bag button", 1.5);
    WaitForWindow(UIName::UI_BagView);
    Back();
    // The question was only put off by the touch and still comes afterwards.
    WaitForWindow(UIName::UI_RateNotice_win);
}

TEST_F(PopHintTest, ThePlayerIsAskedForAnOpinionAfterARewardAndNotOnTheFirstDay) {
    constexpr int kTask = 3021;
    const auto lookWith = [&](int state) {
        // One task makes up the whole chapter, so its state alone decides whether a task's reward,
        // the chapter's reward or nothing waits.
        Push(Msg::StoryTasks{.Tasks = {MakeRef(Msg::TaskInfo{.TaskId = kTask, .State = state})}, .Chapter = 2});
        Settle();
        LocalPopHintManager::Instance()->RefreshTips();
        Wait(1);
        return UIManager::GetCurrentUIName();
    };
    Model<PlayerInfoModel>()->CheckRateNotice();
    EXPECT_EQ(lookWith(TaskState::Running), UIName::UI_City) << "the first day";
    EndFirstDay();
    EXPECT_EQ(lookWith(TaskState::Done), UIName::UI_City) << "the reward of a task waits";
    EXPECT_EQ(lookWith(TaskState::Taken), UIName::UI_City) << "the reward of the chapter waits";
    // The same state as in the first look, so only the later day makes the difference. The
    // question was raised once, and the three looks without it did not use it up.
    EXPECT_EQ(lookWith(TaskState::Running), UIName::UI_RateNotice_win);
}

TEST_F(PopHintTest, ThePlayerIsAskedForAnOpinionInAQuietMoment) {
    EndFirstDay();
    UIManager::OpenMenuUI(UIName::UI_CommonSetting_win);
    Model<PlayerInfoModel>()->AddGuideToStack(UpgradeArmyEntity{{BuildType::Assault, 5}});
    Model<PlayerInfoModel>()->CheckRateNotice();
    // Raised twice on purpose: the windows below must show the question once, and ahead of the
    // guide that was added before it.
    Model<PlayerInfoModel>()->CheckRateNotice();
    Wait(2);
    EXPECT_EQ(Next(), UIName::UI_CommonSetting_win);
    EXPECT_EQ(Next(), UIName::UI_RateNotice_win);
    EXPECT_EQ(Next(), UIName::UI_UnitUnlock_fulltips) << "the question that has already been asked holds nothing up";
    EXPECT_EQ(UIManager::GetCurrentUIName(), UIName::UI_City);
}

}  // namespace
