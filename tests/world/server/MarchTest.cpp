#include "engine/Dice.h"
#include "gds/Army.h"
#include "rules/BuffId.h"
#include "rules/EffectId.h"
#include "rules/ItemId.h"
#include "server/alliance/Alliance.h"
#include "server/events/Tasks.h"
#include "server/hero/Heroes.h"
#include "server/social/Mail.h"
#include "server/world/marches/March.h"
#include "server/world/marches/MarchMails.h"
#include "tests/world/server/RealmTest.h"

using ServerMarchTest = RealmTest;

TEST_F(ServerMarchTest, AHuntTakesItsTimeCostsStaminaAndBringsRewards) {
    LookInPeace();
    const MapTile husk = Put(Wilds::Monster, 1);
    ASSERT_EQ(Send(MarchType::Battle, husk, 20), "");
    const auto record = Marches().at(0);
    EXPECT_EQ(record->endTime - record->startTime, static_cast<int>(Home(uid).DistanceTo(husk) / 11 * 100));
    EXPECT_EQ(Heard<Msg::PushWorldMarch>().at(0)->road->roadType, Msg::MarchRoadType::MarchSelf);
    EXPECT_EQ(Of<Msg::StrengthData>(uid).actionPower, 95);
    EXPECT_EQ(AtHome(uid), 980);

    FinishLeg();
    EXPECT_EQ(Heard<Msg::PushWorldMarchBattleStart>().size(), 1u);
    EXPECT_EQ(Heard<Msg::PushWorldMarchBattle>().size(), 0u) << "they are still fighting";
    EXPECT_EQ(Of<Msg::PlayerInfo>(uid).monsterLv, 0) << "the reward comes when the player has seen the victory";

    FinishLeg();
    EXPECT_EQ(Heard<Msg::PushWorldMarchBattle>().at(0)->result, 1);
    const auto report = LastReport<Msg::MonsterReport>(uid, Report::MailSubtypeMonstorFirstWin);
    EXPECT_FALSE(report.items.empty());
    EXPECT_EQ(report.alive + report.wounded, 20);
    EXPECT_EQ(Of<Msg::PlayerInfo>(uid).monsterLv, 1);
    FinishMarch();
    EXPECT_EQ(Heard<Msg::DelMarchRecord>().size(), 1u);
    EXPECT_EQ(AtHome(uid), 1000 - report.wounded);
    EXPECT_EQ(Of<Msg::SoldierList>(uid).WoundedSoldiers[kLancers], report.wounded);
}

// From level 11 on, three husks stand on a tile.
TEST_F(ServerMarchTest, AVictoryOverThreeHusksBringsAndCountsAsMuchAsThreeVictories) {
    LookInPeace();
    constexpr int kStrongLancers = kLancers + 4;
    With([](Player& player) {
        player.Get<Msg::PlayerInfo>().monsterLv = 11;
        server::AddTroops(player, kStrongLancers, 1000);
    });
    const auto order = MapSetup::Order(MarchType::Battle, Put(Wilds::Monster, 11), 1000);
    order.soldiers->troops.at(0)->troopId = kStrongLancers;
    ASSERT_EQ(Send(order), "");
    EXPECT_EQ(Of<Msg::StrengthData>(uid).actionPower, 83);
    FinishMarch();
    int finds = 0;
    for (const auto& [item, count] : LastReport<Msg::MonsterReport>(uid, Report::MailSubtypeMonstorSuccess).items)
        finds += count;
    EXPECT_GE(finds, 6);
    const auto beaten = [&](int kind, int parameter) {
        return With([=](Player& player) { return server::TaskKind::Reached(player, {kind, {parameter, 1}}); });
    };
    EXPECT_EQ(beaten(TaskKindId::BeatMonsters, 11), 3);
    const int type = ArmyManager::Instance()->GetDataByID(kStrongLancers)->GetUnitType();
    EXPECT_EQ(beaten(TaskKindId::BeatWithOneType, type), 3);
    EXPECT_EQ(beaten(TaskKindId::BeatWithOneType, type + 1), 0);
}

