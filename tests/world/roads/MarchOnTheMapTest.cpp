/*
 * Plays the client's world map against a test server: marches are sent by the player through
 * MarchPlayer, made on the server or pushed as bare roads, and the tests watch the troop, its
 * line, the camera and the menus. WorldRoadManager yields both the road and the MarchingQueue of a
 * march by its id, while MapCityMenuManager and WorldCameraController tell what is being followed.
 * Each test begins with GoToMap, since the troops and lines are looked for there. PushRoad makes
 * marches of known length and time along the x axis, so that positions can be worked out by hand.
 */
#include "core/OvrenUtils.h"
#include "engine/physics/Collider.h"
#include "engine/render/Camera.h"
#include "engine/render/MeshRenderer.h"
#include "gds/ServerConfig.h"
#include "server/world/NeighbourLife.h"
#include "tests/support/GameTest.h"
#include "tests/support/MarchPlayer.h"
#include "world/map/MapGridManager.h"
#include "world/map/camera/WorldCameraController.h"
#include "world/menus/MapCityMenuManager.h"
#include "world/roads/MarchingQueue.h"
#include "world/roads/WorldRoadManager.h"

class MarchOnTheMap : public GameTest {
protected:
    void GoToMap() {
        marches.GiveArmy();
        marches.GoToMap();
    }
    // Relies on the hunt being the player's first march, because it takes the first record of the
    // model.
    Handle<MarchingQueue> AttackMonster() {
        marches.FitOutHunt();
        marches.Send();
        return TroopOf(Model<WorldItemModel>()->GetRecords().at(0)->id);
    }
    // Looks the queue up afresh on each poll, as it may not exist at first, and goes on only once
    // Exterior is set too. The && keeps the poll from reading Exterior of a missing troop.
    Handle<MarchingQueue> TroopOf(const std::string& id) {
        const auto troop = [&] { return WorldRoadManager::Instance()->GetMarchingQueue(id); };
        WaitUntil([&] { return troop() && troop()->Exterior; }, "the troop");
        return troop();
    }
    // Ten tiles to the east, from a place north of the city.
    void PushRoad(const std::string& id, int north, int seconds) {
        // The cast drops the fraction of a second, so a road may have begun up to a second before
        // its push.
        const int now = static_cast<int>(OvrenUtils::GetCurrentSeverTime());
        const auto road = MakeRef<Msg::MarchRoad>(Msg::MarchRoad{.marchId = id,
                                                                 .fromPoint = MarchPlayer::EastOfHome(0),
                                                                 .toPoint = MarchPlayer::EastOfHome(10),
                                                                 .startTime = now,
                                                                 .endTime = now + seconds,
                                                                 .marchType = Msg::MarchType::Collect,
                                                                 .marchState = Msg::MarchState::March});
        // Both ends move by the same amount, so the road stays parallel to the x axis and the
        // tests can compare x alone.
        road->fromPoint->y += north;
        road->toPoint->y += north;
        Push(Msg::PushWorldMarch{.road = road});
        // Gives the push time to arrive, so that callers can ask for the road and its troop at
        // once.
        Wait(0.2);
    }
    static Ref<Mesh> Lines() { return SceneObject::Find("March lines")->GetComponent<MeshRenderer>()->GetMesh(); }

    MarchPlayer marches{*this};
};

