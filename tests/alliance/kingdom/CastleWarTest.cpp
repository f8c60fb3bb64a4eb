#include "alliance/kingdom/PlanetBattleModel.h"
#include "alliance/war/rally/AssemblyMemOperate.h"
#include "city/screen/FeastUI.h"
#include "core/OvrenUtils.h"
#include "events/activities/ActivityModel.h"
#include "gds/Army.h"
#include "rules/BuildType.h"
#include "rules/EffectId.h"
#include "server/alliance/Neighbours.h"
#include "server/city/City.h"
#include "server/world/map/Homes.h"
#include "server/world/map/NodeKind.h"
#include "social/mail/MailModel.h"
#include "tests/support/Crusader.h"
#include "tests/support/GameTest.h"
#include "tests/support/Post.h"
#include "ui/windows/UIManager.h"
#include "world/model/WorldItemModel.h"

namespace {

using namespace CastleRules;
using testing::StartsWith;

class CastleWarTest : public GameTest {
protected:
    static constexpr int kCapital = Crusader::kCapital;

    int EffectOn(int64_t uid, int effect) {
        int value = 0;
        Server().Change(uid, [&](server::Player& player) { value = server::City(player).Effect(effect); });
        return value;
    }

    // The leader of another alliance, whose city stands at the castle.
    int64_t RivalAt(int castle, int lancers) {
        int64_t uid = 0;
        Change([&](server::Player& player) {
            server::Player rival(player.world, uid = MapSetup::PutStranger(player, lancers));
            server::Alliance::Found(player.world, {.name = "Ashen", .tag = "ASH", .flag = "101_1_1_101"}, uid);
            const auto tile = Crusader::TileOf(castle);
            server::MoveCity(rival, server::Atlas(player.world).FreeNear({tile.x - 5, tile.y}, 2));
        });
        return uid;
    }

    void Conquer(int castle, int64_t uid) {
        Change([=](server::Player& player) {
            server::Conquer(player.world, server::Kingdom::Of(player.world).Find(castle), uid);
        });
    }

    void March(int64_t uid, Msg::MarchType type, int castle, int lancers) {
        int64_t way = 0;
        Server().Change(uid, [&](server::Player& player) {
            const auto tile = Crusader::TileOf(castle);
            way = MapSetup::Send(player, type, {tile.x, tile.y}, lancers).way;
        });
        Pass(static_cast<double>(way + 1));
    }

    std::string TagAndName() { return "[GCO]" + OnServer<Msg::PlayerInfo>().name; }
    int Apply(int castle) { return Ask(RouteName::EnterForCastle, Msg::EnterForCastle{.id = castle}).errorCode; }
    static int CodeOf(std::string_view text) { return server::Refusal(text).code; }

    // ---- The way to the throne, by taps

    void ApplyForTheCapital() {
        lord.PassUntilDay(Crusader::kApplyDay);
        OnTheMap::FlyOut(*this);
        lord.Open(kCapital, "MapButton.Apply", UIName::UI_StateCapitalDetail);
        BackToMainScreen();
        OnTheMap::FlyHome(*this);
        lord.OpenActivity("War for the capitals");
        EXPECT_FALSE(Sees("applyGo"));
        Tap("Duskhold");
        WaitForWindow(UIName::UI_StateCapitalDetail);
        Tap("applyButton");
        WaitFor("[GCO]Good Company");
        EXPECT_FALSE(Find("applyButton")->GetComponent<Button>()->IsInteractable());
        Back();
        EXPECT_TRUE(Sees("applyGo"));
        EXPECT_FALSE(Sees("applyGo#2"));
    }

