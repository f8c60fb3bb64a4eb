#include "city/screen/EffectModel.h"
#include "city/troops/TeamInfoModel.h"
#include "core/AudioManager.h"
#include "core/OvrenUtils.h"
#include "engine/input/Input.h"
#include "engine/render/Camera.h"
#include "gds/Army.h"
#include "gds/HeroCombo.h"
#include "gds/ModelShowParameter.h"
#include "hero/roster/HeroModel.h"
#include "player/PlayerInfoModel.h"
#include "rules/EffectId.h"
#include "server/city/City.h"
#include "server/hero/Heroes.h"
#include "server/world/fights/Army.h"
#include "server/world/map/Wilds.h"
#include "tests/support/NumberIn.h"
#include "tests/world/marches/MarchTest.h"
#include "world/map/MapGridManager.h"

using testing::ElementsAre;
using testing::Pair;

class DispatchTest : public MarchTest {
protected:
    // A hundred of each of three kinds are at home, and they march twice as fast.
    void StartWithRoomFor(int soldiers, bool isAlly = false) {
        marches.GiveArmy();
        marches.GoToMap();
        orla = marches.PutCity(30, isAlly);
        Push(Msg::EffectList{
            .effects = {{EffectModel::MarchSoldierScore, soldiers}, {EffectModel::MarchTimeAddition, 10000}}});
    }
    void OpenAttack() {
        marches.Visit(orla);
        marches.Choose("Attack");
    }
    static Ref<Msg::RallyBaseInfo> GroupWithRoomFor(int soldiers) {
        return MakeRef<Msg::RallyBaseInfo>(
            Msg::RallyBaseInfo{.toPoint = MarchPlayer::EastOfHome(50),
                               .toName = "Orla",
                               .captainPoint = MarchPlayer::EastOfHome(20),
                               .curCount = 2,
                               .totalCount = 5,
                               .curSoldier = 1000 - soldiers,
                               .totalSolider = 1000,
                               .endTime = static_cast<int>(OvrenUtils::GetCurrentSeverTime()) + 5,
                               .toType = MapRules::City});
    }

    Msg::WPoint orla;
};

TEST_F(DispatchTest, TheWindowOpensWithTheBestTroopsAndHeroesAndSendsThem) {
    StartWithRoomFor(150);
    OpenAttack();
    WaitFor("Orla");
    const int most = Draft().SelfMaxSoldierNum;  // heroes may add to it
    ASSERT_TRUE(most >= 150 && most < 200) << most;

    const auto request = RequestOf("march");
    EXPECT_EQ(*request->point, (Msg::WPoint{.x = orla.x, .y = orla.y}));
    EXPECT_EQ(request->type, Msg::MarchType::Battle);
    EXPECT_THAT(TroopsOf(request->soldiers->troops), ElementsAre(Pair(kLineLancer, 100), Pair(kRecruit, most - 100)));
    const std::vector<int32_t>& sent = request->soldiers->heroId;
    ASSERT_EQ(sent.size(), 3u);
    const auto powerOf = [](int id) { return Model<HeroModel>()->GetOwnHeroDataForId(id)->GetCombateValue(); };
    for (const int id : Model<HeroModel>()->GetOwnHeroIds())
        EXPECT_TRUE(std::ranges::count(sent, id) > 0 || powerOf(id) <= powerOf(sent[2]))
            << "stronger ones stay at home";
    EXPECT_NE(TopWindow(), UIName::UI_March);
    Wait(20);
    EXPECT_EQ(CountSent(RouteName::WorldMarch), 1);
}

TEST_F(DispatchTest, ThePlayerSeesBothTheCityAndTheTargetWhenTheTroopsLeave) {
    marches.GiveArmy();
    marches.GoToMap();
    const Msg::WPoint target = marches.PutCity(4);
    marches.Visit(target);
    marches.Choose("Attack");
    marches.Send();
    Wait(2);
    for (const Msg::WPoint& tile : {*Model<PlayerInfoModel>()->GetPlayerInfo()->point, target}) {
        const Vector2 place(Camera::Main()->WorldToScreen(MapGridManager::Grid2Point(tile)));
        const Vector2 part = place / Vector2(Camera::Main()->PixelSize());
        EXPECT_TRUE(part.x > 0.2f && part.x < 0.8f && part.y > 0.2f && part.y < 0.85f) << part.x << " " << part.y;
    }
}

