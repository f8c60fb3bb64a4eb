/*
 * Plays one account through about four weeks of game time by tapping and by moving the clock, so
 * that activities, the pass, the shop and battles are used as a player would meet them. The single
 * test at the end runs the day methods in a fixed order on the same player, and later days collect
 * what earlier ones earned, such as the mail for the swarm. ComeBackOnDay moves the date with a
 * restart, while Pass and PassUntilDay let time go by within a session. The few expectations cover
 * what a successful tap does not show, such as how many requests were sent.
 */
#include "city/bag/BagModel.h"
#include "city/screen/FeastUI.h"
#include "events/activities/ActivityModel.h"
#include "gds/WarPassStageReward.h"
#include "protocol/RouteName.h"
#include "rules/ItemId.h"
#include "rules/TaskKindId.h"
#include "server/events/Tasks.h"
#include "server/events/activities/Activities.h"
#include "server/social/Mail.h"
#include "tests/events/activities/ActivityGame.h"
#include "tests/support/Crusader.h"
#include "tests/support/Post.h"
#include "tests/support/WarPlayer.h"
#include "ui/text/LocalizationMgr.h"

namespace {

// A player with a grown city, an army and a full bag. From then on, the test only taps and lets time pass.
class TwoWeeksTest : public ActivityGame {
protected:
    // Plot numbers for TapPlot: heroes are called at the first, troops are trained at the second.
    static constexpr int kHall = 11, kBarracks = 20;

