#include <regex>

#include "city/buildings/BuildingInfoModel.h"
#include "city/buildings/JobModel.h"
#include "core/AppState.h"
#include "engine/Dice.h"
#include "engine/input/Input.h"
#include "events/tasks/TaskModel.h"
#include "protocol/RouteName.h"
#include "rules/BuildType.h"
#include "rules/ItemId.h"
#include "rules/Offers.h"
#include "server/events/Tasks.h"
#include "tests/support/Disagreements.h"
#include "tests/support/GameTest.h"
#include "tests/support/HallPlayer.h"
#include "tests/support/MarchPlayer.h"
#include "tests/support/Post.h"
#include "ui/text/LocalizationMgr.h"

namespace {

using Action = std::function<void(Playthrough& game)>;

// Taps these elements in order. "@Btn.Get" stands for the text with this key.
Action Taps(std::vector<std::string> elements) {
    return [elements](Playthrough& game) {
        for (const std::string& element : elements) {
            const size_t key = element.find('@');
            game.Tap(element.substr(0, key) + (key == element.npos ? "" : Word(element.substr(key + 1))));
        }
    };
}

// An action of the player with a single request, and the way to its button.
struct Deed {
    const char* name;
    std::string_view route;
    Action goThere, act;
    Action look = {};  // at what the screen does not show yet
};

// Actions that can be played one after the other with the same player.
struct Room {
    const char* name;
    Action prepare;
    std::vector<Deed> deeds;
};

// ---- The city

constexpr int kNewPlot = 22, kBarracks = 20, kMine = 103, kLaboratory = 4, kHospital = 21, kLancers = 10101;

void BuildCity(Playthrough& game) {
    game.GiveRiches();
    game.GiveShipLevel(10);
    game.GiveBuilding(kMine, BuildType::MineralFactory, 9);
    game.GiveBuilding(kLaboratory, BuildType::Library, 3);
    game.Change([](server::Player& player) { player.Get<Msg::PlayerInfo>().level = 11; });
    JoinAnAlliance(game);  // otherwise the game would advise the player to join one, with a random text
}

void RaiseArmy(Playthrough& game) {
    game.GiveRiches();
    game.GiveBuilding(kBarracks, BuildType::Assault, 5);
    game.GiveBuilding(kHospital, BuildType::Hospital, 3);
    game.Change([](server::Player& player) { player.Get<Msg::SoldierList>().WoundedSoldiers = {{kLancers, 100}}; });
}

Action Visits(int plot, std::vector<std::string> elements) {
    return [=](Playthrough& game) {
        game.TapPlot(plot);
        Taps(elements)(game);
        game.Wait(1);
    };
}

void FinishJobOn(Playthrough& game, int plot) {
    const auto job = Model<JobModel>()->GetJobOperationByBlockId(plot);
    game.Pass(job ? job->needTime + 2 : 0);
}

Action ComesWhenItIsDone(int plot) {
    return [plot](Playthrough& game) { FinishJobOn(game, plot); };
}

Action TapsPlot(int plot) {
    return [plot](Playthrough& game) { game.TapPlot(plot); };
}

const Room kCity{
    "City",
    &BuildCity,
    // The window closes by itself only if the completed task is known before the building is.
    {{"Builds", RouteName::CreateBuilding, Visits(kNewPlot, {"Build_btn"}), Taps({"finishNowBtn"}),
      [](Playthrough& game) { game.BackToMainScreen(); }},
     {"Upgrades", RouteName::UpgradeBuilding, Visits(kMine, {"Upgrade"}), Taps({"startFinishBtn"})},
     {"StopsTheWork", RouteName::CancelUpgradeBuilding, Visits(kMine, {"Details", "cancelUpgradeGo"}),
      Taps({"normalGroup"})},
     {"TearsDown", RouteName::DestoryBuild, Visits(kMine, {"Details", "cancelUpgradeGo"}), Taps({"normalGroup"})},
     {"KeepsItAfterAll", RouteName::CancelDestoryBuild, Visits(kMine, {"Details", "cancelUpgradeGo"}),
      Taps({"normalGroup"})},
     {"Researches", RouteName::Research, Visits(kLaboratory, {"@City.Research", "TechGroupInfoInfos", "Tech101"}),
      Taps({"startFinishBtn"})},
     {"ChoosesTalents", RouteName::TalentPage, Taps({"portrait", "@Btn.Strategy", "Strategy101", "AllBtn"}),
      [](Playthrough& game) { game.Back(); }, Taps({"portrait", "@Btn.Strategy"})}}};

const Room kArmy{
    "Army",
    &RaiseArmy,
    {{"Trains", RouteName::TrainTroops, Visits(kBarracks, {"Train"}), Taps({"train"})},
     {"CollectsTheTrained", RouteName::GainTroops, ComesWhenItIsDone(kBarracks), TapsPlot(kBarracks)},
     {"Heals", RouteName::InjuredSoldiers, Visits(kHospital, {"Heal"}), Taps({"CommonFinishBtn"})},
     {"CollectsTheHealed", RouteName::GainWoundedSoldiers, ComesWhenItIsDone(kHospital), TapsPlot(kHospital)}}};

// ---- The bag and the shops

void FillBag(Playthrough& game) {
    game.Change([](server::Player& player) { player.Get<Msg::BagList>().bagInfo.clear(); });
    game.GiveRiches();
    game.GiveShipLevel(10);
    game.GiveItem(ItemId::Metal5K, 2);
    game.GiveItem(ItemId::Supplies);
    game.Change([](server::Player& player) {
        server::SendSystemMail(player, SystemMailId::GiftCode, {}, {{ItemId::Diamonds, 70}});
    });
}

void LookForResources(Playthrough& game) {
    game.Back();  // from what was in the chest
    game.Tap("Resources");
}

// It opens on the seventh day.
void OpenMarket(Playthrough& game) {
    game.Pass(6 * server::kDay);
    game.BackToMainScreen();
    game.GiveItem(ItemId::HeroExp2K, 20);
    game.Tap("activity");
    game.WaitForWindow(UIName::UI_Activity);
    game.ScrollTo("loopScrollRect/Exchange", "loopScrollRect");
    game.Tap("loopScrollRect/Exchange");
}

void OpenWeekCards(Playthrough& game) {
    game.TapOffer("activityWeal");
    game.WaitForWindow(UIName::UI_Activity);
    game.Tap(Word("Event.WeekCard"));
}

const Room kShop{
    "Shop",
    &FillBag,
    {{"UsesItems", RouteName::UseItems, Taps({"Bag"}), Taps({"Use"})},
     {"OpensAChest", RouteName::UseItems, Taps({"Bag", "Others"}), Taps({"Use"}), &LookForResources},
     {"BuysACard", kLocalPurchaseRoute,
      [](Playthrough& game) {
          OpenWeekCards(game);
          game.Tap("$2.99");
      },
      Taps({"normalGroup"})},
     {"TakesTheGiftOfACard", RouteName::GetWeekCardGift, &OpenWeekCards, Taps({"loopScrollRectWeek/@Btn.Get"})},
     {"BuysAPack", kLocalPurchaseRoute, Taps({"Shop", "points/Packs", "$0.99"}), Taps({"normalGroup"})},
     {"BuysItems", RouteName::BuyItem, Taps({"Shop", "points/Items", "loopScrollRectHot/buy", "buyAll"}),
      Taps({"costGroup"})},
     {"CollectsAGift", RouteName::RecvItem, [](Playthrough& game) { Post::OpenTab(game, MailTypeSystem); },
      Taps({"Claim"})},
     {"Trades", RouteName::DoExchangeItem, &OpenMarket, Taps({"exchangeButton"})}}};

// ---- Rewards

void EarnRewards(Playthrough& game) {
    constexpr int kFirstTask = 1001;
    game.GiveShipLevel(8);
    game.Change([](server::Player& player) {
        player.Get<Msg::MainTasks>().Tasks = {
            MakeRef<Msg::TaskInfo>(Msg::TaskInfo{.TaskId = kFirstTask, .State = TaskState::Done})};
    });
}

void OpenThePass(Playthrough& game) {
    constexpr int kPointsOfSomeBoxes = 500;
    game.Change([](server::Player& player) { server::AddPassScore(player, kPointsOfSomeBoxes); });
    game.TapOffer("btnWarPass");
    game.WaitForWindow(UIName::UI_WarPass);
}

void FulfilATask(Playthrough& game) {
    constexpr int kNextTask = 1002;
    game.Change([](server::Player& player) {
        player.Get<Msg::MainTasks>().Tasks = {
            MakeRef<Msg::TaskInfo>(Msg::TaskInfo{.TaskId = kNextTask, .State = TaskState::Done})};
        player.Push(player.Get<Msg::MainTasks>());
    });
}

const Room kRewards{
    "Rewards",
    &EarnRewards,
    {{"TakesTheRewardOfATask", RouteName::GetMainTaskReward, Taps({"Tasks"}), Taps({"mainTaskItem/rewardBtn"})},
     {"TakesThatOfToday", RouteName::GetDailyTaskReward, Taps({"Tasks", "Today"}), Taps({"dailyScrollView/rewardBtn"})},
     {"TakesABoxOfThePass", RouteName::WarPassGetBox, &OpenThePass, Taps({"normal/Warpass_NoItemName_cell(Clone)"})},
     {"TakesAllOfThePass", RouteName::WarPassGetAllBox, &OpenThePass, Taps({"btnOneKey"})},
     {"TakesARewardOnTheMainScreen", RouteName::GetMainTaskReward, &FulfilATask, Taps({"doneTaskGo"})}}};

// ---- Alliance and mail

void BuildHallOfAlliances(Playthrough& game) {
    constexpr int kHallPlot = 10;
    game.GiveRiches();
    game.GiveBuilding(kHallPlot, BuildType::WarShip);
    JoinAnAlliance(game);
}

void WriteLetter(Playthrough& game) {
    std::string name;
    game.Change([&](server::Player& player) {
        server::SettleNeighbours(player.world);
        server::QuietenNeighbours(player.world);
        for (const int64_t uid : player.world.Ids<Msg::PlayerInfo>())
            if (name.empty() && server::IsNeighbour(player.world, uid)) name = server::NameOf(player.world, uid);
    });
    Post::OpenTab(game, MailTypePrivate);
    game.Tap("Write");
    game.Type("InputFieldText", "Peace?");
    game.Type("AddresseeInputFieldText", name + "\n");
    game.Settle();
}

const Room kAlliance{
    "Alliance",
    &BuildHallOfAlliances,
    {{"AsksForOtherSupplies", RouteName::RefreshSupply, Taps({"Alliance", "@Service.Supplies"}), Taps({"btnFree"})},
     {"GivesForATechnology", RouteName::DonateAllianceTech,
      Taps({"Alliance", "@Service.Technology", "AllianceTech_cell(Clone)"}), Taps({"CostResourceText"})},
     {"BuysWithHonour", RouteName::BuyItemFromAllianceShop,
      [](Playthrough& game) {
          game.Change([](server::Player& player) { player.Get<Msg::PlayerInfo>().allianceScore = 700; });
          Taps({"Alliance", "@Service.Goods", "AllianceShop_cell(Clone)"})(game);
      },
      Taps({"confirm"})},
     {"WritesALetter", RouteName::SendMail, &WriteLetter, Taps({"SendButton"})}}};

// ---- Heroes, the titan and marches

void GatherHeroes(Playthrough& game) {
    constexpr int kWonWithAllStars = 101;
    HallPlayer(game).Give();
    game.GiveItem(ItemId::TitanExp100, 3);
    game.GiveItem(ItemId::HeroExp100, 30);
    game.GiveTroops(kLancers, 100);
    JoinAnAlliance(game);
    game.Change([](server::Player& player) {
        server::QuietenNeighbours(player.world);  // otherwise a bot could call a rally meanwhile
        player.Get<Msg::ExpeditionList>().expeditions = {
            MakeRef<Msg::Expedition>(Msg::Expedition{.id = kWonWithAllStars, .star = {1, 1, 1}})};
    });
}

const Room kHall{
    "Hall",
    &GatherHeroes,
    {{"CallsHeroes", RouteName::RecruitHero, Visits(HallPlayer::kHallPlot, {"Call heroes"}), Taps({"OneButton"}),
      [](Playthrough& game) { game.WaitFor("goOn"); }},
     {"FeedsTheTitan", RouteName::AddTitanExp,
      [](Playthrough& game) {
          HallPlayer(game).OpenTitan();
          game.Tap("levelUp");
      },
      Taps({"food"})},
     {"TeachesAHero", RouteName::HeroUseExpItems, Taps({"Heroes", "Maren Voss", "LevelUpButton"}), Taps({"upButton"})},
     {"SweepsAMission", RouteName::SweepPve, Taps({"Missions", "The crater's rim", "moppingBtn"}),
      Taps({"tenTimes"})}}};

const Room kMap{"Map",
                &GatherHeroes,
                {{"SendsAMarch", RouteName::WorldMarch,
                  [](Playthrough& game) {
                      OnTheMap::FlyOut(game);
                      MarchPlayer marches(game);
                      marches.Search(QuickFindType_R1);
                      marches.Choose("Gather");
                  },
                  Taps({"march"})},
                 {"CallsItBack", RouteName::WorldMarchRetreat,
                  [](Playthrough& game) {
                      MarchPlayer(game).FinishLeg();
                      game.Tap("marchAction0");
                  },
                  Taps({"ConfirmText"})}}};

// ---- Playing a request over a bad connection

enum class Line { IsGood, IsSlow, LosesRequests, LosesAnswers, LosesTheServer };

class Player {
public:
    Player(const Room& room, Line line, bool tapsTwice = false) : line_(line), tapsTwice_(tapsTwice) {
        Dice::Seed(7);  // the same random results with each connection
        game_.AllowError("network is error");
        room.prepare(game_);
        game_.Start();
        game_.Pass(60);  // otherwise the gift of the first minute would arrive at different times
        Watch();
    }