TEST_F(DispatchTest, WhoGathersLeavesTheBestTeamAtHome) {
    StartWithRoomFor(150);
    marches.Search(QuickFindType_R1);
    marches.Choose("Gather");
    const auto gatherers = Draft().GetMarchHeros();
    const auto powerOf = [](int id) { return Model<HeroModel>()->GetOwnHeroDataForId(id)->GetCombateValue(); };
    ASSERT_FALSE(gatherers.empty());
    EXPECT_GE(std::ranges::count_if(Model<HeroModel>()->GetOwnHeroIds(),
                                    [&](int id) {
                                        return std::ranges::all_of(gatherers, [&](int gatherer) {
                                            return id != gatherer && powerOf(id) >= powerOf(gatherer);
                                        });
                                    }),
              3);
}

TEST_F(DispatchTest, ARowTakesNoMoreThanIsAtHomeAndHasRoom) {
    StartWithRoomFor(150);
    OpenAttack();
    Tap("Remove all");
    EXPECT_TRUE(Draft().GetMarchHeros().empty());
    EXPECT_FALSE(Sees("timeText"));
    Tap("march");
    WaitFor("Choose some troops first.");

    const std::pair<const char*, int> typed[] = {{"4,2", 42}, {"abc", 0}, {"5000", 100}};
    for (const auto& [text, count] : typed) {
        Type("numInput#1", text);
        EXPECT_EQ(Draft().GetSoldierCount(kLineLancer), count) << text;
    }
    const float speed = static_cast<float>(ArmyManager::Instance()->GetDataByID(kLineLancer)->GetWorldMove());
    EXPECT_EQ(TextOf("timeText"),
              OvrenUtils::GetHoursString(
                  (static_cast<int>(MapRules::Distance(OnTheMap::Home(), orla) / speed * 100) + 1) / 2, true));
    Tap("more#1");
    EXPECT_EQ(Draft().GetSoldierCount(kLineLancer), 100);
    Swipe("handle#2", {900, 0}, 0.5);
    EXPECT_EQ(Draft().GetSoldierCount(kRecruit), 50);
    Tap("more#3");
    Tap("less#1");
    EXPECT_EQ(TextOf("soldierCountText"), "149/150");

    // Soldiers who leave meanwhile leave the draft, too.
    Push(Msg::SoldierList{.soldiers = {{kLineLancer, 7}}});
    EXPECT_THAT(TroopsOf(RequestOf("march")->soldiers->troops), ElementsAre(Pair(kLineLancer, 7)));
}

TEST_F(DispatchTest, TroopsThatComeHomeWhileANumberIsTypedGetNoneOfItsDigits) {
    StartWithRoomFor(150);
    OpenAttack();
    Tap("Remove all");
    Type("numInput#1", "4");
    Push(Msg::SoldierList{.soldiers = {{kLineLancer, 100}, {kLineLancer + 1, 100}}});  // a better kind, on top
    Input::Current().PutText("2");
    Wait(0.5);
    EXPECT_EQ(Draft().GetSoldierCount(kLineLancer), 4);
    EXPECT_EQ(Draft().GetSoldierCount(kLineLancer + 1), 0);
}

TEST_F(DispatchTest, AHeroIsExchangedForAnotherWhoIsNotInTheMarch) {
    StartWithRoomFor(150);
    OpenAttack();
    const auto first = Draft().GetMarchHeros();
    Tap("removeHero1");
    EXPECT_THAT(Draft().GetMarchHeros(), ElementsAre(first[0], first[2]));
    Tap("Add a hero#2");
    WaitForWindow(UIName::UI_MarchHeroChoose);
    const auto nameOf = [](int id) { return Model<HeroModel>()->GetOwnHeroDataForId(id)->GetHeroName(); };
    int other = MarchPlayer::kFirstHero;
    while (std::ranges::count(first, other) > 0) ++other;
    EXPECT_FALSE(Sees("heroScroll/" + nameOf(first[0])));
    Tap("heroScroll/" + nameOf(other));
    Tap("chooseHero");
    WaitForWindow(UIName::UI_March);
    EXPECT_THAT(RequestOf("march")->soldiers->heroId, ElementsAre(first[0], other, first[2]));
}

