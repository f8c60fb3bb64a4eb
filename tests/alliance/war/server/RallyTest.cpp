#include "engine/Dice.h"
#include "rules/ItemId.h"
#include "rules/SystemMailId.h"
#include "server/alliance/Alliance.h"
#include "server/alliance/Neighbours.h"
#include "server/world/map/NodeKind.h"
#include "tests/world/server/RealmTest.h"

namespace {

constexpr int kPostPlot = 6, kPostWithTwoQueues = 608;
constexpr int kQuartersPlot = 7, kQuartersOfLevel1 = 701;
constexpr int kMaren = 20001;

// A place that its owner's alliance may guard, as it may a castle.
class Outposts : public server::NodeKind {
public:
    static constexpr int kType = 77;
    Outposts() : NodeKind({kType}) {}
    int64_t HolderOf(server::World&, const server::MapNode& node) const override { return node.owner; }
    Garrison GarrisonOf(server::World&, const server::MapNode&) const override { return {5, 1000}; }
};
const Outposts outposts;

class ServerRallyTest : public RealmTest {
protected:
    void SetUp() override {
        RealmTest::SetUp();
        Prepare(uid);
        With([](Player& player) {
            server::City(player).Open({kPostPlot});
            server::City(player).SetLevelId(kPostPlot, kPostWithTwoQueues);
        });
        ally = Prepare(Ally(500));
    }

    int64_t Prepare(int64_t who) {
        With(who, [](Player& player) {
            server::City(player).Open({kQuartersPlot});
            server::City(player).SetLevelId(kQuartersPlot, kQuartersOfLevel1);
            player.Get<Msg::PlayerInfo>().monsterLv = 20;
        });
        return who;
    }
    static Msg::C2SWorldMarch Call(MapTile target, int lancers, int choice = 1) {
        auto order = MapSetup::Order(MarchType::Battle, target, lancers);
        order.rallyTime = choice;
        return order;
    }
    Msg::C2SWorldMarch Join(int64_t leader, const std::string& rally, int lancers) {
        auto order = MapSetup::Order(MarchType::Union, Home(leader), lancers);
        order.rallyId = rally;
        return order;
    }
    std::string Order(int64_t who, const Msg::C2SWorldMarch& order) {
        return With(who, [&](Player& player) { return server::Dispatch(player, order).Name(); });
    }
    Msg::S2CRallyDetail Detail(const std::string& rally) {
        return Ask<Msg::S2CRallyDetail>(RouteName::RallyDetailGet, Msg::RallyDetailGet{.rallyId = rally});
    }
    std::string Disband(const std::string& rally) {
        return Refusal(Ask<Msg::Result>(RouteName::DisbandedRally, Msg::DisbandedRally{.rallyId = rally}).errorCode);
    }
    std::string Repatriate(const std::string& rally, int64_t who) {
        const Msg::RepatriateRally request{.rallyId = rally, .uid = who};
        return Refusal(Ask<Msg::Result>(RouteName::RepatriateRally, request).errorCode);
    }
    std::vector<Ref<Msg::AllianceBattle>> Wars() {
        return Ask<Msg::AllianceBattleList>(RouteName::GetAllianceBattle, Msg::GetAllianceBattle{}).battles;
    }
    int LastSystemMail() { return Heard<Msg::Mail>().empty() ? 0 : Heard<Msg::Mail>().back()->ContentStrId; }
    size_t MarchesOfAll() {
        return With([](Player& player) { return server::March::All(player.world).size(); });
    }