// Follows one hunt all the way. Time is first passed to just before the arrival, to see the fight
// begin, and later past the end of the way back, to see the following end by itself.
TEST_F(MarchOnTheMap, IsFollowedFightsAndComesHome) {
    GoToMap();
    const auto troop = AttackMonster();
    // Kept for the end of the test, where the march is gone but its id is still needed.
    const auto road = troop->Road;
    Tap("Marching to attack");
    Wait(1);
    EXPECT_EQ(MapCityMenuManager::Instance()->FollowQueueTarget(), troop);
    EXPECT_EQ(Sent<Msg::MarchFollowStart>(RouteName::MarchFollowStart).at(0)->marchid, road->marchId);

    Pass(static_cast<double>(road->endTime - OvrenUtils::GetCurrentSeverTime() - 1));
    WaitUntil([&] { return troop->IsFighting(); }, "the fight");
    WaitUntilGone("search");  // the map's tools don't cover what is followed
    Wait(1);
    // Taken during the fight, so that the later check shows that the troop has left this place. A
    // tile is 20 units wide, so 40 allows two tiles between the troop and its target.
    const Vector3 field = troop->Owner().Position();
    EXPECT_LT(glm::distance(field, MapGridManager::Grid2Point(*road->toPoint)), 40);

    Wait(12);
    EXPECT_EQ(troop->Road->marchState, Msg::MarchState::Return);
    EXPECT_NE(troop->Owner().Position(), field);
    Pass(static_cast<double>(troop->Road->endTime - OvrenUtils::GetCurrentSeverTime() + 1));
    WaitUntil([] { return !WorldCameraController::Instance()->IsFollowTarget(); }, "the end of the following");
    WaitFor("search");
    Wait(0.2);
    EXPECT_FALSE(MapCityMenuManager::Instance()->IsShowMenu());
    EXPECT_FALSE(WorldRoadManager::Instance()->GetMarchRoad(road->marchId));
}

TEST_F(MarchOnTheMap, TheListLeadsToItsSpeedUp) {
    GoToMap();
    const auto troop = AttackMonster();
    Tap("marchAction0");
    WaitForWindow(UIName::UI_MarchSpeedUp);
    EXPECT_EQ(WorldCameraController::Instance()->GetFollowTarget().Get(), &troop->Owner());
}

// A second push with the same id changes the times of a running march. The troop must go on from
// its present place and not jump back to the start of the road.
TEST_F(MarchOnTheMap, ASpeedUpGoesOnFromWhereTheTroopIs) {
    GoToMap();
    PushRoad("a", 3, 100);
    const auto troop = WorldRoadManager::Instance()->GetMarchingQueue("a");
    const float start = troop->Owner().Position().x;
    Wait(5);
    // Ten tiles are 200 units and take 100 seconds, so 5 seconds bring 10 units.
    EXPECT_NEAR(troop->Owner().Position().x - start, 10, 1);
    PushRoad("a", 3, 5);
    // About 190 units are left for 5 seconds, or 38 a second. The short wait in PushRoad and its
    // whole-second start time thus shift the place by several units, hence the wide margin.
    EXPECT_NEAR(troop->Owner().Position().x - start, 19, 6);
    Wait(5);
    EXPECT_EQ(troop->GetCurGrid().x, OnTheMap::Home().x + 10);
}

TEST_F(MarchOnTheMap, LinesShareAMeshAndAreTappedBetweenTheirEnds) {
    GoToMap();
    PushRoad("a", 3, 100);
    PushRoad("b", 5, 100);
    PushRoad("far", 30, 100);
    WorldRoadManager& roads = *WorldRoadManager::Instance();
    // Thirty tiles to the north is too far away for a troop, although the road was pushed like the
    // others.
    EXPECT_FALSE(roads.GetMarchingQueue("far"));
    Push(Msg::PushWorldMarchDel{.marchids = "a"});
    Wait(0.2);
    // Two quads remain for the two roads that were not deleted. Each has four corners and six
    // indices, and the second starts at 4, so removing a line leaves no gap in the numbering.
    EXPECT_THAT(Lines()->indices, testing::ElementsAre(0, 3, 2, 2, 1, 0, 4, 7, 6, 6, 5, 4));

    const Vector3 start = roads.GetMarchRoad("b")->StartPoint;
    EXPECT_FALSE(roads.OnMapClick(start + Vector3(-1, 0, 4)));
    EXPECT_FALSE(roads.OnMapClick(start + Vector3(30, 0, 6)));
    EXPECT_TRUE(roads.OnMapClick(start + Vector3(30, 0, 4)));
    EXPECT_TRUE(MapCityMenuManager::Instance()->IsShowMenu());
}

