#include <regex>

#include "alliance/members/AllianceModel.h"
#include "player/ResourceType.h"
#include "protocol/RouteName.h"
#include "rules/TerritoryRules.h"
#include "server/alliance/Alliance.h"
#include "server/alliance/territory/Estate.h"
#include "server/city/Bag.h"
#include "server/city/Buffs.h"
#include "server/hero/Exploration.h"
#include "server/player/Strength.h"
#include "server/world/NeighbourLife.h"
#include "server/world/marches/March.h"
#include "tests/support/GameTest.h"
#include "tests/support/InACopy.h"
#include "tests/support/ShownTexts.h"
#include "tests/support/WarPlayer.h"
#include "ui/text/LocalizationMgr.h"
#include "ui/windows/BaseUI.h"
#include "ui/windows/UIManager.h"

namespace {

constexpr int kHour = 3600, kPatience = 3;  // seconds

// If the game stays open over midnight until the device sleeps, a window has to show the same as one that is newly
// opened then.
class AwayTest : public GameTest {
protected:
    struct Screen {
        std::string name;
        std::function<void()> open;  // opens the window from the main screen
        double seconds = kPatience;  // until it has shown everything
    };

    static std::function<void()> Window(std::string_view name, const Values& parameters = {}) {
        return [name, parameters] { UIManager::OpenMenuUI(name, parameters); };
    }
    std::function<void()> Taps(std::vector<std::string> elements) {
        return [this, elements] {
            for (const std::string& element : elements) Tap(element);
        };
    }

    Screen Event(const std::string& title) {
        return {title, [this, name = "loopScrollRect/" + title] {
                    Tap("activity");
                    WaitForWindow(UIName::UI_Activity);
                    ScrollTo(name, "loopScrollRect");
                    Tap(name);
                }};
    }

    // Each from the same moment, usually an hour before midnight.
    void LeaveOpen(const std::vector<Screen>& screens) {
        for (const Screen& screen : screens) {
            const std::string wrong = InACopy(*this, [&] { return SpendTheNight(screen); });
            EXPECT_TRUE(wrong.empty()) << screen.name << ": " << wrong;
        }
    }

private:
    std::string SpendTheNight(const Screen& screen) {
        Show(screen);
        if (!std::ranges::any_of(Texts(), [](const auto& text) { return !TimesIn(text.second).empty(); }))
            return "it shows no time";
        Pass(kHour);
        Sleep(kHour);
        Wait(screen.seconds);
        const ShownTexts left = Texts();
        BackToMainScreen();
        Show(screen);
        return fmt::format("{}{}", Difference(left, Texts(), 3 * screen.seconds), fmt::join(Complaints(), "\n"));
    }

    // The device does: the clock goes on, and nothing else.
    static void Sleep(double seconds) {
        Clock::Advance(seconds);
        Clock::SetManual(Clock::UnixTime());  // the next frame is as short as any
    }

    void Show(const Screen& screen) {
        screen.open();
        Wait(screen.seconds);
    }

    static ShownTexts Texts() { return TextsOf(UIManager::GetCurrentUI()->Owner()); }

    // Returns the times in a text, such as "1d 02:03:04" or "03:04", in seconds.
    static std::vector<int> TimesIn(const std::string& text) {
        static const std::regex time("(?:(\\d+)d )?(?:(-?\\d+):)?(-?\\d\\d):(-?\\d\\d)");
        std::vector<int> found;
        for (std::sregex_iterator match(text.begin(), text.end(), time), end; match != end; ++match) {
            const auto part = [&](int group) { return (*match)[group].matched ? std::stoi((*match)[group]) : 0; };
            found.push_back(((part(1) * 24 + part(2)) * 60 + part(3)) * 60 + part(4));
        }
        return found;
    }

    // Texts without numbers may be chosen by chance.
    static bool IsSame(const std::string& left, const std::string& anew, double tolerance) {
        const std::vector<int> before = TimesIn(left), after = TimesIn(anew);
        const auto hasDigit = [](const std::string& text) { return text.find_first_of("0123456789") != text.npos; };
        if (before.empty() && after.empty()) return left == anew || !(hasDigit(left) || hasDigit(anew));
        return std::ranges::equal(before, after, [&](int a, int b) { return std::abs(a - b) <= tolerance; });
    }