    int64_t ally = 0;
};

TEST_F(ServerRallyTest, ItWaitsGathersMarchesAndFightsAsOne) {
    LookInPeace();
    const int64_t victim = Stranger(300);
    With(victim, [](Player& player) { player.Get<Msg::ResourceInfo>().resources.assign(5, 1'000'000); });
    ASSERT_EQ(Send(Call(Home(victim), 250)), "");
    const std::string rally = Marches().at(0)->id;
    EXPECT_EQ(Marches()[0]->march_state, MarchState::Wait);
    EXPECT_EQ(Marches()[0]->endTime - Marches()[0]->startTime, 300);
    EXPECT_EQ(Send(Call(Home(victim), 1)), "ErrorCode_LeadsRally");
    Order(ally, Join(uid, rally, 250));
    EXPECT_EQ(Detail(rally).marchs.at(1)->state, 1);
    Leap(200);
    EXPECT_EQ(Detail(rally).marchs.at(1)->state, 0);
    EXPECT_EQ(Detail(rally).rallyInfo->curSoldier, 500);
    EXPECT_EQ(Wars().at(0)->attacker->userCount, 2);
    EXPECT_TRUE(Wars().at(0)->join);
    EXPECT_EQ(Recall(rally), "ErrorCode_InRally");

    FinishLeg();
    EXPECT_EQ(Detail(rally).rallyInfo->State, 1);
    FinishLeg();
    const auto &leaders = LastReport<Msg::BattleReportInfo>(uid, Report::MailSubtypeMassedAttackVictory),
               &allys = LastReport<Msg::BattleReportInfo>(ally, Report::MailSubtypeMassedAttackVictory),
               &victims = LastReport<Msg::BattleReportInfo>(victim, Report::MassedDefenceFailed);
    EXPECT_EQ(allys.attackerInfo->BattleTroops.size(), 2u);
    EXPECT_GT(allys.resources.at(1), 0);
    EXPECT_EQ(leaders.resources.at(1) + allys.resources.at(1), victims.resources.at(1))
        << "each report names the share of its reader";
    EXPECT_FALSE(Detail(rally).rallyInfo);
    EXPECT_TRUE(Wars().empty());
    const auto history = Ask<Msg::AllianceBattleList>(RouteName::AllianceBattleHistory, Msg::AllianceBattleHistory{});
    EXPECT_EQ(history.battles.at(0)->result, 1);

    Leap(600);
    EXPECT_EQ(MarchesOfAll(), 0u);
    EXPECT_TRUE(Of<Msg::SoldierList>(ally).marchSoldiers.empty());
    EXPECT_GT(AtHome(ally), 400);
}

TEST_F(ServerRallyTest, AMemberWhoHardlyHelpsAgainstASwarmGetsNoReward) {
    LookInPeace();
    const auto found = [this](int64_t who) {
        int items = 0;
        for (const auto& item : Of<Msg::BagList>(who).bagInfo) items += item->count;
        return items;
    };
    const int ours = found(uid), theirs = found(ally);
    auto call = Call(Put(Wilds::GroupBoss, 1), 200);
    call.soldiers->heroId = {kMaren};
    ASSERT_EQ(Send(call), "");
    Order(ally, Join(uid, Marches().at(0)->id, 1));
    FinishMarch();
    EXPECT_GT(found(uid), ours);
    EXPECT_FALSE(std::get<Msg::MonsterReport>(reports[uid].back().content).items.empty()) << "a mail tells of it";
    EXPECT_EQ(found(ally), theirs);
    EXPECT_EQ(reports[ally].size(), 1u);
}

TEST_F(ServerRallyTest, WhatBreaksARuleIsRefused) {
    const MapTile boss = Put(Wilds::GroupBoss, 1);
    const int64_t stranger = Prepare(Stranger(100));
    With(stranger, [](Player& other) { server::Alliance::Found(other.world, {.name = "Others"}, other.uid); });
    const std::string ours = Order(ally, Call(boss, 500)), theirs = Order(stranger, Call(boss, 10));
    const std::pair<Msg::C2SWorldMarch, std::string> cases[] = {
        {Call(boss, 10, 5), "NoSuchThing"},
        {Call(boss, 10, -1), "NoSuchThing"},
        {Call(Put(Wilds::Monster, 1), 10), "NotOpen"},
        {Call(Home(ally), 10), "TargetIsFriend"},
        {Join(ally, "none", 10), "RallyIsGone"},
        {Join(stranger, theirs, 10), "NotInAlliance"},
        {Join(stranger, ours, 10), "TargetGone"},
    };
    for (const auto& [order, refusal] : cases) EXPECT_EQ(Send(order), "ErrorCode_" + refusal);
    EXPECT_FALSE(Detail(theirs).rallyInfo);
    EXPECT_EQ(Disband(ours), "ErrorCode_NoRight");
    EXPECT_EQ(Repatriate(ours, ally), "ErrorCode_NoRight");
    for (int member = 0; member < 4; ++member) Order(Prepare(Ally(1)), Join(ally, ours, 1));
    EXPECT_EQ(Send(Join(ally, ours, 1)), "ErrorCode_RallyIsFull");
    With([](Player& player) { server::City(player).SetLevelId(kQuartersPlot, 0); });
    EXPECT_EQ(Send(Call(boss, 10)), "ErrorCode_NeedsBuilding");
}

TEST_F(ServerRallyTest, TheLeaderSendsOneHomeAndPaysForCallingItOff) {
    LookInPeace();
    const int64_t second = Prepare(Ally(100));
    ASSERT_EQ(Send(Call(Put(Wilds::GroupBoss, 1), 100)), "");
    const std::string rally = Marches().at(0)->id;
    for (const int64_t member : {ally, second}) Order(member, Join(uid, rally, 100));
    EXPECT_LT(Of<Msg::StrengthData>(second).actionPower, 100) << "members who join a hunt pay for it, too";
    Leap(300);
    EXPECT_EQ(Repatriate(rally, second), "");
    EXPECT_EQ(Detail(rally).rallyInfo->curCount, 2);
    With([](Player& player) { server::City(player).Resources().money = 0; });
    EXPECT_NE(Disband(rally), "");
    Give(ItemId::DisbandRally);
    EXPECT_EQ(Disband(rally), "");
    EXPECT_EQ(With([](Player& player) { return server::Bag(player).Count(ItemId::DisbandRally); }), 0);
    EXPECT_EQ(Heard<Msg::ShowTip>().size(), 1u);
    EXPECT_EQ(AtHome(uid), 1000);
    EXPECT_EQ(Of<Msg::StrengthData>(uid).actionPower, 100);
    Leap(300);
    EXPECT_EQ(AtHome(ally), 500);
}

TEST_F(ServerRallyTest, AMemberTravelsInsideItAndMaySpeedItUp) {
    LookInPeace();
    const std::string rally = Order(ally, Call(Put(Wilds::GroupBoss, 1), 100));
    ASSERT_EQ(Send(Join(ally, rally, 100)), "");
    FinishLeg();
    FinishLeg();
    const auto own = Marches().at(0);
    ASSERT_EQ(own->march_state, MarchState::Follow);
    EXPECT_EQ(own->captainMarchId, rally);
    EXPECT_EQ(Recall(own->id), "ErrorCode_InRally");
    Give(ItemId::SpeedUpMarch50);
    const Msg::C2SWorldMarchSpeedUp hurry{
        .marchId = rally, .item = MakeRef<Msg::ItemData>(Msg::ItemData{.id = ItemId::SpeedUpMarch50, .count = 1})};
    EXPECT_EQ(Ask<Msg::Result>(RouteName::WorldSpeedUp, hurry).errorCode, 0);
    EXPECT_LT(Marches().at(0)->endTime, own->endTime);
    EXPECT_EQ(Marches().at(0)->endTime, Detail(rally).rallyInfo->endTime);
    FinishMarch();
    EXPECT_EQ(std::get<Msg::BossReport>(reports[uid].at(0).content).troops.size(), 2u);
    EXPECT_TRUE(Marches().empty());
}

TEST_F(ServerRallyTest, AMemberWhoComesLateOrLeavesTheAllianceStaysBehind) {
    const int64_t leaver = Prepare(Ally(100));
    const std::string rally = Order(ally, Call(Home(Stranger(1)), 100));
    Order(leaver, Join(ally, rally, 100));
    With([leaver](Player& player) { server::Alliance::Of(player).Part(leaver); });
    EXPECT_EQ(Detail(rally).rallyInfo->curCount, 1);
    Leap(297);
    ASSERT_EQ(Send(Join(ally, rally, 100)), "");
    Leap(4);
    EXPECT_EQ(Detail(rally).rallyInfo->curCount, 1);
    EXPECT_EQ(Marches().at(0)->march_state, MarchState::Return);
    EXPECT_EQ(LastSystemMail(), SystemMailId::TooLateForRally);
}

TEST_F(ServerRallyTest, AllMarchesGoHomeIfTheTargetHidesMeanwhile) {
    const int64_t victim = Stranger(1);
    Order(ally, Join(uid, Order(uid, Call(Home(victim), 100)), 100));
    With(victim, [](Player& player) { server::MoveCity(player, server::Atlas(player.world).FreeNear({300, 300}, 2)); });
    Leap(301);
    EXPECT_TRUE(Marches().empty());
    EXPECT_EQ(LastSystemMail(), SystemMailId::RallyTargetGone);
    Leap(300);
    EXPECT_EQ(AtHome(ally), 500);
}

TEST_F(ServerRallyTest, AfterAnyActionsAllMarchesComeHomeInTheEnd) {
    const std::vector<int64_t> allies{uid, ally, Prepare(Ally(400)), Prepare(Ally(400))};
    const int64_t victim = Stranger(50);
    for (int step = 0; step < 400; ++step) {
        With(Dice::PickFrom(allies), [victim](Player& player) {
            server::World& world = player.world;
            const auto marches = server::March::All(world);
            const server::March* any = marches.empty() ? nullptr : Dice::PickFrom(marches);
            const int deed = any ? Dice::Roll(0, 19) : 0;
            auto joining = MapSetup::Order(MarchType::Union, server::HomeOf(world, any ? any->owner : victim), 20);
            joining.rallyId = any ? any->Name() : "";
            try {
                if (deed < 2) server::Dispatch(player, Call(server::HomeOf(world, victim), 20));
                if (deed == 2) server::BringAllHome(player);
                if (deed == 3) server::GoHome(world, world.Get<server::March>(any->id));
                if (deed == 4 && any->IsMoving()) server::SpeedUpMarch(world, world.Get<server::March>(any->id), 50);
                if (deed > 4) server::Dispatch(player, joining);
            } catch (const server::Refusal&) {
            }
        });
        Leap(Dice::Roll(1, 30));
    }
    Leap(3600);
    EXPECT_EQ(MarchesOfAll(), 0u);
    for (const int64_t each : allies) EXPECT_TRUE(Of<Msg::SoldierList>(each).marchSoldiers.empty());
    EXPECT_FALSE(reports[victim].empty());
}

TEST_F(ServerRallyTest, AwayFromCitiesTheCaptainAndOfficersCommandTheGuards) {
    const int64_t second = Ally(100), holder = Ally(0);
    const MapTile post = With([holder](Player& player) {
        const MapTile home = server::HomeOf(player.world, player.uid);
        return server::Atlas(player.world).CallUp({.type = Outposts::kType, .owner = holder}, home).tile;
    });
    std::vector<std::string> guards;
    for (const int64_t each : {ally, second, uid}) {
        guards.push_back(SendAs(each, MarchType::YuanSolider, post, 10));
        Leap(300);
    }
    const auto head = [&] {
        return *Ask<Msg::S2CGarrisonDetail>(RouteName::GarrisonDetailGet, Msg::GarrisonDetailGet{At(post)}).rallyInfo;
    };
    const auto passOn = [&] {
        return Refusal(
            Ask<Msg::Result>(RouteName::GarrisonChangeCaptain, Msg::GarrisonChangeCaptain{head().ownerId}).errorCode);
    };
    const auto sendHome = [&](const std::string& guard) {
        return Refusal(Ask<Msg::Result>(RouteName::RepatriateGarrison, Msg::RepatriateGarrison{.id = guard}).errorCode);
    };
    const auto rank = [&](int position) {
        With([position](Player& player) { player.Get<server::Membership>().position = position; });
    };
    EXPECT_EQ(head().captainUid, ally);
    rank(server::Alliance::kVeteran);
    EXPECT_EQ(passOn(), "ErrorCode_NoRight");
    EXPECT_EQ(sendHome(guards[1]), "ErrorCode_NoRight");
    rank(server::Alliance::kOfficer);
    EXPECT_EQ(passOn(), "");
    EXPECT_EQ(head().captainUid, second);
    EXPECT_EQ(sendHome(guards[1]), "");
    EXPECT_EQ(head().captainUid, uid);
    rank(0);
    EXPECT_EQ(sendHome(guards[0]), "");
}

TEST_F(ServerRallyTest, NeighboursJoinOneAndCallTheirOwnAndNobodyWaitsInVain) {
    With([](Player& player) {
        server::SettleNeighbours(player.world);
        server::Alliance::Of(player).Part(player.uid);
        server::Alliance::All(player.world).front().Admit(player.uid);
    });
    ASSERT_EQ(Send(Call(Put(Wilds::GroupBoss, 1), 100)), "");
    const std::string rally = Marches().at(0)->id;
    const auto waitForDeparture = [&](const std::string& name) {
        const double start = Clock::UnixTime();
        while (Detail(name).rallyInfo->State == 0) Leap(1);
        return Clock::UnixTime() - start;
    };
    EXPECT_LT(waitForDeparture(rally), 200) << "nobody but neighbours could come";
    EXPECT_EQ(Detail(rally).rallyInfo->curCount, 4);
    FinishMarch();

    const std::string theirs = std::to_string(With(server::LetNeighbourRally));
    Leap(240);
    const auto head = Detail(theirs).rallyInfo;
    ASSERT_TRUE(head);
    EXPECT_EQ(head->State, 0) << "it waits for the player";
    EXPECT_EQ(head->curCount, head->totalCount - 1);
    EXPECT_EQ(Send(Join(head->captainUid, theirs, 100)), "");
    FinishLeg();
    EXPECT_LT(waitForDeparture(theirs), 10);
}

}  // namespace
