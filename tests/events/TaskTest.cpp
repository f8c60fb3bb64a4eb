#include "city/bag/BagModel.h"
#include "city/buildings/BuildingInfoModel.h"
#include "core/PlayerPreferenceData.h"
#include "events/tasks/TaskModel.h"
#include "gds/DailyTask.h"
#include "gds/MainTask.h"
#include "protocol/RouteName.h"
#include "rules/TaskKindId.h"
#include "server/city/City.h"
#include "server/events/Tasks.h"
#include "tests/support/GameTest.h"
#include "ui/text/LocalizationMgr.h"

namespace {

constexpr double kDay = 24 * 3600;
using ChapterState = TaskModel::ChapterState;

class TaskTest : public GameTest {
protected:
    TaskTest() { Start(); }

    static Ref<TaskModel> Tasks() { return Model<TaskModel>(); }
    static Ref<DailyTaskEntity> Daily(int kind) {
        for (const auto& task : Tasks()->GetDailyTaskDatas())
            if (task->dailyTask->GetTaskType() == kind) return task;
        return nullptr;
    }
    int TakePoints(int kind) {
        return Ask(RouteName::GetDailyTaskReward, Msg::GetDailyTaskReward{.TaskId = Daily(kind)->dailyTask->GetID()})
            .errorCode;
    }
    void SetShip(int level) {
        Change([=](server::Player& player) {
            server::City(player).SetLevelId(1, 100 + level);
            server::RefreshTasks(player);
        });
    }
};

TEST_F(TaskTest, OnlyWhatIsDoneTodayCounts) {
    const server::ActionCounter hurrying(TaskKindId::SpeedUp);
    const auto hurry = [&] { Change([&](server::Player& player) { hurrying.Count(player); }); };
    EXPECT_EQ(Daily(TaskKindId::LogIn)->state, TaskState::Done) << "the player has logged in";
    EXPECT_GT(TakePoints(TaskKindId::SpeedUp), 0);
    hurry();
    EXPECT_EQ(TakePoints(TaskKindId::SpeedUp), 0);
    EXPECT_GT(TakePoints(TaskKindId::SpeedUp), 0) << "the player has taken them already";
    EXPECT_EQ(Daily(TaskKindId::SpeedUp)->state, TaskState::Taken);

    const auto openChest = [&] {
        return Ask(RouteName::GetDailyScoreReward, Msg::GetDailyScoreReward{.Id = 1}).errorCode;
    };
    EXPECT_GT(openChest(), 0) << "it asks for more points";
    EXPECT_EQ(TakePoints(TaskKindId::LogIn), 0);
    EXPECT_EQ(Tasks()->GetCurrentScore(), 20);
    EXPECT_TRUE(Tasks()->IsDailyTaskUngetRewards());
    EXPECT_EQ(openChest(), 0);
    EXPECT_GT(openChest(), 0);
    EXPECT_FALSE(Tasks()->IsDailyTaskUngetRewards());

    Pass(kDay);
    EXPECT_EQ(Tasks()->GetCurrentScore(), 0);
    EXPECT_EQ(Daily(TaskKindId::SpeedUp)->state, TaskState::Running);
    EXPECT_EQ(Daily(TaskKindId::SpeedUp)->val, 0);
    EXPECT_EQ(Daily(TaskKindId::LogIn)->state, TaskState::Done);
    EXPECT_EQ(openChest() > 0, true) << "it is full again, but closed";
}

TEST_F(TaskTest, ALostConnectionIsNoNewVisit) {
    const auto visits = [this] {
        int64_t times = 0;
        Change([&](server::Player& player) {
            times = server::TaskKind::Reached(player, TaskGoal(TaskKindId::LogIn, {7}));
        });
        return times;
    };
    EXPECT_EQ(visits(), 1);
    CutConnection();
    Wait(5);
    EXPECT_EQ(visits(), 1);
    Pass(kDay);
    EXPECT_EQ(visits(), 2);
}

TEST_F(TaskTest, MoreGoesOnBesideTheWayFromStepToStep) {
    constexpr int kFirstMission = 1006, kTeachHeroes = 2041;
    const auto takeReward = [&] {
        Change([](server::Player& player) {
            auto& way = *player.Get<Msg::MainTasks>().Tasks.front();
            way.TaskId = kFirstMission;
            way.State = TaskState::Done;
        });
        EXPECT_EQ(Ask(RouteName::GetMainTaskReward, Msg::GetMainTaskReward{.TaskId = kFirstMission}).errorCode, 0);
    };
    const auto count = [&] {
        return std::ranges::count_if(OnServer<Msg::MainTasks>().Tasks,
                                     [](const auto& task) { return task->TaskId == kTeachHeroes; });
    };
    EXPECT_EQ(count(), 0);
    takeReward();
    EXPECT_EQ(count(), 1);
    takeReward();
    EXPECT_EQ(count(), 1) << "the guide leads there already";
}

TEST_F(TaskTest, TheTasksOfADayGrowWithTheShip) {
    const auto wanted = [] { return Daily(TaskKindId::TrainAny)->dailyTask->GetParameter().at(0); };
    const size_t count = Tasks()->GetDailyTaskDatas().size();
    const int first = wanted();
    SetShip(18);
    EXPECT_EQ(wanted(), first) << "a day that has begun stays as it is";
    Pass(kDay);
    EXPECT_GT(wanted(), 10 * first);
    EXPECT_GT(Tasks()->GetDailyTaskDatas().size(), count);
    std::set<int> kinds;
    for (const auto& task : Tasks()->GetDailyTaskDatas())
        EXPECT_TRUE(kinds.insert(task->dailyTask->GetTaskType()).second)
            << "only one size of " << task->dailyTask->GetID();
}

// The task only says "Metal", and so do all of them.
TEST_F(TaskTest, PacksOfAllSizesCount) {
    constexpr int kOneThousand = 5002201, kFiveThousand = 5002202, kEnergy = 5002101;
    for (const int pack : {kOneThousand, kFiveThousand, kEnergy}) {
        GiveItem(pack, 2);
        Ask<Msg::DropItems>(RouteName::UseItems, Msg::UseItem{.id = pack, .count = 2});
    }
    Change([](server::Player& player) {
        EXPECT_EQ(server::TaskKind::Reached(player, {TaskKindId::UseItems, {kOneThousand, 300}}), 4);
    });
}

// Chapters number their texts, so a task that changes its place can get that of its neighbour.
TEST_F(TaskTest, TheWordsOfEachTaskFitWhatItAsksFor) {
    for (const auto& [id, task] : MainTaskManager::Instance()->GetAllDataDict()) {
        const std::string text = Word(task->GetDescribe());
        EXPECT_EQ(text.find("\"\"") != text.npos, task->GetTaskTarget() == TaskKindId::WinMission) << id << text;
    }
}

TEST_F(TaskTest, ANameThatThePlayerChoosesEndsTheTaskThatAsksForIt) {
    constexpr int kTask = 3023;
    const auto state = [] { return Tasks()->GetStoryTaskList().at(0)->State; };
    Change([](server::Player& player) {
        player.Get<Msg::StoryTasks>() = {
            .Tasks = {MakeRef(Msg::TaskInfo{.TaskId = kTask, .State = TaskState::Running})}, .Chapter = 2};
        server::RefreshTasks(player);
    });
    EXPECT_EQ(state(), TaskState::Running);
    EXPECT_EQ(Ask(RouteName::ReNameC2S, Msg::ReNameC2S{.NewName = "AdaFrost1"}).errorCode, 0);
    EXPECT_EQ(state(), TaskState::Done);
}

TEST_F(TaskTest, AChapterWaitsForTheShipAndForTheOneBefore) {
    EXPECT_EQ(Tasks()->GetCurrentChapter(), 0);
    EXPECT_FALSE(Tasks()->IsAllStoryTaskDone()) << "all is still to be told";
    SetShip(3);
    EXPECT_EQ(Tasks()->GetCurrentChapter(), 1);
    EXPECT_TRUE(Tasks()->IsLevelOpen());
    Restart();
    EXPECT_TRUE(Tasks()->IsLevelOpen()) << "the server says it only once";
    PlayerPreferenceData::SaveIntToPref("chapter_star_1", 1);
    Push(OnServer<Msg::StoryTasks>());
    EXPECT_FALSE(Tasks()->IsLevelOpen()) << "the player has seen its beginning";

    const auto finish = [&] { return Ask(RouteName::GetChapterReward, Msg::GetChapterReward{}).errorCode; };
    const auto set = [&](int state) {
        Change([=](server::Player& player) {
            for (const auto& task : player.Get<Msg::StoryTasks>().Tasks) task->State = state;
        });
    };
    EXPECT_EQ(Tasks()->IsGetRewardsStatus(), ChapterState::Running);
    EXPECT_GT(finish(), 0);
    set(TaskState::Done);
    EXPECT_EQ(Tasks()->IsGetRewardsStatus(), ChapterState::Done);
    EXPECT_TRUE(Tasks()->IsStoryTaskCanGetRewards());
    EXPECT_GT(finish(), 0) << "the tasks' own rewards come first";
    EXPECT_EQ(Ask(RouteName::GetMainTaskReward,
                  Msg::GetMainTaskReward{.TaskId = Tasks()->GetStoryTaskList()[0]->TaskId, .TaskType = 2})
                  .errorCode,
              0);
    set(TaskState::Taken);
    EXPECT_EQ(finish(), 0);
    EXPECT_EQ(Tasks()->GetCurrentChapter(), 2) << "the ship is large enough";

    set(TaskState::Taken);
    EXPECT_EQ(finish(), 0);
    EXPECT_EQ(Tasks()->GetCurrentChapter(), 2) << "and now it is not";
    EXPECT_EQ(Tasks()->IsGetRewardsStatus(), ChapterState::Rewarded);
    EXPECT_GT(finish(), 0);
}

TEST_F(TaskTest, WhatCanBeClaimedComesFirstAndIsCounted) {
    const auto task = [](int id, int state) {
        return MakeRef<Msg::TaskInfo>(Msg::TaskInfo{.TaskId = id, .State = state});
    };
    Change([&](server::Player& player) {
        player.Push(Msg::MainTasks{.Tasks = {task(2031, 1), task(2021, 2), task(1001, 2), task(2011, 2), task(1002, 1),
                                             task(999'999, 2), task(2041, -1)}});
        player.Push(Msg::DailyTasks{.Score = 40, .ScoreRewardIds = {1}});
    });
    std::vector<int> order;
    for (const auto& one : Tasks()->GetBranchListDatas()) order.push_back(one->TaskId);
    EXPECT_EQ(order, (std::vector<int>{2011, 2021, 2031, 2041}));
    EXPECT_EQ(Tasks()->GetMainTaskData()->TaskId, 1002) << "the last one that leads on";
    EXPECT_EQ(Tasks()->GetTaskRedTip(), 3) << "two tasks and a chest";
}

}  // namespace
