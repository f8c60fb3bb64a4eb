/*
 * Checks that a saved world keeps working when the tables and rules around it have changed. A
 * typical test gives the records the state that an older game would have left, stops the server,
 * starts it again with a login and looks at what the player then has. Records are changed either
 * through With while the server runs or as text in the SQLite file while it is off. A few tests
 * need no restart, as they only hold records or saved numbers against the present tables.
 */
#include "engine/data/Database.h"
#include "gds/InitialGuide.h"
#include "gds/LeagueShop.h"
#include "gds/PlotTask.h"
#include "protocol/RouteName.h"
#include "rules/BuildType.h"
#include "rules/TaskGoal.h"
#include "rules/TaskKindId.h"
#include "server/alliance/Alliance.h"
#include "server/alliance/Neighbours.h"
#include "server/events/Tasks.h"
#include "server/events/activities/Activities.h"
#include "server/events/activities/Contest.h"
#include "tests/world/server/RealmTest.h"

// A world goes on when the game is brought up to date. Its records are as the earlier version has written them.

namespace {

// Store belongs between KillServer and Reenter, because it writes to the file behind the server's
// back.
class OldWorldTest : public RealmTest {
protected:
    // While the server is off: a record as its text, or none.
    void Store(std::string_view kind, int64_t id, const std::string& content) {
        Database file(Files::PrivateFolder() + "/server/world.sqlite");
        // Deleting first makes this a replacement. With empty content it stays at the deletion,
        // which leaves the record as unknown as it was to a version that did not have it yet.
        file.Run("DELETE FROM Records WHERE kind = ? AND id = ?", {std::string(kind), id});
        if (!content.empty()) file.Run("INSERT INTO Records VALUES(?, ?, ?)", {std::string(kind), id, content});
    }
    void Reenter() {
        StartServer();
        LogIn<Log>();
    }
    // Sorted, so that comparisons with a list of ids do not depend on the order in the record.
    std::vector<int> Tasks() {
        std::vector<int> ids;
        for (const auto& task : Of<Msg::MainTasks>(uid).Tasks) ids.push_back(task->TaskId);
        std::ranges::sort(ids);
        return ids;
    }
};

TEST_F(OldWorldTest, NeighboursAreAsOldAsTheWorld) {
    constexpr int64_t kDays = 30;
    // The highest power among the neighbours, or 0 if there are none.
    const auto strongest = [this] {
        return With([](Player& player) {
            int64_t power = 0;
            for (const int64_t uid : player.world.Ids<Msg::PlayerInfo>())
                if (server::IsNeighbour(player.world, uid))
                    power = std::max(power, player.world.Get<Msg::PlayerInfo>(uid).FightPower);
            return power;
        });
    };
    Look(Home(uid));
    const int64_t first = strongest();
    KillServer();
    // The division drops the time of day, so multiplying by kDay again gives a midnight. The
    // world's birthday becomes the midnight 30 days before today's.
    const int64_t today = static_cast<int64_t>(Clock::UnixTime()) / server::kDay;
    Store("Birthday", 0, fmt::format(R"({{"midnight":{}}})", (today - kDays) * server::kDay));
    Store("Settlement", 0, R"({"isThere":true})");
    Reenter();
    Look(Home(uid));
    Pass(10);
    EXPECT_GT(strongest(), 10 * first);
}

TEST_F(OldWorldTest, WhatWaitsAboveTheLimitOfAMineStays) {
    constexpr int kMine = 101, kHeld = 1'000'000;
    With([](Player& player) {
        server::City(player).Open({kMine});
        // Level ids are the building type times 100 plus the level, so this is level 1, whose
        // limit is far below kHeld.
        server::City(player).SetLevelId(kMine, BuildType::MineralFactory * 100 + 1);
        player.Get<Msg::ResourceBuildingInfoList>().infos.at(0)->count = kHeld;
    });
    // The hour gives the mine the occasion to cut its contents down to the limit. The exact sum
    // below shows that it neither does so nor adds anything.
    Leap(3600);
    const int64_t before = Metal(uid);
    EXPECT_EQ(Ask<Msg::Result>(RouteName::GainResource, Msg::GainResource{.blockid = kMine}).errorCode, 0);
    EXPECT_EQ(Metal(uid), before + kHeld);
}

TEST_F(OldWorldTest, TasksThatAnUpdateHasAddedComeOnce) {
    // Makes these the player's running tasks, removes the records that the older version did not
    // know, restarts and returns the tasks that run then. Records that are not named keep what the
    // earlier calls have left in them, so the order of the calls below matters.
    const auto goOn = [this](const std::vector<int>& tasks, const std::vector<std::string>& unknownThen) {
        With([&](Player& player) {
            auto& list = player.Get<Msg::MainTasks>().Tasks;
            list.clear();
            for (const int id : tasks)
                list.push_back(MakeRef<Msg::TaskInfo>(Msg::TaskInfo{.TaskId = id, .State = TaskState::Running}));
        });
        KillServer();
        for (const std::string& record : unknownThen) Store(record, uid, "");
        Reenter();
        return Tasks();
    };
    // An update has taken the task 1015 out of the main chain. Only the tasks before it have opened ways.
    EXPECT_EQ(goOn({1015}, {}), (std::vector{1015, 2031, 2041, 2051, 2201}));
    // In the first worlds, five ways were open from the start, and each ended with its fifth task. This player has
    // finished two of them, which now go on.
    const std::vector<int> goesOn{1030, 2012, 2023, 2036, 2042, 2056, 2061, 2081, 2091, 2201, 2991};
    // The list has no task of the ways 2031 and 2051, so they count as finished up to their fifth
    // tasks and go on with 2036 and 2056. The added ids that end in 1 are first tasks of ways that
    // begin now.
    EXPECT_EQ(goOn({1030, 2012, 2023, 2042}, {"BegunWays", "EndedWays"}), goesOn);
    // Both records are kept this time. The server therefore knows that the missing ways, such as
    // the one with 2023, had been begun, and takes their absence as completion.
    EXPECT_EQ(goOn({1030, 2012, 2042}, {}), (std::vector{1030, 2012, 2042})) << "what is done does not come again";
    // Now the player has completed all tasks of that version but those of the way 2071. The ways 2001, 2981, 2988 and
    // those from 2101 to 2151 are new.
    const std::vector<int> next{1077, 2001, 2016, 2026, 2036, 2046, 2056, 2066, 2071, 2086,
                                2101, 2111, 2121, 2131, 2141, 2151, 2206, 2981, 2988};
    // BegunWays is kept and only EndedWays is missing. Ways that were begun go on with their sixth
    // tasks, such as 2016 and 2086, while 2071 starts with its first.
    EXPECT_EQ(goOn({}, {"EndedWays"}), next);
    constexpr int kGreatGoal = 2001;
    EXPECT_THAT(goOn({1077}, {"BegunWays", "EndedWays"}), testing::Contains(kGreatGoal)) << "no first world had it";
}

TEST_F(OldWorldTest, TheStoryGoesOnForAPlayerWhoHadReadItToTheEnd) {
    constexpr int kLastThen = 5;
    With([](Player& player) {
        server::City(player).SetLevelId(1, 120);
        // Assigning the whole record also empties the list of tasks. What remains is a chapter
        // that is over and whose reward has been taken.
        player.Get<Msg::StoryTasks>() = {.Chapter = kLastThen, .ChapterRewardGot = true};
    });
    KillServer();
    Reenter();
    EXPECT_EQ(Of<Msg::StoryTasks>(uid).Chapter, kLastThen + 1);
    EXPECT_EQ(Of<Msg::StoryTasks>(uid).Tasks.size(), 5u);
    // The new chapter has just begun, so its reward has to be refused.
    EXPECT_NE(Ask<Msg::Result>(RouteName::GetChapterReward, Msg::GetChapterReward{}).errorCode, 0);
}

TEST_F(OldWorldTest, ThePresentChapterOfTheStoryGetsTheTasksThatAnUpdateHasAdded) {
    constexpr int kChapter = 3, kFirst = 3031, kTasksThen = 10, kTasksNow = 16;
    // Builds chapter 3 as it was, with the tasks 3031 to 3040. All are taken except that the last
    // gets the given state, which decides whether the chapter still runs. Returns the number of
    // tasks after the restart.
    const auto goOn = [&](int lastState) {
        With([&](Player& player) {
            auto& story = player.Get<Msg::StoryTasks>();
            story = {.Chapter = kChapter};
            for (int i = 0; i < kTasksThen; ++i)
                story.Tasks.push_back(MakeRef(Msg::TaskInfo{.TaskId = kFirst + i, .State = TaskState::Taken}));
            story.Tasks.back()->State = lastState;
        });
        KillServer();
        Reenter();
        return Of<Msg::StoryTasks>(uid).Tasks.size();
    };
    // One reward is still to be taken, so the chapter is open and grows from 10 tasks to 16. In
    // the next call all are taken, and new tasks would withhold a chapter reward that the player
    // has already earned.
    EXPECT_EQ(goOn(TaskState::Done), kTasksNow);
    EXPECT_EQ(goOn(TaskState::Taken), kTasksThen) << "the chapter is complete, and its reward waits";
    EXPECT_EQ(Ask<Msg::Result>(RouteName::GetChapterReward, Msg::GetChapterReward{}).errorCode, 0);
}

// The update has added chapters before the player's.
TEST_F(OldWorldTest, ThePresentChapterOfTheStoryKeepsItsTasks) {
    constexpr int kChapterThen = 14, kFirst = 3141, kTasks = 5;
    With([](Player& player) {
        auto& story = player.Get<Msg::StoryTasks>();
        story = {.Chapter = kChapterThen};
        for (int i = 0; i < kTasks; ++i)
            story.Tasks.push_back(MakeRef(Msg::TaskInfo{.TaskId = kFirst + i, .State = TaskState::Taken}));
        // One running task keeps the chapter from being complete.
        story.Tasks.back()->State = TaskState::Running;
    });
    KillServer();
    Reenter();
    const auto story = Of<Msg::StoryTasks>(uid);
    EXPECT_EQ(story.Tasks.size(), size_t{kTasks});
    // The number of the chapter is not compared with 14. What counts is that the number in the
    // record leads to the row that begins with the task 3141, which is the chapter the player was
    // in.
    EXPECT_EQ(PlotTaskManager::Instance()->GetDataByID(story.Chapter)->GetChapterTask().at(0), kFirst);
}

TEST_F(OldWorldTest, ALaterChapterOfTheStoryCountsOnlyWhatThePlayerDoesInIt) {
    constexpr int kPrevious = 5, kExpeditions = 3061;
    // Restarts with the given total of expeditions and returns the progress of the task 3061. The
    // result -1 means that the chapter does not have the task, which differs from a progress of 0.
    const auto enterAfter = [&](int expeditions) {
        KillServer();
        Store("Tallies", uid,
              fmt::format(R"({{"list":[{{"kind":{},"times":{}}}]}})", int{TaskKindId::Explore}, expeditions));
        Reenter();
        const auto story = Of<Msg::StoryTasks>(uid);
        const auto task = std::ranges::find(story.Tasks, kExpeditions, &Msg::TaskInfo::TaskId);
        return task == story.Tasks.end() ? -1 : (*task)->Value;
    };
    With([](Player& player) {
        server::City(player).SetLevelId(1, 125);
        player.Get<Msg::StoryTasks>() = {.Chapter = kPrevious, .ChapterRewardGot = true};
    });
    // The chapter opens at this restart, so the 400 expeditions made before it become the starting
    // point. With a total of 403, the progress is 3.
    EXPECT_EQ(enterAfter(400), 0);
    EXPECT_EQ(enterAfter(403), 3);
    // An update can give a running task another goal, which the player has done less often. It begins at 0, too.
    EXPECT_EQ(enterAfter(50), 0);
    // The starting point has come down from 400 to 50, so a total of 52 counts as 2. With the old
    // one, the player would have to make up for 350 expeditions first.
    EXPECT_EQ(enterAfter(52), 2);
}

TEST_F(OldWorldTest, ATitanOfALevelThatIsGoneStillRests) {
    constexpr int kLevelThen = 56, kTopLevel = 50;
    // The new record names no energy, so what is found after the hour has come from resting.
    With([](Player& player) { player.Get<Msg::TitanInfo>() = {.level = kLevelThen, .power = 100'000}; });
    KillServer();
    Reenter();
    Leap(3600);
    EXPECT_EQ(Of<Msg::TitanInfo>(uid).level, kTopLevel);
    EXPECT_GT(Of<Msg::TitanInfo>(uid).energy, 0);
}

TEST_F(OldWorldTest, TheCampaignGoesOnForAPlayerWhoHadWonItsLastMission) {
    constexpr int kLastThen = 510;
    With([](Player& player) {
        // The current mission is the one already won, since none followed it at that time. The
        // login has to move the player on to 601.
        player.Get<Msg::ExpeditionList>() = {
            .expeditions = {MakeRef<Msg::Expedition>(Msg::Expedition{.id = kLastThen, .star = {1, 0, 1}})},
            .curExpeditionId = kLastThen};
    });
    KillServer();
    Reenter();
    EXPECT_EQ(Of<Msg::ExpeditionList>(uid).curExpeditionId, 601);
}

// The update has shortened the time of the milestone that runs, so that it would have ended long ago.
TEST_F(OldWorldTest, TheRunningMilestoneCanStillBeWonAfterTheUpdate) {
    constexpr int kDay = 24 * 3600, kStrongest = 4, kDaysUntilThen = 3 * 3;
    // Lets the days pass one by one, runs what happens when a player enters, and tells whether the
    // milestone 4 has a record yet. With 0 days it only asks.
    const auto isOverAfter = [this](int days) {
        for (int day = 0; day < days; ++day) Leap(kDay);
        return With([](Player& player) {
            server::OnEnter::Run(player);
            return player.world.Has<Msg::MilestoneData>(kStrongest);
        });
    };
    EXPECT_FALSE(isOverAfter(kDaysUntilThen));
    const auto end = With([](Player& player) { return player.world.Get<Msg::MilestoneData>(1).finishTime; });
    EXPECT_EQ(end % kDay, 0) << "in a new world, milestones end at midnight";
    KillServer();
    // Without this record, the world looks like one from before the server noted which milestone
    // runs.
    Store("RunningMilestone", 0, "");
    // These days pass while the server is off. They must not use up the time of the milestone,
    // which then ends on the third day after the restart.
    Leap(10 * kDay);
    Reenter();
    EXPECT_FALSE(isOverAfter(0));
    EXPECT_FALSE(isOverAfter(2));
    EXPECT_TRUE(isOverAfter(1));
}

TEST_F(OldWorldTest, TheShopOfAnOldAllianceGetsNewGoods) {
    With([](Player& player) {
        // The neighbours have to settle first, as front() needs an alliance to be there.
        server::SettleNeighbours(player.world);
        auto alliance = server::Alliance::All(player.world).front();
        alliance.Admit(player.uid, 0);
        // One article less stands for a shop that was filled from a shorter table. The restart has
        // to add the article with a stock above 0.
        player.world.Get<Msg::AllianceShopInfo>(alliance.Id()).items.pop_back();
    });
    KillServer();
    Reenter();
    const auto shop = Ask<Msg::AllianceShopInfo>(RouteName::OpenAllianceShop, Msg::OpenAllianceShop{});
    EXPECT_EQ(shop.items.size(), LeagueShopManager::Instance()->GetAllDataDict().size());
    for (const auto& goods : shop.items) EXPECT_GT(goods->count, 0) << goods->id;
}

// The update has moved the contest, so that none of its dates in the table is that of the player's victory.
TEST_F(OldWorldTest, PastContestsKeepTheirDatesAndWinners) {
    constexpr int kContest = 1, kWon = 1'000'000'000;
    // A midnight 40 days ago, which serves as the start that the contest had then.
    const int64_t start = (static_cast<int64_t>(Clock::UnixTime()) / server::kDay - 40) * server::kDay;
    With([&](Player& player) {
        const auto row = ActivityCenterManager::Instance()->GetDataByID(kContest);
        // The contest gets its dates here and not from the table, so the history can show this
        // start only if it was saved with the points.
        server::Contest(*row, start, start + row->GetLastDay() * server::kDay).AddPoints(player, kWon);
    });
    const auto history =
        Ask<Msg::ActHistoryRankInfo>(RouteName::ActHistoryRank, Msg::GetActHistoryRank{.activityId = kContest});
    ASSERT_EQ(history.ranks.size(), 1u);
    EXPECT_EQ(history.ranks[0]->startTime, start);
    EXPECT_EQ(history.ranks[0]->ranks.at(0)->id, uid);
}

// The update has taken a task out of an event that runs. The player had completed it.
TEST_F(OldWorldTest, TheRewardOfATaskThatIsGoneComesByMail) {
    constexpr int kGone = 1, kTicket = 5006001;
    With([&](Player& player) {
        const auto& events = player.Get<Msg::ActivityCenterData>().activity;
        const auto event = server::FindWith(events, &Msg::ActivityInfo::type, ActivityType::OperatorTasks);
        const auto part = server::Participation::In(player, event->id);
        const auto reward = server::AsRewards({{kTicket, 3}});
        const auto task = MakeRef(Msg::TaskInfo{.TaskId = kGone, .State = TaskState::Done, .reward = reward});
        // Tasks and standing.before belong together by index. The task goes to the front of both,
        // so a clean-up that removed it from only one of them would shift all entries after it.
        part.info.Tasks.insert(part.info.Tasks.begin(), task);
        part.standing.before.insert(part.standing.before.begin(), 0);
        server::RefreshTasks(player);
        EXPECT_FALSE(server::FindWith(part.info.Tasks, &Msg::TaskInfo::TaskId, kGone));
        EXPECT_EQ(part.info.Tasks.size(), part.standing.before.size());
    });
    // The reward was waiting to be taken when the task vanished, so its three tickets have to be
    // in the latest mail.
    EXPECT_EQ(Heard<Msg::Mail>().back()->Items[std::to_string(kTicket)], 3);
}

// A player in the middle of the tutorial goes on there.
TEST_F(OldWorldTest, SavedStepsOfTheTutorialKeepTheirNumbers) {
    // Saves hold only the number of a step. The button tells whether that number still means the
    // same step, so inserting a step with renumbering would fail here.
    const std::pair<int, const char*> saved[] = {{109, "taskGo"}, {126, "startFinishBtn"}, {132, "OneButton"}};
    for (const auto& [id, button] : saved)
        EXPECT_EQ(InitialGuideManager::Instance()->GetDataByID(id)->GetUseButton(), button);
}

}  // namespace
