#include "city/bag/BagModel.h"
#include "city/bag/BuffModel.h"
#include "city/buildings/BuildingInfoModel.h"
#include "city/screen/ResourceModel.h"
#include "content/AssetManager.h"
#include "core/OvrenEventManager.h"
#include "engine/input/Input.h"
#include "events/activities/ActivityModel.h"
#include "events/activities/centre/ActivityTypeCalendarInfoUI.h"
#include "events/activities/centre/EventScene.h"
#include "events/activities/milestones/MilestoneModel.h"
#include "events/activities/panels/ActivityType18InfoUI.h"
#include "gds/ActTask.h"
#include "gds/ActivityCenter.h"
#include "gds/ServerConfig.h"
#include "protocol/RouteName.h"
#include "rules/BuffId.h"
#include "rules/ItemId.h"
#include "rules/Offers.h"
#include "rules/TaskGoal.h"
#include "rules/TaskKindId.h"
#include "server/city/Bag.h"
#include "server/events/Tasks.h"
#include "server/events/activities/Activities.h"
#include "server/hero/Heroes.h"
#include "tests/events/activities/ActivityGame.h"
#include "tests/support/Post.h"
#include "ui/text/LocalizationMgr.h"
#include "ui/windows/BaseUI.h"
#include "ui/windows/MarQueesUI.h"
#include "world/map/WorldDataManager.h"

