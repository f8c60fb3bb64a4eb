#include "events/pass/WarPassModel.h"
#include "events/pass/WarPassRewardUI.h"
#include "gds/WarPassStageReward.h"
#include "rules/Offers.h"
#include "rules/TaskKindId.h"
#include "server/events/Tasks.h"
#include "server/events/activities/Activities.h"
#include "tests/support/GameTest.h"
#include "ui/text/LocalizationMgr.h"
#include "ui/windows/BaseUI.h"
#include "ui/windows/UIManager.h"

class WarPassTest : public GameTest {
protected:
    void SetUp() override { GiveShipLevel(8); }
    // As much as so many boxes want.
    void GiveScore(double boxes) {
        const int score = std::lround(boxes * WarPassStageRewardManager::Instance()->GetDataByID(101)->GetScore());
        Change([score](server::Player& player) { server::AddPassScore(player, score); });
        Settle();
    }
    void Open(double wait = 1) {
        BackToMainScreen();
        TapOffer("btnWarPass");
        WaitForWindow(UIName::UI_WarPass);
        Wait(wait);
    }
    float Bar(int row) {
        const auto rows = UIManager::GetCurrentUI()->Owner().GetComponentsInChildren<WarPassRewardUI>();
        return rows.at(row)->Owner().FindInside("defaultBar")->GetComponent<Image>()->FillAmount();
    }
    const Msg::PlayerWarPassInfo& Held() { return *Model<WarPassModel>()->warPassInfo; }
};

TEST_F(WarPassTest, TheTrackIsCompleteWhateverCoversItMeanwhile) {
    Start();
    UIManager::OpenMenuUI(UIName::UI_WarPass);
    UIManager::OpenMenuUI(UIName::UI_Strategy);
    Wait(1);
    Back();
    WaitForWindow(UIName::UI_WarPass);
    EXPECT_EQ(UIManager::GetCurrentUI()->Owner().GetComponentsInChildren<WarPassRewardUI>().size(), Held().Box.size());
}

TEST_F(WarPassTest, APlayerWithoutTasksReadsWhenNewOnesCome) {
    Start();
    Open();
    Tap(Word("Pass.Tasks"));
    EXPECT_FALSE(Sees("allTasksDone"));
    const auto model = Model<WarPassModel>();
    for (const auto& task : model->li_tasks) task->Done = true;
    model->lockedTaskCount = 0;
    OvrenEventManager::SendMessage(EventName::WarPass_Change);
    Wait(0.5);
    EXPECT_TRUE(Sees("allTasksDone"));
}

TEST_F(WarPassTest, BothTracksAreTakenOnce) {
    Start();
    GiveScore(2.1);
    EXPECT_TRUE(Sees("offersFold/ready"));
    Open();
    Tap("high/Warpass_NoItemName_cell(Clone)");
    WaitForWindow(UIName::UI_ShowItem);  // the player has no card
    Back();
    Tap("normal/Warpass_NoItemName_cell(Clone)");
    Wait(1);
    EXPECT_TRUE(UIManager::IsShowingRewards());
    EXPECT_TRUE(Held().Box[0]->Got && !Held().Box[1]->Got);

    Open();
    Tap("btnOneKey");
    Open();
    Tap("btnBuy");
    Tap("normalGroup");
    WaitFor("effectTrigger");
    Tap("btnOneKey");
    Open();
    EXPECT_TRUE(Held().Box[1]->Got && Held().Box[1]->CardGot && !Held().Box[2]->Got);
    Tap("btnOneKey");
    WaitFor(Word("UI.WarpassGetreward"));
    EXPECT_GT(Ask(RouteName::WarPassGetBox, Msg::WarPassGetBox{.Id = 1}).errorCode, 0);
    EXPECT_GT(Ask(RouteName::WarPassGetBox, Msg::WarPassGetBox{.Id = 3}).errorCode, 0);
}

TEST_F(WarPassTest, WhatWaitsAtTheEndOfTheMonthComesByMail) {
    Start();
    GiveScore(320);
    Ask(kLocalPurchaseRoute, Msg::BuyItem{.id = kWarPassCardOffer, .count = 1});
    EXPECT_EQ(Ask(RouteName::WarPassGetBox, Msg::WarPassGetBox{.Id = 1}).errorCode, 0);
    std::map<std::string, int32_t> waiting;
    const auto add = [&](const OrderedMap<int32_t, int32_t>& items) {
        for (const auto& [item, count] : items) waiting[std::to_string(item)] += count;
    };
    for (const auto& box : Held().Box) {
        if (box->Score > 320) continue;
        if (!box->Got) add(box->Items);
        add(box->CardExtraItems);
    }
    const int month = Held().Month;
    Pass(31 * 24 * 3600.0);
    EXPECT_NE(Held().Month, month);
    Change([&](server::Player& player) {
        std::map<std::string, int32_t> mailed;
        for (const auto& mail : player.Get<Msg::MailList>().Mails)
            if (mail->ContentStrId == SystemMailId::LeftOver)
                for (const auto& [item, count] : mail->Items) mailed[item] += count;
        for (const auto& [item, count] : waiting) EXPECT_GE(mailed[item], count) << item;
    });
}

TEST_F(WarPassTest, TheSeasonEndsWhenItDoesAlsoAfterASleepOverMidnight) {
    Start();
    PassUntilHour(23);
    const int64_t end = Model<WarPassModel>()->season.End();
    Clock::Advance(7 * 3600);
    Settle();
    Wait(1);
    EXPECT_NEAR(Model<WarPassModel>()->season.End(), end, 2);
}