// The march is made on the server, and the restarted client has to find it again. Its id is copied
// before the restart, so that it doesn't depend on the old model.
TEST_F(MarchOnTheMap, IsFoundAgainAfterARestartAndRecalledByTaps) {
    GoToMap();
    Change([](server::Player& player) {
        const auto neighbour = server::HomeOf(player.world, MapSetup::PutStranger(player, 10));
        MapSetup::Send(player, Msg::MarchType::Battle, neighbour, 50);
    });
    Settle();
    const std::string id = Model<WorldItemModel>()->GetRecords().at(0)->id;
    Restart();
    OnTheMap::FlyOut(*this);
    const auto troop = TroopOf(id);
    const Vector3 home = WorldRoadManager::Instance()->GetMarchRoad(id)->StartPoint;
    while (glm::distance(troop->Owner().Position(), home) < 32) Wait(1);  // out of the city
    // The troop keeps moving, so the camera goes to the tile where it is now.
    OnTheMap::LookAt(*this, troop->GetCurGrid());
    TapObject(&troop->Owner());
    WaitFor("MapButton.Recall");
    Wait(1);
    Tap("MapButton.Recall");
    WaitForWindow(UIName::UI_MarchSpeedUp);
    Tap("item1/buyBtn");
    Tap("costGroup");
    WaitUntil([&] { return troop->Road->marchState == Msg::MarchState::Return; }, "the way home");
    EXPECT_EQ(MapCityMenuManager::Instance()->FollowQueueTarget(), troop);
}

// The march is turned on the server while the client is cut off, so the client can learn of it
// only once it is online again.
TEST_F(MarchOnTheMap, TurnsAlsoWhileTheLineIsGone) {
    GoToMap();
    const Msg::WPoint city = marches.PutCity(25);
    Change([&](server::Player& player) { MapSetup::Send(player, Msg::MarchType::Battle, {city.x, city.y}, 50); });
    Settle();
    const std::string id = Model<WorldItemModel>()->GetRecords().at(0)->id;
    Wait(20);
    TroopOf(id);
    CutConnection();
    Server().Change([](server::World& world) {
        for (const server::March* march : server::March::All(world))
            if (march->IsOutbound()) server::GoHome(world, world.Get<server::March>(march->id));
    });
    WaitUntilOnline();
    // Asks for the troop again each time instead of keeping a handle, so it makes no difference
    // whether the reconnect replaces the queue.
    WaitUntil([&] { return TroopOf(id)->Road->marchState == Msg::MarchState::Return; }, "the way home");
    const Vector3 turned = TroopOf(id)->Owner().Position();
    Wait(1);
    EXPECT_NE(TroopOf(id)->Owner().Position(), turned);
}

// The answer to the tap on Troops is held back for 2 seconds while the player flies home. The wait
// of 3 seconds lets it arrive in the city, where its window must not open. Leaving the map must
// also end the following exactly once.
TEST_F(MarchOnTheMap, TheMapIsLeftWhileItIsFollowed) {
    GoToMap();
    const auto road = AttackMonster()->Road;
    Tap("Marching to attack");
    Wait(0.5);
    DelayServer(2);
    Tap("MapButton.Troops");
    OnTheMap::FlyHome(*this);
    Wait(3);
    DelayServer(0);
    EXPECT_NE(TopWindow(), UIName::UI_WorldGetMarch) << "it comes too late";
    EXPECT_EQ(Sent<Msg::MarchFollowEnd>(RouteName::MarchFollowEnd).size(), 1u);
    OnTheMap::FlyOut(*this);
    EXPECT_TRUE(TroopOf(road->marchId)->Owner().FindInside("Trail_Dust"));
}

TEST_F(MarchOnTheMap, OnlySoManyMarchesToAidEventsAreShown) {
    GoToMap();
    // With a limit of 5, shown is 6 and eight roads are sent, 0 to 7. Roads 0 to 5 are shown, 6 is
    // one too many, and 7 is shown all the same because it leads to the player's own city.
    const int shown = ServerConfigManager::Instance()->GetAllyHelpDisplayLimit() + 1;
    Msg::S2CWorldGet view{.point = MarchPlayer::EastOfHome(0)};
    for (int index = 0; index < shown + 2; ++index)
        view.roads.push_back(MakeRef<Msg::MarchRoad>(Msg::MarchRoad{.marchId = std::to_string(index),
                                                                    .fromPoint = MarchPlayer::EastOfHome(2),
                                                                    .toPoint = MarchPlayer::EastOfHome(9),
                                                                    .roadType = Msg::MarchRoadType::MarchAlliance,
                                                                    .marchType = Msg::MarchType::AidEvent}));
    view.roads.back()->toPoint = Msg::Clone(OnTheMap::Home());
    WorldRoadManager& roads = *WorldRoadManager::Instance();
    roads.CreatePortalLine(view);
    for (int index = 0; index < shown + 2; ++index)
        EXPECT_EQ(bool(roads.GetMarchRoad(std::to_string(index))), index != shown) << index;
}

