#include "city/bag/BagModel.h"
#include "events/activities/ActivityModel.h"
#include "events/pass/WarPassModel.h"
#include "events/shop/ShopModel.h"
#include "events/shop/VipModel.h"
#include "events/tasks/TaskModel.h"
#include "gds/ActTask.h"
#include "gds/ActivityTaskDetail.h"
#include "gds/DailyTask.h"
#include "gds/DailyTaskBox.h"
#include "gds/MainTask.h"
#include "gds/WarPassTask.h"
#include "rules/Offers.h"
#include "rules/RewardRules.h"
#include "rules/SystemMailId.h"
#include "rules/TaskKindId.h"
#include "server/events/Tasks.h"
#include "tests/support/GameTest.h"
#include "tests/support/HallPlayer.h"

namespace {

class RewardRulesTest : public GameTest {
protected:
    void Buy(int offer) { ASSERT_EQ(Ask(kLocalPurchaseRoute, Msg::BuyItem{.id = offer, .count = 1}).errorCode, 0); }

    // Sends the claim twice before either is answered. The second claim must not change what the first has brought.
    template <Msg::Message Request>
    void ExpectPaidOnce(std::string_view route, const Request& claim) {
        SCOPED_TRACE(route);
        const auto codes = std::make_shared<std::vector<int>>();
        for (int copy = 0; copy < 2; ++copy)
            OvrenNetworkManager::Instance()->SendMessageByWebSocket(
                route, claim, [codes](const Msg::Result& answer) { codes->push_back(answer.errorCode); });
        Settle();
        EXPECT_THAT(*codes, testing::ElementsAre(0, testing::Gt(0)));
    }

