#include "alliance/territory/map/AllianceBoundaryManager.h"
#include "alliance/territory/map/AllianceTileManager.h"
#include "alliance/territory/map/BoundaryColors.h"
#include "core/OvrenUtils.h"
#include "engine/render/Renderer.h"
#include "gds/ServerConfig.h"
#include "rules/EffectId.h"
#include "rules/ItemId.h"
#include "server/city/City.h"
#include "server/world/fights/Reports.h"
#include "tests/support/GameTest.h"
#include "tests/support/LandPlayer.h"
#include "tests/support/Post.h"
#include "ui/text/LocalizationMgr.h"
#include "world/map/effects/EffectControl.h"
#include "world/map/effects/MapEffectManager.h"

namespace {

using TerritoryRules::kBeacon, TerritoryRules::kHeadquarters;
constexpr int kTower = 103, kMine = 107, kRight = 3;  // the last is a side

OrderedMap<int32_t, int32_t> gatheringFinds;
const server::OnReport noteFinds([](server::Player&, const server::Report& report) {
    if (const auto* gathered = std::get_if<Msg::CollectionReport>(&report.content)) gatheringFinds = gathered->items;
});

class TerritoryTest : public GameTest {
protected:
    TerritoryTest() { land.Prepare(); }

    void StartWithFortress() {
        land.GiveAlliance();
        land.ClearGround();
        land.Raise(kHeadquarters);
        Start();
    }
    void GoToSeat() {
        OnTheMap::FlyOut(*this);
        OnTheMap::LookAt(*this, land.At().Point());
    }
    int Place(int id, int dx, int dy, Msg::CostType cost = Msg::CostType::Money) {
        const Msg::SetBuilding request{.id = id, .point = Msg::Clone(land.At(dx, dy).Point()), .costType = cost};
        return Ask(RouteName::SetBuilding, request).errorCode;
    }
    Handle<EffectControl> LineAt(int dx, int dy, int side) {
        const auto tile = AllianceBoundaryManager::Instance()->GetBoundary(land.KeyAt(dx, dy));
        return tile ? tile->boundaryGo[side] : nullptr;
    }
    int PixelAt(int dx, int dy) {
        const auto texture = Material::Globals().Get<Ref<Texture>>("_BoundaryTex1");
        return texture->Pixels()[land.At(dx, dy).y * texture->Width() + land.At(dx, dy).x];
    }
    static int Code(std::string_view text) { return server::Refusal(text).code; }