    void HoldTheCapital() {
        lord.PassUntilDay(Crusader::kCapitalsDay);
        lord.OpenActivity("War for the capitals");
        WaitFor("War for the capitals: the fight");
        Tap(Find("posText")->Rect()->LocalToScreen({50, 0}));  // the link in it
        WaitFor("MapButton.Attack");
        lord.Attack(kCapital);
        EXPECT_EQ(lord.OnServer(kCapital).state, BattleState_Battle_Occupy);
        lord.Open(kCapital, "MapButton.Details", UIName::UI_StateCapitalInfo);
        EXPECT_THAT(TextOf("titleText"), StartsWith("Held for now. Secured in 1d 2"));
        const int64_t end = lord.StartOfDay(Crusader::kPeaceDay);
        Pass(static_cast<double>(end) - Clock::UnixTime());
        Wait(2);
        EXPECT_THAT(TextOf("titleText"), StartsWith("Peace for another 11"));
    }

    void TakeTheCrown() {
        lord.PassUntilDay(Crusader::kCrownDay);
        lord.OpenActivity("War for the crown");
        Tap("Go to king's city");
        lord.Attack(kKingsCity);
        lord.PassUntilDay(Crusader::kCrownDay + 1);
        lord.Open(kKingsCity, "MapButton.Details", UIName::UI_PlanetFief);
        WaitFor("King number 1");
    }

    void AppointASteward() {
        lord.Open(kKingsCity, "MapButton.Offices", UIName::UI_PublicOffice);
        Tap("Steward");
        Tap("Appoint a member");
        Tap("appointButton");
        WaitFor("Appoint [GCO]Orla as Steward?");
        Tap("confirm");
        WaitForWindow(UIName::UI_PublicOfficeAppoint);
        Back();
        WaitFor("Orla");
    }

    void UseTheKingsRights() {
        lord.Open(kKingsCity, "MapButton.Rights", UIName::UI_KingsRight);
        Tap("grantButton");
        Tap("appointButton#2");
        WaitFor("Sent");
        EXPECT_EQ(Sent<Msg::GrantGift>(RouteName::GrantGift).at(0)->uid, lord.ally);
        Back();
        EXPECT_EQ(TextOf("countText"), "Left: 19");
        Tap("Flag");
        Tap("ChooseFlag_cell(Clone)#3");
        Tap("Fly this flag");
        Tap(Word("Btn.Confirm"));
        Settle();
        const Msg::GetCastleProtectorRight rights{.castleId = kKingsCity};
        EXPECT_EQ(Ask<Msg::CastleProtectorRightInfo>(RouteName::GetCastleProtectorRight, rights).flagId, 3);
    }