    // Plays the action and returns all texts on the screen afterwards, without running times.
    std::string Do(const Deed& deed) {
        std::string seen;
        try {
            if (AppState::GetGameMode() == GameMode::City) game_.BackToMainScreen();
            deed.goThere(game_);
            game_.Wait(1);
            watched_ = deed.route;
            game_.DelayServer(line_ == Line::IsSlow ? 0.5 : 0);
            Dice::Seed(7);
            deed.act(game_);
            const bool isOnBuilding =
                deed.route == RouteName::GainTroops || deed.route == RouteName::GainWoundedSoldiers;
            if (tapsTwice_ && !isOnBuilding) TapAgain();  // a second tap there opens its menu, which costs nothing
            if (line_ == Line::LosesTheServer) RestartServer();
            game_.Wait(2);
            game_.DelayServer(0);
            game_.WaitUntilOnline();
            game_.Wait(4);
            if (deed.look) deed.look(game_);
            game_.Wait(3);  // until the gained power has been counted up
            seen = game_.Describe();
        } catch (const PlayError& problem) {
            ADD_FAILURE() << problem.what();
        }
        EXPECT_TRUE(watched_.empty()) << "it was never asked for: " << seen;
        for (const std::string& fault : FindDisagreements(game_)) seen += "\n" + fault;
        for (const std::string& complaint : game_.Complaints()) seen += "\n" + complaint;
        // A bot may write in the chat at any time. Then the strip with its channels appears on the main screen.
        seen = std::regex_replace(seen, std::regex(R"((world|alliance)Dot \(Toggle\), )"), "");
        return std::regex_replace(seen, std::regex(R"(\d+(:\d\d)+)"), "(a time)");
    }

private:
    // On a good line, the answer comes between the halves of a double tap.
    void TapAgain() {
        if (line_ == Line::IsGood) game_.Settle();
        game_.Tap(Input::Current().PointerPosition());
    }
    void Watch() {
        game_.Server().refuseForTest = [this](std::string_view route, std::string_view) { return Hear(route); };
    }
    // The restarted server remembers its responses, but not its pushes.
    void RestartServer() {
        game_.WaitUntil([this] { return watched_.empty(); }, "the request");
        game_.RestartServer();
        Watch();
    }

