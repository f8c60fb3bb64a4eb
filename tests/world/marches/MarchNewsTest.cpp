#include "city/screen/FeastUI.h"
#include "core/OvrenUtils.h"
#include "rules/EffectId.h"
#include "tests/world/marches/MarchTest.h"

using MarchNewsTest = MarchTest;

TEST_F(MarchNewsTest, AFightIsToldFromThePlayersSide) {
    Start();
    const auto tile = MakeRef<Msg::WPoint>(Msg::WPoint{.x = 3, .y = 4});
    const std::tuple<Msg::PushWorldMarchBattle, const char*, const char*> fights[] = {
        {{.result = 1, .desName = "Orla", .desAllianceShortName = "ASH", .attackType = 1}, "Victory", "[ASH]Orla"},
        {{.attackType = 1, .desAllianceName = "Ashen"}, "The attack has failed", "You attacked Ashen"},
        {{.result = 1, .attackType = 2, .attackName = "Bram"}, "The attack was beaten off", "Attacked by Bram"},
        {{.desName = "Orla", .attackType = 2, .attackName = "Bram"}, "Our defence has fallen", "Attacked by Bram"},
        {{.attackType = 1}, "The attack has failed", "You attacked:"},
    };
    for (auto [fight, title, text] : fights) {
        fight.point = tile;
        fight.desType = MapRules::City;
        Push(fight);
        Wait(0.6);
        EXPECT_TRUE(Sees(title)) << title;
        EXPECT_THAT(TextOf("battle news/desText"),
                    testing::AllOf(testing::HasSubstr(text), testing::EndsWith("(3,4)")));
        Wait(1);
        BackToMainScreen();  // closes the feast of the first raid
    }
}

TEST_F(MarchNewsTest, TheFirstRaidAndEachTakenCastleAreCelebrated) {
    Start();
    OnTheMap::FlyOut(*this);
    const auto fights = [&](int target, int result, Msg::MarchType type = Msg::MarchType::Battle) {
        Push(Msg::PushWorldMarchBattle{.result = result,
                                       .marchType = static_cast<int32_t>(type),
                                       .desCid = 2,
                                       .desType = target,
                                       .point = MakeRef<Msg::WPoint>(Msg::WPoint{.x = 3, .y = 4}),
                                       .attackType = 1});
        Wait(2);
        const bool isCelebrated = TopWindow() == FeastUI::kName;
        BackToMainScreen();
        return isCelebrated;
    };
    EXPECT_FALSE(fights(MapRules::City, 1, Msg::MarchType::Scout));
    EXPECT_FALSE(fights(MapRules::City, 0));
    EXPECT_TRUE(fights(MapRules::City, 1));
    EXPECT_FALSE(fights(MapRules::City, 1));
    EXPECT_FALSE(fights(MapRules::Capital, 0));
    for (int castle = 0; castle < 2; ++castle) EXPECT_TRUE(fights(MapRules::Capital, 1));
}

TEST_F(MarchNewsTest, AFeastThatWasWaitingWhenTheGameWasClosedIsNotLost) {
    const auto winRaid = [&] {
        Push(Msg::PushWorldMarchBattle{.result = 1,
                                       .marchType = static_cast<int32_t>(Msg::MarchType::Battle),
                                       .desType = MapRules::City,
                                       .point = MakeRef<Msg::WPoint>(Msg::WPoint{.x = 3, .y = 4}),
                                       .attackType = 1});
    };
    Start();
    Tap("Tasks");
    winRaid();
    Restart();
    for (int raid = 0; raid < 2; ++raid) winRaid();
    WaitForWindow(FeastUI::kName);
    BackToMainScreen();
    Wait(3);
    EXPECT_EQ(TopWindow(), UIName::UI_City) << "the feast has come twice";
}