    LandPlayer land{*this};
};

TEST_F(TerritoryTest, AFounderPlacesFortressAndBeaconAndGathersAtTheGreatDeposit) {
    land.ClearGround();
    land.PutGreatDeposit(7, 2);
    Start();
    land.FoundAllianceByTaps();
    land.OpenPage();
    Tap("BuildBtn");
    WaitForWindow(UIName::UI_CityMove);
    land.DragTo(1, -1);  // the lower right tile of the fortress
    Tap("btnSureFree");
    Wait(1);
    WaitFor("[AGA]Fortress");
    EXPECT_TRUE(LineAt(4, 0, kRight));
    EXPECT_EQ(PixelAt(4, 0), 2 + 16 * 3);

    const int money = OnServer<Msg::ResourceInfo>().money;
    GiveItem(ItemId::Beacon);
    land.TapTile(5, 0);
    Tap("MapButton.PlaceBeacon");
    Tap("pay yourself");
    WaitForWindow(UIName::UI_CityMove);
    Tap("btnSure");
    Wait(1);
    WaitFor("[AGA]Beacon");
    EXPECT_EQ(OnServer<Msg::ResourceInfo>().money, money);
    EXPECT_FALSE(LineAt(4, 0, kRight));
    EXPECT_TRUE(LineAt(7, 0, kRight));
    EXPECT_EQ(PixelAt(4, 0), AllianceTileManager::kNoEdge);

    land.TapTile(7, 2);
    Tap("MapButton.Gather");
    WaitForWindow(UIName::UI_March);
    MarchPlayer(*this).Send();
    Pass(Model<WorldItemModel>()->GetRecords().front()->endTime - OvrenUtils::GetCurrentSeverTime() + 5);
    land.TapTile(7, 2);
    Tap("MapButton.Details");
    WaitForWindow(UIName::UI_SuperGatherDetail);
    EXPECT_EQ(TextOf("ownNameText"), "AGA");
    EXPECT_EQ(TextOf("taxText"), "5%");
    WaitFor("opearteGo");
    const int64_t load = Model<WorldItemModel>()->WorldGetDetail->canCollectResource;
    EXPECT_GT(load, 0);
    Back();
    Pass(4 * 3600);
    EXPECT_TRUE(Model<WorldItemModel>()->GetRecords().empty());
    Change([&](server::Player& player) {
        EXPECT_EQ(server::Atlas(player.world).At(land.At(7, 2))->stock, 2'000'000 - load);
    });

    Tap("AllianceBtn");
    Tap("ManagerButton");
    Tap("AllianceManage_win(Clone)/Depot");
    WaitFor("AllianceDepot_cell(Clone)");
    const auto& taxes = Model<AllianceModel>()->GetWarehouseInfo()->records;
    EXPECT_TRUE(std::ranges::any_of(
        taxes, [&](const auto& paid) { return paid->allianceShortName == "AGA" && paid->count == load / 20; }));
}

TEST_F(TerritoryTest, ThePreviewSwallowsTheOwnBorderAndGivesItBack) {
    StartWithFortress();
    GiveItem(ItemId::Beacon);
    land.OpenPage();
    Tap("Beacons");
    Tap("place beacon");
    Tap("pay yourself");
    WaitForWindow(UIName::UI_CityMove);
    land.DragTo(6, 0);
    EXPECT_FALSE(LineAt(4, 0, kRight));
    EXPECT_TRUE(LineAt(4, 3, kRight));

    const std::tuple<int, int, bool> places[] = {
        {7, 0, true}, {8, 0, false}, {7, 7, false}, {7, 6, true}, {0, 0, false}};
    for (const auto& [dx, dy, isAllowed] : places)
        EXPECT_EQ(AllianceModel::CouldCreate(land.KeyAt(dx, dy)), isAllowed) << dx << "," << dy;

    Tap("cancel");
    Wait(1);
    EXPECT_TRUE(LineAt(4, 0, kRight));
    EXPECT_EQ(CountSent(RouteName::SetBuilding), 0);
}

TEST_F(TerritoryTest, APlayerWhoCannotPlaceABeaconIsToldBeforeThePrice) {
    StartWithFortress();
    for (const int dy : {-1, 0, 1}) land.Raise(kBeacon, 3, dy);
    GoToSeat();
    land.TapTile(0, 4);
    Tap("MapButton.PlaceBeacon");
    WaitFor(Word("UI.LeagueBeaconLimit"));
    BackToMainScreen();

    Change([](server::Player& player) { player.Get<server::Membership>().position = 2; });
    Restart();
    land.OpenPage();
    Tap("Beacons");
    Tap("place beacon");
    WaitFor(Word("Tips.LowRightLeagueBuilding"));
    EXPECT_FALSE(UIManager::IsHasBaseUi(UIName::UI_AlliancePlacingBulding_win));
}

TEST_F(TerritoryTest, BeaconsAreFoundByTheirPlaceAndTheirLandIsKnown) {
    StartWithFortress();
    for (const int dx : {5, -5}) land.Raise(kBeacon, dx, 0);
    const auto model = Model<AllianceModel>();
    model->GetAllianceBuilding({});
    Settle();
    const auto first = model->GetBuildingInfo().flags.at(0), second = model->GetBuildingInfo().flags.at(1);
    EXPECT_EQ(model->GetNearestAllianceBuilding(land.At().Point()), first) << "the other one is as far";
    EXPECT_EQ(model->GetNearestAllianceBuilding(*second->point), second);
    EXPECT_EQ(model->GetTheAllianceBuilding(kBeacon, *second->point), second);
    EXPECT_TRUE(model->BSelfTerritory(land.KeyAt(7, 2)));
    EXPECT_FALSE(model->BSelfTerritory(land.KeyAt(8, 0)));
}

TEST_F(TerritoryTest, ANegativeCodeIsARefusalToo) {
    StartWithFortress();
    GoToSeat();
    for (const std::string_view route : {RouteName::SetBuilding, RouteName::RequestAllianceAidEvent})
        RefuseNext(route, -1);
    ExpectError("-1");
    AllianceModel::OnSetBuilding(1, 1);
    AllianceModel::RequestAidEnvent("flood");
    Wait(0.3);
    EXPECT_FALSE(Sees(Word("Tips.PlaceBuildingSuccess")) || Sees(Word("Tips.AllianceAid")));
}

TEST_F(TerritoryTest, TheServerChecksPlaceRankAndPrice) {
    StartWithFortress();
    land.RaiseForStranger(0, 9);
    EXPECT_EQ(Place(kHeadquarters, 3, -3), Code("ErrorCode_AlreadyDone"));
    EXPECT_EQ(Place(kTower, 3, 3), Code("ErrorCode_NotOpen"));
    EXPECT_EQ(Place(999, 3, 3), Code("ErrorCode_NoSuchThing"));
    EXPECT_EQ(Place(kBeacon, 1, 1), Code("ErrorCode_PlaceTaken"));
    EXPECT_EQ(Place(kBeacon, 3, 6), Code("ErrorCode_ForeignLand"));
    EXPECT_EQ(Place(kBeacon, 7, -7), Code("ErrorCode_NotOwnLand"));
    EXPECT_EQ(Place(kBeacon, 3, 3, Msg::CostType::Item), Code("ErrorCode_NoItem"));
    EXPECT_EQ(Place(kBeacon, 3, 3, Msg::CostType::AllianceContribution), Code("ErrorCode_NotEnoughFunds"));
    const int money = OnServer<Msg::ResourceInfo>().money;
    for (const int dy : {-1, 0, 1}) EXPECT_EQ(Place(kBeacon, 3, dy), 0);
    EXPECT_LT(OnServer<Msg::ResourceInfo>().money, money);
    EXPECT_EQ(Place(kBeacon, 3, 2), Code("ErrorCode_AlreadyDone"));

    const auto takeBack = [&](int id) {
        return Ask(RouteName::TakeBackBuilding, Msg::TakeBackBuilding{.id = id}).errorCode;
    };
    EXPECT_EQ(takeBack(kHeadquarters), Code("ErrorCode_NotOpen"));
    Change([](server::Player& player) { player.Get<server::Membership>().position = 2; });
    EXPECT_EQ(takeBack(kBeacon), Code("ErrorCode_NoRight"));
    EXPECT_EQ(Place(kBeacon, 3, 2), Code("ErrorCode_NoRight"));
}

TEST_F(TerritoryTest, LandThatIsGivenUpGoesToTheYoungerNeighbourInItsColour) {
    StartWithFortress();
    land.Raise(kBeacon, 0, 5);
    const int64_t others = land.RaiseForStranger(0, 11);
    GoToSeat();
    EXPECT_EQ(PixelAt(0, 7), 1 + 16 * 3);
    EXPECT_EQ(PixelAt(0, 8), 8);

    land.TapTile(0, 5);
    Tap("MapButton.Details");
    Tap("RecoveryBtn");
    Tap("Confirm");
    WaitFor("The beacon has been taken down.");
    EXPECT_EQ(PixelAt(0, 7), 8);
    EXPECT_EQ(PixelAt(0, 8), AllianceTileManager::kNoEdge);
    EXPECT_EQ(LineAt(0, 7, 0)->render->overrides.Get<Color>("_TintColor"), Color(1, 1, 1, 1));

    Push(Msg::AllianceRelationship{.allianceId = others, .relation = 2});
    EXPECT_EQ(PixelAt(0, 7), 8 + 16 * 2);
    EXPECT_FLOAT_EQ(LineAt(0, 7, 0)->render->overrides.Get<Color>("_TintColor").g, 61 / 255.f);

    land.TapTile(0, 11);
    Tap("MapButton.Details");
    WaitForWindow(UIName::UI_AllianceBuildingDetail_win);
    EXPECT_FALSE(Sees("DurabilitySlider"));
    Tap("OtherAllianceBtn");
    WaitForWindow(UIName::UI_AllianceInfo_win);

    Back();
    land.TapTile(0, 11);
    Tap("MapButton.Details");
    WaitForWindow(UIName::UI_AllianceBuildingDetail_win);
    Change([&](server::Player& player) { player.world.Delete<server::AllianceRecord>(others); });
    Tap("OtherAllianceBtn");
    WaitFor("This alliance is no more.");
    EXPECT_EQ(UIManager::GetCurrentUIName(), UIName::UI_AllianceBuildingDetail_win);
}

TEST_F(TerritoryTest, AnAttackSetsTheFortressOnFireAndAnItemRepairsIt) {
    StartWithFortress();
    Change([&](server::Player& player) {
        MapSetup::Send({player.world, MapSetup::PutStranger(player, 400)}, Msg::MarchType::Battle, land.At(), 400);
    });
    land.OpenPage();
    Tap("Icon");
    WaitFor("15,000/15,000");
    Pass(300);
    WaitFor("FireObj");
    EXPECT_TRUE(TextOf("SliderText").starts_with("14")) << TextOf("SliderText");
    GiveItem(ServerConfigManager::Instance()->GetAllianceBuildFireRepairItemId());
    DelayServer(0.5);
    Tap("RepairBtn");
    Back();  // doesn't wait for the answer
    WaitFor("Fortress has been repaired.");
    const auto info = Ask<Msg::AllianceBuildingInfo>(RouteName::GetAllianceBuilding, Msg::GetAllianceBuilding{});
    EXPECT_EQ((*info.buildings.Find(kHeadquarters))->durability, 15000);
    EXPECT_EQ((*info.buildings.Find(kHeadquarters))->fireTime, 0);
}

TEST_F(TerritoryTest, ALeaderIsAskedToDefendTheFortressToo) {
    GiveBuilding(/*block=*/6, /*watch=*/6);
    StartWithFortress();
    Change([&](server::Player& player) {
        MapSetup::Send({player.world, MapSetup::PutStranger(player, 40)}, Msg::MarchType::Battle, land.At(), 40);
    });
    Tap("Alliance");
    Tap("Wars");
    WaitFor("[ASH]Fortress");
    Tap("Reinforce");
    MarchPlayer(*this).Send();
    EXPECT_EQ(Model<WorldItemModel>()->GetRecords().front()->march_type, Msg::MarchType::YuanSolider);
}

TEST_F(TerritoryTest, TheLeadersGuardsKeepAScoutedFortressWholeAndLeaveWhenItFalls) {
    StartWithFortress();
    Change([&](server::Player& player) { MapSetup::Send(player, Msg::MarchType::YuanSolider, land.At(), 100); });
    Pass(600);
    Change([&](server::Player& player) {
        server::Player scout(player.world, MapSetup::PutStranger(player, 0));
        server::City(scout).Refund({0, 9000, 9000, 9000, 9000}, 100);
        MapSetup::Send(scout, Msg::MarchType::Scout, land.At());
        MapSetup::Send({player.world, MapSetup::PutStranger(player, 5)}, Msg::MarchType::Battle, land.At(), 5);
    });
    Pass(600);
    Change([&](server::Player& player) { EXPECT_EQ(server::Structures::At(player.world, land.At())->fireEnd, 0); });
    ASSERT_EQ(Model<WorldItemModel>()->GetRecords().size(), 1);
    EXPECT_EQ(Model<WorldItemModel>()->GetRecords().front()->march_state, Msg::MarchState::Occupy);
    land.Damage(0, 0, 20000);
    Pass(600);
    EXPECT_TRUE(Model<WorldItemModel>()->GetRecords().empty());
}

TEST_F(TerritoryTest, TheReportOnAnUnguardedFortressNamesItsAlliance) {
    StartWithFortress();
    land.RaiseForStranger(0, 12);
    Change([&](server::Player& player) { MapSetup::Send(player, Msg::MarchType::Battle, land.At(0, 12), 50); });
    Pass(1800);
    Post::OpenTab(*this, MailTypeBattle);
    WaitFor("[OTH]Fortress");
    EXPECT_THAT(Describe(), testing::HasSubstr(": [OTH] was beaten."));
}

TEST_F(TerritoryTest, TheOpenListOfBuildingsShowsThatTheFortressFalls) {
    StartWithFortress();
    land.OpenPage();
    WaitFor("15,000/15,000");
    land.Damage(0, 0, 20000);
    WaitUntilGone("15,000/15,000");
    EXPECT_THAT(TextOf("TimeText"), testing::StartsWith(Word("UI.LeagueRecoveryTime")));
}

TEST_F(TerritoryTest, TheWindowOfAFallenFortressCountsDownWithItsRowAndStartsAfresh) {
    StartWithFortress();
    land.Damage(0, 0, 20000);
    Pass(3600 - 20);
    land.OpenPage();
    Tap("Icon");
    WaitForWindow(UIName::UI_AllianceBuildingDetail_win);
    Wait(5);
    EXPECT_THAT(TextOf("AllianceBuildingDetail_win(Clone)/TimeText"), testing::HasSubstr("00:00:1"));
    EXPECT_EQ(Place(kHeadquarters, 0, 0), Code("ErrorCode_TooEarly"));
    Wait(20);
    EXPECT_FALSE(Model<AllianceModel>()->GetTheAllianceBuilding(kHeadquarters));
    Tap("place");
    WaitForWindow(UIName::UI_CityMove);
}

TEST_F(TerritoryTest, TwoShareWhatIsLeftOfAGreatDepositWhichThenFillsAgain) {
    StartWithFortress();
    land.PutGreatDeposit(3, 2, /*stock=*/600);
    int64_t ally = 0, gathered = 0;
    Change([&](server::Player& player) {
        ally = MapSetup::PutAlly(player, 100);
        server::Player other(player.world, ally), stranger(player.world, MapSetup::PutStranger(player, 100));
        for (auto* who : {&other, &stranger}) server::City(*who).SetLevelId(1, 112);
        EXPECT_THROW(MapSetup::Send(stranger, Msg::MarchType::Collect, land.At(3, 2), 100), server::Refusal);
        for (const auto& who : {player, other}) MapSetup::Send(who, Msg::MarchType::Collect, land.At(3, 2), 100);
        gathered =
            -player.world.Get<Msg::ResourceInfo>(ally).resources[1] - player.Get<Msg::ResourceInfo>().resources[1];
    });
    Pass(1200);
    Change([&](server::Player& player) {
        gathered +=
            player.world.Get<Msg::ResourceInfo>(ally).resources[1] + player.Get<Msg::ResourceInfo>().resources[1];
        EXPECT_TRUE(server::March::All(player.world).empty());
        EXPECT_EQ(server::Atlas(player.world).At(land.At(3, 2))->stock, 0);
    });
    EXPECT_NEAR(gathered, 600 * 0.95, 2);
    Pass(4 * 3600);
    Change([&](server::Player& player) { EXPECT_GT(server::Atlas(player.world).At(land.At(3, 2))->stock, 600); });
}

TEST_F(TerritoryTest, AGreatDepositOfNobodysLeadsToABeaconBesideIt) {
    StartWithFortress();
    land.PutGreatDeposit(7, 2);
    GoToSeat();
    land.TapTile(7, 2);
    Wait(1);
    if (Sees("MapButton.Details")) Tap("MapButton.Details");
    Tap("occupyButton");
    Tap("place beacon");
    Tap("pay from funds");
    WaitFor("That isn't enough. Donate to alliance research to earn more.");
    Back();
    Change([](server::Player& player) {
        server::Alliance::Of(player).Get().funds = 600;
        server::Alliance::Of(player).Tell();
    });
    Tap("pay from funds");
    WaitForWindow(UIName::UI_CityMove);
    EXPECT_EQ(OnTheMap::Center().x, land.At(7, 2).x);
    land.DragTo(5, 0);
    Tap("btnSure");
    Settle();
    EXPECT_EQ(Model<AllianceModel>()->GetAllianceInfo()->Score, 100);

    Change([&](server::Player& player) { MapSetup::Send(player, Msg::MarchType::Collect, land.At(7, 2), 100); });
    Pass(Model<WorldItemModel>()->GetRecords().front()->endTime - OvrenUtils::GetCurrentSeverTime() + 1);
    EXPECT_EQ(Model<WorldItemModel>()->GetRecords().front()->march_state, Msg::MarchState::Occupy);
    Ask(RouteName::TakeBackBuilding, Msg::TakeBackBuilding{.id = kBeacon});
    EXPECT_EQ(Model<WorldItemModel>()->GetRecords().front()->march_state, Msg::MarchState::Return);
}

TEST_F(TerritoryTest, MembersFindSomethingForEachHourOnTheirLand) {
    StartWithFortress();
    gatheringFinds.clear();
    Change([&](server::Player& player) {
        auto crystals = player.world.Unsaved<server::Wilds>().Make(server::Wilds::Crystals, 2).value();
        crystals.tile = land.At(3, 3);
        server::Atlas(player.world).Put(crystals);
        MapSetup::Send(player, Msg::MarchType::Collect, crystals.tile, 100);
    });
    Pass(6 * 3600);
    EXPECT_TRUE(Model<WorldItemModel>()->GetRecords().empty());
    EXPECT_FALSE(gatheringFinds.empty());
}

TEST_F(TerritoryTest, BuildingsGiveTheirEffectsAndGoWithTheirAlliance) {
    StartWithFortress();
    const auto faster = [&] {
        const auto effects = OnServer<Msg::EffectList>().effects;
        return effects.Contains(EffectId::MetalCollect) ? *effects.Find(EffectId::MetalCollect) : 0;
    };
    const int before = faster();
    land.Raise(kMine, 3, 2);
    EXPECT_EQ(faster(), before + 1000);
    Change([](server::Player& player) { server::Alliance::Of(player).Part(player.uid); });
    Settle();
    EXPECT_EQ(faster(), before);
    EXPECT_FALSE(AllianceTileManager::Instance()->GetAllianceTile(land.KeyAt()));
}

TEST_F(TerritoryTest, GameAndServerAgreeAboutTheLandOfTheNeighbours) {
    Start();
    OnTheMap::FlyOut(*this);
    Change([&](server::Player& player) {
        const server::Territory whole(player.world, {0, 0, server::kMapSize - 1, server::kMapSize - 1});
        EXPECT_GT(whole.Tiles().size(), 400);
        for (const auto tile : whole.Tiles()) {
            const auto* seen =
                AllianceTileManager::Instance()->GetAllianceTile(MapGridManager::GridPoint2Key(tile.Point()));
            ASSERT_TRUE(seen);
            ASSERT_EQ(seen->parent->AllianceId, whole.OwnerOf(tile));
        }
    });
}

TEST_F(TerritoryTest, TilesAtTheRimAndBetweenEquallyOldBuildings) {
    Start();
    const auto add = [&](int64_t alliance, int x, int y, int cid) {
        const Msg::AllianceMapBuilding building{.point = TerritoryRules::Pack(x, y), .createTS = 5, .cid = cid};
        Push(Msg::AddAllianceMapBuilding{.allianceId = alliance, .build = Msg::Clone(building)});
    };
    AllianceTileManager& tiles = *AllianceTileManager::Instance();
    add(71, 0, 0, kBeacon);
    add(72, 3, 0, kBeacon);
    add(73, 9, 9, kMine);
    add(73, 2000, 9, kBeacon);
    const auto texture = Material::Globals().Get<Ref<Texture>>("_BoundaryTex1");
    EXPECT_EQ(texture->Pixels()[0], 8 + 4);
    EXPECT_EQ(tiles.GetAllianceTile(MapGridManager::GridPoint2Key(2, 0))->parent->AllianceId, 71);
    EXPECT_FALSE(tiles.GetAllianceTile(MapGridManager::GridPoint2Key(9, 9)));

    tiles.ReCreateTexture();
    add(71, 0, 0, kBeacon);
    EXPECT_FALSE(tiles.GetAllianceBuilding(0)) << "not before the next whole list";
}

TEST_F(TerritoryTest, LandThatChangesHandsWhileTheLineIsGoneTakesItsNewColours) {
    StartWithFortress();
    GoToSeat();
    WaitFor("[ASH]Fortress");
    int edge = 0;  // edge of the alliance's land
    while (!LineAt(0, edge, 1)) ASSERT_LT(++edge, 20);
    const auto colour = [&] { return LineAt(0, edge, 1)->render->overrides.Get<Color>("_TintColor"); };
    EXPECT_EQ(colour(), kBoundaryColors[static_cast<int>(AllianceRelationType::Own)]);
    CutConnection();
    Server().Change(Uid(), [&](server::Player& player) {
        const auto fortress = server::Structures::At(player.world, land.At()).value();
        server::Estate(player.world, fortress.alliance).Remove(fortress);
        const server::AllianceRecord record{.name = "Others", .tag = "OTH", .flag = "105_2_2_101"};
        const int64_t others = server::Alliance::Found(player.world, record, MapSetup::PutStranger(player, 10)).Id();
        server::Estate(player.world, others).Raise(kHeadquarters, land.At(), 0);
    });
    WaitUntilOnline();
    WaitFor("[OTH]Fortress");
    EXPECT_EQ(colour(), Color(1, 1, 1, 1));
}

TEST_F(TerritoryTest, AnEnemyWithWhomPeaceIsMadeWhileTheLineIsGoneTakesTheNeutralColour) {
    StartWithFortress();
    const int64_t others = land.RaiseForStranger(0, 11);
    GoToSeat();
    ASSERT_EQ(Ask(RouteName::SetAllianceRelationship, Msg::SetAllianceRelationship{others, 2}).errorCode, 0);
    Settle();
    int edge = 11;  // edge of the neighbour's land
    while (!LineAt(0, edge, 0)) ASSERT_GT(--edge, 0);
    const auto colour = [&] { return LineAt(0, edge, 0)->render->overrides.Get<Color>("_TintColor"); };
    EXPECT_FLOAT_EQ(colour().g, 61 / 255.f);
    EXPECT_EQ(PixelAt(0, edge) / 16, 2);
    CutConnection();
    Server().Change(Uid(), [](server::Player& player) { server::Alliance::Of(player).Get().enemies.clear(); });
    WaitUntilOnline();
    Settle();
    EXPECT_EQ(colour(), Color(1, 1, 1, 1));
    EXPECT_EQ(PixelAt(0, edge) / 16, 0);
}

}  // namespace