TEST_F(DispatchTest, AHeroOnTheRampartIsTakenOffItForTheMarch) {
    StartWithRoomFor(150);
    const int guard = MarchPlayer::kFirstHero;
    ASSERT_EQ(Ask(RouteName::AddDefenceHero, Msg::AddDefenceHero{.HeroId = guard}).errorCode, 0);
    OpenAttack();
    ASSERT_EQ(Draft().GetHeroIndexById(guard), -1);
    Tap("removeHero0");
    Tap("Add a hero#1");
    Tap("heroScroll/" + Model<HeroModel>()->GetOwnHeroDataForId(guard)->GetHeroName());
    Tap("Confirm");
    Wait(1);
    Tap("chooseHero");
    WaitForWindow(UIName::UI_March);
    marches.Send();
    EXPECT_EQ(Model<HeroModel>()->GetOwnHeroDataForId(guard)->teamStatus, TeamStatus_March);
}

TEST_F(DispatchTest, ARefusedFormationIsSavedAgainAndLoadedWithWhatIsLeft) {
    StartWithRoomFor(1000);
    OpenAttack();
    ExpectError("error code");
    RefuseNext(RouteName::SetTeam, kRefusal);
    Tap("savePlan");
    Tap("saveAs2");
    Settle();
    EXPECT_FALSE(Model<TeamInfoModel>()->GetTeamById(1));
    Tap("savePlan");
    Tap("saveAs2");
    WaitFor("Saved.");
    EXPECT_EQ(OnServer<Msg::TeamInfo>().teams.at(0)->troops.size(), 3u);

    Tap("Remove all");
    Tap("plan1");
    WaitFor("Nothing has been saved here yet.");
    Tap("plan2");
    WaitFor("Plan 2 is ready.");
    EXPECT_EQ(Draft().CurSoldierNum, 300);
    EXPECT_EQ(Draft().GetMarchHeros().size(), 3u);

    Push(Msg::SoldierList{.soldiers = {{kLineLancer, 30}, {kRecruit, 100}}});
    Tap("plan2");
    WaitFor("Some troops in this plan are missing.");
    EXPECT_EQ(Draft().CurSoldierNum, 130);
    EXPECT_TRUE(Sees("marchDefault"));
    Tap("Orla");
    EXPECT_FALSE(Sees("marchDefault"));
}

TEST_F(DispatchTest, AsManyTroopsMarchAsTheChosenHeroesLead) {
    const int scholar = MarchPlayer::kFirstHero + 4;
    for (int hero = MarchPlayer::kFirstHero; hero <= scholar; ++hero) GiveHero(hero, 1);
    Change([=](server::Player& player) {
        server::Heroes heroes(player);
        heroes.Get(scholar).qualityLevel = 7;
        for (int stronger = MarchPlayer::kFirstHero; stronger < scholar; ++stronger) heroes.Get(stronger).star = 6;
    });
    StartWithRoomFor(150);
    OpenAttack();
    Tap("removeHero0");
    Tap("Add a hero#1");
    Tap("heroScroll/" + Model<HeroModel>()->GetOwnHeroDataForId(scholar)->GetHeroName());
    Tap("chooseHero");
    WaitForWindow(UIName::UI_March);
    const int most = Draft().CurSoldierNum;
    ASSERT_GT(most, 150);
    Tap("savePlan");
    Tap("saveAs1");
    WaitFor("Saved.");

    Tap("Remove all");
    Tap("plan1");
    EXPECT_EQ(Draft().CurSoldierNum, most);
    Tap("less#1");
    Tap("Choose for me");  // other heroes, who lead fewer
    EXPECT_EQ(TextOf("soldierCountText"), "150/150");
}

TEST_F(DispatchTest, TheTitanMakesRoomForMore) {
    GiveBuilding(/*block=*/8, /*type=*/26);
    Change([](server::Player& player) {
        const auto larger =
            MakeRef<Msg::TitanEquipEffectData>(Msg::TitanEquipEffectData{EffectId::MarchSoldierScoreAdd, 2000, 1});
        player.Get<Msg::TitanInfo>().Equips.push_back(MakeRef<Msg::TitanEquipData>(
            Msg::TitanEquipData{.id = 1, .tempId = 1011, .effects = {larger}, .isUse = true}));
    });
    StartWithRoomFor(150);
    OpenAttack();
    Tap("less#1");
    EXPECT_EQ(TextOf("soldierCountText"), "149/150");
    Tap("titanMarch/openGo");
    EXPECT_EQ(TextOf("soldierCountText"), "180/180");
    EXPECT_EQ(RequestOf("march")->titanType, 1);
}