namespace {

enum Event { kBuilders = 2, kDayRewards = 5 };
constexpr int kDay = 86400;
constexpr int kSecondWeek = 7;  // days until the login rewards begin

class ActivityTest : public ActivityGame {
protected:
    void Do(int deed, int times, int subject = 0) {
        Change([=](server::Player& player) { server::ActionCounter(deed).Count(player, times, subject); });
        Settle();
    }
    void PassDays(int days) {
        BackToMainScreen();
        for (int day = 0; day < days; ++day) Pass(kDay);
        WaitUntilOnline();
        Wait(1.5);
    }
    static auto Listed(int id) { return Model<ActivityModel>()->GetActivityInfo(id); }
};

TEST_F(ActivityTest, EachComesUpWithinThreeWeeksAndReturns) {
    GiveShipLevel(20);  // small cities have no part in the wars for castles
    Change([](server::Player& player) { player.Get<Msg::ExpeditionList>().curExpeditionId = 601; });
    Start();
    constexpr int kDays = 36, kShopping = 6;
    std::map<int, std::set<int64_t>> starts;  // of each kind: the seasons and the titan's skins take turns
    std::set<int> seen;
    for (int day = 0; day < kDays; ++day, Pass(kDay), WaitUntilOnline())
        for (const auto& info : OnServer<Msg::ActivityCenterData>().activity) {
            starts[info->type].insert(info->startTime);
            seen.insert(info->id);
        }
    for (const auto& [id, row] : ActivityCenterManager::Instance()->GetAllDataDict()) {
        if (id < 0 || id == kShopping) continue;  // the calendar itself; newcomers aren't asked to buy so much
        ASSERT_TRUE(seen.contains(id) || row->GetOpenDay() > kDays) << id;
        const auto& ofKind = starts[row->GetType()];
        EXPECT_LT(*ofKind.begin(), kFirstMorning + 21 * kDay) << id;
        const bool isFirstWeek = row->GetType() == ActivityType::SevenDaysActivity;
        const bool isRare = row->GetLoopIntervalDay() > kDays;
        EXPECT_TRUE(ofKind.size() > 1 || Listed(id) || isFirstWeek || isRare) << id;
    }
}

TEST_F(ActivityTest, AnEnemyReturnsOnlyToPlayersWhoHaveMetIt) {
    constexpr int kNightWatch = 104;  // begins on the third day
    Start();
    PassDays(2);
    EXPECT_FALSE(Listed(kNightWatch));
    Change([](server::Player& player) { player.Get<Msg::ExpeditionList>().curExpeditionId = 201; });
    PassDays(1);
    EXPECT_TRUE(Listed(kNightWatch));
}

// The list marks only those events as new that begin for the first time. The main screen's dot goes once none is left.
TEST_F(ActivityTest, OnlyEventsThatHeHasNeverSeenAreNew) {
    constexpr int kSwarms = 7;
    Start();
    const auto hasDot = [] { return Model<ActivityModel>()->IsShowActivityTips(ActivityOpenType::nromal); };
    EXPECT_TRUE(hasDot());
    Tap("activity");
    WaitFor("Contest of the plain");
    EXPECT_FALSE(Sees("New"));
    EXPECT_EQ(hasDot(), Sees("newAct"));
    BackToMainScreen();
    PassDays(5);
    EXPECT_TRUE(ActivityModel::IsNew(Listed(kSwarms)));
    Tap("activity");
    WaitFor("New");
    while (Sees("New")) Tap("New");
    EXPECT_EQ(hasDot(), Sees("newAct"));
    BackToMainScreen();
    PassDays(3);
    EXPECT_TRUE(ActivityModel::IsUnread(kSwarms)) << "the swarms are back";
    EXPECT_FALSE(ActivityModel::IsNew(Listed(kSwarms)));

    const auto fair = MakeRef<Msg::ActivityInfo>(Msg::ActivityInfo{.id = 900, .title = "The fair"});
    Push(Msg::AddActivity{.activity = fair});
    EXPECT_TRUE(ActivityModel::IsNew(fair));
    Push(Msg::DeleteActivity{.activityId = fair->id});
    Push(Msg::AddActivity{.activity = fair});
    EXPECT_FALSE(ActivityModel::IsNew(fair)) << "it has been listed before, though he hasn't opened it";
}

TEST_F(ActivityTest, TheSignInGreetsHimAndPaysOnceADay) {
    GiveShipLevel(4);
    Start();
    Quit();
    Launch();
    ReachCity();
    WaitForWindow(UIName::UI_SignIn7Days_win);
    PushAfterAnswers();
    Take("ArrireBtn");
    EXPECT_GE(Ask(RouteName::GetSignReward, Msg::GetSignReward{}).errorCode, 1);
    WaitForWindow(UIName::UI_City);  // the window closes by itself
    PassUntilHour(1);
    Ask(RouteName::GetSecondDayLoginReward, Msg::GetSecondDayLoginReward{});  // comes before the gifts of the day
    Quit();
    Launch();
    ReachCity();
    WaitForWindow(UIName::UI_NoticeInGame_win);
    Back();
    WaitForWindow(UIName::UI_SignIn7Days_win);
    Take("ArrireBtn");
    EXPECT_EQ(OnServer<Msg::DailySignInfo>().day, 2);
}

TEST_F(ActivityTest, TheSignInNamesTheShardsThatThePlayerWillGet) {
    constexpr int kTeodric = 20002;  // the last day of the second week brings his shards
    GiveShipLevel(4);
    Change([](server::Player& player) {
        server::Heroes(player).Join(kTeodric);
        server::Heroes(player).Get(kTeodric).star = ServerConfigManager::Instance()->GetHeroStarMax();
        player.Get<Msg::DailySignInfo>() = {.day = 6, .week = 2};
    });
    Start();
    Quit();
    Launch();
    ReachCity();
    WaitForWindow(UIName::UI_SignIn7Days_win);
    Tap("ArrireBtn");
    WaitFor(Word("Item.shard_4"));
}

TEST_F(ActivityTest, ARefusedClaimShowsNoRewardAndATaskPaysOnce) {
    Start();
    Do(TaskKindId::SpeedUp, 1);
    Open("activity", "Builders' days");
    ExpectError("error code");
    RefuseNext(RouteName::GetActivityTaskReward, 1);
    Tap("GetReward");
    Settle();
    EXPECT_FALSE(UIManager::IsShowingRewards());
    const Msg::GetActivityTaskReward claim{.id = 20001, .activityId = kBuilders};
    EXPECT_EQ(Ask(RouteName::GetActivityTaskReward, claim).errorCode, 0);
    EXPECT_GE(Ask(RouteName::GetActivityTaskReward, claim).errorCode, 1);
}

TEST_F(ActivityTest, OneTapTakesAllRewardsThatWaitInEvents) {
    Start();
    Do(TaskKindId::SpeedUp, 10);
    Open("activity", "Builders' days");
    Tap("GetReward");
    WaitUntil([] { return UIManager::IsShowingRewards(); }, "the rewards");
    EXPECT_EQ(CountSent(RouteName::GetActivityTaskReward), 2) << "for one and for ten speed-ups";
}

TEST_F(ActivityTest, ATaskOfTheMarketDaysLeadsToTheShop) {
    Start();
    PassDays(31);
    Open("activity", "Market days");
    Tap("GO");
    WaitForWindow(UIName::UI_Shop);
    Wait(2);
    EXPECT_EQ(TopWindow(), UIName::UI_Shop);
    EXPECT_TRUE(Sees("Speed-ups")) << "which cost crystals, and no money";
}

TEST_F(ActivityTest, ThePurchaseRewardsCountAPurchaseThatTheStoreConfirmsLater) {
    Start();
    PassDays(11);
    Open("activityWeal", "Purchase rewards");
    EXPECT_EQ(OnServer<Msg::CumulativeRechargeInfo>().curRechargeCount, 0);
    Ask(kLocalPurchaseRoute, Msg::BuyItem{.id = 1002, .count = 1});
    EXPECT_EQ(OnServer<Msg::CumulativeRechargeInfo>().curRechargeCount, 5);
}

TEST_F(ActivityTest, TheLastDaysOfTheFirstWeekLeaveNoTimeForTasks) {
    Start();
    Pass(5.5 * server::kDay);
    Open("activity", "The first week");
    EXPECT_THAT(TextOf("desc"), testing::StartsWith(Word("Event.SevenDays.Over")));
    EXPECT_FALSE(Sees("take boxes")) << "there is no chest to open";
    EXPECT_FALSE(Sees("Go")) << "nothing counts any more";
}

TEST_F(ActivityTest, AReturningEventGrowsWithTheShipButNotWhileItRuns) {
    constexpr int kHunters = 8, kDaysToHunters = 21, kUntilTheyReturn = 28;
    const auto levelOfHusks = [] { return Listed(kHunters)->Tasks.front()->param.at(0); };
    Start();
    PassDays(kDaysToHunters);
    EXPECT_EQ(levelOfHusks(), 1);
    GiveShipLevel(18);
    PassDays(1);
    EXPECT_EQ(levelOfHusks(), 1);
    PassDays(kUntilTheyReturn - 1);
    EXPECT_EQ(levelOfHusks(), 20);
}

TEST_F(ActivityTest, TheBoxesOfTheFirstWeekHaveARedDotOnceTheyCanBeOpened) {
    constexpr int kFirstWeek = 3;
    Start();
    Change([](server::Player& player) {
        const auto part = server::Participation::In(player, kFirstWeek);
        part.info.boxCount = 2;
        for (const auto& task : part.info.Tasks) task->State = TaskState::Taken;
        part.Tell();
    });
    Wait(0.5);
    EXPECT_FALSE(Model<ActivityModel>()->IsGetRewardsForActivityId(kFirstWeek));
    Pass(5.5 * server::kDay);
    EXPECT_TRUE(Model<ActivityModel>()->IsGetRewardsForActivityId(kFirstWeek));
}

TEST_F(ActivityTest, TheLastDayOfARankingIsAnnouncedToAPlayerWhoWasAwayAtMidnight) {
    Start();
    PassDays(22);
    PassUntilHour(22);
    Quit();
    Pass(3 * 3600);
    Start();
    Tap("StarMapBtn");  // notices that come during the launch run after the next change of scene
    WaitUntil([&] { return Describe().find("Best hunters\" ends in") != std::string::npos; }, "the notice");
}

TEST_F(ActivityTest, AStageThatEndsIsAskedForOnce) {
    Start();
    Do(1001, 10'000'000, 1);
    Open("activity", "Contest of the plain");
    EXPECT_EQ(TextOf("rankTxt"), "1");
    const int asked = CountSent(RouteName::GetActivityInfo);
    PassUntilHour(1);
    WaitFor("Points in stage 2");
    Wait(3);
    EXPECT_EQ(CountSent(RouteName::GetActivityInfo), asked + 1);
    EXPECT_EQ(TextOf("scoreTxt"), "0");
}

TEST_F(ActivityTest, AnOpenRankingGoesOnWithTheNextStage) {
    Start();
    Open("activity", "Contest of the plain");
    Tap("ranking");
    WaitForWindow(UIName::UI_LoopDoingRank);
    PassUntilHour(1);
    Wait(3);
    EXPECT_THAT(TextOf("rewardsTime"), testing::StartsWith("Rewards in 22:5"));
}

TEST_F(ActivityTest, ATapInARankingShowsWhoStandsThere) {
    Start();
    Do(1001, 10'000'000, 1);
    Open("activity", "Contest of the plain");
    Tap("ranking");
    WaitForWindow(UIName::UI_LoopDoingRank);
    Wait(1);
    Tap("scrollRect/LoopActivityRank_cell(Clone)");  // he is the first himself
    WaitForWindow(UIName::UI_OtherPlayerInfo_win);
}

TEST_F(ActivityTest, DayRewardsAreNewEachDayAndComingTwiceCountsOnce) {
    Start();
    PassDays(kSecondWeek);
    Open("activityWeal", "Login rewards");
    Take("Day 1");
    Restart();
    EXPECT_FALSE(Model<ActivityModel>()->IsGetRewardsForActivityId(kDayRewards));
    PassDays(1);
    EXPECT_TRUE(DataBaseService::GetInstance().IsUnreadActivityData(ActivityOpenType::weal));
    EXPECT_EQ(Listed(kDayRewards)->Tasks.at(1)->State, TaskState::Done);
    EXPECT_EQ(Listed(kDayRewards)->Tasks.at(2)->State, TaskState::Running);
}

TEST_F(ActivityTest, APageHasARedPointExactlyWhileARewardWaits) {
    Start();
    EXPECT_FALSE(Model<ActivityModel>()->IsShowActivityTips(ActivityOpenType::weal)) << "only offers on the first day";
    PassDays(kSecondWeek);
    Open("activityWeal", "Growth fund");
    EXPECT_TRUE(Sees("loopScrollRect/newAct"));
    Tap("loopScrollRect/Login rewards");
    Take("Day 1");
    EXPECT_FALSE(Sees("loopScrollRect/newAct"));
    EXPECT_FALSE(Model<ActivityModel>()->IsShowActivityTips(ActivityOpenType::weal)) << "pages that sell have no dot";
}

TEST_F(ActivityTest, TheCentreBeginsAnewOnlyWhenAnActivityEnds) {
    Start();
    Open("activity", "Builders' days");
    Push(Msg::AddActivity{.activity = MakeRef<Msg::ActivityInfo>(Msg::ActivityInfo{.id = 900, .title = "The fair"})});
    Wait(0.5);
    EXPECT_FALSE(Sees("loopScrollRect/The fair"));
    EXPECT_TRUE(Sees("CumulativeRecharge/Builders' days"));
    Push(Msg::DeleteActivity{.activityId = 900});
    Wait(0.5);
    EXPECT_TRUE(Sees("li_date")) << "the calendar is the first entry";
}

TEST_F(ActivityTest, MilestonesHoldTheShipBackUntilTheyEnd) {
    Start();
    EXPECT_EQ(OnServer<Msg::ShipLvLimitInfo>().limitLevel, 12);
    EXPECT_EQ(WorldDataManager::Instance()->MonsterServerLev, 25);
    EXPECT_GE(Ask(RouteName::MilestoneGetReward, Msg::MilestoneGetReward{.id = 1}).errorCode, 1);
    PassDays(3);
    EXPECT_EQ(OnServer<Msg::ShipLvLimitInfo>().limitLevel, 16);
    EXPECT_EQ(Model<MilestoneModel>()->GetAwardOpenRank(), 1);
    EXPECT_TRUE(Model<MilestoneModel>()->CheckMilestoneState(1));
    EXPECT_EQ(Ask(RouteName::MilestoneGetReward, Msg::MilestoneGetReward{.id = 1}).errorCode, 0);
    EXPECT_GE(Ask(RouteName::MilestoneGetReward, Msg::MilestoneGetReward{.id = 1}).errorCode, 1);
    PassDays(3);
    EXPECT_EQ(WorldDataManager::Instance()->MonsterServerLev, 30);
}

TEST_F(ActivityTest, MarksRanksAndWhatHeLeftComeByMail) {
    Start();
    Do(1001, 10'000'000, 1);
    Do(TaskKindId::SpeedUp, 1);
    PassDays(5);
    Post::OpenTab(*this, MailTypeSystem);
    for (const char* title : {"EventMail.LeftOver", "SystemMail.1111", "SystemMail.1101", "EventMail.Mark"})
        ScrollTo(Word(title), "Mail(Clone)/scrollView");
}

// The operators may list what our own server never does.
TEST_F(ActivityTest, TypesOfOtherServersAreShownOrLogged) {
    Start();
    const auto add = [this](Msg::ActivityInfo info) {
        Push(Msg::AddActivity{.activity = MakeRef<Msg::ActivityInfo>(info)});
    };
    add({.id = kBuilders, .startTime = 1'767'225'600, .orderId = 1, .type = ActivityType::NotifyActiviy});
    add({.id = 900, .title = "Nothing known"});
    add({.id = 901, .title = "No panel", .type = 99});
    Open("activity", "Builders' days");
    EXPECT_EQ(TextOf("timeTxt"), "2026.01.01-2026.01.05");
    ExpectError("not find ActivityType99");
    Open("activity", "No panel");
    EXPECT_FALSE(Sees("timeTxt"));
    ExpectError("not find ActivityType0");
    Open("activity", "Nothing known");
}

TEST_F(ActivityTest, ASeasonOpensNewTasksEachWeekAndCountsFromThenOn) {
    constexpr int kEmbers = 28;
    const auto play = [&] {
        Do(TaskKindId::BeatMonsters, 80, /*level=*/1);
        Do(TaskKindId::Explore, 20);
    };
    const auto done = [] { return std::ranges::count(Listed(kEmbers)->Tasks, TaskState::Done, &Msg::TaskInfo::State); };
    Start();
    PassDays(7);
    EXPECT_EQ(Listed(kEmbers)->Tasks.size(), 4u);
    play();
    EXPECT_EQ(done(), 1);
    PassDays(14);
    EXPECT_EQ(Listed(kEmbers)->Tasks.size(), 8u);
    EXPECT_EQ(done(), 1) << "the new ones are still to do";
    play();
    EXPECT_EQ(done(), 2);
}

constexpr int kDaysToSkins = 21;  // calls bring a skin in the third week of each season

TEST_F(ActivityTest, ASkinThatThePlayerHasIsNotOffered) {
    GiveItem(ItemId::EmberSkin);
    Start();
    PassDays(kDaysToSkins);
    EXPECT_FALSE(Listed(13));
}

TEST_F(ActivityTest, ASkinOfAnEarlierVersionComesAsSoonAsWasPromised) {
    constexpr int kEmber = 13;
    Start();
    PassDays(kDaysToSkins);
    Change([](server::Player& player) {
        const auto part = server::Participation::In(player, kEmber);
        part.standing.count = 0;
        part.info.cuRewardCount = 150;  // of 200
    });
    PassDays(1);
    EXPECT_EQ(Listed(kEmber)->cuRewardCount, 350) << "of 400";
    Change([](server::Player& player) {
        const auto part = server::Participation::In(player, kEmber);
        part.standing.count = 1000;
        part.info.cuRewardCount = 20;
    });
    PassDays(1);
    EXPECT_EQ(Listed(kEmber)->cuRewardCount, 0) << "when more were promised, fewer are enough now";
}

TEST_F(ActivityTest, CallsForASkinCountForTheNextOneToo) {
    constexpr int kEmber = 13, kNext = 18;  // both can bring the ember plating
    Start();
    PassDays(kDaysToSkins);
    Change([](server::Player& player) { server::Participation::In(player, kEmber).info.cuRewardCount = 40; });
    Ask<Msg::UpdateItemData>(RouteName::RecruitHero, Msg::RecruitHero{.count = 1, .free = true});
    const bool isWon = Listed(kEmber)->isFinish;
    PassDays(28);
    ASSERT_EQ(bool(Listed(kNext)), !isWon);
    if (!isWon) EXPECT_EQ(Listed(kNext)->cuRewardCount, 41);
}

// The update has given the activity another skin, which the player already has.
TEST_F(ActivityTest, CallsOfAnEarlierVersionCountForTheNextSkin) {
    constexpr int kEmber = 13, kStorms = 19;
    Start();
    PassDays(kDaysToSkins);
    Change([](server::Player& player) {
        const auto part = server::Participation::In(player, kEmber);
        part.standing.count = 0;
        part.info.cuRewardCount = 150;  // of 200
        server::Bag(player).Give(ItemId::EmberSkin, 1);
    });
    PassDays(56);
    ASSERT_TRUE(Listed(kStorms));
    EXPECT_EQ(Listed(kStorms)->cuRewardCount, 350) << "of 400";
}

TEST_F(ActivityTest, EachOfTwoOfferedSkinsIsShownOnTheTitan) {
    Start();
    for (const auto& [id, title] : {std::pair{13, "Ember"}, {19, "Aurora"}})
        Push(Msg::AddActivity{.activity = MakeRef<Msg::ActivityInfo>(Msg::ActivityInfo{.id = id, .title = title})});
    Open("activity", "Ember");
    EXPECT_TRUE(SceneObject::Find("Titan_Ember(Clone)"));
    Tap("loopScrollRect/Aurora");
    Wait(0.5);
    EXPECT_TRUE(SceneObject::Find("Titan_Aurora(Clone)"));
}

TEST_F(ActivityTest, TheCardsCanBeHadFromServersThatDoNotListThem) {
    Start();
    Push(Msg::ActivityCenterData{});
    EXPECT_FALSE(Listed(ActivityType::WeekGiftActivity));
    Model<ActivityModel>()->CheckOpenWealActivity();
    Open("activityWeal", Word("Event.WeekCard"));
    WaitFor("$2.99");
}

TEST_F(ActivityTest, AWaitingStepOfTheFundIsTakenFromTheMarkedGifts) {
    Change([](server::Player& player) { player.Get<Msg::GrowthFundGiftInfo>().isBuy = true; });
    Start();
    const auto model = Model<ActivityModel>();
    EXPECT_TRUE(model->IsShowActivityTips(ActivityOpenType::weal));
    EXPECT_TRUE(model->IsFundGetAward);
    Open("activityWeal", "Growth fund");
    for (int step = 0; step < 4; ++step) Take("receiveButton");
    EXPECT_FALSE(model->IsFundGetAward);
    Tap("receiveButton");
    WaitFor(Word("Tips.ShipLevelLow"));
}

TEST_F(ActivityTest, AStepOfTheFundShowsItsCrystalsAlsoWhenTheWindowHasClosed) {
    Change([](server::Player& player) { player.Get<Msg::GrowthFundGiftInfo>().isBuy = true; });
    Start();
    Open("activityWeal", "Growth fund");
    DelayServer(0.6);
    Tap("receiveButton");
    Back();
    WaitUntil(UIManager::IsShowingRewards, "the crystals");
}

TEST_F(ActivityTest, WhatHasBeenTakenIsGoneAlsoBeforeItsNews) {
    Change([](server::Player& player) { player.Get<Msg::GrowthFundGiftInfo>().isBuy = true; });
    Start();
    PassDays(kSecondWeek);
    PushAfterAnswers();
    for (const auto& [title, button] : {std::pair("Growth fund", "receiveButton"), {"Login rewards", "Day 1"}}) {
        Open("activityWeal", title);
        Tap(button);
        const Vector2 place = Input::Current().PointerPosition();
        Wait(0.1);
        Tap(place);  // a refusal would be an error
        Wait(1);
    }
}

TEST_F(ActivityTest, OperatorsMayWriteTheTextsAndTheHelp) {
    Start();
    Change([](server::Player& player) {
        auto& builders = server::Participation::In(player, kBuilders).info;
        builders.type = ActivityType::OperatorTasks;
        builders.title = "Market day";
        builders.describe = "Everything is traded.";
        builders.isShowHelp = true;
        builders.helpText = "Ask the elder.";
        builders.Tasks.resize(1);
        builders.Tasks.front()->param.clear();
        player.Push(builders);
    });
    Settle();
    Open("activity", "Market day");
    WaitFor("Everything is traded.");
    EXPECT_EQ(TextOf("RateProgress"), "") << "which has no goal to count to";
    Tap("tipsGo");
    WaitFor("Ask the elder.");
}

TEST_F(ActivityTest, TheCalendarTellsWhatTheOperatorsWrote) {
    const auto reward = [](int index, int count) {
        return MakeRef<Msg::RewardInfo>(Msg::RewardInfo{.index = index, .id = ItemId::Ticket, .count = count});
    };
    Start();
    Open("activity", "Calendar");
    WaitFor("CumulativeRecharge/Builders' days");
    Push(Msg::ActivityDateList{.activitys = {MakeRef<Msg::ActivityDateInfo>(
                                   Msg::ActivityDateInfo{.id = 900,
                                                         .endTime = kFirstMorning + kDay,
                                                         .title = "The fair",
                                                         .describe = "Come and see.",
                                                         .dateRewards = {reward(2, 7), reward(1, 9)}})}});
    Tap("CumulativeRecharge/The fair");
    WaitFor("Come and see.");
    WaitFor("li_item/9");
    EXPECT_LT(Find("li_item/9")->Position().x, Find("li_item/7")->Position().x);
    EXPECT_FALSE(Sees("CumulativeRecharge/Builders' days"));
    Tap("Go");
    WaitForWindow(UIName::UI_Activity);
}

TEST_F(ActivityTest, AnExchangeRemindsHimWhileItsMarkIsOn) {
    constexpr int kExchange = 12, kPrice = 1000;
    Start();
    const auto cost = MakeRef<Msg::ActExchangeItem>(Msg::ActExchangeItem{.id = ItemId::Ticket, .count = kPrice});
    const auto offer =
        MakeRef<Msg::ExchangeData>(Msg::ExchangeData{.id = 1, .items = {cost}, .targetItem = cost, .exchangeCount = 1});
    Push(Msg::AddActivity{.activity = MakeRef<Msg::ActivityInfo>(
                              Msg::ActivityInfo{.id = kExchange, .type = ActivityType::ExChangeActivity})});
    Push(Msg::ActExchangeList{.actExchangeList = {MakeRef<Msg::ActExchangeData>(
                                  Msg::ActExchangeData{.exchangeList = {offer}, .actId = kExchange})}});
    const auto model = Model<ActivityModel>();
    EXPECT_FALSE(model->IsGetRewardsForActivityId(kExchange));
    Change([](server::Player& player) { server::Bag(player).Give(ItemId::Ticket, kPrice); });
    Settle();
    EXPECT_TRUE(model->IsGetRewardsForActivityId(kExchange));
    model->SetCheckMark(kExchange);
    EXPECT_FALSE(model->IsGetRewardsForActivityId(kExchange));
    model->SetCheckMark(kExchange);
    EXPECT_TRUE(model->IsGetRewardsForActivityId(kExchange));
}

TEST_F(ActivityTest, AnExchangeCanBeMadeOnlySoOften) {
    GiveShipLevel(40);
    Start();
    Pass(6 * 86400);  // the market opens on the seventh day
    Ref<Ovren::GDS::ActTask> offer;
    for (const auto& info : Model<ActivityModel>()->GetActivityInfoList())
        for (const auto& [id, row] : ActTaskManager::Instance()->GetAllDataDict())
            if (info->type == ActivityType::ExChangeActivity && row->GetActId() == info->id) offer = row;
    ASSERT_TRUE(offer);
    const int most = offer->GetParameter().at(0);
    for (const auto& cost : offer->GetExchangeItems()) GiveItem(cost.at(0), cost.at(1) * (most + 1));
    const auto exchange = [&] {
        const Msg::DoExchangeItem request{.actId = offer->GetActId(), .exchangeId = offer->GetID()};
        return Ask(RouteName::DoExchangeItem, request).errorCode;
    };
    for (int times = 0; times < most; ++times) EXPECT_EQ(exchange(), 0);
    EXPECT_EQ(exchange(), server::Refusal("ErrorCode_AlreadyDone").code);
    Change([&](server::Player& player) {
        EXPECT_EQ(server::TaskKind::Reached(player, {TaskKindId::Shop, {1}}), most) << "trades count as shopping";
    });
}

TEST_F(ActivityTest, AnExchangeListsFirstWhatThePlayerHasInPlenty) {
    constexpr int kExchange = 12;
    GiveShipLevel(40);
    Start();
    Ref<Ovren::GDS::ActTask> last;
    for (const auto& [id, row] : ActTaskManager::Instance()->GetAllDataDict())
        if (row->GetActId() == kExchange) last = row;
    for (const auto& cost : last->GetExchangeItems()) GiveItem(cost.at(0), 1000 * cost.at(1));
    Pass(6 * 86400);  // the market opens on the seventh day
    const auto exchange = Model<ActivityModel>()->GetExchangeData(kExchange);
    ASSERT_TRUE(exchange);
    const auto& offers = exchange->serverData->exchangeList;
    EXPECT_EQ(offers.size(), 12u);
    EXPECT_EQ(offers.front()->id, last->GetID());
}

TEST_F(ActivityTest, TheTradersOfASeasonListAllThatOnlyTheyTakeAmberFor) {
    constexpr int kTraders = 27;
    GiveShipLevel(30);
    Start();
    std::vector<int> forAmber;
    int amber = 0;
    for (const auto& [id, row] : ActTaskManager::Instance()->GetAllDataDict()) {
        if (row->GetActId() != kTraders) continue;
        const int price = row->GetExchangeItems().at(0).at(0);
        if (amber == 0) amber = price;  // the first trade is that for the plating
        if (price != amber) GiveItem(price, 100000);
        if (price == amber && row->GetParameter().at(1) <= 30) forAmber.push_back(id);
    }
    Pass(7 * 86400);
    const auto exchange = Model<ActivityModel>()->GetExchangeData(kTraders);
    ASSERT_TRUE(exchange);
    ASSERT_GT(forAmber.size(), 3u);
    for (const int trade : forAmber) EXPECT_TRUE(exchange->GetExchangeItems(trade)) << trade;
}

TEST_F(ActivityTest, EachSeasonHasABuffThatEndsWithIt) {
    constexpr int kEmbers = BuffId::OfEvent + 28, kFrost = BuffId::OfEvent + 29;
    Start();
    const auto has = [](int buff) { return Model<BuffModel>()->IsBuffExist(buff); };
    EXPECT_FALSE(has(kEmbers));
    Pass(8 * 86400);
    EXPECT_TRUE(has(kEmbers) && !has(kFrost));
    Pass(28 * 86400);
    EXPECT_TRUE(has(kFrost) && !has(kEmbers));
}

TEST_F(ActivityTest, RewardsCollectedElsewhereLeaveNoRedDotAfterAReconnect) {
    Start();
    for (const auto& info : Model<ActivityModel>()->GetActivityInfoList())
        ActivityModel::UpdateActivityStatus(info->id, info->type);
    const auto redDot = Find("activity")->FindInside("ready");
    ASSERT_TRUE(redDot->IsActive());
    CutConnection();
    Server().Change(Uid(), [](server::Player& player) {
        for (const auto& info : player.Get<Msg::ActivityCenterData>().activity)
            for (const auto& task : info->Tasks) task->State = TaskState::Taken;
    });
    WaitUntilOnline();
    Wait(1);
    EXPECT_FALSE(redDot->IsActive());
}

TEST_F(ActivityTest, AnOfferCanBeShownWithoutItsCount) {
    Start();
    const auto cell =
        AssetManager::Instance()->LoadPrefab("ActivityType18_cell")->Instantiate(UIManager::GetMenuRoot());
    const auto offer = cell->GetComponentInChildren<ExchangeItem>();
    const auto hasCount = [&] { return offer->Owner().FindInside("count")->IsActive(); };
    offer->InitItem(ItemId::Ticket, 5);
    EXPECT_TRUE(hasCount());
    offer->HideItemCount();
    EXPECT_FALSE(hasCount());
}

TEST_F(ActivityTest, AUsedUpOfferStaysGrayWhenItIsShownAgain) {
    Start();
    const auto cell =
        AssetManager::Instance()->LoadPrefab("ActivityType18_cell")->Instantiate(UIManager::GetMenuRoot());
    const auto button = cell->FindInside("exchangeButton");
    const auto target = MakeRef<Msg::ActExchangeItem>(Msg::ActExchangeItem{.id = ItemId::Ticket, .count = 1});
    const auto offer = MakeRef<Msg::ExchangeData>(Msg::ExchangeData{.targetItem = target, .exchangeCount = 1});
    for (const int left : {1, 0, 0, 1}) {
        offer->exchangeCount = left;
        cell->GetComponent<ActivityType18InfoCell>()->ChangeData(0, offer);
        EXPECT_EQ(button->GetComponent<Button>()->IsInteractable(), left > 0);
        EXPECT_EQ(bool(button->GetComponent<Graphic>()->GetMaterial()), left == 0);
    }
}

TEST_F(ActivityTest, TheCalendarBeginsWithTheNewDayAfterMidnight) {
    Start();
    Open("activity", "Calendar");
    const auto today = [] { return ActivityTypeCalendarInfoUI::GetDateStr(OvrenUtils::GetCurrentSeverTime()); };
    EXPECT_EQ(TextOf("li_date"), today());
    PassUntilHour(1);
    Wait(1);
    EXPECT_EQ(TextOf("li_date"), today());
}

TEST_F(ActivityTest, TheCalendarLeadsToWhatRuns) {
    Start();
    Open("activity", "Calendar");
    Tap("CumulativeRecharge/Builders' days");
    Tap("Go");
    WaitFor("CumulativeRecharge/Build, and get speed-ups back. The builders call it a holiday.");
}

TEST_F(ActivityTest, OnlyWholeDaysOfTheFirstWeekCount) {
    constexpr int kFirstWeek = 3, kUnknown = 999;
    Start();
    EXPECT_EQ(Model<ActivityModel>()->GetSevenActivityDurDay(kFirstWeek), 6);
    Pass(kDay);
    EXPECT_EQ(Model<ActivityModel>()->GetSevenActivityDurDay(kFirstWeek), 5);
    EXPECT_EQ(Model<ActivityModel>()->GetSevenActivityDurDay(kUnknown), 0);
}

TEST_F(ActivityTest, WithoutAnAllianceARankedMilestoneIsMissed) {
    constexpr int kStrongest = 4;
    Start();
    PassDays(12);
    const auto strongest = Model<MilestoneModel>()->GetMilestoneData(kStrongest, /*create=*/false);
    EXPECT_EQ(strongest->AState, AwardState::unComplete);
    EXPECT_FALSE(strongest->IsCanGetAward);
}

TEST_F(ActivityTest, MilestonesTellThatTheLibraryHasNothingToShow) {
    Start();
    std::vector<Value> told;
    const OvrenEventHandle listener([&](const Value& isWaiting) { told.push_back(isWaiting); });
    OvrenEventManager::RegisterMessage(EventName::Milestone_Award, listener);
    MilestoneModel::CheckUnGetAward();
    OvrenEventManager::UnRegisterMessage(EventName::Milestone_Award, listener);
    ASSERT_EQ(told.size(), 1u);
    EXPECT_FALSE(told[0].As<bool>());
}

// A missing place or picture would be logged.
TEST_F(ActivityTest, EachEventTakesPlaceSomewhere) {
    Start();
    const auto window = AssetManager::Instance()->LoadPrefab("Activity")->Instantiate(UIManager::GetWindowRoot());
    const auto scene = window->GetComponentInChildren<EventScene>(/*inactiveToo=*/true);
    for (const auto& [id, row] : ActivityCenterManager::Instance()->GetAllDataDict()) scene->Show(*row);
    window->DestroyNow();
}

// Enemies who are back open a rematch each day. After the present ones, the player reads when the next one opens.
TEST_F(ActivityTest, AnEventSaysWhenItsNextTasksOpen) {
    constexpr int kWatch = 104, kLaterChapter = 201;
    Change([](server::Player& player) { player.Get<Msg::ExpeditionList>().curExpeditionId = kLaterChapter; });
    Start();
    PassDays(3);
    ASSERT_TRUE(Listed(kWatch));
    Open("activity", Word("Event.Watch"));
    EXPECT_EQ(TextOf("shortText"), Word("Event.Watch.Short"));
    Change([](server::Player& player) {
        for (const auto& task : server::Participation::In(player, kWatch).info.Tasks) task->State = TaskState::Taken;
    });
    Open("activity", Word("Event.Watch"));
    Wait(1);
    EXPECT_TRUE(TextOf("shortText").starts_with("New tasks in ")) << TextOf("shortText");
}

TEST_F(ActivityTest, FreeTextsRunBeforeTheNoticesThatWait) {
    Start();
    const auto model = Model<ActivityModel>();
    model->ReceiveMarQueesInfo({.id = 10000, .args = {"runs now"}});
    model->ReceiveMarQueesInfo({.id = 202, .args = {"Ada"}});
    model->ReceiveMarQueesInfo({.id = 9999});
    model->ReceiveMarQueesInfo({.id = 204, .args = {"12", "no number"}});
    model->ReceiveMarQueesInfo({.id = 10001, .args = {"unseen", "free"}});
    for (const char* text : {"free", "\"Exchange\" has ended.",
                             "A colossus has fallen, and there's a gift for each of us! Thank you, Ada!"})
        EXPECT_EQ(model->GetMarQueesEntity()->txt, text);
    EXPECT_FALSE(model->GetMarQueesEntity());
}

TEST(CalendarBarTest, LiesOverTheDaysThatCanBeSeen) {
    constexpr int64_t kToday = 100 * kDay;
    const struct {
        int start, end, x, width, dotX, titleX;
        bool isNarrow;
    } cases[] = {{-3 * kDay, 10 * kDay, -298, 2156, 0, 0, false},
                 {36000, kDay + 43200, 10, 616, 0, 0, false},
                 {-18000, 72000, -298, 616, 0, 124, true},
                 {-18000, 36000, -298, 308, 0, 124, false},
                 {4 * kDay, 5 * kDay + 3600, 1242, 616, 0, -124, true},
                 {2 * kDay, 9 * kDay, 626, 1540, -308, -124, false},
                 {0, 9 * kDay, 10, 1848, 0, -124, false}};
    for (const auto& one : cases) {
        const CalendarBar bar(kToday + one.start, kToday + one.end, kToday);
        EXPECT_EQ(std::tuple(bar.x, bar.width, bar.dotX, bar.titleX, bar.isNarrow),
                  std::tuple(one.x, one.width, one.dotX, one.titleX, one.isNarrow));
    }
}

}  // namespace
