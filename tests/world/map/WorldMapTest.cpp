#include "core/AppState.h"
#include "core/OvrenUtils.h"
#include "core/ZNGameState.h"
#include "engine/render/Camera.h"
#include "protocol/RouteName.h"
#include "rules/MapRules.h"
#include "server/world/NeighbourLife.h"
#include "server/world/map/Homes.h"
#include "tests/support/MapSetup.h"
#include "tests/world/map/MapGame.h"
#include "ui/text/LinkImageText.h"
#include "ui/text/LocalizationMgr.h"
#include "ui/windows/BaseUI.h"
#include "ui/windows/UIManager.h"
#include "world/map/MapGridManager.h"
#include "world/map/entities/OvrenEntity.h"
#include "world/map/ground/Landscape.h"
#include "world/map/huds/BaseHUD.h"
#include "world/map/huds/WorldEntityIcon.h"

namespace {

using namespace OnTheMap;
using WorldMapTest = MapGame;

TEST_F(WorldMapTest, ThePlayerFliesOutLooksAroundAndReturns) {
    StartOnMap();
    EXPECT_EQ(Between(Center(), Home()), 0);
    EXPECT_EQ(TextOf("worldPos"), Word("UI.TileInView", {Home().x, Home().y}));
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
        const auto name = ViewAt(Home())->GetSimpleHud()->Owner().FindInside("plate")->GetComponent<UIRect>();
        const Vector3 front = ViewAt(Home())->Owner().Position() + Vector3(12, 0, -12);
        if (isClose) EXPECT_LT(name->WorldCorners()[2].y, Camera::Main()->WorldToScreen(front).y) << "covers the city";
    }

    // When zoomed out, a tap on an icon leads down to its node.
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
    EXPECT_GT(Center().x, Home().x + 7);
    EXPECT_GT(Center().y, Home().y + 7) << "both grow to the right";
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

TEST_F(WorldMapTest, TheEntriesKeepTheirPlaceAfterQuickPinches) {
    StartOnMap();
    const auto entries = Find("entries");
    const Vector3 place = entries->LocalPosition();
    PinchToHeight(*this, 340);  // just below the height at which the mini map replaces the entries
    for (const float gap : {420.f, 600.f, 420.f, 600.f}) Pinch(Middle(), 500, gap, 0.15);
    Wait(1);
    EXPECT_TRUE(entries->IsActiveInScene());
    EXPECT_EQ(entries->LocalPosition(), place);
}

TEST_F(WorldMapTest, TheFarViewButtonLeadsUpAndDown) {
    StartOnMap();
    for (const ViewLevel level : {ViewLevel::A4, ViewLevel::A1}) {
        Tap("far view");
        EXPECT_FALSE(AppState::GameState->TouchEnable());
        Wait(4);
        EXPECT_EQ(Level(), level);
        EXPECT_TRUE(AppState::GameState->TouchEnable());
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
    {
        const TouchHold flight(TouchHold::Of::Scene);
        Tap(ScreenPointOf(deposit));
        EXPECT_EQ(*tapped(), empty);
    }
    Wait(0.5);
    Tap(ScreenPointOf(deposit));
    EXPECT_EQ(*tapped(), deposit);
    EXPECT_FALSE(SceneObject::Find("ef_Model_SelectFrame(Clone)"));
}

TEST_F(WorldMapTest, AFingerThatStopsTheMapTapsNothingOnIt) {
    StartOnMap();
    const auto tapped = [] { return std::exchange(Model<WorldItemModel>()->CurClickGrid, nullptr); };
    for (const Msg::WPoint& tile : {Home(), Beside(Home(), 2, 1)}) {
        LookAt(*this, Home());
        Wait(1);
        tapped();
        Swipe(Middle() + Vector2(100, 200), {-200, 0});
        Step();
        Tap(ScreenPointOf(tile));
        const Vector3 stopped = View().Owner().Position();
        Wait(0.5);
        EXPECT_FALSE(tapped());
        EXPECT_LT(glm::distance(View().Owner().Position(), stopped), 0.01f);
        Tap(ScreenPointOf(tile));
        EXPECT_EQ(*tapped(), tile);
    }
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

TEST_F(WorldMapTest, TravellersFollowThePathsAndKeepClearOfNodes) {
    StartOnMap();
    const auto travellers = SceneObject::Find("Travellers")->Children();
    int found = 0;
    for (int second = 0; second < 20; ++second) {
        Wait(1);
        for (const SceneObject* traveller : travellers) {
            if (!traveller->IsActive()) continue;
            ++found;
            const Vector3 way = (traveller->Position() - MapGridManager::Grid2Point(0, 0)) / 20.f;
            EXPECT_LT(std::abs(Landscape::BesidePath(Vector2(way.x, way.z) + 0.5f)), 0.35f);
            const Msg::WPoint tile = MapGridManager::Point2Grid(traveller->Position());
            EXPECT_FALSE(WorldNodeCacheManager::Instance()->IsCovered(MapGridManager::GridPoint2Key(tile)));
        }
    }
    EXPECT_GT(found, 0);
}

TEST_F(WorldMapTest, TripsLeaveNothingBehind) {
    // A march that comes by would leave its trail in the pool of effects.
    Change([](server::Player& player) { server::QuietenNeighbours(player.world); });
    Start();
    // By then the pool has an object for each sound that plays at the same time. A few sounds of the city come by chance.
    size_t afterTenth = 0;
    constexpr size_t kByChance = 3;
    for (int trip = 1; trip <= 20; ++trip) {
        FlyOut(*this);
        FlyHome(*this);
        Wait(2);
        if (trip == 10) afterTenth = CountObjects();
    }
    EXPECT_LE(CountObjects(), afterTenth + kByChance);
}

}  // namespace