TEST_F(ServerMarchTest, HowTwoFightsAtTheSameTimeHaveEndedIsToldOfEach) {
    LookInPeace();
    With(server::DropShield);
    SendAs(Stranger(100), MarchType::Battle, Home(uid), 100);
    Send(MarchType::Battle, Put(Wilds::Monster, 1), 20);
    With([](Player& player) {
        for (const auto* march : server::March::All(player.world))
            server::SpeedUpMarch(player.world, player.world.Get<server::March>(march->id), 100);
    });
    Leap(10);
    std::multiset<int> sides;
    for (const auto& fight : Heard<Msg::PushWorldMarchBattle>()) sides.insert(fight->attackType);
    EXPECT_EQ(sides, (std::multiset{1, 2}));
}

TEST_F(ServerMarchTest, WhatBreaksARuleIsRefusedAndCostsNothing) {
    const MapTile husk = Put(Wilds::Monster, 1), metal = Put(Wilds::Metal, 1), stranger = Home(Stranger(1));
    const MapTile ally = Home(Ally(1));
    auto twice = MapSetup::Order(MarchType::Battle, husk, 600), withHero = MapSetup::Order(MarchType::Battle, husk, 1);
    twice.soldiers->troops.push_back(twice.soldiers->troops[0]);
    withHero.soldiers->heroId = {20999};
    using MapSetup::Order;
    const std::pair<Msg::C2SWorldMarch, std::string> cases[] = {
        {Order(MarchType::Battle, husk, 0), "NotEnoughTroops"},
        {Order(MarchType::Battle, husk, -5), "NotEnoughTroops"},
        {twice, "NotEnoughTroops"},
        {withHero, "NoHero"},
        {Order(MarchType::Battle, {600, 590}, 1), "TargetGone"},
        {Order(MarchType::Battle, Put(Wilds::Monster, 2), 1), "MonsterTooStrong"},
        {Order(MarchType::Battle, Put(Wilds::GroupBoss, 1), 1), "NeedsRally"},
        {Order(MarchType::Battle, Home(uid), 1), "TargetIsFriend"},
        {Order(MarchType::Scout, ally), "TargetIsFriend"},
        {Order(MarchType::Collect, husk, 1), "NotOpen"},
        {Order(MarchType::Collect, Put(Wilds::Aether, 1), 1), "LevelTooLow"},
        {Order(MarchType::YuanSolider, stranger, 1), "NotInAlliance"},
        {Order(MarchType::YuanSolider, ally, 900), "GarrisonIsFull"},
        {Order(MarchType::Transport, stranger, 0, {0, 1, 0, 0, 0}), "NotInAlliance"},
        {Order(MarchType::Transport, ally, 0, {0, 5001, 0, 0, 0}), "NoResource"},
        {Order(MarchType::Transport, ally, 0, {0, 9, -5, 0, 0}), "NoResource"},
        {Order(MarchType::Transport, ally, 0, {9, 0, 0, 0, 0}), "NoSuchThing"},
    };
    for (const auto& [order, refusal] : cases) EXPECT_EQ(Send(order), "ErrorCode_" + refusal) << Msg::ToString(order);
    EXPECT_EQ(AtHome(uid), 1000);
    With([](Player& player) { server::AddTroops(player, kLancers, 9000); });
    EXPECT_EQ(Send(MarchType::Collect, metal, 9000), "ErrorCode_TooMany");
    EXPECT_EQ(Send(MarchType::Collect, metal, 10), "");
    EXPECT_EQ(Send(MarchType::Battle, husk, 10), "ErrorCode_MarchIsFull");
    EXPECT_EQ(Send(MarchType::Scout, stranger), "") << "scouts have their own queue";
}

