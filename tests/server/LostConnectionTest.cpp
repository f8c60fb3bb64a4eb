#include <regex>

#include "engine/Dice.h"
#include "protocol/RouteName.h"
#include "rules/Offers.h"
#include "tests/support/GameTest.h"
#include "tests/support/Talk.h"
#include "ui/text/LocalizationMgr.h"

namespace {

constexpr int kPlot = 20, kBarracks = 12, kHospital = 11, kHallPlot = 10, kHall = 10, kLancers = 10101;
constexpr int kMetalPack = 5002202, kSupplyChest = 5005002;

enum class Line { IsSlow, LosesRequest, LosesAnswer };

struct Deed {
    using Action = std::function<void(Playthrough& game)>;
    const char* name;
    std::string_view route;  // of its request
    Action prepare, act;
    Action look = {};  // at what the first screen does not show

    friend void PrintTo(const Deed& deed, std::ostream* output) { *output << deed.name; }
};

Deed::Action Taps(const char* element) {
    return [element](Playthrough& game) { game.Tap(element); };
}

void OpenBag(Playthrough& game) {
    game.Change([](server::Player& player) { player.Get<Msg::BagList>().bagInfo.clear(); });
    game.GiveItem(kMetalPack, 2);
    game.GiveItem(kSupplyChest);
    game.Start();
    game.Tap("Bag");
    game.WaitForWindow(UIName::UI_BagView);
}

void ChooseChest(Playthrough& game) {
    OpenBag(game);
    game.Tap("Others");
}

void SeeResourcesInBag(Playthrough& game) {
    game.Back();  // from what was in the chest
    game.Tap("Resources");
    game.Wait(1);
}

void ChooseCard(Playthrough& game) {
    game.Start();
    game.Tap("activityWeal");
    game.WaitForWindow(UIName::UI_Activity);
    game.Tap(Word("Event.WeekCard"));
    game.Tap("$2.99");
}

void OpenSupplies(Playthrough& game) {
    game.GiveBuilding(kHallPlot, kHall);
    JoinAnAlliance(game);
    game.Start();
    game.Tap("Alliance");
    game.WaitForWindow(UIName::UI_Alliance);
    game.Tap(Word("Service.Supplies"));
}

void Heal(Playthrough& game) {
    game.GiveRiches();
    game.GiveBuilding(kPlot, kHospital, 3);
    game.Change([](server::Player& player) { player.Get<Msg::SoldierList>().WoundedSoldiers = {{kLancers, 30}}; });
    game.Start();
    game.Ask(RouteName::InjuredSoldiers, Msg::InjuredSoldiers{.soldiers = {{kLancers, 30}}});
    game.Pass(7200);
}

void ChooseToStopUpgrade(Playthrough& game) {
    game.GiveRiches();
    game.GiveShipLevel(10);
    game.GiveBuilding(kPlot, kBarracks, 5);
    game.Start();
    game.Ask(RouteName::UpgradeBuilding, Msg::UpgradeBuilding{.blockId = kPlot});
    game.TapPlot(kPlot);
    game.Tap("Details");
    game.Tap("cancelUpgradeGo");
}

const Deed kDeeds[] = {
    {"UsesItems", RouteName::UseItems, &OpenBag, Taps("Use")},
    {"OpensAChest", RouteName::UseItems, &ChooseChest, Taps("Use"), &SeeResourcesInBag},
    {"BuysACard", kLocalPurchaseRoute, &ChooseCard, Taps("normalGroup")},
    {"AsksForOtherSupplies", RouteName::RefreshSupply, &OpenSupplies, Taps("btnFree")},
    {"CollectsTheHealed", RouteName::GainWoundedSoldiers, &Heal, [](Playthrough& game) { game.TapPlot(kPlot); }},
    {"StopsAnUpgrade", RouteName::CancelUpgradeBuilding, &ChooseToStopUpgrade, Taps("normalGroup")},
};

// Without the times on it, which run.
std::string ScreenAfter(const Deed& deed, Line line) {
    Dice::Seed(7);  // he has the same luck with each line
    Playthrough game;
    deed.prepare(game);
    game.Wait(1);
    bool isDone = false;
    game.Server().onRequest = [&, usual = game.Server().onRequest](std::string_view route, std::string_view body) {
        if (route != deed.route || std::exchange(isDone, true)) return usual(route, body);
        if (line == Line::LosesRequest) {
            game.CutConnection();
            return 1;
        }
        if (line == Line::LosesAnswer) {
            game.AllowError("network is error");
            game.Server().faults.packagesLeft = 0;
        }
        return usual(route, body);
    };
    game.DelayServer(line == Line::IsSlow ? 1 : 0);
    deed.act(game);
    game.Wait(2);
    game.DelayServer(0);
    game.WaitUntilOnline();
    game.Wait(5);
    if (deed.look) deed.look(game);
    EXPECT_TRUE(isDone);
    EXPECT_THAT(game.Complaints(), testing::IsEmpty());
    return std::regex_replace(game.Describe(), std::regex(R"(\d+(:\d\d)+)"), "(a time)");
}

// The connection breaks just when he does something. When it is back, all looks as if it had only been slow.
class LostConnectionTest : public testing::TestWithParam<Deed> {};

TEST_P(LostConnectionTest, LooksLikeASlowOne) {
    const std::string expected = ScreenAfter(GetParam(), Line::IsSlow);
    EXPECT_EQ(ScreenAfter(GetParam(), Line::LosesRequest), expected);
    EXPECT_EQ(ScreenAfter(GetParam(), Line::LosesAnswer), expected);
}

INSTANTIATE_TEST_SUITE_P(WhenHe, LostConnectionTest, testing::ValuesIn(kDeeds), testing::PrintToStringParamName());

}  // namespace