    Crusader lord{*this};
};

TEST_F(CastleWarTest, FromAnApplicationToTheThrone) {
    lord.Start();
    const int harvest = EffectOn(lord.ally, EffectId::AllProduction);
    ApplyForTheCapital();
    HoldTheCapital();
    EXPECT_EQ(EffectOn(lord.ally, EffectId::AllProduction), harvest + 500);
    TakeTheCrown();
    AppointASteward();
    EXPECT_EQ(EffectOn(lord.ally, EffectId::AllProduction), harvest + 500 + 1000 + 1000);
    UseTheKingsRights();

    // The next war takes it all away.
    lord.PassUntilDay(Crusader::kCrownDay + Crusader::kDaysOfRound);
    EXPECT_EQ(EffectOn(lord.ally, EffectId::AllProduction), harvest);
    EXPECT_TRUE(Ask<Msg::CastleOfficeInfo>(RouteName::GetCastleOfficeInfo, Msg::GetCastleOfficeInfo{}).office.empty());
}

TEST_F(CastleWarTest, AKingWhoWasAwaySeesTheCoronationAtTheNextVisit) {
    lord.Start();
    lord.PassUntilDay(Crusader::kCrownDay);
    lord.OpenActivity("War for the crown");
    Tap("Go to king's city");
    lord.Attack(kKingsCity);
    Quit();
    Clock::Advance(static_cast<double>(lord.StartOfDay(Crusader::kCrownDay + 1)) - Clock::UnixTime() + 60);
    Playthrough::Start();
    Pass(20);
    BackToMainScreen();
    Tap("bag button");  // great moments wait until the player has done something
    BackToMainScreen();
    Wait(3);
    if (TopWindow() != UIName::UI_FightingOutpost) Back();  // a new season has begun, too
    WaitForWindow(UIName::UI_FightingOutpost);
}

TEST_F(CastleWarTest, AGateIsScoutedTakenAndGivenItsReports) {
    lord.Start();
    lord.PassUntilDay(Crusader::kCrownDay);
    OnTheMap::FlyOut(*this);
    March(Uid(), Msg::MarchType::Scout, Crusader::kGate, 0);
    Post::OpenTab(*this, MailTypeBattle);
    WaitFor("West Gate");

    lord.TapCastle(Crusader::kGate);
    lord.Attack(Crusader::kGate);
    lord.Open(Crusader::kGate, "MapButton.Garrison", UIName::UI_RallyDetail);
    WaitFor("1/20");
    lord.Open(Crusader::kGate, "MapButton.Details", UIName::UI_StarDefenseBase);
    EXPECT_THAT(TextOf("titleText"), StartsWith("Next strike: 00:29"));
    EXPECT_THAT(TextOf("stateText"), StartsWith("[GCO]"));
    Tap("Battles");
    WaitFor(TagAndName() + " conquered West Gate.");
    Post::OpenTab(*this, MailTypeBattle);
    WaitFor("Attack won");

    lord.PassUntilDay(Crusader::kCrownDay + 1);
    Post::OpenTab(*this, MailTypeSystem);
    Tap("A castle is ours");
    EXPECT_THAT(Describe(), testing::HasSubstr("(504,600)"));
}

TEST_F(CastleWarTest, OnlyOfficersApplyAndOnlyInTime) {
    lord.Start();
    EXPECT_EQ(Apply(kCapital), CodeOf("ErrorCode_NotOpen"));
    lord.PassUntilDay(Crusader::kApplyDay);
    EXPECT_EQ(Apply(kKingsCity), CodeOf("ErrorCode_NoSuchThing"));
    EXPECT_EQ(Apply(102), CodeOf("ErrorCode_NoSuchThing"));
    EXPECT_EQ(Apply(kCapital), 0);
    EXPECT_EQ(Apply(kCapital), CodeOf("ErrorCode_AlreadyDone"));
    Change([](server::Player& player) { player.Get<server::Membership>().position = 2; });
    EXPECT_EQ(Apply(3), CodeOf("ErrorCode_NoRight"));
}

TEST_F(CastleWarTest, TheFounderOfAnAllianceCanApplyAtOnceEvenWithASmallShip) {
    Start();
    lord.PassUntilDay(Crusader::kApplyDay);
    EXPECT_FALSE(Model<ActivityModel>()->IsImperialCity());
    Change([](server::Player& player) {
        server::Alliance::Found(player.world, {.name = "Ashen", .tag = "ASH", .flag = "101_1_1_101"}, player.uid);
    });
    Settle();
    EXPECT_TRUE(Model<ActivityModel>()->IsImperialCity());
}

TEST_F(CastleWarTest, OnlyAlliancesThatHaveAppliedFightForACapital) {
    lord.Start();
    lord.PassUntilDay(Crusader::kCapitalsDay - 1);
    const auto war = Model<ActivityModel>()->GetActivityInfoByType(ActivityType::ImperialCity);
    war->startTime = OvrenUtils::GetCurrentSeverTime() + 30;  // at midnight the centre would fill itself anew
    lord.OpenActivity("War for the capitals");
    WaitFor(Word("UI.Activitytext", {war->startTime}));
    EXPECT_TRUE(TextOf("timeTxt").starts_with("Ends in "));
    Pass(30);
    WaitFor("The castles are open. Fight!");
    Tap("Duskhold");
    Tap("applyButton");
    WaitFor("It is too late to apply.");
    EXPECT_EQ(CountSent(RouteName::EnterForCastle), 0);

    lord.PassUntilDay(Crusader::kCapitalsDay);
    const auto attack = [this](int castle) {
        const auto tile = Crusader::TileOf(castle);
        int code = 0;
        Server().Change(lord.ally, [&](server::Player& ally) {
            try {
                MapSetup::Send(ally, Msg::MarchType::Battle, {tile.x, tile.y}, 10);
            } catch (const server::Refusal& refusal) {
                code = refusal.code;
            }
        });
        return code;
    };
    EXPECT_EQ(attack(kCapital), CodeOf("ErrorCode_NotApplied"));
    EXPECT_EQ(attack(kKingsCity), CodeOf("ErrorCode_TargetProtected"));
}

TEST_F(CastleWarTest, ACastleChangesHandsUntilTheWarIsOver) {
    lord.Start();
    lord.PassUntilDay(Crusader::kCrownDay);
    const int64_t rival = RivalAt(kKingsCity, 500);
    const auto husks = [this] {
        int count = 0;
        for (const auto& stack : lord.OnServer(kKingsCity).husks) count += stack.count;
        return count;
    };
    const int atFirst = husks();
    March(rival, Msg::MarchType::Battle, kKingsCity, 200);
    EXPECT_EQ(lord.OnServer(kKingsCity).state, BattleState_Battle);
    EXPECT_LT(husks(), atFirst);

    Pass(3600);
    Conquer(kKingsCity, rival);
    March(rival, Msg::MarchType::YuanSolider, kKingsCity, 200);
    Conquer(Crusader::kGate, Uid());
    const auto guards = [&] {
        int count = 0;
        Change([&](server::Player& player) {
            for (const int64_t id : server::Kingdom::Of(player.world).Find(kKingsCity).Node(player.world).marches)
                count += server::CountSoldiers({player.world.Peek<server::March>(id)});
        });
        return count;
    };
    Pass(1801);
    EXPECT_EQ(guards(), 194) << "the gate has struck once";

    OnTheMap::FlyOut(*this);
    lord.Open(kKingsCity, "MapButton.Details", UIName::UI_PlanetFief);
    EXPECT_EQ(TextOf("stateText"), "[ASH]Ashen");
    Tap("allianceLogo");
    WaitForWindow(UIName::UI_AllianceInfo_win);
    lord.TapCastle(kKingsCity);
    lord.Attack(kKingsCity);
    WaitFor("[GCO]Good Company");
    const auto city = lord.OnServer(kKingsCity);
    EXPECT_EQ(city.lord, Uid());
    const auto log = Ask<Msg::CastleBattleRecord>(RouteName::GetCastleBattle, Msg::GetCastleBattle{.id = kKingsCity});
    EXPECT_THAT(log.record.at(0)->args.at(0), StartsWith("[GCO]"));
    EXPECT_THAT(log.record.at(1)->args.at(0), StartsWith("[ASH]"));

    RestartServer();
    WaitUntilOnline();
    lord.PassUntilDay(Crusader::kCrownDay + 1);
    EXPECT_EQ(lord.OnServer(kKingsCity).state, BattleState_Occupy);
    EXPECT_EQ(lord.OnServer(Crusader::kGate).state, BattleState_Occupy);
    EXPECT_EQ(lord.OnServer(6).state, BattleState_None) << "no alliance has taken it";
    EXPECT_EQ(guards(), 0);
}

// Earlier versions gave a castle to the alliance that had held it for four hours, and stored a timer for that.
TEST_F(CastleWarTest, AWarThatAnEarlierVersionBeganGoesOnToItsEnd) {
    lord.Start();
    lord.PassUntilDay(Crusader::kCapitalsDay);
    Conquer(kCapital, Uid());
    Change([](server::Player& player) {
        const int64_t soon = player.Now() + 4 * 3600;
        server::Kingdom::Of(player.world).Find(kCapital).heldUntil = soon;
        player.world.StartTimer("CastleHoldEnds", 0, kCapital, soon);
    });
    RestartServer();
    WaitUntilOnline();
    Pass(5 * 3600);
    EXPECT_EQ(lord.OnServer(kCapital).state, BattleState_Battle_Occupy);
    StopServer();  // the war ends while the server is off
    Pass(2 * server::kDay);
    StartServer();
    WaitUntilOnline();
    EXPECT_EQ(lord.OnServer(kCapital).state, BattleState_Occupy);
}

TEST_F(CastleWarTest, APlayerWhoLooksAtACastleSeesItFall) {
    lord.Start();
    lord.PassUntilDay(Crusader::kCrownDay);
    OnTheMap::FlyOut(*this);
    lord.Open(kKingsCity, "MapButton.Details", UIName::UI_PlanetFief);
    WaitFor("Husks");
    Conquer(kKingsCity, RivalAt(kKingsCity, 100));
    WaitFor("[ASH]Ashen");
    EXPECT_THAT(TextOf("titleText"), StartsWith("Held for now"));

    lord.TapCastle(kKingsCity);
    WaitFor("MapButton.Attack");
    Pass(static_cast<double>(lord.StartOfDay(Crusader::kCrownDay + 1)) - Clock::UnixTime() + 1);
    WaitUntilGone("MapButton.Attack");
    EXPECT_THAT(TextOf("cdTarget"), StartsWith("Held: 1"));
}

TEST_F(CastleWarTest, AMarchToATakenCastleHelpsItsNewHoldersOrTurnsRound) {
    lord.Start();
    lord.PassUntilDay(Crusader::kCrownDay);
    const int64_t rival = RivalAt(kKingsCity, 500);
    Conquer(kKingsCity, rival);
    const auto point = MakeRef<Msg::WPoint>(Crusader::TileOf(kKingsCity));
    const auto send = [&](int64_t uid, Msg::MarchType type) {
        int64_t way = 0;
        Server().Change(uid, [&](server::Player& player) {
            way = MapSetup::Send(player, type, {point->x, point->y}, 50).way;
        });
        return static_cast<double>(way);
    };
    const double way = send(lord.ally, Msg::MarchType::Battle);
    send(rival, Msg::MarchType::YuanSolider);
    Conquer(kKingsCity, Uid());
    const auto garrison = [&] {
        std::vector<int64_t> uids;
        const Msg::GarrisonDetailGet question{.point = point};
        for (const auto& guard : Ask<Msg::S2CGarrisonDetail>(RouteName::GarrisonDetailGet, question).marchs)
            uids.push_back(guard->uid);
        return uids;
    };
    EXPECT_THAT(garrison(), testing::IsEmpty()) << "the rival's help has turned round";
    EXPECT_TRUE(Ask<Msg::AllianceBattleList>(RouteName::GetAllianceBattle, Msg::GetAllianceBattle{}).battles.empty());
    Pass(way + 1);
    EXPECT_THAT(garrison(), testing::ElementsAre(lord.ally));
}

TEST_F(CastleWarTest, ADefenderWithTwoMarchesInACastleReadsOneReport) {
    GiveBuilding(/*block=*/6, BuildType::Monastery, /*level=*/10);
    lord.Start();
    lord.PassUntilDay(Crusader::kCrownDay);
    const int64_t rival = RivalAt(Crusader::kGate, 100);
    Change([](server::Player& player) {
        const auto tile = Crusader::TileOf(Crusader::kGate);
        for (int i = 0; i < 2; ++i) MapSetup::Send(player, Msg::MarchType::Battle, {tile.x, tile.y}, 5);
    });
    Conquer(Crusader::kGate, Uid());
    Pass(4 * 3600);
    March(rival, Msg::MarchType::Battle, Crusader::kGate, 100);
    std::vector<MailSubType> reports;
    for (const auto& mail : OnServer<Msg::MailList>().Mails)
        if (mail->MailType == MailTypeBattle) reports.push_back(static_cast<MailSubType>(mail->MailSubType));
    EXPECT_THAT(reports, testing::ElementsAre(MailSubType::MailSubtypeBattleDefenceFail));
}

TEST_F(CastleWarTest, ACastleStaysWithTheOthersWhenItsLordLeavesThem) {
    lord.Start();
    lord.PassUntilDay(Crusader::kCrownDay);
    const auto leave = [this](int64_t uid) {
        Change([uid](server::Player& player) { server::Alliance::Of(player).Part(uid); });
    };
    Conquer(kKingsCity, lord.ally);
    const int64_t attacker = RivalAt(kKingsCity, 100);
    Server().Change(attacker, [](server::Player& rival) {
        const auto tile = Crusader::TileOf(kKingsCity);
        MapSetup::Send(rival, Msg::MarchType::Battle, {tile.x, tile.y}, 100);
    });
    Settle();
    EXPECT_FALSE(Sees("AttackWarnButton"));
    leave(lord.ally);
    EXPECT_EQ(lord.OnServer(kKingsCity).lord, Uid());
    WaitFor("AttackWarnButton");
    Change([attacker](server::Player& player) {
        server::Alliance(player.world, server::AllianceIdOf(player.world, attacker)).Part(attacker);
        server::Alliance::Of(player).Admit(attacker);
    });
    WaitUntilGone("AttackWarnButton");
    leave(attacker);
    WaitFor("AttackWarnButton");

    leave(Uid());
    EXPECT_EQ(lord.OnServer(kKingsCity).state, BattleState_Battle);
    EXPECT_FALSE(lord.OnServer(kKingsCity).husks.empty());
    WaitUntilGone("AttackWarnButton");
}

TEST_F(CastleWarTest, InPeaceOnlyTheKingKeepsACastleWithoutItsAlliance) {
    lord.Start();
    const auto holderOf = [this](int castle) {
        const auto tile = Crusader::TileOf(castle);
        int64_t holder = 0;
        Change([&](server::Player& player) {
            const auto node = server::Atlas(player.world).At({tile.x, tile.y}).value();
            holder = server::NodeKind::Of(node).HolderOf(player.world, node);
        });
        return holder;
    };
    lord.PassUntilDay(Crusader::kCapitalsDay);
    Conquer(kCapital, Uid());
    lord.PassUntilDay(Crusader::kCrownDay);
    Conquer(kKingsCity, Uid());
    lord.PassUntilDay(Crusader::kCrownDay + 1);
    EXPECT_EQ(holderOf(kCapital), Uid());
    Change([this](server::Player& player) {
        player.world.Get<server::Membership>(lord.ally).position = server::Alliance::kLeader;
        server::Alliance::Of(player).Part(player.uid);
    });
    EXPECT_EQ(holderOf(kCapital), lord.ally);
    EXPECT_EQ(holderOf(kKingsCity), Uid());
}

TEST_F(CastleWarTest, ARallyThatWinsBecomesTheGarrison) {
    GiveBuilding(/*block=*/20, /*hall of war=*/7);
    lord.Start();
    lord.PassUntilDay(Crusader::kCrownDay);
    OnTheMap::FlyOut(*this);
    Change([this](server::Player& player) {
        const auto gate = Crusader::TileOf(Crusader::kGate);
        auto call = MapSetup::Order(Msg::MarchType::Battle, {gate.x, gate.y});
        call.soldiers->troops.push_back(
            MakeRef<Msg::Troop>(Msg::Troop{.troopId = Crusader::kBestLancers, .count = 2000}));
        call.rallyTime = 4;
        server::March& rally = server::Dispatch(player, call);
        server::Player ally(player.world, lord.ally);
        const auto home = server::HomeOf(player.world, player.uid);
        server::March& member = MapSetup::Send(ally, Msg::MarchType::YuanSolider, home, 100);
        member.kind = "RallyMember";
        member.type = Msg::MarchType::Union;
        member.target = rally.target;
        member.captain = rally.id;
        member.way = rally.way;
    });
    for (int leg = 0; leg < 4 && lord.OnServer(Crusader::kGate).alliance == 0; ++leg) {
        const int64_t end = Model<WorldItemModel>()->GetRecords().at(0)->endTime;
        Pass(static_cast<double>(std::max<int64_t>(1, end - OvrenUtils::GetCurrentSeverTime())));
        Wait(0.5);
    }
    EXPECT_FALSE(Sees(Word("Tips.ArmyReturn"))) << "they stay";
    const auto point = MakeRef<Msg::WPoint>(Crusader::TileOf(Crusader::kGate));
    EXPECT_EQ(
        Ask<Msg::S2CGarrisonDetail>(RouteName::GarrisonDetailGet, Msg::GarrisonDetailGet{.point = point}).marchs.size(),
        2u);
    EXPECT_FALSE(Model<WorldItemModel>()->IsAlreadRally());
    EXPECT_EQ(Model<WorldItemModel>()->GetRecords().at(0)->march_state, Msg::MarchState::Occupy);

    WaitForWindow(FeastUI::kName);
    EXPECT_TRUE(UIManager::GetWorldModelObject()->FindInside("flagSign")->IsActive()) << "the alliance's own flag";
    BackToMainScreen();
    lord.Open(Crusader::kGate, "MapButton.Garrison", UIName::UI_RallyDetail);
    WaitFor("Commander 100002 (leader)");
    Tap("opearteGo");
    Find("memOperate")->GetComponent<AssemblyMemOperate>()->OnChangeLeader();
    Tap("titleText");  // closes the menu, which covers Orla's name
    WaitFor("Orla (leader)");
}

TEST_F(CastleWarTest, OtherAlliancesApplyAndWin) {
    lord.Start(/*hasRivalMarches=*/true);
    lord.PassUntilDay(Crusader::kApplyDay);
    const Msg::GetCastleRegDetail applicants{.id = kCapital};
    EXPECT_FALSE(Ask<Msg::CastleRegDetailInfo>(RouteName::GetCastleRegDetail, applicants).alliance.empty());
    for (const int day : {Crusader::kCapitalsDay, Crusader::kCapitalsDay + 1}) {
        lord.PassUntilDay(day);
        PassUntilHour(18);
        for (int capital = 2; capital <= 5; ++capital)
            EXPECT_TRUE(lord.OnServer(capital).IsOpen()) << capital << " on the evening of day " << day;
    }
    lord.PassUntilDay(Crusader::kCrownDay + 1);
    int capitalsWon = 0;
    for (int capital = 2; capital <= 5; ++capital) capitalsWon += lord.OnServer(capital).state == BattleState_Occupy;
    EXPECT_GT(capitalsWon, 0);
    EXPECT_GT(Ask<Msg::CastleOfficeInfo>(RouteName::GetCastleOfficeInfo, Msg::GetCastleOfficeInfo{}).office.size(), 1u)
        << "a neighbour is king, and has a court";
}

TEST_F(CastleWarTest, AWindowAsksAgainEachSecondOnceItsPhaseIsOver) {
    lord.Start();
    lord.PassUntilDay(Crusader::kCrownDay - 1);
    Pass(server::kDay - 180);
    OnTheMap::FlyOut(*this);
    lord.Open(kKingsCity, "MapButton.Details", UIName::UI_PlanetFief);
    EXPECT_THAT(TextOf("titleText"), StartsWith("Opens in 00:01"));
    EXPECT_EQ(TextOf("stateText"), "Husks");
    Wait(3);
    EXPECT_EQ(CountSent(RouteName::GetCastleDetail), 1);
    Pass(120);
    WaitFor("Contested");
    const int asked = CountSent(RouteName::GetCastleDetail);
    Wait(3);
    EXPECT_EQ(CountSent(RouteName::GetCastleDetail), asked) << "a contest has no time that could run out";
}

TEST_F(CastleWarTest, EachKindOfAGarrisonIsRoundedDownByItself) {
    lord.Start();
    const int power = ArmyManager::Instance()->GetDataByID(MapSetup::kLancers)->GetPower();
    const Strength sum = StrengthOf({{MapSetup::kLancers, 3}, {MapSetup::kLancers, 3}, {/*no row*/ 1, 5}});
    EXPECT_EQ(sum.size, 11);
    EXPECT_EQ(sum.power, 3 * power / 100 * 2);
}

}  // namespace