    int Hear(std::string_view route) {
        if (route != watched_) return 0;
        watched_ = {};
        if (line_ == Line::LosesAnswers) game_.Server().faults.packagesLeft = 0;
        if (line_ == Line::LosesTheServer) game_.Server().faults.cut = 1;
        if (line_ != Line::LosesRequests) return 0;
        game_.CutConnection();
        return 1;
    }

    const Line line_;
    const bool tapsTwice_;
    Playthrough game_;
    std::string_view watched_;  // until the server hears of it
};

// The connection breaks during an action. Afterwards everything has to look as with a slow connection.
class LostConnectionTest : public testing::TestWithParam<const Room*> {};

TEST_P(LostConnectionTest, LooksLikeASlowOne) {
    std::map<Line, std::vector<std::string>> seen;
    for (const Line line : {Line::IsSlow, Line::LosesRequests, Line::LosesAnswers, Line::LosesTheServer}) {
        Player player(*GetParam(), line);
        for (const Deed& deed : GetParam()->deeds) {
            SCOPED_TRACE(deed.name);
            seen[line].push_back(player.Do(deed));
        }
    }
    for (size_t i = 0; i < GetParam()->deeds.size(); ++i) {
        SCOPED_TRACE(GetParam()->deeds[i].name);
        EXPECT_THAT(seen[Line::IsSlow][i], testing::Not(testing::HasSubstr("on the server")));
        EXPECT_EQ(seen[Line::LosesRequests][i], seen[Line::IsSlow][i]);
        EXPECT_EQ(seen[Line::LosesAnswers][i], seen[Line::IsSlow][i]);
        EXPECT_EQ(seen[Line::LosesTheServer][i], seen[Line::IsSlow][i]);
    }
}

// Whatever stands under the finger by the time of its second half.
TEST_P(LostConnectionTest, ADoubleTapDoesWhatOneTapDoes) {
    const auto play = [](Line line, bool tapsTwice) {
        std::vector<std::string> seen;
        Player player(*GetParam(), line, tapsTwice);
        for (const Deed& deed : GetParam()->deeds) seen.push_back(player.Do(deed));
        return seen;
    };
    const auto once = play(Line::IsGood, false);
    for (const Line line : {Line::IsGood, Line::IsSlow}) {
        const auto twice = play(line, true);
        for (size_t i = 0; i < once.size(); ++i)
            EXPECT_EQ(twice[i], once[i]) << GetParam()->deeds[i].name << (line == Line::IsSlow ? " slowly" : "");
    }
}

INSTANTIATE_TEST_SUITE_P(InThe, LostConnectionTest,
                         testing::Values(&kCity, &kArmy, &kShop, &kRewards, &kAlliance, &kHall, &kMap),
                         [](const auto& info) { return info.param->name; });

}  // namespace