// Otherwise a task could grow just before the player completes it.
TEST_F(WarPassTest, TasksAndRewardsFitTheShipOfTheFirstDay) {
    const auto levelOfHusks = [] {
        const auto& tasks = Model<WarPassModel>()->li_tasks;
        const auto hunt =
            std::ranges::find(tasks, TaskKindId::BeatMonsters, [](const auto& task) { return task->TaskType; });
        return hunt == tasks.end() ? 0 : (*hunt)->Args.at(0);
    };
    Start();
    GiveShipLevel(28);
    Ask(RouteName::GetWarPassInfo, Msg::GetWarPassInfo{});
    EXPECT_EQ(levelOfHusks(), 1);
    const auto timeInFirstBox = [&] {
        return std::pair(*Held().Box[0]->Items.begin(), *Held().Box[0]->CardExtraItems.begin());
    };
    const auto [freeBefore, paidBefore] = timeInFirstBox();
    while (Held().Month != 3) Pass(Model<WarPassModel>()->GetTimeLeft() + 5);
    EXPECT_EQ(levelOfHusks(), 28);
    const auto [free, paid] = timeInFirstBox();
    EXPECT_EQ(free.second, 5 * freeBefore.second);
    EXPECT_EQ(paid.second, 5 * paidBefore.second);
}

// The first day of the season has begun there, while it is still the last one of the month where the player lives.
TEST_F(WarPassTest, TheNextTasksOpenWithTheKingdomsWeek) {
    setenv("TZ", "Pacific/Honolulu", 1);
    tzset();
    Start();
    Open();
    Tap(Word("Pass.Tasks"));
    ScrollTo(Word("UI.WarpassUnlockDays", {7, 6}), "loopTasks");
    setenv("TZ", "UTC", 1);
    tzset();
}

TEST_F(WarPassTest, ADoubleTapTakesABoxOnce) {
    Start();
    GiveScore(2.1);
    Open();
    DelayServer(0.2);
    TapTwice("normal/Warpass_NoItemName_cell(Clone)");
    Wait(1);
    EXPECT_EQ(CountSent(RouteName::WarPassGetBox), 1);
}

TEST_F(WarPassTest, ThePictureOfTheLastRewardTellsOfItUntilItCanBeTaken) {
    Start();
    GiveScore(20);
    Open();
    Tap("iconFinalReward");
    WaitFor(Word("TitanSkin.Snowman"));
    Ask(kLocalPurchaseRoute, Msg::BuyItem{.id = kWarPassCardOffer, .count = 1});
    Open();
    Tap("iconFinalReward");
    WaitUntil(UIManager::IsShowingRewards, "the last reward");
    EXPECT_TRUE(Held().Box.back()->CardGot && !Held().Box.back()->Got);
}

TEST_F(WarPassTest, ASeasonFromAnEarlierVersionBringsThePlating) {
    Start();
    Change([](server::Player& player) { player.Get<Msg::PlayerWarPassInfo>().Box.back()->CardExtraItems = {}; });
    Open();
    Tap("iconFinalReward");
    WaitFor(Word("TitanSkin.Snowman"));
}

TEST_F(WarPassTest, TheWindowBearsTasksAndItsEndBeforeTheSeasonIsKnown) {
    Start();
    Model<WarPassModel>()->warPassInfo = nullptr;
    ExpectError("error code");
    RefuseNext(RouteName::GetWarPassInfo, 1);
    Open();
    Push(Msg::PlayerWarPassTasks{.LockedTaskCount = 3});
    BackToMainScreen();
    Wait(1);
    EXPECT_EQ(Model<WarPassModel>()->lockedTaskCount, 3);
    Push(Msg::PlayerWarPassTasks{.LockedTaskCount = 2'000'000'000});
    Open();  // does not take for ever
}

TEST_F(WarPassTest, OnlyTheGainSinceTheLastLookIsPlayed) {
    Start();
    GiveScore(2);
    Open(3);
    BackToMainScreen();
    GiveScore(5.5);  // seven boxes and a half
    Open(0.7);
    EXPECT_EQ(Bar(1), 1);
    EXPECT_EQ(Bar(4), 0);
    Wait(4);
    EXPECT_EQ(Bar(6), 1);
    EXPECT_FLOAT_EQ(Bar(7), 0.5f);
    EXPECT_FALSE(Sees("defaultBarEff"));
    EXPECT_EQ(UIManager::GetCurrentUI()->Owner().FindInside("scroll")->Rect()->AnchoredPosition().x, -612);
}

TEST_F(WarPassTest, TasksBringScoreAndSeasonsBeginAnew) {
    Start();
    const size_t open = Model<WarPassModel>()->li_tasks.size();
    Change([](server::Player& player) {
        for (const auto& task : player.Get<Msg::PlayerWarPassTasks>().Tasks)
            if (task->TaskType == TaskKindId::WinAllStars) task->NeedValue = 2;
        server::ActionCounter(TaskKindId::WinAllStars).Count(player, 2);
    });
    Ask(kLocalPurchaseRoute, Msg::BuyItem{.id = kWarPassCardOffer, .count = 1});
    EXPECT_EQ(Held().CurScore, 100 * static_cast<int>(open / 6));
    Open();
    Tap(Word("Pass.Tasks"));
    WaitFor("Train 200 troops");
    EXPECT_FALSE(Sees("rewardState"));

    const int month = Held().Month;
    Pass(Model<WarPassModel>()->GetTimeLeft() + 5);
    EXPECT_EQ(Held().Month, month % 12 + 1);
    EXPECT_TRUE(Held().CurScore == 0 && !Held().HaveCard);
    EXPECT_EQ(Model<WarPassModel>()->li_tasks.size(), 6u);
    EXPECT_GE(Model<WarPassModel>()->lockedTaskCount, 18);
}
