#include "core/PlayerPreferenceData.h"
#include "engine/input/Input.h"
#include "protocol/RouteName.h"
#include "rules/BuildType.h"
#include "rules/ItemId.h"
#include "server/city/Bag.h"
#include "tests/city/WaysToButtons.h"
#include "tests/support/GameTest.h"
#include "tests/support/HallPlayer.h"
#include "tests/support/InACopy.h"
#include "tests/support/Talk.h"
#include "ui/text/LocalizationMgr.h"
#include "ui/windows/UIManager.h"

namespace {

constexpr int kLaboratory = 4, kAllianceHall = 10, kBarracks = 20, kHospital = 21, kWarehouse = 24, kSoldier = 10101,
              kCurrents = 102, kScaffolds = 103, kWonMission = 101, kRunway = 105;

// A button whose every request spends something.
struct SpendingButton {
    const char* name;
    std::string_view route;
    std::function<void(Playthrough& game)> open;
    std::string button;
    double impatience = 0.3;  // the response time, in seconds, from which on an impatient tap must not count
};
void PrintTo(const SpendingButton& row, std::ostream* out) { *out << row.name; }

// Taps one element after the other. "@Btn.Get" stands for the text of that key.
auto Taps(std::vector<std::string> elements) {
    return [=](Playthrough& game) {
        for (const std::string& element : elements) {
            game.Tap(element.starts_with('@') ? Word(element.substr(1)) : element);
            game.Wait(0.6);
        }
    };
}

void OpenTitanEquipment(Playthrough& game) {
    HallPlayer player(game);
    player.OpenTitan();
    player.Tap("slots/equipment");
    player.Tap("equipBtn");
}

void OpenBuildingSpeedUp(Playthrough& game) {
    game.GiveItem(ItemId::SpeedUpBuilding1M, 12);
    Visit(kBarracks, "Upgrade", UIName::UI_BuildingLevelUp)(game);
    game.Tap("startFinishBtn");
    game.WaitForWindow(UIName::UI_City);
    game.Wait(1.5);
    Visit(kBarracks, "Speed up", UIName::UI_QuickUseSpeedUp)(game);
}

void OpenBag(Playthrough& game) {
    game.GiveItem(ItemId::Stamina10, 12);
    game.Tap("bag button");
}

void OpenTitanFood(Playthrough& game) {
    game.GiveItem(ItemId::TitanExp100, 12);
    HallPlayer(game).OpenTitan();
    game.Tap("levelUp");
}

void OpenAllianceTechnology(Playthrough& game) {
    game.Pass(3600);  // new members have to wait before they may donate
    game.BackToMainScreen();
    Taps({"Alliance", "@Service.Technology", "AllianceTech_cell(Clone)"})(game);
}

void OpenMarket(Playthrough& game) {
    game.Pass(6 * 86400);  // it opens on the seventh day
    game.BackToMainScreen();
    game.GiveItem(ItemId::HeroExp2K, 100);
    game.Tap("activity");
    game.WaitForWindow(UIName::UI_Activity);
    game.ScrollTo("loopScrollRect/Exchange", "loopScrollRect");
    game.Tap("loopScrollRect/Exchange");
}

// A player who doesn't want to be asked before crystals are spent, and who taps again while nothing seems to happen.
class ImpatientTapsTest : public GameTest, public testing::WithParamInterface<SpendingButton> {
protected:
    ImpatientTapsTest() {
        HallPlayer(*this).Give();
        MarchPlayer(*this).GiveArmy();
        JoinAnAlliance(*this);
        GiveBuilding(kAllianceHall, BuildType::WarShip);
        GiveBuilding(kLaboratory, BuildType::Library, 9);
        GiveBuilding(kBarracks, BuildType::Assault, 7);
        GiveBuilding(kHospital, BuildType::Hospital, 3);
        GiveBuilding(kWarehouse, BuildType::Warehouse, 1);
        Change([](server::Player& player) {
            player.Get<Msg::BagList>().bagInfo.clear();
            server::Bag(player).Give(ItemId::TitanCore, 4);
            server::Bag(player).Give(ItemId::TitanScrap, 100);
            player.Get<Msg::TechnologyInfo>().TechnologyLvls = {{101, 1}, {kScaffolds, 2}};
            player.Get<Msg::PlayerInfo>().allianceScore = 5000;
            player.Get<Msg::SoldierList>().WoundedSoldiers = {{kSoldier, 500}};
            player.Get<Msg::ExpeditionList>().expeditions = {
                MakeRef<Msg::Expedition>(Msg::Expedition{.id = kWonMission, .star = {1, 1, 1}}),
                MakeRef<Msg::Expedition>(Msg::Expedition{.id = kRunway, .star = {1, 1, 1}, .count = 1})};
        });
    }

