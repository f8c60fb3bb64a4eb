#include "core/OvrenEventManager.h"
#include "core/OvrenObjectPool.h"
#include "core/OvrenUtils.h"
#include "engine/render/Camera.h"
#include "engine/render/MeshRenderer.h"
#include "protocol/RouteName.h"
#include "rules/MapRules.h"
#include "server/world/map/Homes.h"
#include "tests/support/MapSetup.h"
#include "tests/world/map/MapGame.h"
#include "world/map/MapGridManager.h"
#include "world/map/WorldDataManager.h"
#include "world/map/entities/OvrenEntity.h"
#include "world/map/huds/MainShipHUD.h"
#include "world/map/huds/SimpleHUD.h"

namespace {

using namespace OnTheMap;
using MapNodesTest = MapGame;

TEST_F(MapNodesTest, ViewsAreAskedForByBlocksAndAfterAReconnect) {
    StartOnMap();
    const Msg::WPoint middle = MapGridManager::GridPoint2ServerVisionPoint(Home().x, Home().y, 1);
    const int before = CountSent(RouteName::WorldGet);
    LookAt(*this, Beside(middle, 3, 2));
    EXPECT_EQ(CountSent(RouteName::WorldGet), before);
    LookAt(*this, Beside(middle, 4, 2));
    EXPECT_EQ(CountSent(RouteName::WorldGet), before + 1);

    CutConnection();
    Wait(1);
    WaitUntilOnline();
    Wait(1);
    EXPECT_EQ(CountSent(RouteName::WorldGet), before + 2);

    PinchToHeight(*this, 470);
    CutConnection();
    Wait(1);
    WaitUntilOnline();
    Wait(1);
    EXPECT_EQ(Sent<Msg::C2SWorldGet>(RouteName::WorldGet).back()->viewLv, 3) << "from up there one sees further";
}

TEST_F(MapNodesTest, AGlideOnASlowLineAsksForFewViews) {
    StartOnMap();
    DelayServer(1);
    const int before = CountSent(RouteName::WorldGet);
    const double start = Clock::GameTime();
    View().FocusAtLocation(MapGridManager::Grid2Point(Beside(Home(), 100, 0)), 200);
    WaitUntil([] { return !View().IsFocusActive(); }, "the arrival");
    EXPECT_LE(CountSent(RouteName::WorldGet) - before, (Clock::GameTime() - start) / 0.1 + 1);
}

TEST_F(MapNodesTest, ALateViewOfAnotherLevelIsDroppedButAFreshOneIsShownAgain) {
    StartOnMap();
    const auto last = [] { return Model<WorldItemModel>()->LastWorldGet; };
    SetHeight(300);
    Settle();
    const auto middle = last();
    SetHeight(400);
    Settle();
    const auto high = last();

    DelayServer(1);
    SetHeight(300);
    EXPECT_EQ(last(), middle) << "it is shown while the new one is on its way";
    SetHeight(700);
    Step(24);
    EXPECT_EQ(last(), middle) << "the answer for 300 has come at 700";
    Wait(10);
    SetHeight(400);
    EXPECT_NE(last(), high) << "it is too old";
}

TEST_F(MapNodesTest, AFarViewReachesTheRimOfTheScreenFromTheEdgeOfItsBlock) {
    StartOnMap();
    SetHeight(595);
    LookAt(*this, {.x = 72 * 5 + 71, .y = 54 * 5 + 27});
    const int rim = MapGridManager::Point2Grid(View().GetCameraFocus({Screen::Width() / 2, 0})).x;
    EXPECT_TRUE(std::ranges::any_of(Model<WorldItemModel>()->LastWorldGet->nodes, [&](const auto& node) {
        return node->type == MapRules::Deposit && node->point->x >= rim;
    }));
}

TEST_F(MapNodesTest, ACityThatJoinsTheAllianceIsNoLongerASignal) {
    Change([](server::Player& player) { MapSetup::PutAlly(player, 0); });
    StartOnMap();
    ClearMap();
    const auto city = Node(MapRules::City, Home(), 7);
    for (const auto& [tag, model] : {std::pair("FAR", "Ship_City_2_Holo"), {"GCO", "Ship_City_2"}}) {
        city->allianceShortName = tag;
        PushNode(*this, city);
        WorldNodeCacheManager::Instance()->UpdateRelation(0);
        EXPECT_EQ(ViewAt(Home())->Entity()->GetEntityModel()->Name(), model);
        EXPECT_EQ(bool(ViewAt(Home())->Owner().FindChild("ef_Scene_World_UnidentifiedSignal")), tag[0] == 'F');
    }
    EXPECT_EQ(Find("(GCO)Stranger")->GetComponent<Text>()->GetColor(),
              OvrenUtils::ChangeLineColor(AllianceRelationState::Ally, 1));
}

TEST_F(MapNodesTest, AHuskThatHasGrownLooksLikeItsNewLevel) {
    StartOnMap();
    ClearMap();
    PushNode(*this, Node(MapRules::Monster, Home(), 5));
    const std::string young = ViewAt(Home())->Entity()->GetEntityModel()->Name();
    PushNode(*this, Node(MapRules::Monster, Home(), 27));
    EXPECT_NE(ViewAt(Home())->Entity()->GetEntityModel()->Name(), young);
}

TEST_F(MapNodesTest, ACityGrowsWithTheLevelOfItsShip) {
    StartOnMap();
    ClearMap();
    const auto city = Node(MapRules::City, Home(), 1);
    PushNode(*this, city);
    const auto ship = ViewAt(Home())->Entity()->GetEntityModel();
    const float young = ship->LocalScale().x;
    city->level = 4;
    PushNode(*this, city);
    EXPECT_GT(ViewAt(Home())->Entity()->GetEntityModel()->LocalScale().x, young);
}

TEST_F(MapNodesTest, ATownThatIsUsedAgainLooksLikeItsNewOwners) {
    StartOnMap();
    ClearMap();
    const auto city = Node(MapRules::City, Home(), 12);
    const auto shows = [&](const char* part) {
        return ViewAt(Home())->Entity()->GetEntityModel()->FindInside(part)->IsActive();
    };
    const auto roofs = [&] {
        const auto roof = ViewAt(Home())->Entity()->GetEntityModel()->FindInside("roofs");
        return roof->GetComponent<MeshRenderer>()->color;
    };
    city->userId = Uid();
    PushNode(*this, city);
    const Color own = roofs();
    EXPECT_TRUE(shows("banner"));
    EXPECT_TRUE(shows("level9"));

    city->userId = 0;
    city->level = 8;
    city->allianceFlag = "1_1_3_1";
    PushNode(*this, city);
    EXPECT_FALSE(shows("banner"));
    EXPECT_FALSE(shows("level9"));
    EXPECT_EQ(roofs(), MainShipHUD::FlagColor(city->allianceFlag));
    EXPECT_NE(roofs(), own);
}

TEST_F(MapNodesTest, ACoverComesAMomentAfterItsObject) {
    Start();
    const auto ship =
        Template::Parse(R"(<object class="ShowProtectEffect"><object id="effectGo" active="false"/></object>)", "ship")
            ->Instantiate();
    Wait(1.3);
    EXPECT_FALSE(ship->Children()[0]->IsActive());
    Wait(0.4);
    EXPECT_TRUE(ship->Children()[0]->IsActive());
}

TEST_F(MapNodesTest, AViewTakesThePlaceOfTheLastAndIsShownBitByBit) {
    StartOnMap();
    const auto view = MakeRef<Msg::S2CWorldGet>(Msg::S2CWorldGet{.point = Msg::Clone(Home())});
    for (int x = 0; x < 12; ++x) view->nodes.push_back(Node(MapRules::Deposit, Beside(Home(), x * 2, 0)));
    const auto unknown = Node(6, Beside(Home(), 0, 40)), rowless = Node(MapRules::Deposit, Beside(Home(), 1, 40), 99);
    view->nodes.insert(view->nodes.begin(), {unknown, rowless, Node(MapRules::Deposit, {.x = -5})});
    Model<WorldItemModel>()->UpdateMapData(view);
    EXPECT_FALSE(ViewAt(Home())) << "the city has given way";

    const auto shown = [&] { return std::ranges::count_if(view->nodes, [](auto& n) { return !!ViewAt(*n->point); }); };
    Step();
    EXPECT_EQ(shown(), 5);
    EXPECT_EQ(ViewAt(Home())->GetGameDataType(), GameDataType::Resource);
    Step(6);
    EXPECT_EQ(shown(), 14);
    EXPECT_FALSE(ViewAt(*unknown->point)->Entity());
    EXPECT_FALSE(ViewAt(*rowless->point)->Entity()->GetEntityModel());
}

TEST_F(MapNodesTest, ACityCanBeTappedWhileItLands) {
    StartOnMap();
    ClearMap();
    const Msg::WPoint tile = Beside(Home(), 1, 1);
    PushNode(*this, Node(MapRules::City, tile, 7), /*isCityMove=*/true);
    LookAt(*this, tile);
    Wait(0.4);
    Hold(ScreenPointOf(tile), 0.6);
    Wait(0.6);
    EXPECT_TRUE(Sees("MapButton.Scout"));
}

TEST_F(MapNodesTest, ACityLandsBurnsAndFliesAway) {
    StartOnMap();
    ClearMap();
    const Msg::WPoint tile = Beside(Home(), 1, 1), corner = Beside(tile, -1, 1);
    const auto city = Node(MapRules::City, tile, 7);
    city->allianceShortName = "FAR";
    PushNode(*this, city, /*isCityMove=*/true);
    EXPECT_TRUE(SceneObject::Find("Ship_mod_LQ_world"));
    EXPECT_FALSE(ViewAt(corner)->Entity()->GetEntityModel());
    EXPECT_FALSE(Sees("(FAR)Stranger"));
    WaitFor("(FAR)Stranger");
    Wait(4.5);
    EXPECT_EQ(ViewAt(corner)->Entity()->GetEntityModel()->Name(), "Ship_City_2_Holo");
    EXPECT_FALSE(WorldNodeCacheManager::Instance()->MapNodeData(MapGridManager::GridPoint2Key(corner)));

    const auto has = [&](const char* effect) { return !!ViewAt(tile)->Owner().FindChild(effect); };
    city->shipStates = {1, 2, 2, 9};
    PushNode(*this, city);
    EXPECT_TRUE(has("ef_Mod_ShipFire_open") && has("ef_Mod_Shield_Capsule_open"));
    city->shipStates = {1};
    PushNode(*this, city);
    EXPECT_TRUE(has("ef_Mod_ShipFire") && !has("ef_Mod_ShipFire_open") && !has("ef_Mod_Shield_Capsule_open"));

    Push(Msg::WorldNodeDel{.point = Msg::Clone(tile), .Reason = Msg::WorldObjDelReason::Dead});
    Settle();
    EXPECT_TRUE(SceneObject::Find("Ship_mod_LQ_world"));
    EXPECT_TRUE(WorldNodeCacheManager::Instance()->MapNodeData(MapGridManager::GridPoint2Key(corner)));
    Wait(4);
    EXPECT_FALSE(SceneObject::Find("Ship_mod_LQ_world"));
}

TEST_F(MapNodesTest, ANeighbourThatMovesAwayTakesOff) {
    int64_t neighbour = 0;
    Change([&](server::Player& player) { neighbour = MapSetup::PutStranger(player, 0); });
    StartOnMap();
    Change([&](server::Player& player) {
        server::Player moving(player.world, neighbour);
        server::MoveCity(moving, server::Atlas(player.world).FreeNear({900, 300}, 2));
    });
    Settle();
    EXPECT_TRUE(SceneObject::Find("Ship_mod_LQ_world"));
}

TEST_F(MapNodesTest, CastlesShineAtPeaceAndTheMarkFades) {
    StartOnMap();
    ClearMap();
    const auto castle = Node(MapRules::Barrack, Home());
    WorldNodeCacheManager::Instance()->ShowSelectEffect(Home());
    for (const auto& [state, shines] : {std::pair(4, true), {5, false}, {0, true}, {3, false}}) {
        castle->state = state;
        PushNode(*this, castle);
        EXPECT_EQ(!!ViewAt(Home())->Owner().FindInside("ef_Mod_CastlePeace", false), shines) << state;
    }
    EXPECT_TRUE(SceneObject::Find("ef_Scene_ShipNPCNotice"));
    Wait(3.2);
    EXPECT_FALSE(SceneObject::Find("ef_Scene_ShipNPCNotice"));
}

TEST_F(MapNodesTest, MinersWorkWhileAMarchGathers) {
    StartOnMap();
    ClearMap();
    const auto deposit = Node(MapRules::Deposit, Beside(Home(), 2, 0));
    const auto areAtWork = [&] {
        const auto view = ViewAt(*deposit->point);
        return view && view->Owner().FindInside("Diggers", false);
    };
    for (const int64_t userId : {0, 100, 0, 100}) {
        deposit->userId = userId;
        PushNode(*this, deposit);
        EXPECT_EQ(areAtWork(), userId != 0);
    }
}

TEST_F(MapNodesTest, AMarchsHudStaysOverIt) {
    StartOnMap();
    const auto hud =
        OvrenObjectPool::Spawn<SimpleHUD>("OvrenHUD", "Prefab2/", WorldMapManager::Instance()->GetHUDRoot());
    hud->Init();
    hud->target = SceneObject::Create("march");
    hud->SetPlayerInfo("Ada", 3);
    hud->UpdateKingTimer("00:10");  // its template has no such part
    hud->Show();
    hud->target->SetPosition(MapGridManager::Grid2Point(Beside(Home(), 2, 0)));
    PinchToHeight(*this, 300);
    EXPECT_TRUE(Sees("Ada"));
    EXPECT_LT(glm::distance(Vector2(hud->Owner().Position()), ScreenPointOf(Beside(Home(), 2, 0))), 0.5f);
    EXPECT_FLOAT_EQ(hud->Owner().LocalScale().x, 0.7f);
}

TEST_F(MapNodesTest, AWindowShowsOnlyTheModelAskedForLast) {
    Start();
    const auto stand = Template::Parse(R"(<object class="DisplayUIModel"><object id="parent"/></object>)", "stand")
                           ->Instantiate()
                           ->Child(0);
    OvrenEventManager::SendMessage(EventName::Display_Model, Node(MapRules::Deposit, {}));
    OvrenEventManager::SendMessage(EventName::Destory_Model);
    Wait(0.5);
    EXPECT_TRUE(stand->Children().empty());
    for (const int type : {MapRules::Monster, MapRules::Deposit}) {
        OvrenEventManager::SendMessage(EventName::Display_Model, Node(type, {}));
        Wait(0.5);
        ASSERT_EQ(stand->Children().size(), 1u);
        EXPECT_EQ(stand->Child(0)->Child(0)->Layer(), Layers::Find("Unit"));
    }
}

TEST_F(MapNodesTest, LookupsFitTheMapsSizeAndTheSearchIsForgottenWithTheLogin) {
    Start();
    WorldDataManager& data = *WorldDataManager::Instance();
    EXPECT_EQ(data.GetMapBuildTypeId(MapRules::Deposit), 2) << "the first of several rows";
    EXPECT_FALSE(data.GetMapBuildingTypeByType(6));
    EXPECT_NE(data.GetMapMarchTypeId(Msg::MarchType::Collect, Msg::MarchState::Return, true),
              data.GetMapMarchTypeId(Msg::MarchType::Collect, Msg::MarchState::Return, false));
    MapGridManager::SetMapSize(800);
    EXPECT_EQ(data.GetMapCastleDefenseID(205), 105);

    data.SetQuickFindValue(QuickFindType_Boss, 4);
    EXPECT_EQ(data.GetQuickFindValue(QuickFindType_Boss, 2), 2);
    data.SetQuickFindValue(QuickFindType_Boss, 4);
    EXPECT_EQ(data.GetQuickFindValue(QuickFindType_Boss, 2), 4);
    const int strongest = data.MonsterServerLev;
    SingleManager::InitSingles();
    EXPECT_TRUE(data.IsQuickFindTypeDefault(QuickFindType_Boss));
    EXPECT_GT(strongest, 0);
    EXPECT_EQ(data.MonsterServerLev, strongest) << "the server may not send it again";

    data.InitMarchSpeedUp("late", MarchSpeed_Item_Marching, 0, OvrenUtils::GetCurrentSeverTime() + 2,
                          Msg::MarchType::Battle, Msg::MarchState::March);
    EXPECT_FALSE(data.IsMarchSpeedEnable());
}

}  // namespace
