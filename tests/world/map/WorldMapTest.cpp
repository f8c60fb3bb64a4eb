#include "app/App.h"
#include "core/OvrenEventManager.h"
#include "core/OvrenObjectPool.h"
#include "core/OvrenUtils.h"
#include "core/ZNGameState.h"
#include "engine/content/Template.h"
#include "engine/device/Screen.h"
#include "engine/render/Camera.h"
#include "engine/text/Text.h"
#include "msg/dataModel.h"
#include "msg/world.h"
#include "protocol/RouteName.h"
#include "rules/MapRules.h"
#include "server/world/NeighbourLife.h"
#include "server/world/map/Homes.h"
#include "tests/support/GameTest.h"
#include "tests/support/MapSetup.h"
#include "tests/support/OnTheMap.h"
#include "ui/text/LinkImageText.h"
#include "ui/windows/BaseUI.h"
#include "ui/windows/UIManager.h"
#include "world/map/MapGridManager.h"
#include "world/map/WorldDataManager.h"
#include "world/map/WorldMapManager.h"
#include "world/map/camera/WorldCameraController.h"
#include "world/map/entities/OvrenEntity.h"
#include "world/map/huds/BaseHUD.h"
#include "world/map/huds/SimpleHUD.h"
#include "world/map/huds/WorldEntityIcon.h"
#include "world/map/nodes/OvrenComponent.h"
#include "world/map/nodes/WorldNodeCacheManager.h"
#include "world/model/WorldItemModel.h"

namespace {

using namespace OnTheMap;

class WorldMapTest : public GameTest {
protected:
    void StartOnMap() {
        Start();
        FlyOut(*this);
    }

    static WorldCameraController& View() { return *WorldCameraController::Instance(); }
    static ViewLevel Level() { return WorldMapManager::Instance()->GetViewLevel(); }
    static Handle<OvrenComponent> ViewAt(const Msg::WPoint& tile) {
        return WorldNodeCacheManager::Instance()->GetOvrenEntity(tile);
    }
    static Vector2 Middle() { return Vector2(Screen::Width(), Screen::Height()) / 2.f; }
    static Msg::WPoint Beside(const Msg::WPoint& tile, int x, int y) { return {.x = tile.x + x, .y = tile.y + y}; }
    static float Between(const Msg::WPoint& one, const Msg::WPoint& other) {
        return WPoint_Extension::Distance(one, other);
    }

    void SetHeight(float height) {
        SceneObject& camera = View().Owner();
        camera.SetPosition(View().CameraGridPosition() + View().GetCameraOffset() * (height / camera.Position().y));
        camera.SetPosition({camera.Position().x, height, camera.Position().z});
        Step(4);
    }