TEST_F(MarchNewsTest, TheDebugToolsListTheFightersWhileTheMapIsOpen) {
    Start();
    const auto stack = MakeRef<Msg::BattleSoldier>(
        Msg::BattleSoldier{.id = kRecruit, .count = 5, .attack = 7, .defence = 3, .hp = 90, .camp = 1});
    stack->effect.Set(EffectId::AttackOfAll, 300);
    const Msg::BattleSoldierInfo fight{.marchId = "9", .info = {stack}};
    Push(fight);  // here an error would be one
    Settle();
    OnTheMap::FlyOut(*this);
    ExpectError(">>> GetBattleSoldierInfo <<<");
    ExpectError(
        fmt::format("[ MarchId:9 , info: [ [ Id:{}, Count:5, Attack:7, Defence:3, Hp:90, Camp:1, "
                    "Effect: [ [7201:300] ] ], ]",
                    kRecruit));
    Push(fight);
    Settle();
}

TEST_F(MarchNewsTest, AStrangersMarchHidesItsNumbers) {
    Start();
    const auto march = MakeRef<Msg::MarchDetail>(
        Msg::MarchDetail{.userInfo = MakeRef<Msg::MarchDetailPlayerInfo>(Msg::MarchDetailPlayerInfo{.userid = 77}),
                         .pow = "900",
                         .SoldierCount = "50",
                         .Soldiers = {MakeRef<Msg::SpySoldier>(Msg::SpySoldier{.Id = kRecruit, .Count = "50"})}});
    UIManager::OpenMenuUI(UIName::UI_WorldGetMarch,
                          {MakeRef<Msg::S2CWorldGetMarch>(Msg::S2CWorldGetMarch{march}), false});
    WaitFor("We know nothing about a titan.");
    for (const char* number : {"powerText", "soldierCountText", "soldierScroll/count"})
        EXPECT_EQ(TextOf(number), "???");
}

TEST_F(MarchNewsTest, ARadarWindowKeepsItsHeadWhenRefusedAndGoesWithItsMarch) {
    GiveFullCity();
    Start();
    const Msg::RaderInfo seen{.userName = "Bram", .mapType = MapRules::City, .raderType = 1, .marchId = "m"};
    Push(seen);
    ExpectError("error code");
    RefuseNext(RouteName::LookRebarArmyInfo, kRefusal);
    marches.WatchIncoming(UIName::UI_TroopDetail2_win);
    WaitFor("Place: (?\?,?\?)");
    EXPECT_THAT(TextOf("descText"), testing::StartsWith("Attack: "));
    Push(Msg::RebarDel{.marchid = "m"});
    WaitUntilGone("Bram");
}

TEST_F(MarchNewsTest, AnAttackIsCountedDownUntilItHasArrived) {
    GiveFullCity();
    Start();
    marches.LetCome(Msg::MarchType::Battle);
    marches.WatchIncoming(UIName::UI_TroopDetail2_win);
    WaitFor("A better radar would show more.");
    const int64_t arrival = RaderModel::ArrivalOf(*Model<RaderModel>()->GetRadarModelData().begin()->second);
    Pass(static_cast<double>(arrival - OvrenUtils::GetCurrentSeverTime() - 5));
    WaitFor("00:00:03");
    WaitUntilGone("buffDesc");
}

TEST_F(MarchNewsTest, ALentTrailIsExchangedForThePlainOne) {
    Change([](server::Player& player) { player.Get<Msg::PlayerInfo>().marchFire = 2; });
    Start();
    TapPlot(1);
    Tap("Looks");
    WaitForWindow(UIName::UI_PaitingUI);
    WaitFor("For subscribers");
    Tap("changeBtn");  // it is worn already
    EXPECT_EQ(CountSent(RouteName::ChangeMarchFire), 0);
    Tap("skinScroll/icon#2");
    WaitFor("Subscribe");
    Tap("skinScroll/icon#1");
    PushAfterAnswers();
    Tap("changeBtn");
    Wait(1);
    EXPECT_EQ(OnServer<Msg::PlayerInfo>().marchFire, 0);
    EXPECT_TRUE(Find("currentGo")->IsInside(*Find("skinScroll/icon#1")->Parent()));
}
