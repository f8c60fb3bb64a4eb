#include "alliance/members/AllianceModel.h"
#include "alliance/war/list/BattleLogItem.h"
#include "city/bag/BuffModel.h"
#include "content/AssetManager.h"
#include "gds/CastleDefense.h"
#include "rules/BuffId.h"
#include "rules/ItemId.h"
#include "tests/support/GameTest.h"
#include "tests/support/WarPlayer.h"
#include "ui/text/LocalizationMgr.h"
#include "world/map/WorldDataManager.h"

namespace {

class WarListTest : public GameTest {
protected:
    void SetUp() override {
        GameTest::SetUp();
        war.Enlist();
    }
    WarPlayer war{*this};
};

TEST_F(WarListTest, WarsBringTheirDotsAndEachTabAsksOnce) {
    Start();
    war.OpenWars();
    EXPECT_TRUE(Sees("warningGo"));
    BackToMainScreen();
    war.ThreatenAlly();
    war.LetNeighbourRally();
    const auto alliance = Model<AllianceModel>();
    EXPECT_TRUE(alliance->IsHadAllianceWarAttack() && alliance->IsHadAllianceWarDeffence());
    war.OpenWars();
    EXPECT_FALSE(Sees("warningGo"));
    EXPECT_TRUE(Sees("Join") && Sees("Reinforce"));

    for (int tap = 0; tap < 2; ++tap) Tap("Attacks");
    WaitUntilGone("Reinforce");
    EXPECT_EQ(CountSent(RouteName::AllianceBattleAttack), 1);
    Tap("Defences");
    WaitFor("Reinforce");
    EXPECT_FALSE(Sees("Join"));

    Pass(3600);
    WaitUntilGone("Reinforce");
    Tap("All");
    WaitFor("All is quiet here.");
    Tap("history");
    WaitFor("Defence broken");
    const Msg::AllianceLogs request{.allianceId = Model<AllianceModel>()->GetAllianceInfo()->allianceId};
    const auto news = Ask<Msg::AllianceLogsResult>(RouteName::AllianceLogs, request).infos;
    for (const auto event : {server::Alliance::Event::Rallied, server::Alliance::Event::Attacked})
        EXPECT_GT(std::ranges::count(news, static_cast<int>(event), [](const auto& entry) { return entry->id; }), 0);
}

TEST_F(WarListTest, ARallyThatIsCalledOffLeavesNoDotAndNoRow) {
    Start();
    war.LetNeighbourRally();
    war.OpenWars();
    WaitFor("Join");
    Change([](server::Player& player) {
        for (const server::March* march : server::March::All(player.world))
            if (march->isRally) return server::GoHome(player.world, player.world.Get<server::March>(march->id));
    });
    WaitFor("All is quiet here.");
    EXPECT_FALSE(Model<AllianceModel>()->IsHadAllianceWar());
}

// The radar counts down only once, from the call of the rally to its arrival. The rally's size stays known after its
// end.
TEST_F(WarListTest, ARallyThatIsWipedOutIsRememberedAsItCame) {
    constexpr int kAttackers = 50;
    war.GoToMap();
    Change([](server::Player& player) {
        const auto home = server::HomeOf(player.world, player.uid);
        server::DropShield(player);
        server::Player raider(player.world, MapSetup::PutStranger(player, kAttackers));
        server::City(raider).SetLevelId(7, 710);
        server::Alliance::Found(player.world, {.name = "Ashen", .tag = "ASH", .flag = "101_1_1_101"}, raider.uid);
        auto call = MapSetup::Order(Msg::MarchType::Battle, home, kAttackers);
        call.rallyTime = 1;
        server::Dispatch(raider, call);
    });
    Settle();
    const auto arrival = [] {
        const auto& coming = Model<RaderModel>()->GetRadarModelData();
        return coming.empty() ? 0 : RaderModel::ArrivalOf(*coming.begin()->second);
    };
    const int64_t told = arrival();
    ASSERT_GT(told, Clock::UnixTime());
    Change([=](server::Player& player) {
        for (const server::March* march : server::March::All(player.world))
            if (march->isRally) EXPECT_EQ(told, march->end + march->way);
    });
    Pass(static_cast<double>(told) - Clock::UnixTime() - 5);
    EXPECT_NEAR(static_cast<double>(arrival()), static_cast<double>(told), 2);
    Pass(60);
    const auto wars =
        Ask<Msg::AllianceBattleList>(RouteName::AllianceBattleHistory, Msg::AllianceBattleHistory{}).battles;
    ASSERT_FALSE(wars.empty());
    Change([&](server::Player& player) {
        const auto& kept = player.world.Get<Msg::AllianceBattleList>(server::Alliance::Of(player).Id()).battles;
        EXPECT_EQ(kept.back()->attacker->soliderScore, kAttackers);
    });
}

TEST_F(WarListTest, TheDistanceTurnsRedAndTheRowFollowsTheRally) {
    Start();
    war.LetNeighbourRally();
    war.OpenWars();
    const auto distance = [this] { return Find("disText")->GetComponent<Text>()->GetText(); };
    EXPECT_TRUE(distance().starts_with("<color=#ffffff>"));
    const auto rally = Model<AllianceModel>()->GetAllianceBattleList(AllianceBattleType::AllianceBattleType_All);
    Pass(rally->battles.at(0)->endTime - OvrenUtils::GetCurrentSeverTime() - 8);
    Wait(1);
    EXPECT_TRUE(distance().starts_with("<color=#ff0000>"));
    const int asked = CountSent(RouteName::GetAllianceBattle);
    Wait(10);
    EXPECT_TRUE(TextOf("timeText").starts_with("Attacks in"));
    EXPECT_FALSE(Sees("Join"));
    EXPECT_LE(CountSent(RouteName::GetAllianceBattle), asked + 2) << "not each second";

    const Msg::WPoint leader = *rally->battles[0]->attacker->point;
    Tap("aRallyInfoGo/place");
    Wait(5);
    EXPECT_NEAR(OnTheMap::Center().x, leader.x, 1);
    EXPECT_NEAR(OnTheMap::Center().y, leader.y, 1);
}

TEST_F(WarListTest, JoiningARallyAgainstAPlayerAsksBeforeTheShieldIsLost) {
    war.GoToMap();
    Ask(RouteName::UseBuffItem, Msg::UseBuffItem{.itemId = ItemId::Shield8H, .count = 1, .isBuy = true});
    Change([](server::Player& player) {
        server::Player ally(player.world, MapSetup::PutAlly(player, 100));
        server::City(ally).SetLevelId(7, 710);
        const auto victim = server::HomeOf(player.world, MapSetup::PutStranger(player, 10));
        auto call = MapSetup::Order(Msg::MarchType::Battle, victim, 50);
        call.rallyTime = 1;
        server::Dispatch(ally, call);
    });
    war.OpenWars();
    Tap("Join");
    WaitFor(Word("March.protectBrokenTips"));
    Tap("normalGroup");
    war.SendTroops();
    WaitFor("On the way to the rally");
    EXPECT_FALSE(Model<BuffModel>()->IsBuffExist(BuffId::Shield));
}

TEST_F(WarListTest, WithoutTroopsNoRallyIsInReach) {
    Change([](server::Player& player) { player.Get<Msg::SoldierList>().soldiers = {}; });
    Start();
    war.LetNeighbourRally();
    war.OpenWars();
    EXPECT_TRUE(Find("disText")->GetComponent<Text>()->GetText().starts_with("<color=#ff0000>"));
}

TEST_F(WarListTest, ALineOfACastlesLogNamesTheCastle) {
    Start();
    const auto cell = AssetManager::Instance()->LoadPrefab("BattleLog_cell")->Instantiate(UIManager::GetWindowRoot());
    const auto detail = [&](std::vector<std::string> args) {
        cell->GetComponent<BattleLogItem>()->ChangeData(0, MakeRef<Msg::CastleBattle>(Msg::CastleBattle{1, 0, args}));
        return cell->Children().back()->GetComponent<Text>()->GetText();
    };
    const std::string castle = Word(WorldDataManager::Instance()->GetCastleDefense(1)->GetName());
    EXPECT_EQ(detail({"Orla", "1"}), Word("CastleRecord.1", {"Orla", castle}));
    for (const std::vector<std::string>& broken : {std::vector<std::string>{}, {"Orla", "1x"}, {"Orla", "99"}})
        EXPECT_EQ(detail(broken), "");
}

TEST_F(WarListTest, AWarThatBeginsIsSeenOnEveryTab) {
    Start();
    war.OpenWars();
    EXPECT_TRUE(Sees("warningGo"));
    Tap("Attacks");
    war.LetNeighbourRally();
    WaitFor("Join");
    EXPECT_FALSE(Sees("warningGo"));
}

}  // namespace