    // Tickets, notes and speed-ups are handed out here once and no later step refills them, so the
    // stocks have to last until the fourth week. A new step that spends items may need larger
    // numbers here.
    TwoWeeksTest() {
        GiveFullCity();
        GiveItem(ItemId::Ticket, 250);
        GiveItem(ItemId::HeroExp2K, 6);
        GiveItem(ItemId::SpeedUpTraining1M, 50'000);
        Change([](server::Player& player) {
            auto& info = player.Get<Msg::PlayerInfo>();
            info.monsterLv = 10;
            info.level = 24;  // beyond the levels that would be celebrated in between
        });
        lord.Start();
    }

    void TakeFrom(const char* centre, const std::string& title, const std::string& button = "GetReward") {
        Open(centre, title);
        Take(button);
    }

    // Returns only after the delivery message, so the caller can take what was bought at once, as
    // the week card does. The button is often found by its price, as "$0.99".
    void Buy(const std::string& button) {
        Tap(button);
        Tap("normalGroup");
        WaitFor(Word("Store.Delivered"));
        Wait(1);
    }

    // Scrolls first because the row may lie outside the view. The title must already be in the
    // game's language, hence Word() at the callers.
    void CollectMail(const std::string& title) {
        Post::OpenTab(*this, MailTypeSystem);
        ScrollTo("scrollView/" + title, "Mail(Clone)/scrollView");
        Tap("scrollView/" + title);
        Take("ReplyObj");
    }

    void Visit(int plot, const char* button, std::string_view window) {
        BackToMainScreen();
        TapPlot(plot);
        // The tap on the plot may have opened the window already, and then the button beside the
        // building is not needed.
        if (TopWindow() != window) Tap(button);
        WaitForWindow(window);
    }

    // Trains one batch from start to finish: it starts the training, comes back to the same
    // barracks and speeds it up. FightForACapital calls it four times in a row, so it has to leave
    // the barracks ready for the next batch.
    void TrainInAHurry() {
        Visit(kBarracks, "Train", UIName::UI_TrainTroop);
        Tap("train");
        WaitForWindow(UIName::UI_City);
        Visit(kBarracks, "Train", UIName::UI_TrainTroop);
        Tap("Speed up");
        Tap("speedBtn");
        Wait(1);
        BackToMainScreen();
        Wait(1.5);
        TapPlot(kBarracks);
    }

    // Calls one hero if the call is free, otherwise ten.
    void CallHeroes() {
        Visit(kHall, "Call heroes", UIName::UI_Gacha);
        Wait(1);
        Tap(Sees("Call 10 times") ? "Call 10 times" : "OneButton");
        // Each round shows one hero or the end of the call. A hero is tapped away; anything else
        // ends the loop, so the same code serves one hero and ten.
        while (true) {
            WaitUntil([&] { return Sees("heroName") || Sees("Confirm") || Sees("normalGroup"); },
                      "a hero, or the results");
            if (!Sees("heroName")) break;
            Tap("heroName");
            Wait(1.2);
        }
        Wait(2);
        // This has to go before Confirm is tapped, because the wait above also ends on the offer.
        if (Sees("normalGroup")) Tap("close");  // the game offers to show the new skin
        Tap("Confirm");
    }

    // Restarts the game on the morning of that day. It opens with the sign-in.
    void ComeBackOnDay(int day) {
        Quit();
        // Day 1 is the first morning itself, so day 3 adds two days. The clock is set while the
        // game is closed.
        Clock::SetManual(kFirstMorning + (day - 1) * server::kDay);
        Launch();
        ReachCity();
        // The gifts of the day don't open before the second day's hero has been taken.
        if (Ask(RouteName::GetSecondDayLoginReward, Msg::GetSecondDayLoginReward{}).errorCode == 0) {
            // The hero was taken by a direct request, so the game starts again to open with the
            // new state. On a day when the request is refused, this second start is left out.
            Quit();
            Launch();
            ReachCity();
        }
        // Clears at most six windows that come before the sign-in. In the city there is nothing to
        // go back from, so the bag is opened instead, and the next round closes it again.
        for (int windows = 0; TopWindow() != UIName::UI_SignIn7Days_win && windows < 6; ++windows) {
            TopWindow() == UIName::UI_City ? Tap("bag button") : Back();
            Wait(1.5);
        }
        Take("ArrireBtn");
        Wait(1);
        for (int windows = 0; TopWindow() != FeastUI::kName && TopWindow() != UIName::UI_City && windows < 6;
             ++windows) {
            Back();
            Wait(1.5);
        }
        // Has to be read before the return to the main screen, which leaves the celebration.
        hasCelebrated_ = TopWindow() == FeastUI::kName;
        BackToMainScreen();
    }

    void BuyFromEveryTab() {
        BackToMainScreen();
        Tap("Shop");
        for (const auto& [tab, price] : {std::pair{"Crystals", "$0.99"}, {"Packs", "$4.99"}, {"Today", "$0.99"}}) {
            Tap(fmt::format("points/{}", tab));
            Wait(1);
            Buy(price);
        }
        Tap("points/Items");
        Tap("loopScrollRectHot/buy");
        Tap("buyAll");
        Tap("costGroup");
        WaitForWindow(UIName::UI_Shop);
        // Exactly one: the three purchases for money above must not have gone out as this request.
        EXPECT_EQ(CountSent(RouteName::BuyItem), 1);

        Open("activityWeal", Word("Event.WeekCard"));
        Buy("$2.99");
        Take("loopScrollRectWeek/" + Word("Btn.Get"));
        Open("activityWeal", Word("Event.MonthCard"));
        Buy("$1.99");
        Take("getAwardGo");
        Open("activityWeal", Word("Event.Subscription"));
        // This opens the terms; the purchase itself begins with "agree", which therefore is the
        // button given to Buy.
        Tap("30 days for $6.99");
        Buy("agree");
        WaitFor(Word("Subscription.Yours"));
    }

    // All three callers train troops beforehand. Together with the five helps counted here on the
    // server, that gives two rewards to claim before the first chest is taken.
    void TakeTheDaysChest() {
        Change([](server::Player& player) { server::ActionCounter(TaskKindId::HelpAllies).Count(player, 5); });
        BackToMainScreen();
        Tap("Tasks");
        Tap("Today");
        Wait(0.5);
        for (int task = 0; task < 2; ++task) {
            Tap("dailyScrollView/rewardBtn");
            Wait(1);
        }
        Take("activitys#1");
    }

    // The reward comes by mail and is collected later, in FightForTheCrown, so this day has to be
    // played before that one.
    void BreakASwarm() {
        BackToMainScreen();
        war.OpenSwarmEvent();
        Tap("searchNormal");
        Wait(5);
        Tap("MapButton.Details");
        Tap("attack");
        war.CallRally();
        war.FinishLeg();
        Pass(3600);
    }

    void PlayTheFirstDay() {
        TrainInAHurry();
        CallHeroes();
        BuyFromEveryTab();
        for (const char* title : {"Builders' days", "The first week"}) TakeFrom("activity", title);
        TakeFrom("activityWeal", "Tell a friend", "visit");
        Open("activityWeal", "Growth fund");
        Buy("buttonGo");
        Take("receiveButton");
        TakeTheDaysChest();

        lord.PassUntilDay(Crusader::kApplyDay);
        lord.OpenActivity("War for the capitals");
        Tap("Duskhold");
        Tap("applyButton");
        WaitFor("[GCO]Good Company");
    }

    void PlayTheThirdDay() {
        ComeBackOnDay(3);
        TrainInAHurry();
        TakeTheDaysChest();
    }

    void PlayTheSixthDay() {
        ComeBackOnDay(6);
        BreakASwarm();
    }

    // Sends 50 lancers five times, 250 in all, though only 100 are given. The hour after each
    // march brings them home for the next one.
    void Hunt() {
        GiveTroops(MapSetup::kLancers, 100);
        for (int hunt = 0; hunt < 5; ++hunt) {
            Change([](server::Player& player) {
                const auto husk = MapSetup::PutWild(player, server::Wilds::Monster, 1);
                MapSetup::Send(player, Msg::MarchType::Battle, husk, 50);
            });
            Pass(3600);
        }
        // Events ask a city of this size for husks of these levels, which are too strong for this army.
        Change([](server::Player& player) {
            // Counts ten victories at level 18 and ten at level 20 directly, without a battle.
            for (const int level : {18, 20}) server::ActionCounter(TaskKindId::BeatMonsters).Count(player, 10, level);
        });
        Settle();
    }

    void PlayTheEighthDay() {
        ComeBackOnDay(8);
        EXPECT_TRUE(hasCelebrated_) << "the first season begins";
        TrainInAHurry();
        Hunt();
        TakeFrom("activity", "Orders of the hour");
        Open("activity", "Exchange");
        // A tap on the number beside the offer must do nothing. This is checked before the real
        // button is used, since afterwards the count would no longer be zero.
        Tap("exchangeCountText");
        Settle();
        EXPECT_EQ(CountSent(RouteName::DoExchangeItem), 0) << "only the offer's button trades";
        Take("exchangeButton");
    }

    void PlayTheTenthDay() {
        ComeBackOnDay(10);
        TrainInAHurry();
        Hunt();
        TakeFrom("activity", "Best alliances");
        TakeFrom("activityWeal", "Login rewards", "Day 1");
        ComeBackOnDay(13);
        // Read after the restart on day 13, so that only what this hunt brings is compared.
        const int drops = Model<BagModel>()->GetBagInfoForId(ItemId::HeroExp500)->count;
        Hunt();
        EXPECT_GT(Model<BagModel>()->GetBagInfoForId(ItemId::HeroExp500)->count, drops)
            << "the husk hunt pays by itself";
    }

    void FightForACapital() {
        ComeBackOnDay(Crusader::kCapitalsDay);
        for (int batch = 0; batch < 4; ++batch) TrainInAHurry();  // raises the player's place in the contest
        TakeTheDaysChest();
        Open("activity", "War for the capitals");
        Wait(1);
        // Taps a point 50 units beside the marker's origin, in the marker's own coordinates,
        // rather than the marker's centre.
        Tap(Find("posText")->Rect()->LocalToScreen({50, 0}));
        lord.Attack(Crusader::kCapital);
    }

    void FightForTheCrown() {
        ComeBackOnDay(Crusader::kCrownDay);
        CollectMail(Word("SystemMail.1112"));  // rewards for the swarm
        CollectMail(Word("SystemMail.3002"));  // rewards for the capital
        CollectMail(Word("SystemMail.1101"));
        TakeFrom("activity", "The first week", "take boxes");
        BackToMainScreen();
        Tap("milestoneGo");
        Wait(2);
        Take("Milepost_cell(Clone)/button");
        Open("activity", "War for the crown");
        Tap("Go to king's city");
        lord.Attack(Crusader::kKingsCity);
        lord.PassUntilDay(Crusader::kCrownDay + 1);
        CollectMail(Word("SystemMail.3002"));
    }

    void EndTheSeason() {
        ComeBackOnDay(14);
        // The tasks of a large city ask for more than this player does in two weeks.
        Change([](server::Player& player) {
            // Adds the score that row 101 of the stage table asks for, so the first reward opens
            // whatever the player has earned before.
            server::AddPassScore(player, WarPassStageRewardManager::Instance()->GetDataByID(101)->GetScore());
        });
        TapOffer("btnWarPass");
        Wait(2);
        Take("normal/Warpass_NoItemName_cell(Clone)");
        if (Sees("btnOneKey")) Take("btnOneKey");
        // The paid row is taken only after this purchase; the free one was taken above.
        Buy("btnBuy");
        Take("high/Warpass_NoItemName_cell(Clone)");
        Open("activity", "Days of duels");
        WaitFor("Starts in");
        lord.PassUntilDay(15);
        Open("activity", "Days of duels");
        WaitFor("Points in stage 1");
    }

    void PlayTheFourthWeek() {
        ComeBackOnDay(22);
        TrainInAHurry();
        Hunt();
        TakeFrom("activity", "Best hunters");
        constexpr int kSkinEvent = 13, kCallsBefore = 350;
        Change([](server::Player& player) {
            // Starts the event's counter at 350, so that at most 30 rounds of CallHeroes are
            // enough to finish it. The loop stops as soon as the client knows that the event is
            // finished.
            server::Participation::In(player, kSkinEvent).info.cuRewardCount = kCallsBefore;
        });
        for (int calls = 0; calls < 30 && !Model<ActivityModel>()->GetActivityInfo(kSkinEvent)->isFinish; ++calls)
            CallHeroes();
        Open("activity", "New plating");
        WaitFor("ToSee");
    }

    bool hasCelebrated_ = false;  // whether a season was celebrated when the player came back
    Crusader lord{*this};
    WarPlayer war{*this};
};

TEST_F(TwoWeeksTest, EveryActivityThePassAndTheShopGiveSomething) {
    PlayTheFirstDay();
    PlayTheThirdDay();
    FightForACapital();
    PlayTheSixthDay();
    FightForTheCrown();
    PlayTheEighthDay();
    PlayTheTenthDay();
    EndTheSeason();
    PlayTheFourthWeek();
}

}  // namespace