    void FinishTasks() {
        Change([](server::Player& player) {
            player.Get<Msg::MainTasks>().Tasks.at(0)->State = TaskState::Done;
            for (const auto& task : player.Get<Msg::StoryTasks>().Tasks) task->State = TaskState::Taken;
            player.Get<Msg::DailyTasks>().Score = 20;
            server::ActionCounter(TaskKindId::SpeedUp).Count(player);
            server::AddPassScore(player, 300);
        });
    }
};

TEST_F(RewardRulesTest, WhatIsClaimedTwiceAtOnceIsPaidOnce) {
    GiveShipLevel(5);
    Start();
    for (const int offer : {1102, 1104, 1122, kWarPassCardOffer}) Buy(offer);
    FinishTasks();
    ExpectPaidOnce(RouteName::GetMainTaskReward,
                   Msg::GetMainTaskReward{.TaskId = OnServer<Msg::MainTasks>().Tasks.at(0)->TaskId, .TaskType = 1});
    ExpectPaidOnce(RouteName::GetChapterReward, Msg::GetChapterReward{});
    ExpectPaidOnce(RouteName::GetDailyTaskReward, Msg::GetDailyTaskReward{.TaskId = 1});
    ExpectPaidOnce(RouteName::GetDailyScoreReward, Msg::GetDailyScoreReward{.Id = 1});
    ExpectPaidOnce(RouteName::GetGrowthRoadReward, Msg::GetGrowthRoadReward{.Id = 5});
    ExpectPaidOnce(RouteName::WarPassGetBox, Msg::WarPassGetBox{.Id = 1});
    ExpectPaidOnce(RouteName::WarPassGetAllBox, Msg::WarPassGetAllBox{});
    ExpectPaidOnce(RouteName::GetVipDailyReward, Msg::GetVipDailyReward{});
    ExpectPaidOnce(RouteName::GetMonthCard, Msg::GetMonthCardGift{});
    ExpectPaidOnce(RouteName::GetWeekCardGift, Msg::GetWeekCardGift{.id = 2});
    ExpectPaidOnce(RouteName::GetFirstRecharge, Msg::GetFirstRecharge{});
    ExpectPaidOnce(RouteName::CumulativeRechargeReward, Msg::CumulativeRechargeReward{});
    ExpectPaidOnce(kLocalPurchaseRoute, Msg::BuyItem{.id = 1031, .count = 1});  // the day's free gift
    ExpectPaidOnce(RouteName::GrowthFundGift, Msg::GetGrowthFundGift{.id = 1});
    ExpectPaidOnce(RouteName::GetSignReward, Msg::GetSignReward{});
    ExpectPaidOnce(RouteName::GetShareReward, Msg::GetShareReward{.type = ShareActivity::Page});
    ExpectPaidOnce(RouteName::GetActivityTaskReward, Msg::GetActivityTaskReward{.id = 30111, .activityId = 3});
    Pass(5 * server::kDay);
    ExpectPaidOnce(RouteName::GetActivityTaskBox, Msg::GetActivityTaskBox{.activityId = 3});
    ExpectPaidOnce(RouteName::MilestoneGetReward, Msg::MilestoneGetReward{.id = 1});
}

TEST_F(RewardRulesTest, TheChestsOfTheDayGrowWithTheShip) {
    const auto chest = DailyTaskBoxManager::Instance()->GetDataByID(2);
    std::vector<size_t> shown;
    for (const int ship : {11, 12, 18}) {
        GiveShipLevel(ship);
        ship == 11 ? Start() : Restart();
        Change([](server::Player& player) {
            player.Get<Msg::BagList>().bagInfo.clear();
            player.Get<Msg::DailyTasks>().Score = 100;
            player.Get<Msg::DailyTasks>().ScoreRewardIds.clear();
        });
        EXPECT_EQ(Ask(RouteName::GetDailyScoreReward, Msg::GetDailyScoreReward{.Id = 2}).errorCode, 0);
        const auto rewards = TaskModel::GetRewards(*chest);
        for (const auto& reward : rewards)
            EXPECT_EQ(Model<BagModel>()->GetBagInfoForId(reward->id)->count, reward->count) << "as the chest has shown";
        shown.push_back(rewards.size());
    }
    EXPECT_LT(shown[0], shown[1]);
    EXPECT_LT(shown[1], shown[2]);
}

TEST_F(RewardRulesTest, EveryShipHasEightGiftsForStaying) {
    Start();
    for (const int ship : {1, 12, 18}) {
        GiveShipLevel(ship);
        for (int gift = 1; gift <= 8; ++gift) {
            Pass(3600);
            EXPECT_EQ(Ask(RouteName::GetOnlineReward, Msg::GetOnlineReward{}).errorCode, 0) << ship << ", " << gift;
        }
        PassUntilHour(1);
    }
}

TEST_F(RewardRulesTest, AChestOfTheDayThatWasNotOpenedComesByMail) {
    Start();  // this fulfils a task with 10 points
    Change([](server::Player& player) { player.Get<Msg::DailyTasks>().Score = 10; });
    PassUntilHour(1);
    std::map<std::string, int> mailed, expected;
    for (const auto& mail : OnServer<Msg::MailList>().Mails)
        if (mail->ContentStrId == SystemMailId::LeftOver)
            for (const auto& [item, count] : mail->Items) mailed[item] += count;
    for (const auto& rewards :
         {DailyTaskManager::Instance()->GetDataByID(1)->GetRewardItem(),
          RewardRules::ItemsFor(DailyTaskBoxManager::Instance()->GetDataByID(1)->GetBoxItem(), 1)})
        for (const auto& item : rewards) expected[std::to_string(item[0])] += item[1];
    EXPECT_EQ(mailed, expected);
}

TEST_F(RewardRulesTest, DaysWeeksAndSeasonsTurnWhileThePlayerIsAway) {
    const auto comeBackAfter = [this](int days) {
        Quit();
        Clock::SetManual(Clock::UnixTime() + days * server::kDay);
        Start();
    };
    Start();
    for (const int offer : {1102, 1122, 1031, kWarPassCardOffer}) Buy(offer);
    FinishTasks();
    Ask(RouteName::GetVipDailyReward, Msg::GetVipDailyReward{});
    const size_t tasksOfWeek = Model<WarPassModel>()->li_tasks.size();

    comeBackAfter(8);
    EXPECT_EQ(Model<TaskModel>()->GetCurrentScore(), 0);
    EXPECT_TRUE(Model<ShopModel>()->IsDailyGet && Model<VipModel>()->IsGiftWaiting());
    EXPECT_EQ(Model<ShopModel>()->MonthCardInfo->remainDay, 22);
    EXPECT_EQ(Model<ShopModel>()->GetWeekCardInfo(2)->status, WeekCardStatus::RunOut);
    EXPECT_EQ(Model<WarPassModel>()->li_tasks.size(), 2 * tasksOfWeek);
    // The mail with the two chests of the day that weren't opened has brought 20 points for each.
    EXPECT_EQ(Model<WarPassModel>()->warPassInfo->CurScore, 340);

    comeBackAfter(24);
    const auto pass = Model<WarPassModel>()->warPassInfo;
    EXPECT_EQ(std::tuple(pass->Month, pass->CurScore, pass->HaveCard), std::tuple(2, 0, false));
    EXPECT_FALSE(Model<ShopModel>()->HasMonthCard());
    constexpr int kContest = 1;
    EXPECT_EQ(Model<ActivityModel>()->GetActivityInfo(kContest)->startTime,
              (kFirstMorning / server::kDay + 28) * server::kDay);
}

// A task of a kind that the server cannot measure would be left out without a word.
TEST_F(RewardRulesTest, TheServerMeasuresEveryTaskOfTheTables) {
    Start();
    std::set<int> kinds;
    for (const auto& [id, row] : MainTaskManager::Instance()->GetAllDataDict()) kinds.insert(row->GetTaskTarget());
    for (const auto& [id, row] : DailyTaskManager::Instance()->GetAllDataDict()) kinds.insert(row->GetTaskType());
    for (const auto& [id, row] : WarPassTaskManager::Instance()->GetAllDataDict()) kinds.insert(row->GetTaskType());
    for (const auto& [id, row] : ActTaskManager::Instance()->GetAllDataDict())
        if (row->GetExchangeItems().empty()) kinds.insert(row->GetTaskType());
    for (const int kind : kinds) EXPECT_TRUE(server::TaskKind::IsKnown(kind)) << kind;
}

// No stage decides the contest alone, and every stage can be reached.
TEST_F(RewardRulesTest, APoorDayReachesTheFirstMarkOfEachStageOfTheContest) {
    constexpr int kShip = 18, kPoorDays[] = {0, 3'750, 3'000, 2'700, 2'400, 2'000};  // of the sensible player, by stage
    Start();
    int marks = 0;
    for (const auto& [id, mark] : ActivityTaskDetailManager::Instance()->GetAllDataDict()) {
        if (mark->GetUserLevel() != kShip || mark->GetStage() != 1 || mark->GetTaskId() > 5) continue;
        EXPECT_LE(mark->GetCondition(), kPoorDays[mark->GetTaskId()]) << "stage " << mark->GetTaskId();
        ++marks;
    }
    EXPECT_EQ(marks, std::ssize(kPoorDays) - 1);
}

TEST_F(RewardRulesTest, OfficesExpeditionsAndPurchasesCountForTasks) {
    HallPlayer hall(*this);
    GiveShipLevel(10);
    Start();
    hall.Give();
    Change([](server::Player& player) {
        player.Get<Msg::MainTasks>().Tasks = {
            MakeRef<Msg::TaskInfo>(Msg::TaskInfo{.TaskId = 1029, .State = TaskState::Running})};
    });
    Ask(RouteName::AppointHeroC2S, Msg::AppointHeroC2S{.OfficialId = 1, .HeroId = {HallPlayer::kFirstHero}});
    EXPECT_EQ(Model<TaskModel>()->GetMainTaskData()->State, TaskState::Done);

    Buy(1001);
    hall.OpenExplorations();
    for (const char* element : {"CheckBtn#2", "autoTeam", "ArchaeologyButton"}) hall.Tap(element);
    Ask(RouteName::FinishArchaeologys, Msg::FinishArchaeologys{HallPlayer::kTaskForScout});
    Change([](server::Player& player) {
        for (const int kind : {TaskKindId::Explore, TaskKindId::Shop})
            EXPECT_EQ(server::TaskKind::Reached(player, TaskGoal(kind, {1})), 1) << kind;
    });
}

}  // namespace