    // Taps the button until the answer can be seen, and a few times more if a question opens. Returns the number of
    // requests that the server has received.
    int TapUntilAnswered(double delay, double pause) {
        constexpr double kReaction = 0.15;
        const int before = CountSent(GetParam().route);
        DelayServer(delay);
        Tap(GetParam().button);
        const Vector2 place = Input::Current().PointerPosition();
        const double seen = Clock::RealTime() + delay + kReaction;
        int tapsOnQuestion = 0;
        const auto tapsOn = [&] {
            if (TopWindow() == UIName::UI_ConfirmPopup) return ++tapsOnQuestion < 4;
            return Clock::RealTime() < seen;
        };
        for (Wait(pause); tapsOn(); Wait(pause)) Tap(place);
        Wait(2);
        return CountSent(GetParam().route) - before;
    }
};

TEST_P(ImpatientTapsTest, SpendOnce) {
    Start();
    PlayerPreferenceData::IsOpenPaymentTips.Set(true);
    GetParam().open(*this);
    Wait(1);
    for (const auto& [delay, pause] : {std::pair(0.4, 0.05), {0.4, 0.35}, {GetParam().impatience, 0.35}})
        EXPECT_EQ(InACopy(*this, [&] { return std::to_string(TapUntilAnswered(delay, pause)); }), "1")
            << "answered after " << delay << " s, with pauses of " << pause << " s";
}

// The response comes so soon that each of these taps counts. But the first one changes the price.
class NewPriceTest : public ImpatientTapsTest {};

TEST_P(NewPriceTest, IsNotPaidByQuickTaps) {
    Start();
    PlayerPreferenceData::IsOpenPaymentTips.Set(true);
    GetParam().open(*this);
    Wait(1);
    DelayServer(0.1);
    Tap(GetParam().button);
    const Vector2 place = Input::Current().PointerPosition();
    for (int tap = 0; tap < 2; ++tap) Wait(0.3), Tap(place);
    WaitForWindow(UIName::UI_ConfirmPopup);
    EXPECT_EQ(CountSent(GetParam().route), 1);
}

INSTANTIATE_TEST_SUITE_P(
    Buttons, NewPriceTest,
    testing::Values(SpendingButton{"FreeSupplies", RouteName::RefreshSupply, Taps({"Alliance", "@Service.Supplies"}),
                                   "btnFree"},
                    SpendingButton{"NextLevel", RouteName::UpgradeBuilding,
                                   Visit(kBarracks, "Upgrade", UIName::UI_BuildingLevelUp), "finishNowBtn"},
                    SpendingButton{"LastAttempt", RouteName::SweepPve,
                                   Taps({"Missions", "The old runway", "moppingBtn"}), "tenTimes"}),
    [](const auto& row) { return row.param.name; });

// The player has many of what the button uses, so quick taps are meant. Only the second one isn't counted, because it
// may be half of a double tap.
class QuickTapsTest : public ImpatientTapsTest {
protected:
    QuickTapsTest() { GiveBuilding(kBarracks, BuildType::Assault, 8); }
    int CountOrders(int taps, double apart, double delay) {
        constexpr double kPress = 0.06;
        const int before = CountSent(GetParam().route);
        DelayServer(delay);
        Hold(GetParam().button, kPress);
        const Vector2 place = Input::Current().PointerPosition();
        for (int tap = 1; tap < taps; ++tap) {
            Wait(apart - kPress);
            Hold(place, kPress);
        }
        Wait(3);
        return CountSent(GetParam().route) - before;
    }
};

TEST_P(QuickTapsTest, NearlyAllCount) {
    Start();
    GetParam().open(*this);
    Wait(1);
    const struct {
        int taps;
        double apart, delay;  // seconds from one press to the next, and until the response
        int orders;
    } cases[] = {{2, 0.12, 0.1, 1}, {5, 0.12, 0.1, 4}, {5, 0.35, 0.3, 5}};
    for (const auto& [taps, apart, delay, orders] : cases)
        EXPECT_EQ(InACopy(*this, [&] { return std::to_string(CountOrders(taps, apart, delay)); }),
                  std::to_string(orders))
            << taps << " taps, each after " << apart << " s, with responses after " << delay << " s";
}

INSTANTIATE_TEST_SUITE_P(Buttons, QuickTapsTest,
                         testing::Values(SpendingButton{"SpeedUpABuilding", RouteName::QuickUseItem,
                                                        &OpenBuildingSpeedUp, "useBtn"},
                                         SpendingButton{"UseAnItem", RouteName::UseItems, &OpenBag, "useBtnGo"},
                                         SpendingButton{"FeedTheTitan", RouteName::AddTitanExp, &OpenTitanFood, "food"},
                                         SpendingButton{"DonateResources", RouteName::DonateAllianceTech,
                                                        &OpenAllianceTechnology, "CostResourceText"}),
                         [](const auto& row) { return row.param.name; });

INSTANTIATE_TEST_SUITE_P(
    Buttons, ImpatientTapsTest,
    testing::Values(
        SpendingButton{"Upgrade", RouteName::UpgradeBuilding, Visit(kBarracks, "Upgrade", UIName::UI_BuildingLevelUp),
                       "finishNowBtn"},
        SpendingButton{"Research", RouteName::Research, OpenResearch(kScaffolds), "finishNow"},
        SpendingButton{"ResearchForResources", RouteName::Research, OpenResearch(kCurrents), "finishNow"},
        SpendingButton{"UpgradeForResources", RouteName::UpgradeBuilding,
                       Visit(kWarehouse, "Upgrade", UIName::UI_BuildingLevelUp), "finishNowBtn"},
        SpendingButton{"Train", RouteName::TrainTroops, Visit(kBarracks, "Train", UIName::UI_TrainTroop), "trainNow"},
        SpendingButton{"Heal", RouteName::InjuredSoldiers, Visit(kHospital, "Heal", UIName::UI_BuildingTreatmentUI),
                       "RightFinishBtn"},
        SpendingButton{"Donate", RouteName::DonateAllianceTech, &OpenAllianceTechnology, "CostMoneyText"},
        SpendingButton{"DonateResources", RouteName::DonateAllianceTech, &OpenAllianceTechnology, "CostResourceText",
                       0.35},
        SpendingButton{"RenewEffects", RouteName::RefreshTitanEffect, &OpenTitanEquipment, "refreshBtn"},
        SpendingButton{"SpeedUpABuilding", RouteName::QuickUseItem, &OpenBuildingSpeedUp, "useBtn", 0.35},
        SpendingButton{"SpeedUpAMarch", RouteName::QuickUseItem, &OpenMarchSpeedUp, "buyBtn"},
        SpendingButton{"BuyWithHonour", RouteName::BuyItemFromAllianceShop,
                       Taps({"Alliance", "@Service.Goods", "AllianceShop_cell(Clone)"}), "confirm"},
        SpendingButton{"Exchange", RouteName::DoExchangeItem, &OpenMarket, "exchangeButton"},
        SpendingButton{"Sweep", RouteName::SweepPve, Taps({"Missions", "The crater's rim", "moppingBtn"}), "tenTimes"}),
    [](const auto& row) { return row.param.name; });

}  // namespace