// The list holds what the heroes' skills give. The server adds what their combo gives.
TEST_F(DispatchTest, WhatTheListOfBonusesSaysIsWhatTheServerReckonsWith) {
    marches.GiveArmy();
    constexpr std::array kCombo{20001, 20003, 20005};
    for (const int hero : kCombo) GiveHero(hero, 10);
    marches.GoToMap();
    marches.FitOutHunt();
    const auto attack = [] { return Draft().GetMarchTypeEffectValue({EffectId::AttackOfAll}); };
    const auto ofCombo = [] {
        const auto combo = HeroModel::GetHerosCombo(Draft().GetMarchHeros());
        return combo ? combo->GetEffect().at(0).at(1) : 0;
    };
    const auto look = [&](bool isTeam) {
        EXPECT_EQ(Sees("li_comboPiece#3"), isTeam);
        EXPECT_EQ(ofCombo() > 0, isTeam);
        Change([&](server::Player& player) {
            const int hunt = MarchRules::ShowTypeOf(Msg::MarchType::Battle, MapRules::Monster, 1, false);
            EXPECT_EQ(
                server::Army::Raise(player, {}, Draft().GetMarchHeros(), false, hunt).Effect(EffectId::AttackOfAll),
                attack() + ofCombo());
        });
        Tap("bonuses");
        if (attack() > 0) WaitFor(Model<EffectModel>()->GetEffectValueForType(EffectId::AttackOfAll, attack()));
        Back();
    };
    look(true);
    const int ofTeam = attack() + ofCombo();
    Tap("savePlan");
    Tap("saveAs1");
    WaitFor("Saved.");

    Tap("removeHero0");
    look(false);
    Tap("Add a hero#1");
    Tap("heroScroll/" + Model<HeroModel>()->GetOwnHeroDataForId(20004)->GetHeroName());
    Tap("chooseHero");
    WaitForWindow(UIName::UI_March);
    look(false);

    Tap("plan1");
    WaitFor("Plan 1 is ready.");
    look(true);
    marches.Send();
    Change([&](server::Player& player) {
        const auto army = server::Army::Of(player.world, *server::March::AllOf(player).at(0));
        EXPECT_EQ(army.Effect(EffectId::AttackOfAll), ofTeam);
    });
}

TEST_F(DispatchTest, ARallyLimitsTheMarchAndWarnsOfComingLate) {
    StartWithRoomFor(1000);
    const auto rally = MakeRef<Msg::S2CRallyDetail>(Msg::S2CRallyDetail{.rallyInfo = GroupWithRoomFor(40)});
    Model<WorldItemModel>()->RallyDetail = rally;
    WorldMarchContainer::OnOpenWorldMarch({Msg::MarchType::Union, rally, "r7"});  // no server would tell of this one
    WaitForWindow(UIName::UI_March);
    EXPECT_EQ(TextOf("soldierCountText"), "40/40");
    EXPECT_EQ(TextOf("rallySoldierText"), "1,000/1,000");
    Tap("march");
    WaitFor("Your troops will arrive too late. Send them anyway?");
    const auto request = RequestOf("normalGroup");
    EXPECT_EQ(request->type, Msg::MarchType::Union);
    EXPECT_EQ(request->rallyId, "r7");
    EXPECT_EQ(*request->point, *rally->rallyInfo->captainPoint);

    OpenAttack();
    EXPECT_EQ(Draft().CurSoldierNum, 300);
    EXPECT_EQ(RequestOf("march")->rallyId, "");
}

TEST_F(DispatchTest, AHopelessFightIsAskedAbout) {
    StartWithRoomFor(150);
    marches.FitOutHunt();
    EXPECT_FALSE(Sees("There is no hope of victory"));
    Tap("Remove all");
    Tap("more#1");
    WaitFor("There is no hope of victory");
    Tap("march");
    Tap("Cancel");
    WaitForWindow(UIName::UI_March);
    EXPECT_EQ(CountSent(RouteName::WorldMarch), 0);
    Tap("march");
    EXPECT_THAT(TroopsOf(RequestOf("Confirm")->soldiers->troops), ElementsAre(Pair(kLineLancer, 1)));
}