    // The map is empty, and the server's views are held back.
    void ClearMap() {
        Model<WorldItemModel>()->UpdateMapData(
            MakeRef<Msg::S2CWorldGet>(Msg::S2CWorldGet{.point = Msg::Clone(Center())}));
    }
};

TEST_F(WorldMapTest, ThePlayerFliesOutLooksAroundAndReturns) {
    StartOnMap();
    EXPECT_EQ(Between(Center(), Home()), 0);
    EXPECT_EQ(TextOf("worldPos"), fmt::format("x:{}, y:{}", Home().x, Home().y));
    WaitFor("My city");
    EXPECT_FALSE(ViewAt(Home())->Entity()->GetEntityModel()->Name().ends_with("_Holo"));

    for (const auto& [height, level] :
         {std::pair(185.f, ViewLevel::A5), {290.f, ViewLevel::A2}, {470.f, ViewLevel::A3}, {740.f, ViewLevel::A4}}) {
        PinchToHeight(*this, height);
        EXPECT_EQ(Level(), level);
        EXPECT_EQ(Sent<Msg::C2SWorldGet>(RouteName::WorldGet).back()->viewLv,
                  WorldMapManager::Instance()->GetCurViewLevel());
        const bool isClose = level == ViewLevel::A5;
        EXPECT_EQ(ViewAt(Home())->Owner().IsActive(), isClose);
        EXPECT_EQ(ViewAt(Home())->GetSimpleHud()->EntityIcon()->IsActive(), !isClose);
    }

    // From up there, an icon leads down to its node.
    const auto& seen = Model<WorldItemModel>()->LastWorldGet->nodes;
    const auto other = std::ranges::min(seen, {}, [](const auto& node) {
        return node->type == MapRules::City && node->name != "" && Between(*node->point, Home()) > 0
                   ? Between(*node->point, Home())
                   : 1e6f;
    });
    LookAt(*this, *other->point);
    Tap(ScreenPointOf(*other->point) + Vector2(-10, 10));
    WaitUntil([] { return !View().IsFocusActive(); }, "the camera to arrive");
    Wait(1.5);
    EXPECT_EQ(Level(), ViewLevel::A1);
    EXPECT_TRUE(ViewAt(*other->point)->Entity()->GetEntityModel()->Name().ends_with("_Holo"));
    EXPECT_THAT(Model<WorldItemModel>()->LastWorldGet->nodes, testing::Contains(testing::Truly([](const auto& node) {
                    return OvrenUtils::GetGameDataTypeById(node->type) == GameDataType::Resource &&
                           ViewAt(*node->point)->Entity()->GetEntityModel();
                })));

    FlyHome(*this);
    EXPECT_EQ(CountSent(RouteName::WorldLevel), 1);
    EXPECT_FALSE(WorldMapManager::Instance());
    EXPECT_TRUE(SceneObject::FindComponents<BaseHUD>(true).empty());
}

TEST_F(WorldMapTest, ADragLeadsAwayAndTheArrowHome) {
    StartOnMap();
    EXPECT_FALSE(Sees("way home"));
    Drag(Vector2(10, Middle().y), Middle(), 3);
    EXPECT_EQ(Between(Center(), Home()), 0) << "no drag begins at the screen's edge";

    for (int i = 0; i < 4; ++i) Swipe(Middle() + Vector2(300, 0), {-700, 0}, 0.3);
    Wait(3);
    EXPECT_GT(Center().x, Home().x + 10);
    EXPECT_EQ(TextOf("disText"), std::to_string(static_cast<int>(Between(Center(), Home()))));
    EXPECT_LT(Find("way home")->Position().x, Middle().x / 2);
    const auto& last = *Model<WorldItemModel>()->LastWorldGet->point;
    EXPECT_EQ(MapRules::BlockOf(last.x, last.y), MapRules::BlockOf(Center().x, Center().y));

    Tap("way home");
    WaitFor("My city");
    EXPECT_FALSE(Sees("way home"));
    Back();
    WaitFor("world button");
}

TEST_F(WorldMapTest, TheLevelFollowsTheWholeHeight) {
    StartOnMap();
    using enum ViewLevel;
    for (const auto& [height, level] : {std::pair(149.9f, A1),
                                        {150.f, A5},
                                        {219.9f, A5},
                                        {220.f, A2},
                                        {359.9f, A2},
                                        {360.f, A3},
                                        {600.9f, A3},
                                        {601.f, A4},
                                        {600.f, A4},
                                        {599.9f, A3}}) {
        SetHeight(height);
        EXPECT_EQ(Level(), level) << height;
    }
}

TEST_F(WorldMapTest, ViewsAreAskedForByBlocksAndAfterAReconnect) {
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

TEST_F(WorldMapTest, AMarchThatIsOverLeadsNowhereAndTheMapStays) {
    StartOnMap();
    const auto far = Msg::Clone(Beside(Home(), 200, 200));
    WorldMapManager::Instance()->AutoFollowTroop(MakeRef<Msg::MarchRoad>(
        Msg::MarchRoad{.marchId = "gone", .fromPoint = far, .toPoint = far, .startTime = 1, .endTime = 2}));
    Settle();
    Wait(1);
    EXPECT_EQ(Between(Center(), Home()), 0);
    EXPECT_TRUE(ViewAt(Home()));
}

TEST_F(WorldMapTest, TheFarViewButtonLeadsUpAndDown) {
    StartOnMap();
    for (const ViewLevel level : {ViewLevel::A4, ViewLevel::A1}) {
        Tap("far view");
        EXPECT_FALSE(ZNGameState::Instance()->TouchEnable());
        Wait(4);
        EXPECT_EQ(Level(), level);
        EXPECT_TRUE(ZNGameState::Instance()->TouchEnable());
        EXPECT_EQ(ViewAt(Home())->Owner().IsActive(), level == ViewLevel::A1);
    }
}

TEST_F(WorldMapTest, FromAfarATapGlidesDownAndOpensNoMenu) {
    StartOnMap();
    for (const float height : {300.f, 760.f}) {
        PinchToHeight(*this, height);
        LookAt(*this, Beside(Home(), 4, 0));
        Tap(Vector2(Camera::Main()->WorldToScreen(ViewAt(Home())->Owner().Position())));
        WaitUntil([] { return Level() == ViewLevel::A1 && !View().IsFocusActive(); }, "the arrival");
        Wait(0.5);
        EXPECT_LT(Between(Center(), Home()), 2);
        EXPECT_TRUE(ViewAt(Home())->Entity()->GetEntityModel()->IsActiveInScene());
        EXPECT_FALSE(Sees("MapButton.Enter"));
    }
}

TEST_F(WorldMapTest, ALateViewOfAnotherLevelIsDroppedButAFreshOneIsShownAgain) {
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

TEST_F(WorldMapTest, AFarViewReachesTheRimOfTheScreenFromTheEdgeOfItsBlock) {
    StartOnMap();
    SetHeight(595);
    LookAt(*this, {.x = 72 * 5 + 71, .y = 54 * 5 + 27});
    const int rim = MapGridManager::Point2Grid(View().GetCameraFocus({Screen::Width() / 2, 0})).x;
    EXPECT_TRUE(std::ranges::any_of(Model<WorldItemModel>()->LastWorldGet->nodes, [&](const auto& node) {
        return node->type == MapRules::Deposit && node->point->x >= rim;
    }));
}

TEST_F(WorldMapTest, AGlideCanBeTakenBack) {
    StartOnMap();
    const auto arrive = [this] { WaitUntil([] { return !View().IsFocusActive(); }, "the arrival"); };
    const Msg::WPoint there = Beside(Home(), 6, 3);
    for (const bool toThePlace : {true, false}) {
        View().FocusAtLocation(MapGridManager::Grid2Point(there), 280);
        arrive();
        EXPECT_NEAR(View().GetPerspectiveDistance(), 280, 2);
        toThePlace ? View().RestorePreFocus() : View().ResetOriginFocus();
        arrive();
        EXPECT_NEAR(View().GetPerspectiveDistance(), 200, 3);
        EXPECT_EQ(Between(Center(), toThePlace ? Home() : there), 0);
    }
    View().SmoothMoveCameraWithFocus(Home().x, Home().y);
    arrive();
    EXPECT_NEAR(View().GetPerspectiveDistance(), 600, 2) << "down to the tile, and up again";
    EXPECT_EQ(Between(Center(), Home()), 0);
}

TEST_F(WorldMapTest, ACityThatJoinsTheAllianceIsNoLongerASignal) {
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

TEST_F(WorldMapTest, ACoverComesAMomentAfterItsObject) {
    Start();
    const auto ship =
        Template::Parse(R"(<object class="ShowProtectEffect"><object id="effectGo" active="false"/></object>)", "ship")
            ->Instantiate();
    Wait(1.3);
    EXPECT_FALSE(ship->Children()[0]->IsActive());
    Wait(0.4);
    EXPECT_TRUE(ship->Children()[0]->IsActive());
}

TEST_F(WorldMapTest, AGlideBeyondTheMapEndsAtItsEdge) {
    StartOnMap();
    View().FocusAtClampedLocation(MapGridManager::Grid2Point(-40, 300), 250);
    Wait(8);
    EXPECT_FALSE(View().IsFocusActive());
    EXPECT_EQ(Between(Center(), {.x = 0, .y = 300}), 0);
    EXPECT_EQ(SceneObject::Find("ef_Scene_WorldEdge")->Position(),
              MapGridManager::Grid2Point(0, 300) - Vector3(10, 0, 10));
}

TEST_F(WorldMapTest, ATapFindsItsTileOrNodeUnlessItEndsAFollowing) {
    StartOnMap();
    ClearMap();
    const auto tapped = [] { return Model<WorldItemModel>()->CurClickGrid; };
    const Msg::WPoint empty = Beside(Home(), 2, 1), deposit = Beside(Home(), -2, 0);
    PushNode(*this, Node(MapRules::Deposit, deposit));

    const auto march = SceneObject::Create("march");
    View().SetFollowTarget(march);
    Tap(ScreenPointOf(empty));
    EXPECT_FALSE(View().IsFollowTarget());
    EXPECT_FALSE(tapped());

    Tap(Vector2(Camera::Main()->WorldToScreen(MapGridManager::Grid2Point(empty) + Vector3(9, 0, -9))));
    EXPECT_EQ(*tapped(), empty);
    EXPECT_TRUE(SceneObject::Find("ef_Model_SelectFrame(Clone)"));
    Wait(0.5);
    Tap(ScreenPointOf(deposit));
    EXPECT_EQ(*tapped(), deposit);
    EXPECT_FALSE(SceneObject::Find("ef_Model_SelectFrame(Clone)"));
}

TEST_F(WorldMapTest, AViewTakesThePlaceOfTheLastAndIsShownBitByBit) {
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

TEST_F(WorldMapTest, ACityLandsBurnsAndFliesAway) {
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

TEST_F(WorldMapTest, ANeighbourThatMovesAwayTakesOff) {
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

TEST_F(WorldMapTest, AFlatCameraZoomsBySizeAndSlantedBoundsHoldIt) {
    Start();
    const auto object = Template::Parse(R"(<object position="0 100 0" angles="90 0 0">
        <Camera isOrthographic="true" orthographicSize="100"/><WorldCameraController clampType="Manual"/>
    </object>)",
                                        "camera")
                            ->Instantiate();
    Step(2);
    for (int frame = 0; frame < 30; ++frame) {
        View().Zoom(0.85f);
        Step();
    }
    EXPECT_FLOAT_EQ(object->GetComponent<Camera>()->orthographicSize, 40);
    View().MoveCameraDirect(Vector3(9000, 0, 0), false);
    EXPECT_NEAR(object->Position().x, (2300 + 3150) / 2, 1);
}

TEST_F(WorldMapTest, CastlesShineAtPeaceAndTheMarkFades) {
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

TEST_F(WorldMapTest, ALinkLeadsFromTheCityToThePlaceThatItNowMeans) {
    Start();
    const auto text = SceneObject::Create("mail", UIManager::GetGuideRoot())->AddComponent<LinkImageText>();
    for (const int x : {12, 40}) OvrenUtils::QuickMoveLinke(text, {.x = x, .y = 77});
    text->OnHrefClick("point");
    WaitFor("x:40, y:77");
}

TEST_F(WorldMapTest, ThePlainScreenShowsPlaceAndLeadsHome) {
    StartOnMap();
    const auto screen = UIManager::OpenMenuUI("WorldMap");
    Wait(1);
    LookAt(*this, {.x = 5, .y = 12});
    EXPECT_EQ(screen->Owner().FindInside("worldPos")->GetComponent<Text>()->GetText(), "x:5, y:12");
    Tap("tools/home");
    WaitFor("world button");
    Wait(1);
    EXPECT_EQ(CountSent(RouteName::WorldLevel), 1);
}

TEST_F(WorldMapTest, AMarchsHudStaysOverIt) {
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

TEST_F(WorldMapTest, AWindowShowsOnlyTheModelAskedForLast) {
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

TEST_F(WorldMapTest, LookupsFitTheMapsSizeAndTheSearchIsForgottenWithTheLogin) {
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
    SingleManager::InitSingles();
    EXPECT_TRUE(data.IsQuickFindTypeDefault(QuickFindType_Boss));

    data.InitMarchSpeedUp("late", MarchSpeed_Item_Marching, 0, OvrenUtils::GetCurrentSeverTime() + 2,
                          Msg::MarchType::Battle, Msg::MarchState::March);
    EXPECT_FALSE(data.IsMarchSpeedEnable());
}

TEST_F(WorldMapTest, TripsLeaveNothingBehind) {
    // A march that comes by would leave its trail in the pool of effects.
    Change([](server::Player& player) { server::QuietenNeighbours(player.world); });
    Start();
    size_t afterSecond = 0;
    for (int trip = 1; trip <= 20; ++trip) {
        FlyOut(*this);
        FlyHome(*this);
        Wait(2);
        if (trip == 2) afterSecond = CountObjects();
    }
    EXPECT_LE(CountObjects(), afterSecond);
}

}  // namespace