TEST_F(ServerMarchTest, GatheringFollowsABuffAndARecallBringsWhatThereIs) {
    const MapTile metal = Put(Wilds::Metal, 1);
    Send(MarchType::Collect, metal, 1000);
    FinishLeg();
    const auto detail = Ask<Msg::S2CWorldGetDetail>(RouteName::WorldGetDetail, Msg::C2SWorldGetDetail{At(metal)});
    EXPECT_EQ(detail.ownerUid, Of<Msg::PlayerInfo>(uid).name);
    EXPECT_EQ(detail.canCollectResource, 12'000);
    Leap(900);
    Give(ItemId::Gathering8H);
    Ask<Msg::DropItems>(RouteName::UseItems, Msg::UseItem{.id = ItemId::Gathering8H, .count = 1});
    Leap(360);
    EXPECT_EQ(Recall(detail.marchId), "");
    FinishMarch();
    EXPECT_EQ(Metal(uid), 5000 + 5000 + 3000);
    EXPECT_EQ(LastReport<Msg::CollectionReport>(uid, Report::Gathered).GainCount, 8000);

    Send(MarchType::Collect, metal, 1000);
    FinishMarch();
    EXPECT_EQ(Metal(uid), 25'000);
    EXPECT_FALSE(With([&](Player& player) { return server::Atlas(player.world).At(metal).has_value(); }));
}

TEST_F(ServerMarchTest, ItemsHastenAndRecallAMovingMarch) {
    const auto use = [&](int list, int item, const std::string& march) {
        Give(item);
        const Msg::QuickUseItems request{.quickUseId = list, .items = {{item, 1}}, .targetId = march};
        return Refusal(Ask<Msg::Result>(RouteName::QuickUseItem, request).errorCode);
    };
    const MapTile husk = Put(Wilds::Monster, 1);
    Send(MarchType::Battle, husk, 20);
    const auto out = Marches().at(0);
    const int way = out->endTime - out->startTime;
    EXPECT_EQ(use(1, ItemId::SpeedUpMarch50, out->id), "");
    EXPECT_EQ(Marches()[0]->endTime, out->startTime + way / 2);
    EXPECT_EQ(Marches()[0]->originalEndTime, out->endTime);
    EXPECT_EQ(use(1, ItemId::SpeedUpMarch50, SendAs(Stranger(5), MarchType::Battle, husk, 5)), "ErrorCode_NoMarch");

    EXPECT_EQ(Recall(out->id), "ErrorCode_NoItem");
    EXPECT_EQ(use(8, ItemId::RecallMarch, out->id), "");
    EXPECT_EQ(Marches()[0]->march_state, MarchState::Return);
    EXPECT_NEAR(Marches()[0]->endTime - out->startTime, way / 2, 1);
    FinishMarch();
    EXPECT_EQ(Of<Msg::StrengthData>(uid).actionPower, 100) << "there was no fight";

    Send(MarchType::Battle, husk, 20);
    FinishLeg();
    const std::string fight = Marches().at(0)->id;
    EXPECT_EQ(use(8, ItemId::RecallMarch, fight), "ErrorCode_NoMarch") << "it has been fought";
    EXPECT_EQ(Recall(fight), "ErrorCode_NoMarch");
}

TEST_F(ServerMarchTest, ABossKeepsItsWoundsUntilItFalls) {
    With([](Player& player) { player.Get<Msg::PlayerInfo>().monsterLv = 5; });
    LookInPeace();
    const MapTile boss = Put(Wilds::Boss, 1);
    const auto finds = [&](int lancers) {
        Send(MarchType::Battle, boss, lancers);
        FinishMarch();
        return !LastReport<Msg::MonsterReport>(uid, Report::ChallengeBoss).items.empty();
    };
    EXPECT_FALSE(finds(1)) << "the attack has hardly damaged it";
    EXPECT_TRUE(finds(900));
    const auto hurt = NodeAt(boss);
    EXPECT_NEAR(LastReport<Msg::MonsterReport>(uid, Report::ChallengeBoss).leftHp,
                10000 - hurt->curHp * 10000 / hurt->maxHp, 1);
    EXPECT_LT(hurt->curHp, hurt->maxHp);
    for (int attempt = 0; attempt < 8 && NodeAt(boss); ++attempt) {
        With([](Player& player) { server::AddTroops(player, kLancers, 2000); });
        Send(MarchType::Battle, boss, 2000);
        FinishMarch();
    }
    EXPECT_FALSE(LastReport<Msg::MonsterReport>(uid, Report::KillBoss).extraitems.empty());
}

TEST_F(ServerMarchTest, AWonAttackPlundersBurnsAndEndsTheOwnShield) {
    const int64_t victim = Stranger(100);
    Send(MarchType::Scout, Home(victim));
    FinishMarch();
    const auto spied = LastReport<Msg::SpyReport>(uid, Report::MailSubtypeBattleScoutWin);
    EXPECT_EQ(spied.cityArmy->SoldierTotal, "100");
    EXPECT_TRUE(spied.cityArmy->Soldiers.empty()) << "the radar is too small";
    EXPECT_EQ(LastReport<Msg::SpyReport>(victim, Report::MailSubtypeBattleScouted).cityArmy->SoldierTotal, "");
    EXPECT_FALSE(Of<Msg::BuffList>(uid).buffList.empty());

    Send(MarchType::Battle, Home(victim), 500);
    EXPECT_TRUE(Of<Msg::BuffList>(uid).buffList.empty());
    FinishMarch();
    const auto report = LastReport<Msg::BattleReportInfo>(uid, Report::MailSubtypeBattleAttackSuccess);
    const auto &ours = *report.attackerInfo->BattleTroops.at(0), &theirs = *report.defencerInfo->BattleTroops.at(0);
    EXPECT_EQ(ours.kill, theirs.wounded + theirs.dead);
    EXPECT_EQ(ours.alive, AtHome(uid) - 500);
    EXPECT_EQ(theirs.alive, AtHome(victim));
    EXPECT_EQ(theirs.wounded, 0) << "the stranger has no hospital";
    EXPECT_FALSE(report.battleProcess.empty());
    EXPECT_NEAR(report.resources[1] + report.resources[2], ours.alive * 12 / 2, 2);
    EXPECT_EQ(Metal(uid), 5000 + report.resources[1]);
    EXPECT_EQ(Metal(victim), 5000 - report.resources[1]);
    EXPECT_TRUE(Of<Msg::BridgeInfo>(victim).IsBurn);
    LastReport<Msg::BattleReportInfo>(victim, Report::MailSubtypeBattleDefenceFail);
}

TEST_F(ServerMarchTest, ARaidedPlayerGetsOneShieldADay) {
    const int64_t raider = Stranger(5000), sleeper = Stranger(1);
    const auto raid = [&](int64_t victim) {
        With(victim, server::DropShield);
        SendAs(raider, MarchType::Battle, Home(victim), 2000);
        Leap(3600);
    };
    const auto countMails = [&](int64_t victim, int mail) {
        return std::ranges::count(Of<Msg::MailList>(victim).Mails, mail,
                                  [](const auto& each) { return each->ContentStrId; });
    };
    raid(sleeper);
    ASSERT_EQ(Of<Msg::BuffList>(sleeper).buffList.size(), 1) << "a player who is away can't put it up";
    EXPECT_EQ(Of<Msg::BuffList>(sleeper).buffList[0]->buffId, BuffId::Shield);
    raid(sleeper);
    EXPECT_EQ(countMails(sleeper, SystemMailId::ShieldIsUp), 1);

    raid(uid);
    raid(uid);
    EXPECT_EQ(countMails(uid, SystemMailId::AfterRaid), 1) << "one shield a day";
    Pass(server::kDay);
    raid(uid);
    EXPECT_EQ(countMails(uid, SystemMailId::AfterRaid), 1) << "the first one is still there";
    With([](Player& player) {
        for (const auto& mail : player.Get<Msg::MailList>().Mails) mail->AttachmentState = MailAttachmentStateGot;
    });
    raid(uid);
    EXPECT_EQ(countMails(uid, SystemMailId::AfterRaid), 2);
}

TEST_F(ServerMarchTest, AShieldRaisedInTimeTurnsTheAttackRound) {
    const int64_t raider = Stranger(900);
    With(server::DropShield);
    const std::string march = SendAs(raider, MarchType::Battle, Home(uid), 900);
    EXPECT_EQ(Heard<Msg::RaderInfo>().at(0)->raderType, 1);
    EXPECT_EQ(Ask<Msg::RebarArmyInfo>(RouteName::LookRebarArmyInfo, Msg::LookRebarArmyInfo{march}).army->SoldierCount,
              "900");
    Give(ItemId::Shield8H);
    Ask<Msg::DropItems>(RouteName::UseItems, Msg::UseItem{.id = ItemId::Shield8H, .count = 1});
    Leap(600);
    EXPECT_EQ(Heard<Msg::RebarDel>().at(0)->marchid, march);
    EXPECT_EQ(AtHome(raider), 900);
    EXPECT_TRUE(reports.empty());
}

TEST_F(ServerMarchTest, APlayerIsNotWarnedOfNewAllies) {
    const int64_t raider = Stranger(900), second = Stranger(900);
    With([=](Player& player) {
        server::DropShield(player);
        server::Alliance::Found(player.world, {.name = "Raiders", .tag = "RDR", .flag = "102_1_1_101"}, raider);
        server::Alliance(player.world, server::AllianceIdOf(player.world, raider)).Admit(second);
    });
    const MapTile metal = Put(Wilds::Metal, 1);
    Send(MarchType::Collect, metal, 100);
    Leap(90);
    SendAs(raider, MarchType::Battle, Home(uid), 900);
    SendAs(second, MarchType::Battle, metal, 900);
    With([=, this](Player& player) {
        server::Alliance(player.world, server::AllianceIdOf(player.world, raider)).Admit(uid);
    });
    EXPECT_EQ(Heard<Msg::RebarDel>().size(), 2u);
    With([](Player& player) { server::Alliance::Of(player).Part(player.uid); });
    EXPECT_EQ(Heard<Msg::RaderInfo>().size(), 4u) << "now they are attacks again";
}

TEST_F(ServerMarchTest, AnAttackerGivesUpTheShieldAndAScoutTheJammer) {
    const auto has = [this](int effect) {
        return With([=](Player& player) { return server::City(player).Effect(effect) != 0; });
    };
    const MapTile stranger = Home(Stranger(1)), metal = Put(Wilds::Metal, 1);
    const std::tuple<const char*, MarchType, MapTile, bool, bool> cases[] = {
        {"a hunt", MarchType::Battle, Put(Wilds::Monster, 1), true, true},
        {"gathering", MarchType::Collect, metal, true, true},
        {"a deposit where another player may gather by then", MarchType::Battle, metal, false, true},
        {"scouting", MarchType::Scout, stranger, true, false},
        {"an attack", MarchType::Battle, stranger, false, true}};
    for (const auto& [name, type, target, keepsShield, keepsJammer] : cases) {
        for (const int item : {ItemId::Shield8H, ItemId::Jammer}) {
            Give(item);
            ASSERT_EQ(Ask<Msg::Result>(RouteName::UseBuffItem, Msg::UseBuffItem{item, 1}).errorCode, 0);
        }
        ASSERT_EQ(Send(type, target, type == MarchType::Scout ? 0 : 10), "");
        EXPECT_EQ(has(EffectId::BattleProtect), keepsShield) << name;
        EXPECT_EQ(has(EffectId::ScoutProtect), keepsJammer) << name;
        With(server::BringAllHome);
    }
}

TEST_F(ServerMarchTest, AlliesBringGoodsAndStandGuardUntilTheyAreSentHome) {
    const int64_t ally = Ally(200), raider = Stranger(1100);
    Send(MarchType::Transport, Home(ally), 0, {0, 1000, 0, 0, 0});
    FinishMarch();
    EXPECT_EQ(Metal(uid), 4000);
    EXPECT_EQ(Metal(ally), 5700);
    EXPECT_EQ(Heard<Msg::ShowTip>().size(), 1u);

    const std::string gift = SendAs(ally, MarchType::Transport, Home(uid), 0, {0, 1000, 0, 0, 0});
    EXPECT_EQ(Ask<Msg::RebarArmyInfo>(RouteName::LookRebarArmyInfo, Msg::LookRebarArmyInfo{gift}).army->rss.at(1), 700)
        << "what the tax takes is not promised";
    Leap(600);

    const std::string guard = SendAs(ally, MarchType::YuanSolider, Home(uid), 200);
    EXPECT_EQ(Heard<Msg::RaderInfo>().back()->raderType, 4);
    Leap(600);
    With(server::DropShield);
    SendAs(raider, MarchType::Battle, Home(uid), 1100);
    const auto garrison =
        Ask<Msg::S2CGarrisonDetail>(RouteName::GarrisonDetailGet, Msg::GarrisonDetailGet{At(Home(uid))});
    EXPECT_EQ(garrison.rallyInfo->curSoldier, 200);
    EXPECT_GT(garrison.rallyInfo->endTime, Clock::UnixTime());
    const Msg::GarrisonDetailGet nowhere{At(Home(raider))};
    EXPECT_FALSE(Ask<Msg::S2CGarrisonDetail>(RouteName::GarrisonDetailGet, nowhere).rallyInfo)
        << "there is none that the player can join";
    Leap(600);
    const auto report = LastReport<Msg::BattleReportInfo>(ally, Report::MailSubtypeBattleDefenceWin);
    ASSERT_EQ(report.defencerInfo->BattleTroops.size(), 2u);

    const std::string name = With(ally, [&](Player& player) {
        server::MailGuardRecalled(player.world, server::March::Own(player, guard));
        return server::NameOf(player.world, player.uid);
    });
    EXPECT_EQ(Heard<Msg::Mail>().back()->ContentArgs.at(3), name) << "the owner of the troops";
    Ask<Msg::Result>(RouteName::RepatriateGarrison, Msg::RepatriateGarrison{guard, ally});
    Leap(600);
    EXPECT_EQ(AtHome(ally), report.defencerInfo->BattleTroops[1]->alive);

    SendAs(ally, MarchType::YuanSolider, Home(uid), AtHome(ally));
    Leap(600);
    With(ally, [](Player& player) { server::Alliance::Of(player).Part(player.uid); });
    Leap(600);
    EXPECT_TRUE(Of<Msg::SoldierList>(ally).marchSoldiers.empty());
}

TEST_F(ServerMarchTest, ADepositIsTakenOnlyByAnAttack) {
    const MapTile metal = Put(Wilds::Metal, 1);
    const int64_t other = Stranger(100);
    SendAs(other, MarchType::Collect, metal, 100);
    Leap(90);
    EXPECT_EQ(Send(MarchType::Collect, metal, 500), "ErrorCode_PlaceTaken");
    EXPECT_EQ(Send(MarchType::Battle, metal, 500), "");
    FinishLeg();
    EXPECT_EQ(Marches().at(0)->march_type, MarchType::Collect);
    EXPECT_EQ(Marches()[0]->march_state, MarchState::Occupy);
    EXPECT_EQ(Heard<Msg::PushWorldMarchBattle>().size(), 1u) << "the gatherer has won";
    Leap(120);
    EXPECT_GT(LastReport<Msg::CollectionReport>(other, Report::Gathered).GainCount, 0);
}

TEST_F(ServerMarchTest, NumbersHeroesAndEffectsDecideAFight) {
    using server::Army;
    const Army plain{.soldiers = {{kLancers, 1000}}};
    const auto wins = [&](const std::vector<Army>& attackers) { return server::Fight(attackers, {plain}, {}).isWon; };
    const Msg::Hero hero = With([](Player& player) {
        server::Heroes(player).JoinOrAddShards(20001);
        return server::Heroes(player).Get(20001);
    });
    EXPECT_FALSE(wins({plain}));
    EXPECT_TRUE(wins({{.soldiers = {{kLancers, 600}}}, {.soldiers = {{kLancers, 600}}}}));
    EXPECT_TRUE(wins({{.soldiers = plain.soldiers, .heroes = {hero}}}));
    EXPECT_TRUE(wins({{.soldiers = plain.soldiers, .effects = {{EffectId::AttackOfAll, 2000}}}}));
    EXPECT_FALSE(wins({{.soldiers = plain.soldiers, .effects = {{EffectId::AttackOfKind + 2, 2000}}}}))
        << "that is for another type";
}

TEST_F(ServerMarchTest, ATrailMustBeOwnedAndALentOneEnds) {
    const auto wear = [&](int id) {
        return Ask<Msg::Result>(RouteName::ChangeMarchFire, Msg::ChangeMarchFire{id}).errorCode;
    };
    EXPECT_NE(wear(1), 0);
    EXPECT_NE(wear(2), 0);
    Give(ItemId::CometTrail);
    Ask<Msg::DropItems>(RouteName::UseItems, Msg::UseItem{.id = ItemId::CometTrail, .count = 1});
    EXPECT_EQ(wear(0), 0);
    EXPECT_EQ(wear(2), 0);
    Leap(7 * 24 * 3600 + 1);
    EXPECT_EQ(Of<Msg::PlayerInfo>(uid).marchFire, 0);
}

// Six players do whatever they can to each other, while the server is stopped and started.
class TurmoilTest : public ServerMarchTest {
protected:
    struct Stock {
        int64_t soldiers = 0;   // soldiers, including the dead
        int64_t resources = 0;  // resources, including those still in the ground
    };

    Stock Count(server::World& world) const {
        Stock all{.resources = taxes};
        int64_t listedAsOut = 0, out = 0;
        for (const int64_t who : players) {
            const auto& list = world.Get<Msg::SoldierList>(who);
            for (const auto& [kind, some] : list.soldiers) all.soldiers += some;
            for (const auto& [kind, some] : list.WoundedSoldiers) all.soldiers += some;
            for (const auto& [kind, some] : list.marchSoldiers) listedAsOut += some;
            all.soldiers += world.Get<Msg::PlayerTgS2C>(who).TgDeadSoldier;
            for (const int64_t amount : world.Get<Msg::ResourceInfo>(who).resources) all.resources += std::abs(amount);
        }
        for (const server::March* march : server::March::All(world)) {
            for (const auto& stack : march->soldiers) out += stack.count;
            all.resources += march->Carried();
        }
        for (const MapTile tile : deposits) all.resources += server::Atlas(world).At(tile).value().stock;
        EXPECT_EQ(listedAsOut, out);
        all.soldiers += out;
        return all;
    }

    // Nothing that would change the stock by itself is left.
    void Prepare(server::World& world) {
        for (const MapTile tile : deposits) {
            auto deposit = server::Atlas(world).At(tile).value();
            deposit.until = 0;
            server::Atlas(world).Put(deposit);
        }
        for (const int64_t who : players) {
            Player player(world, who);
            server::City(player).SumEffects();
            server::RefreshTasks(player);
        }
    }

    void DoAnything(Player& player) {
        server::World& world = player.world;
        const MapTile city = server::HomeOf(world, Dice::PickFrom(players));
        const int lancers = Dice::Roll(1, 150);
        const auto own = server::March::AllOf(player);
        switch (Dice::Roll(0, 9)) {
            case 0: MapSetup::Send(player, MarchType::Battle, city, lancers * 4); break;
            case 1: MapSetup::Send(player, MarchType::Battle, Dice::PickFrom(deposits), lancers); break;
            case 2: MapSetup::Send(player, MarchType::Collect, Dice::PickFrom(deposits), lancers); break;
            case 3: MapSetup::Send(player, MarchType::YuanSolider, city, lancers); break;
            case 4: MapSetup::Send(player, MarchType::Scout, city); break;
            case 5: {
                const auto& march = MapSetup::Send(player, MarchType::Transport, city, 0, {0, 100, 0, 0, 0});
                const int64_t id = march.id;
                server::SpeedUpMarch(world, world.Get<server::March>(id), 100);  // so that the tax is certain
                taxes += 30;
                break;
            }
            case 6:
                if (Dice::Roll(0, 5) == 0) server::MoveCity(player, server::Atlas(world).FreeNear(city, 2));
                break;
            case 7:
                if (!own.empty() && own[0]->IsMoving())
                    server::SpeedUpMarch(world, world.Get<server::March>(own[0]->id), 50);
                break;
            default:
                if (!own.empty()) server::GoHome(world, world.Get<server::March>(own[0]->id));
        }
    }

    std::vector<int64_t> players;
    std::vector<MapTile> deposits;
    int64_t taxes = 0;
    // Soldiers consume no energy, so that the sums of all resources stay the same.
    const InThisTest<server::EffectSource> nobodyEats{
        [](Player&, server::EffectSums& sums) { sums.Add(EffectId::ConsumeEnergy, 10000); }};
};

TEST_F(TurmoilTest, NoSoldierAndNoResourceIsMadeOrLost) {
    With(server::DropShield);
    players = {uid, Ally(1500), Ally(800), Stranger(2000), Stranger(1200), Stranger(600)};
    deposits = {Put(Wilds::Metal, 10), Put(Wilds::Metal, 10), Put(Wilds::Energy, 10)};
    Stock first;
    server->Change([&](server::World& world) {
        Prepare(world);
        first = Count(world);
    });
    for (int step = 1; step <= 1500; ++step) {
        try {
            server->Change(Dice::PickFrom(players), [&](Player& player) { DoAnything(player); });
        } catch (const server::Refusal&) {
        }
        if (step % 300 == 0) KillServer();
        engine.Frame(Dice::Roll(0, 20));
        if (!server) StartServer();
        server->Poll();
        server->Change([&](server::World& world) {
            const Stock now = Count(world);
            ASSERT_EQ(now.soldiers, first.soldiers) << "step " << step;
            ASSERT_EQ(now.resources, first.resources) << "step " << step;
        });
        if (HasFailure()) return;
    }
    std::set<MailSubType> kinds;
    for (const auto& [who, all] : reports)
        for (const Report& report : all) kinds.insert(report.kind);
    EXPECT_THAT(kinds, testing::IsSupersetOf({Report::Gathered, Report::MailSubtypeBattleAttackSuccess,
                                              Report::MailSubtypeBattleAttackFail, Report::MailSubtypeBattleScoutWin}));
}
