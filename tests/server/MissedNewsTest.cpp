/*
 * Plays one list of changes in two games, with the connection up and with it cut just before each
 * change, and compares the texts on the screen. Each entry pairs a window to open with something
 * done to the player's record on the server. See goes through the whole list in one game and
 * returns one description per entry, so that the results can be compared index by index. Both runs
 * need the same random numbers and the same background events, or they would differ for other
 * reasons.
 */
#include <regex>

#include "engine/Dice.h"
#include "rules/BuildType.h"
#include "rules/ItemId.h"
#include "server/alliance/Alliance.h"
#include "server/city/Bag.h"
#include "server/hero/Heroes.h"
#include "tests/support/GameTest.h"
#include "tests/support/HallPlayer.h"
#include "tests/support/Post.h"
#include "ui/text/LocalizationMgr.h"

namespace {

using Change = Playthrough::PlayerChange;

// Something that changes while the player looks at it.
struct News {
    const char* name;
    std::function<void(Playthrough& game)> look;
    // Runs on the server once the window is open and, in the second run, once the line is cut.
    Change happen;
};

void LookAtTheTitan(Playthrough& game) {
    HallPlayer(game).OpenTitan();
    game.Tap("levelUp");
}

void LookAtTheThirdVipPage(Playthrough& game) {
    game.Tap("vipGo");
    for (int page = 0; page < 2; ++page) {
        game.Tap("nextLevelGo");
        game.Wait(1);
    }
}

void LookAtAnActivity(Playthrough& game) {
    game.Tap("activity");
    game.WaitForWindow(UIName::UI_Activity);
    game.ScrollTo("loopScrollRect/The first week", "loopScrollRect");
    game.Tap("loopScrollRect/The first week");
}

void LookAtWeekCards(Playthrough& game) {
    game.TapOffer("activityWeal");
    game.WaitForWindow(UIName::UI_Activity);
    game.Tap(Word("Event.WeekCard"));
}

void BeRemoved(server::Player& player) {
    server::Alliance::Of(player).Part(player.uid);
    player.Get<server::Membership>().invitations = {server::Alliance::All(player.world).back().Id()};  // no more come
    player.Push(Msg::NoticeKickOutAlliance{});
}

// Only the activity with the id 3 is touched. It is pushed whole, after all its tasks have got
// their new state.
void FulfilTasks(server::Player& player) {
    constexpr int kFirstWeek = 3;
    for (const auto& activity : player.Get<Msg::ActivityCenterData>().activity) {
        if (activity->id != kFirstWeek) continue;
        for (const auto& task : activity->Tasks) task->State = 2;
        player.Push(*activity);
    }
}

void GrowTitan(server::Player& player) {
    auto& titan = player.Get<Msg::TitanInfo>();
    titan.level = 5;
    player.Push(Msg::UpdateTitanData{.level = 5});
}

// Unlike GrowTitan, this changes the record without a push of its own, as does BuyCardElsewhere.
void EarnVipPoints(server::Player& player) { player.Get<Msg::VipInfo>().vipExp += 1; }

void BuyCardElsewhere(server::Player& player) {
    const auto& card = player.Get<Msg::WeekCardList>().weekCard.front();
    card->status = 1;
    card->remainDay = 7;
}

const News kNews[] = {
    {"ItemsCome", [](Playthrough& game) { game.Tap("Bag"); },
     [](server::Player& player) { server::Bag(player).Give(ItemId::Metal5K, 3); }},
    {"AHeroComes", [](Playthrough& game) { game.Tap("Heroes"); },
     [](server::Player& player) { server::Heroes(player).JoinOrAddShards(20010); }},
    {"TheTitanGrows", &LookAtTheTitan, &GrowTitan},
    {"VipPointsCome", &LookAtTheThirdVipPage, &EarnVipPoints},
    {"TasksAreDone", &LookAtAnActivity, &FulfilTasks},
    {"ACardIsBoughtElsewhere", &LookAtWeekCards, &BuyCardElsewhere},
    {"MailComes", [](Playthrough& game) { Post::OpenTab(game, MailTypeSystem); },
     [](server::Player& player) {
         server::SendSystemMail(player, SystemMailId::News, {"", "one"});
     }},
    {"HeIsRemovedFromHisAlliance", [](Playthrough& game) { game.Tap("Alliance"); }, &BeRemoved},
};

// Returns all texts on the screen after each change, without running times.
std::vector<std::string> See(bool isConnected) {
    Dice::Seed(7);  // the same random results in both cases
    Playthrough game;
    HallPlayer(game).Give();
    game.GiveBuilding(10, BuildType::WarShip);
    JoinAnAlliance(game);
    game.Start();
    // Each login delays what bots say, so they would talk only in one of the two cases.
    game.Change([](server::Player& player) { player.world.StopTimer("SmallTalk", 0, 0); });
    std::vector<std::string> seen;
    // All entries share one game, so their changes pile up. What a later window shows can depend
    // on the entries before it.
    for (const News& news : kNews) {
        SCOPED_TRACE(news.name);
        game.BackToMainScreen();
        try {
            news.look(game);
            game.Wait(1);
            // The window has had a second to settle, so the change meets it open and not still
            // loading.
            if (!isConnected) game.CutConnection();
            game.Server().Change(game.Uid(), news.happen);
            game.Wait(1);
            game.WaitUntilOnline();
            game.Wait(6);
            // Running times would differ by seconds between the runs. "1:02:33" and "00:59" both
            // become "(a time)", while plain numbers such as "12" stay and are compared.
            seen.push_back(std::regex_replace(game.Describe(), std::regex(R"(\d+(:\d\d)+)"), "(a time)"));
        } catch (const PlayError& problem) {
            // A failed step adds no text, so the result is shorter than kNews. The size checks in
            // the test notice this before the indices are used.
            ADD_FAILURE() << problem.what();
        }
    }
    EXPECT_THAT(game.Complaints(), testing::IsEmpty());
    return seen;
}

// Changes that happen while the connection is lost have to look as if they had been pushed at once.
TEST(MissedNewsTest, AllOfItIsSeenWhenTheLineIsBack) {
    // The connected run is first, and its game has ended before the second begins.
    const auto heard = See(/*isConnected=*/true), missed = See(/*isConnected=*/false);
    ASSERT_EQ(heard.size(), std::size(kNews));
    ASSERT_EQ(missed.size(), std::size(kNews));
    for (size_t i = 0; i < std::size(kNews); ++i) EXPECT_EQ(missed[i], heard[i]) << kNews[i].name;
}

}  // namespace