TEST_F(MarchOnTheMap, ItsLineWidensWithTheHeightAndLeadsToItsEnds) {
    GoToMap();
    // Marches of neighbours would add their lines to the shared mesh, of which only the first line
    // is measured below.
    Change([](server::Player& player) { server::QuietenNeighbours(player.world); });
    const Msg::WPoint city = marches.PutCity(30);
    marches.Visit(city);
    marches.Choose("Attack");
    marches.Send();
    const auto record = WorldRoadManager::Instance()->GetMarchRoad(marches.OwnMarch()->id);
    // Taps near the far end, so that the camera can't already be at the start to which the button
    // leads.
    Tap(Vector2(Camera::Main()->WorldToScreen(Lerp(record->StartPoint, record->EndPoint, 0.95f))));
    Tap("MapButton.ToStart");
    WaitFor("MapButton.Enter");
    Wait(2);
    EXPECT_EQ(OnTheMap::Center().x, OnTheMap::Home().x);

    // Corners 0 and 1 lie at the same end of the first line, so their distance is its width.
    const auto width = [] { return glm::distance(Lines()->positions.at(0), Lines()->positions.at(1)); };
    EXPECT_NEAR(width(), 10, 0.1);
    Back();  // closes the menu, on which the fingers would lie
    OnTheMap::PinchToHeight(*this, 480);
    EXPECT_NEAR(width(), 60, 0.1);
}

TEST_F(MarchOnTheMap, ATroopWithoutAModelIsTappedByItsOwnCollider) {
    GoToMap();
    PushRoad("a", 3, 100);
    const auto troop = WorldRoadManager::Instance()->GetMarchingQueue("a");
    troop->Owner().AddComponent<BoxCollider>()->size = Vector3(12);
    Push(Msg::MarchExterior{.marchId = "a", .soldierCount = -1});
    TapObject(&troop->Owner());
    Wait(0.5);
    EXPECT_EQ(MapCityMenuManager::Instance()->FollowQueueTarget(), troop);
}

TEST_F(MarchOnTheMap, ATroopThatMarchesOnUnderTheFingerIsTapped) {
    GoToMap();
    // Ten tiles in 20 seconds are 10 units a second. During the hold of 0.6 seconds the troop
    // moves 6 units, more than the 5 of its collider, so it is no longer under the finger when
    // that lifts.
    PushRoad("a", 3, 20);
    const auto troop = WorldRoadManager::Instance()->GetMarchingQueue("a");
    troop->Owner().AddComponent<BoxCollider>()->size = Vector3(5);
    Push(Msg::MarchExterior{.marchId = "a", .soldierCount = -1});
    Wait(8);  // by then the troop has passed the husk beside the city
    Hold(Vector2(Camera::Main()->WorldToScreen(troop->Owner().Position())), 0.6);
    Wait(0.5);
    EXPECT_EQ(MapCityMenuManager::Instance()->FollowQueueTarget(), troop);
}

// Road a is deleted in the middle of its fight and its queue then serves b. No end of the battle
// is pushed, so the state has to be cleared without one.
TEST_F(MarchOnTheMap, ATroopThatIsUsedAgainKnowsNothingOfItsLastFight) {
    GoToMap();
    PushRoad("a", 3, 100);
    const auto troop = WorldRoadManager::Instance()->GetMarchingQueue("a");
    Push(Msg::PushWorldMarchBattleStart{.marchid = "a"});
    Push(Msg::PushWorldMarchDel{.marchids = "a"});
    Wait(0.2);
    PushRoad("b", 3, 100);
    // With another object the checks below would prove nothing, so the test stops here.
    ASSERT_EQ(WorldRoadManager::Instance()->GetMarchingQueue("b"), troop);
    EXPECT_FALSE(troop->IsFighting());
    const float start = troop->Owner().Position().x;
    Wait(12);
    // 12 of 100 seconds on 200 units make 24, the full pace from the first moment on.
    EXPECT_NEAR(troop->Owner().Position().x - start, 24, 1);
}