TEST_F(DispatchTest, TheLeadingHeroAnswersTheHornOfTheMarch) {
    StartWithRoomFor(150);
    marches.FitOutHunt();
    const auto heroes = Draft().GetMarchHeros();
    Tap("march");
    const auto isHeard = [](std::string_view sound) { return !!AudioManager::GetSoundPlayLogicByName(sound); };
    const auto leader = Model<HeroModel>()->GetOwnHeroDataForId(heroes.at(0));
    const auto look = ModelShowParameterManager::Instance()->GetDataByID(leader->GetModel());
    WaitUntil([&] { return isHeard(look->GetHeroActDelay()); }, "the answer");
    EXPECT_TRUE(isHeard("march_leaves"));
}

TEST_F(DispatchTest, AColossusIsJudgedByThePowerThatFellsIt) {
    Change([](server::Player& player) { player.Get<Msg::PlayerInfo>().monsterLv = 10; });
    StartWithRoomFor(150);
    marches.Search(QuickFindType_Boss);
    marches.Choose("Attack");
    WaitFor("Victory is doubtful");
    EXPECT_GT(NumberIn(TextOf("powerText")), 5100) << "as strong as this colossus, which is not enough";
}

TEST_F(DispatchTest, HeroesWithoutTroopsArentJudged) {
    GiveHero(20001, 40);
    StartWithRoomFor(150);
    marches.FitOutHunt();
    WaitFor("Victory is likely");
    Tap("Remove all");
    EXPECT_FALSE(Sees("Victory is likely"));
    EXPECT_FALSE(Sees("There is no hope of victory"));
}

TEST_F(DispatchTest, AnAllyIsReinforcedThroughTheGarrisonButOnlyOnce) {
    marches.GiveArmy(20);
    marches.GoToMap();
    orla = marches.PutCity(8, /*isAlly=*/true);
    marches.Visit(orla);
    marches.Choose("Reinforce");
    WaitFor("Nobody is attacking at the moment.");
    const std::string told = TextOf("timeText");
    marches.Send();
    const auto march = Model<WorldItemModel>()->GetRecords().at(0);
    EXPECT_EQ(march->march_type, Msg::MarchType::YuanSolider);
    EXPECT_EQ(OvrenUtils::GetHoursString(march->endTime - march->startTime, true), told);
    marches.Visit(orla);
    Tap("MapButton.Reinforce");
    WaitFor("You have already joined this rally.");
}

TEST_F(DispatchTest, TheTutorialRepeatsARefusedMarchAFewTimesAsItWas) {
    StartWithRoomFor(150);
    OpenAttack();
    Change([this](server::Player& player) {
        server::Atlas atlas(player.world);
        atlas.Remove(atlas.At({orla.x, orla.y}).value());
    });
    Settle();
    Model<PlayerInfoModel>()->GetPlayerInfo()->fteStep = 1;
    ExpectError("error code");
    marches.Send();
    Wait(30);
    const auto requests = Sent<Msg::C2SWorldMarch>(RouteName::WorldMarch);
    ASSERT_EQ(requests.size(), 4u);
    EXPECT_EQ(*requests.back(), *requests.front());
}

TEST_F(DispatchTest, ATransportIsLimitedByWhatMayArriveAndJoinsNoRally) {
    StartWithRoomFor(0, /*isAlly=*/true);
    const auto rally = MakeRef<Msg::S2CRallyDetail>(Msg::S2CRallyDetail{.rallyInfo = GroupWithRoomFor(40)});
    WorldMarchContainer::OnOpenWorldMarch({Msg::MarchType::Union, rally, "r7"});
    WaitForWindow(UIName::UI_March);
    Back();
    Push(Msg::EffectList{
        .effects = {{EffectModel::MaxTransportResournce, 800}, {EffectModel::TransportAddition, 1000}}});
    marches.Visit(orla);
    marches.Choose("Transport", UIName::UI_Transport);
    EXPECT_EQ(TextOf("taxText"), "20%");
    EXPECT_EQ(TextOf("loadText"), "0/800");
    Type("numInput#1", "600");
    Type("numInput#2", "9000");
    EXPECT_EQ(TextOf("loadText"), "800/800");
    const auto request = RequestOf("marchBtn");
    EXPECT_EQ(request->type, Msg::MarchType::Transport);
    EXPECT_EQ(request->rallyId, "");
    EXPECT_THAT(request->resources, ElementsAre(0, 600, 400, 0, 0));  // a fifth of it is lost
}