    static std::string Difference(ShownTexts left, ShownTexts anew, double tolerance) {
        std::string difference;
        for (const auto& [path, text] : ShownTexts(left)) anew.try_emplace(path);
        for (const auto& [path, text] : anew)
            if (!IsSame(left[path], text, tolerance))
                difference += fmt::format("\"{}\" in place of \"{}\" at {}\n", left[path], text, path);
        return difference;
    }
};

// A city where long work of each kind is running.
class CityLeftOpen : public AwayTest {
protected:
    static constexpr int kBarracks = 20, kHospital = 28, kBuilt = 22, kLong = 5 * 24 * kHour;
    static constexpr int kBuilding = 2, kResearch = 3;  // kinds of work

    CityLeftOpen() {
        GiveRiches();
        GiveFullCity();
        GiveHero(20010, 10);
        Change([](server::Player& player) {
            server::Alliance::Found(player.world, {.name = "Ashen Gate", .tag = "ASH", .flag = "103_3_5_104"},
                                    player.uid);
            player.Get<Msg::ExpeditionList>().curExpeditionId = 110;
            server::OpenExplorations(player);
            const auto now = static_cast<int32_t>(player.Now());
            player.Get<Msg::TrainingTroopList>().jobList = {MakeRef<Msg::Job>(Msg::Job{.id = MarchPlayer::kRecruit,
                                                                                       .jobType = 3,
                                                                                       .starTimeTS = now,
                                                                                       .blockId = kBarracks,
                                                                                       .count = 100,
                                                                                       .needTime = kLong,
                                                                                       .preNeedTime = kLong})};
            player.Get<Msg::InjuredSoldierInfo>() = {
                .soldiers = {{MarchPlayer::kRecruit, 50}}, .StartTime = now, .NeedTime = kLong};
        });
        Start();
        Pass(2 * 24 * kHour);  // until more has begun
        PassUntilHour(23);
        BackToMainScreen();
        Change([](server::Player& player) {
            const int64_t alliance = server::Alliance::Of(player).Id();
            player.world.Get<Msg::AllianceWarehouseInfo>(alliance).time =
                static_cast<int32_t>(player.Now() + 8 * kHour);
            player.world.Get<server::Structures>(0).gone.push_back(
                {.alliance = alliance, .id = TerritoryRules::kHeadquarters, .returns = player.Now() + 6 * kHour});
            for (const int buff : {2, 3}) server::StartBuff(player, buff, 9 * kHour);
            server::Strength(player, server::Strength::Marches).Spend(90);
        });
        Ask(RouteName::Research, Msg::Research{.techId = 101});
        Ask(RouteName::UpgradeBuilding, Msg::UpgradeBuilding{.blockId = kBuilt});
        Change([](server::Player& player) {
            for (const int work : {kBuilding, kResearch}) server::SpeedUp::Work(player, work, kBuilt, -9 * kHour);
        });
        Ask(RouteName::GetVipDailyReward, Msg::GetVipDailyReward{});
        AllianceModel::RefreshSupplyMessage();
        Settle();
        const auto& supplies = Model<AllianceModel>()->GetSupplies().playerSupplyList;
        Ask(RouteName::PublishSupply, Msg::PublishSupply{.id = supplies.at(0)->id});  // the free one
        Ask<Msg::UpdateItemData>(RouteName::RecruitHero, Msg::RecruitHero{.type = 1, .count = 1, .free = true});
        Wait(1);
    }
};

TEST_F(CityLeftOpen, ReadsLikeWindowsThatOpenAfterMidnight) {
    LeaveOpen({
        {"the main screen", [] {}},
        {"the pass", Window(UIName::UI_WarPass)},
        {"VIP", Window(UIName::UI_VIP)},
        {"the profile", Window(UIName::UI_PlayerInfo_win)},
        {"boosts", Window(UIName::UI_CityBuff)},
        {"the buffs", Taps({"buffBg"})},
        {"the tasks of the day", Taps({"Tasks", "Today"})},
        {"milestones", Window(UIName::UI_Milestone)},
        {"a plating that can be won", Window(UIName::UI_TitanActivity_DrawCard_win)},
        {"the heroes who can come", Window(UIName::UI_Gacha)},
        {"expeditions", Window(UIName::UI_HeroExplore)},
        {"strength for marches", Window(UIName::UI_AddExpeditionEnergy_win, {ResourceType::AddPlayerAction})},
        {"the alliance", Taps({"Alliance"})},
        {"its supplies", Window(UIName::UI_AllianceSupply)},
        {"its depot", Window(UIName::UI_AllianceDepot_win)},
        {"its technologies", Window(UIName::UI_AllianceTech, {2})},
        {"its land", Window(UIName::UI_Alliance, {2, 0})},
        {"research", Taps({"research"})},
        {"training", Window(UIName::UI_TrainTroop, {BuildType::Assault, kBarracks})},
        {"the hospital", Window(UIName::UI_BuildingTreatmentUI, {kHospital})},
        {"speed-ups", Window(UIName::UI_QuickUseSpeedUp, {kBuilt})},
    });
}

// If an event ends, the window goes back to its first page. So these are left open in the evening, when none ends.
TEST_F(CityLeftOpen, EventsReadLikeThoseThatOpenLater) {
    Pass(18 * 24 * kHour);
    PassUntilHour(20);
    BackToMainScreen();
    LeaveOpen({Event("Orders from the kitchen"), Event("Best hunters"), Event("New plating")});
}

// No event ends on the first night.
TEST_F(AwayTest, EventsReadLikeThoseThatOpenAfterMidnight) {
    GiveFullCity();
    Start();
    PassUntilHour(23);
    BackToMainScreen();
    LeaveOpen({Event("Contest of the plain"), Event("Builders' days")});
}

TEST_F(AwayTest, TheGiftOfTheSecondDayIsReadyOverNight) {
    Start();
    PassUntilHour(23);
    BackToMainScreen();
    LeaveOpen({{"the gift", Taps({"SecHeroNew"})}});
}

TEST_F(AwayTest, EventsThatAreAnnouncedAtMidnightAreListed) {
    GiveFullCity();
    GiveShipLevel(20);  // small cities have no part in the wars for castles
    Start();
    PassUntilHour(23);
    BackToMainScreen();
    Tap("activity");
    Wait(kPatience);
    EXPECT_FALSE(Sees("loopScrollRect/War for the capitals"));
    Pass(kHour + 60);
    BackToMainScreen();
    Tap("activity");
    WaitFor("loopScrollRect/War for the capitals");
}

class MapLeftOpen : public AwayTest {
protected:
    static constexpr double kTurnOfDeposit = 5;  // seconds for which the deposit shows its time and its amount in turn

