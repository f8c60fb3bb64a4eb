#include <gmock/gmock.h>

#include "city/bag/BagModel.h"
#include "city/bag/GetRewardsTips.h"
#include "city/scene/props/GainRes.h"
#include "content/AssetManager.h"
#include "core/OvrenUtils.h"
#include "engine/device/Screen.h"
#include "engine/input/Input.h"
#include "events/tasks/DailyBoxTips.h"
#include "events/tasks/DailyTaskItem.h"
#include "events/tasks/TaskModel.h"
#include "events/tasks/TaskViewUiInfo.h"
#include "events/tutorial/OvrenTaskManager.h"
#include "gds/PlotTask.h"
#include "hero/roster/HeroModel.h"
#include "player/PlayerInfoModel.h"
#include "protocol/RouteName.h"
#include "server/events/Tasks.h"
#include "tests/support/GameTest.h"
#include "ui/text/LocalizationMgr.h"
#include "ui/windows/UIManager.h"

namespace {

class TaskWindowTest : public GameTest {
protected:
    static Ref<Msg::TaskInfo> TaskOf(int id, int state) {
        return MakeRef<Msg::TaskInfo>(Msg::TaskInfo{.TaskId = id, .State = state});
    }
    void StartInFirstChapter() {
        GiveShipLevel(2);
        Start();
    }
    void SetStory(int state) {
        Change([=](server::Player& player) {
            for (const auto& task : player.Get<Msg::StoryTasks>().Tasks) task->State = state;
        });
    }
    void OpenChapterWindow() {
        Model<TaskModel>()->MarkOpeningShown();
        Tap("Task_ico");
    }
};

TEST(DailyPoints, TheMoreThereAreTheMoreIconsFly) {
    for (const auto& [points, icons] :
         {std::pair(0, 0), {5, 2}, {10, 4}, {11, 5}, {120, 7}, {121, 8}, {240, 8}, {241, 9}, {800, 10}})
        EXPECT_EQ(DailyTaskItem::DooberCount(points), icons) << points;
}

TEST_F(TaskWindowTest, GoClosesTheWindowAndLeadsTheWay) {
    constexpr int kGainPower = 5;
    Start();
    Tap("Tasks");
    Tap("mainTaskItem/goBtn");
    EXPECT_EQ(OvrenTaskManager::TaskId(), 1001);
    WaitForWindow(UIName::UI_City);
    Wait(2);
    Tap("Tasks");
    Tap("Today");
    Tap("dailyScrollView/goBtn");
    EXPECT_EQ(OvrenTaskManager::TaskId(), kGainPower);
}

TEST_F(TaskWindowTest, ARewardComesWithoutAPopUpAndItsGuideFollowsOnlyASuccess) {
    constexpr int kWithGuide = 1037, kDrillGuide = 603;
    Start();
    Change([](server::Player& player) { player.Get<Msg::MainTasks>().Tasks = {TaskOf(kWithGuide, TaskState::Done)}; });
    Tap("Tasks");
    RefuseNext(RouteName::GetMainTaskReward, 1);
    ExpectError("error code");
    Tap("mainTaskItem/rewardBtn");
    Wait(1);
    EXPECT_FALSE(Model<PlayerInfoModel>()->IsHaveGuide(kDrillGuide));
    Tap("mainTaskItem/rewardBtn");
    Settle();
    EXPECT_FALSE(UIManager::IsShowingRewards());
    EXPECT_TRUE(Model<PlayerInfoModel>()->IsHaveGuide(kDrillGuide));
    EXPECT_EQ(OvrenTaskManager::TaskId(), kWithGuide);
}

TEST_F(TaskWindowTest, ARewardCanBeTakenOnTheMapOfMissionsWhichLeadsOn) {
    Start();
    Tap("Missions");
    WaitForWindow(UIName::UI_Expedition);
    EXPECT_FALSE(Sees("taskGo"));
    Back();
    Change([](server::Player& player) { player.Get<Msg::MainTasks>().Tasks = {TaskOf(1001, TaskState::Done)}; });
    Tap("Missions");
    WaitForWindow(UIName::UI_Expedition);
    Tap("taskGo");
    Tap(Input::Current().PointerPosition());  // a double tap doesn't lead away
    Wait(1);
    EXPECT_EQ(Model<TaskModel>()->GetMainTaskData()->TaskId, 1002);
    EXPECT_EQ(TopWindow(), UIName::UI_Expedition);
    Tap("taskGo");
    WaitForWindow(UIName::UI_City);
    EXPECT_EQ(OvrenTaskManager::TaskId(), 1002);
}

TEST_F(TaskWindowTest, OneTapTakesTheRewardsOfAllMainTasksThatWereDoneMeanwhile) {
    GiveFullCity();
    Start();
    Change([](server::Player& player) {
        const int last = static_cast<int>(PlotTaskManager::Instance()->GetAllDataDict().size());
        player.Get<Msg::StoryTasks>() = {.Chapter = last, .ChapterRewardGot = true};
        player.Get<Msg::MainTasks>().Tasks = {TaskOf(1001, TaskState::Done)};
    });
    Wait(1);
    Tap("taskTipsGo");
    WaitUntil([] { return UIManager::IsShowingRewards(); }, "the rewards");
    EXPECT_EQ(Model<TaskModel>()->GetMainTaskData()->TaskId, 1005) << "nobody has been trained yet";
    EXPECT_EQ(SceneObject::FindComponents<GetRewardsTips>().size(), 1u);
}

TEST_F(TaskWindowTest, OneTapTakesTheRewardsOfAllMissionsThatWereWonMeanwhile) {
    constexpr int kFirst = 2970, kBringsHero = 2976, kCurrentMission = 308;
    Start();
    Change([](server::Player& player) {
        auto& list = player.Get<Msg::ExpeditionList>();
        list.curExpeditionId = kCurrentMission;
        for (int id = 301; id < kCurrentMission; ++id)
            list.expeditions.push_back(MakeRef(Msg::Expedition{.id = id, .star = {1, 1, 1}}));
        player.Get<Msg::MainTasks>().Tasks = {TaskOf(1001, TaskState::Running), TaskOf(kFirst, TaskState::Done)};
    });
    Wait(1);
    Model<TaskModel>()->GetMainTaskReward(kFirst, TaskModel::List::Main);
    WaitUntil([] { return UIManager::IsShowingRewards(); }, "the rewards");
    EXPECT_EQ(Model<TaskModel>()->GetBranchListDatas().at(0)->TaskId, kBringsHero)
        << "its reward has a scene of its own";
    EXPECT_EQ(SceneObject::FindComponents<GetRewardsTips>().size(), 1u);
}

TEST_F(TaskWindowTest, AChaptersRewardWaitsForTheAnnouncementOfTheShipsNewLevel) {
    StartInFirstChapter();
    Wait(3);
    BackToMainScreen();
    SetStory(TaskState::Taken);
    Model<PlayerInfoModel>()->AddGuideTypeData(/*the story's seal*/ 6);
    OpenChapterWindow();
    GiveShipLevel(4);
    Tap("chapterRewardBtn");
    WaitForWindow(UIName::UI_ShipLevelUp_fulltips);
    EXPECT_EQ(CountSent(RouteName::GetChapterReward), 0);
}

TEST_F(TaskWindowTest, ADoubleTapOnARewardDoesNotLeadAwayToTheNextTask) {
    Start();
    Change([](server::Player& player) { player.Get<Msg::MainTasks>().Tasks = {TaskOf(1001, TaskState::Done)}; });
    Tap("Tasks");
    Tap("mainTaskItem/rewardBtn");
    Tap(Input::Current().PointerPosition());
    Wait(1);
    EXPECT_FALSE(OvrenTaskManager::IsInGuide());
    EXPECT_TRUE(Sees("mainTaskItem/goBtn"));
}

TEST_F(TaskWindowTest, ADoubleTapOnAChestTakesItAndOpensNoListOfWhatWasInIt) {
    Start();
    Change([](server::Player& player) { player.Get<Msg::DailyTasks>().Score = 20; });
    Tap("Tasks");
    Tap("Today");
    Wait(1);
    Tap("activitys#1");
    WaitUntil([] { return Model<TaskModel>()->IsGetRewardsForId(1); }, "the empty chest");
    Tap(Input::Current().PointerPosition());
    Wait(0.5);
    EXPECT_FALSE(UIManager::IsHasBaseUi(UIName::UI_ShowItem));
    Tap("activitys#1");
    WaitForWindow(UIName::UI_ShowItem);
}

TEST_F(TaskWindowTest, ADoubleTapAsksForARewardOnce) {
    Start();
    Change([](server::Player& player) {
        player.Get<Msg::MainTasks>().Tasks = {TaskOf(1001, TaskState::Done)};
        player.Get<Msg::DailyTasks>().Score = 20;
    });
    Tap("Tasks");
    DelayServer(0.2);
    const auto expectOne = [this](const char* button, std::string_view route) {
        TapTwice(button);
        Wait(1);
        EXPECT_EQ(CountSent(route), 1) << button;
    };
    expectOne("mainTaskItem/rewardBtn", RouteName::GetMainTaskReward);
    Tap("Today");
    Tap("dailyScrollView/rewardBtn");
    const size_t icons = SceneObject::FindComponents<GainRes>().size();
    EXPECT_GT(icons, 0u);
    Tap(Input::Current().PointerPosition());
    EXPECT_EQ(SceneObject::FindComponents<GainRes>().size(), icons);
    Wait(1);
    EXPECT_EQ(CountSent(RouteName::GetDailyTaskReward), 1);
    expectOne("activitys#1", RouteName::GetDailyScoreReward);
}

TEST_F(TaskWindowTest, OneHeroJoinsForTheShardsOfATaskAlsoAfterADoubleTap) {
    constexpr int kBringsShards = 2052, kCorvan = 20011, kPia = 20012;
    Start();
    Change([](server::Player& player) {
        player.Get<Msg::MainTasks>().Tasks = {TaskOf(1001, TaskState::Running), TaskOf(kBringsShards, TaskState::Done)};
    });
    Tap("Tasks");
    DelayServer(0.2);
    TapTwice("mainTaskScrollView/rewardBtn");
    WaitForWindow(UIName::UI_GetHeroShow);
    Wait(1);
    EXPECT_EQ(CountSent(RouteName::HeroCompose), 1);
    EXPECT_TRUE(Model<HeroModel>()->GetOwnHeroDataForId(kCorvan));
    EXPECT_FALSE(Model<HeroModel>()->GetOwnHeroDataForId(kPia)) << "the player can call her, too";
    Back();
    EXPECT_EQ(TopWindow(), UIName::UI_Task);
}

TEST_F(TaskWindowTest, OneTapClaimsTheWholeDay) {
    Start();
    Change([](server::Player& player) {
        auto& day = player.Get<Msg::DailyTasks>();
        day.Score = 20;
        for (int done = 0; done < 2; ++done) day.Tasks.at(done)->State = TaskState::Done;  // beside the login
    });
    Tap("Tasks");
    Tap("Today");
    DelayServer(0.2);
    TapTwice("claimAll");
    WaitUntil([] { return UIManager::IsShowingRewards(); }, "the rewards");
    EXPECT_EQ(CountSent(RouteName::GetDailyTaskReward), 3);
    EXPECT_EQ(CountSent(RouteName::GetDailyScoreReward), 2) << "the chests for 20 and 40 points";
    EXPECT_EQ(OnServer<Msg::DailyTasks>().ScoreRewardIds.size(), 2u);
    BackToMainScreen();
    Tap("Tasks");
    Tap("Today");
    EXPECT_FALSE(Sees("claimAll"));
}

TEST_F(TaskWindowTest, EmptyListsSaySo) {
    Start();
    Push(Msg::MainTasks{.Tasks = {TaskOf(2011, TaskState::Running)}});
    Push(Msg::DailyTasks{});
    Tap("Tasks");
    WaitFor(Word("UI.NoMainTask"));
    EXPECT_FALSE(Sees("noTaskGo"));
    Tap("Today");
    WaitFor("noTaskGo");
    Tap("tabs#2");
    WaitFor("noMainTaskGo");
    Push(Msg::MainTasks{});
    WaitFor("noTaskGo");
    EXPECT_FALSE(Sees("noMainTaskGo") || Sees("maskTaskTitleGo") || Sees("branchTaskTitleGo"));
}

TEST_F(TaskWindowTest, ATapOnAnotherChestMovesTheTip) {
    Start();
    Tap("Tasks");
    Tap("Today");
    Wait(0.5);
    const Vector2 last(OvrenUtils::GetCenterPosition(*Find("activitys#5")->Rect()));
    Tap("activitys#1");
    WaitFor(Word("UI.ActivityBox", {20}));
    Wait(0.5);
    Tap(last);
    WaitFor(Word("UI.ActivityBox", {100}));
}

TEST_F(TaskWindowTest, TheOpenPageOfTheDayTurnsAtMidnight) {
    Start();
    Tap("Tasks");
    Tap("Today");
    Tap("dailyScrollView/rewardBtn");
    WaitFor(Word("UI.CurrentActivityLevel", {10}));
    PassUntilHour(1);
    WaitFor(Word("UI.CurrentActivityLevel", {0}));
    WaitFor("dailyScrollView/rewardBtn");
}

// Nothing in the game opens these.
TEST_F(TaskWindowTest, TheSpareWindowsAndRowsWork) {
    Start();
    Push(Msg::DailyTasks{.Score = 40, .ScoreRewardIds = {1}});
    const auto tips = Cast<DailyBoxTips>(UIManager::OpenMenuUI(UIName::UI_DailyBoxTips, {1, Vector3(960, 400, 0)}));
    const auto rows = [&] { return tips->Owner().GetComponentsInChildren<DailyBoxRewardItem>().size(); };
    WaitFor("getGo");
    EXPECT_EQ(rows(), 4u);
    tips->UpdateDatas(2, Vector3(900, 400, 0));
    EXPECT_FALSE(Sees("getGo"));
    EXPECT_EQ(rows(), 3u);
    Back();

    const auto view = UIManager::OpenMenuUI(UIName::UI_TaskView, {2});
    EXPECT_TRUE(view->Owner().GetComponentsInChildren<Toggle>().at(1)->IsOn());
    const auto cell = AssetManager::Instance()->LoadPrefab("MissionBar_Cell")->Instantiate(Handle(&view->Owner()));
    const auto reward = cell->GetComponentInChildren<TaskRewardItem>();
    reward->Init(nullptr, 3);
    EXPECT_EQ(reward->Owner().GetComponentInChildren<Text>()->GetText(), "x3");
    reward->Init(nullptr, 0);
    EXPECT_FALSE(reward->Owner().IsActive());
}

TEST_F(TaskWindowTest, TheStoryTabTellsTheOpeningOnceAndEndsAChapterInItsOwnWay) {
    StartInFirstChapter();
    Tap("Tasks");
    Tap("Story");
    Tap("Skip");
    WaitForWindow(UIName::UI_Task);
    Tap("tabs#2");
    Tap("Story");
    Tap("chapterRewardBtn");
    WaitFor(Word("Tips.StoryTaskReward"));
    SetStory(TaskState::Done);
    Tap("chapterRewardBtn");
    WaitFor(Word("Tips.FirstReceiveChapterReward"));
    SetStory(TaskState::Taken);
    Tap("chapterRewardBtn");
    WaitForWindow(UIName::UI_ChapterTaskTips);
    BackToMainScreen();
    Tap("Tasks");
    Tap("Story");
    WaitFor(Word("UI.TaskOpeningCondition", {3}));
}

TEST_F(TaskWindowTest, WhileNoChapterRunsTheIconOfTheStoryOpensTheTasks) {
    Start();
    Tap("Task_ico");
    WaitForWindow(UIName::UI_Task);
}

TEST_F(TaskWindowTest, TheTipOpensTheBookWhileItSaysSo) {
    StartInFirstChapter();
    Change([](server::Player& player) { player.Get<Msg::StoryTasks>().IsLevelOpen = true; });
    WaitFor(Word("Tips.ChapterBegin", {1}));
    SetStory(TaskState::Done);
    WaitUntilGone(Word("Tips.ChapterBegin", {1}));  // a tap would take the reward
    SetStory(TaskState::Running);
    WaitFor(Word("Tips.ChapterBegin", {1}));
    Tap("taskTipsGo");
    Tap("Skip");
    WaitForWindow(UIName::UI_Plot_win);
}

TEST_F(TaskWindowTest, TheChapterWindowIsUnsealedOnce) {
    StartInFirstChapter();
    OpenChapterWindow();
    WaitFor("TouchObj");
    Back();
    ASSERT_EQ(TopWindow(), UIName::UI_Plot_win);
    EXPECT_FALSE(Sees("goBtn") || Sees("close"));
    Tap(Vector2(Screen::Size().x / 2.0f, 10));  // beside the window
    const double unsealed = Clock::GameTime();
    Tap("TouchObj");
    Wait(unsealed + 5.5 - Clock::GameTime());
    EXPECT_THAT(TextOf("AnimationText"), testing::HasSubstr(Word("Plot.Unlock2"))) << "for a moment it stands whole";
    Wait(1);
    EXPECT_EQ(TextOf("AnimationText"), Word("UI.StoryTaskUnlockSuccess"));
    WaitFor("goBtn");
    EXPECT_FALSE(Sees("chapterRewardBtn"));
    Back();
    EXPECT_TRUE(UIManager::CurrentUI());
    OpenChapterWindow();
    Wait(1);
    EXPECT_TRUE(Sees("goBtn"));
}

TEST_F(TaskWindowTest, TheBackKeyComesBackWhenTheSealedWindowIsClosed) {
    StartInFirstChapter();
    OpenChapterWindow();
    WaitFor("TouchObj");
    Change([](server::Player& player) { player.Get<Msg::StoryTasks>().ChapterRewardGot = true; });
    Tap("Tasks");
    WaitForWindow(UIName::UI_Task);
    Back();
    EXPECT_TRUE(UIManager::CurrentUI());
}

TEST_F(TaskWindowTest, AfterTheLastChapterTheCallersActionRuns) {
    Start();
    const auto last = static_cast<int>(PlotTaskManager::Instance()->GetAllDataDict().size());
    Change([last](server::Player& player) {
        const int task = PlotTaskManager::Instance()->GetDataByID(last)->GetChapterTask().at(0);
        player.Get<Msg::StoryTasks>() = {.Tasks = {TaskOf(task, TaskState::Taken)}, .Chapter = last};
    });
    bool isOver = false;
    Model<TaskModel>()->GetChapterReward(last, [&] { isOver = true; });
    Tap("Skip");
    WaitUntil([&] { return isOver; }, "the action");
    EXPECT_TRUE(Model<TaskModel>()->IsAllStoryTaskDone());
    EXPECT_FALSE(SceneObject::Find("RewardGet_BackAnimation(Clone)"));
    Tap("Task_ico");
    WaitForWindow(UIName::UI_Task);
}

}  // namespace