    // Something new may come onto a tile while a defeat is still shown there.
    MapLeftOpen() { AllowError("data already die!!"); }
    void GoToMapAtNight() {
        war.Enlist();
        Start();
        PassUntilHour(23);
        Change([&](server::Player& player) {
            server::QuietenNeighbours(player.world);  // otherwise another rally could stand in the list after the night
            deposit = MapSetup::PutWild(player, server::Wilds::Metal, /*level=*/1).Point();
        });
        BackToMainScreen();
        OnTheMap::FlyOut(*this);
    }
    // Delays all marches on the map and all marches that wait to set out.
    void DelayMarches() {
        Change([](server::Player& player) {
            for (const int64_t id : player.world.Ids<server::March>()) {
                auto& march = player.world.Get<server::March>(id);
                if (!march.IsMoving() && !march.IsWaiting()) continue;
                march.end += 9 * kHour;
                march.plannedEnd += 9 * kHour;
                server::SpeedUpMarch(player.world, march, 0);
            }
        });
        Settle();
        Wait(1);
    }
    WarPlayer war{*this};
    Msg::WPoint deposit;  // a small one, so that the march is soon fully loaded
};

TEST_F(MapLeftOpen, MarchesGoOn) {
    GoToMapAtNight();
    war.LetNeighbourRally();
    war.FitOutHunt();
    war.Send();
    war.LetCome(Msg::MarchType::Battle);
    DelayMarches();
    LeaveOpen({{"the map", [] {}},
               {"the player's march", Taps({"marchAction0"})},
               {"the radar", Taps({"AttackWarnButton"})},
               {"an attack", Taps({"AttackWarnButton", "Check_btn"})},
               {"wars", [this] { war.OpenWars(); }},
               {"a rally", [this] {
                    war.OpenWars();
                    Tap("Details");
                }}});
}

TEST_F(MapLeftOpen, GatheringGoesOn) {
    GoToMapAtNight();
    war.Visit(deposit);
    war.Choose("Gather");
    war.Send();
    war.FinishLeg();
    Change([id = WarPlayer::OwnMarch()->id](server::Player& player) {
        server::Stay(player.world, server::March::Own(player, id), player.Now() + 9 * kHour);
    });
    const auto open = [this] {
        Tap("Gathering");
        war.Choose("Details", UIName::UI_GatherDetail);
    };
    LeaveOpen({{"the deposit", open, 2 * kTurnOfDeposit}});
}

}  // namespace
