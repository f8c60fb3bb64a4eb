#include "core/OvrenUtils.h"
#include "engine/device/Screen.h"
#include "engine/render/Camera.h"
#include "rules/ItemId.h"
#include "server/alliance/Alliance.h"
#include "server/world/NeighbourLife.h"
#include "server/world/map/Wilds.h"
#include "tests/support/GameTest.h"
#include "tests/support/MarchPlayer.h"
#include "tests/support/NumberIn.h"
#include "ui/text/LocalizationMgr.h"
#include "world/map/MapGridManager.h"
#include "world/map/WorldMapManager.h"
#include "world/map/camera/WorldCameraController.h"
#include "world/map/nodes/OvrenComponent.h"
#include "world/map/nodes/WorldNodeCacheManager.h"
#include "world/menus/MapCityMenuManager.h"
#include "world/menus/MenuButton.h"
#include "world/roads/MarchingQueue.h"
#include "world/roads/WorldRoadManager.h"

namespace {

using namespace OnTheMap;
using server::MapTile;

class NodeMenu : public GameTest {
protected:
    void SetUp() override {
        marches.GiveArmy();
        Change([this](server::Player& player) {
            server::QuietenNeighbours(player.world);
            deposit = MapSetup::PutWild(player, server::Wilds::Metal, 1);
            strangerId = MapSetup::PutStranger(player, 10);
            stranger = server::HomeOf(player.world, strangerId);
            ally = server::HomeOf(player.world, MapSetup::PutAlly(player, 0));
        });
        marches.GoToMap();
    }

    static MapCityMenuManager& Menu() { return *MapCityMenuManager::Instance(); }
    static Ref<Msg::MarchRecord> OwnMarch() { return Model<WorldItemModel>()->GetRecords().at(0); }
    static std::string Words(std::string_view key) { return LocalizationMgr::GetTextForKey(key); }

    // The names of the ring's buttons, in their order.
    static std::string Offered() {
        std::string names;
        for (const auto& arm : WorldMapManager::Instance()->GetMenuRoot()->GetComponentsInChildren<CityMenuButton>())
            names += arm->Owner().Children()[0]->Name().substr(std::strlen("MapButton.")) + " ";
        return names;
    }

    Msg::WPoint FreeTile() {
        MapTile tile;
        Change([&](server::Player& player) {
            tile = server::Atlas(player.world).FreeNear({Home().x + 6, Home().y}, 3);
        });
        return tile.Point();
    }

    // Moves the map until the tile lies at this place of the screen.
    void ShowAt(Vector2 place, const Msg::WPoint& tile) {
        const auto camera = WorldCameraController::Instance();
        const Vector3 way = MapGridManager::Grid2Point(tile) - camera->GetCameraFocus(place - Screen::Size() / 2.f);
        camera->MoveCameraDirect(camera->CameraGridPosition() + way, true);
        Settle();
        Wait(1);
    }

    void SendOwn(Msg::MarchType type, MapTile to) {
        Change([=](server::Player& player) { MapSetup::Send(player, type, to, 100); });
        Settle();
        Wait(0.5);
    }

    void PassLeg() {
        Pass(static_cast<double>(OwnMarch()->endTime - OvrenUtils::GetCurrentSeverTime() + 1));
        Wait(1);
    }

    MarchPlayer marches{*this};
    MapTile deposit, stranger, ally;
    int64_t strangerId = 0;
};

TEST_F(NodeMenu, OffersButtonsThatFitTheOwner) {
    const std::pair<Msg::WPoint, const char*> cases[] = {{Home(), "Buffs Enter "},
                                                         {stranger.Point(), "Player Rally Scout Attack "},
                                                         {ally.Point(), "Player Reinforce Transport "},
                                                         {deposit.Point(), "Details Gather "},
                                                         {FreeTile(), "MoveHere PlaceBeacon Territory "}};
    for (const auto& [tile, buttons] : cases) {
        TapTile(*this, tile);
        EXPECT_EQ(Offered(), buttons);
        if (tile != FreeTile()) Menu().HideMenu();
    }
    TapTile(*this, FreeTile());
    EXPECT_EQ(Offered(), "") << "a tap beside a menu only closes it";
    LookAt(*this, Home());
    EXPECT_TRUE(Sees("(GCO)My city")) << "its name is back";
}

TEST_F(NodeMenu, AnAllyWhoLeavesIsNoLongerOfferedTroops) {
    TapTile(*this, ally.Point());
    EXPECT_THAT(Offered(), testing::HasSubstr("Reinforce"));
    Change([this](server::Player& player) {
        const int64_t uid = server::Atlas(player.world).At(ally)->owner;
        server::Alliance(player.world, server::AllianceIdOf(player.world, uid)).Part(uid);
    });
    WaitUntil([] { return Offered().find("Reinforce") == std::string::npos; }, "the menu to follow");
    EXPECT_TRUE(Menu().IsShowMenu());
}

TEST_F(NodeMenu, TheNameOfItsNodeGivesWayToItWhileItIsOpen) {
    TapTile(*this, Home());
    DragView({-60, 30});
    Wait(2);
    EXPECT_TRUE(Sees("MapButton.Buffs"));
    EXPECT_FALSE(Sees("(GCO)My city"));
    Menu().HideMenu();
    WaitFor("(GCO)My city");
}

TEST_F(NodeMenu, ClosesWhenItIsDraggedUnderTheControls) {
    LookAt(*this, deposit.Point());
    Tap(ScreenPointOf(deposit.Point()));
    Wait(1);
    DragView({60, 0});
    Wait(2);
    EXPECT_TRUE(Menu().IsShowMenu());
    DragView({-500, 250});
    Wait(2);
    EXPECT_FALSE(Menu().IsShowMenu());
    Tap(ScreenPointOf(FreeTile()));
    EXPECT_TRUE(Menu().IsShowMenu()) << "the next tap opens a menu at once";
    TapTile(*this, deposit.Point());
    PinchToHeight(*this, 300);
    EXPECT_FALSE(Menu().IsShowMenu()) << "of a node that is an icon now";
}

TEST_F(NodeMenu, StaysClosedIfItsDetailsArriveWhenItsNodeIsAnIcon) {
    LookAt(*this, deposit.Point());
    DelayServer(3);
    Tap(ScreenPointOf(deposit.Point()));
    EXPECT_FALSE(Menu().IsShowMenu());
    WorldCameraController::Instance()->FocusAtLocation(MapGridManager::Grid2Point(deposit.Point()), 500);
    Wait(4);
    EXPECT_FALSE(WorldMapManager::Instance()->IsViewLevel1());
    EXPECT_FALSE(Menu().IsShowMenu());
    DelayServer(0);
    WorldMapManager::Instance()->ShowMapButtonByPoint(deposit.Point(), false);
    Wait(5);
    EXPECT_TRUE(Menu().IsShowMenu()) << "the camera has flown down to the node";
}

TEST_F(NodeMenu, ItsButtonsLeadToTheirWindows) {
    const std::tuple<Msg::WPoint, const char*, std::string_view> cases[] = {
        {Home(), "MapButton.Buffs", UIName::UI_CityBuff},
        {stranger.Point(), "MapButton.Player", UIName::UI_OtherPlayerInfo_win},
        {ally.Point(), "MapButton.Transport", UIName::UI_Transport},
        {deposit.Point(), "MapButton.Details", UIName::UI_GatherDetail},
        {deposit.Point(), "MapButton.Gather", UIName::UI_March},
        {FreeTile(), "MapButton.Territory", UIName::UI_Alliance},
        {FreeTile(), "collectImage", UIName::UI_Collection}};
    for (const auto& [tile, button, window] : cases) {
        TapTile(*this, tile);
        Tap(button);
        WaitForWindow(window);
        BackToMainScreen();
    }
    TapTile(*this, Home());
    Tap("MapButton.Enter");
    WaitFor("world button");
    Wait(1);
    EXPECT_EQ(CountSent(RouteName::WorldLevel), 1);
}

// It opens a window, which may wait for a line, or says that there is none.
TEST_F(NodeMenu, NoButtonIsSilentWithoutALine) {
    AllowError("error code ==== 100001");
    SendOwn(Msg::MarchType::Collect, deposit);
    std::vector<std::pair<Msg::WPoint, std::string>> buttons;
    for (const Msg::WPoint& tile : {stranger.Point(), ally.Point(), deposit.Point()}) {
        TapTile(*this, tile);
        std::istringstream names(Offered());
        for (std::string name; names >> name;) buttons.emplace_back(tile, "MapButton." + name);
    }
    for (const auto& [tile, button] : buttons) {
        TapTile(*this, tile);
        StopServer();
        WaitUntil([] { return !OvrenNetworkManager::Instance()->IsNetWork(); }, "the end of the line");
        const Handle<BaseUI> before = UIManager::GetCurrentUI();
        Tap(button);
        Wait(0.5);
        EXPECT_TRUE(Sees(Word("Tips.ErrorTypeWeb")) || UIManager::GetCurrentUI() != before) << button;
        OvrenUtils::CheckPointOfWorldMap({.x = 100, .y = 100});  // the client doesn't know the object there
        WaitFor(Word("Tips.ErrorTypeWeb"));
        StartServer();
        WaitUntilOnline();
        BackToMainScreen();
    }
}

TEST_F(NodeMenu, InTheKingsLandNothingCanBePut) {
    TapTile(*this, {.x = 610, .y = 606});
    Tap(Vector2(WorldMapManager::Instance()->GetMenuRoot()->FindInside("MapButton.MoveHere")->Position()));
    EXPECT_FALSE(WorldCameraController::Instance()->IsEditorMode);
    EXPECT_TRUE(Menu().IsShowMenu());
}

TEST_F(NodeMenu, ProtectionBarsTheButtonAndTheOwnIsOnlyGivenUpWhenAsked) {
    const auto city = Msg::Clone(*WorldNodeCacheManager::Instance()->GetServerNodeData(stranger.Point()));
    city->shipStates = {2, 3};
    for (const auto& [button, notice] : {std::pair("MapButton.Attack", "Tips.AttackProtection"),
                                         {"MapButton.Scout", "Tips.InvestigationProtection"}}) {
        TapTile(*this, stranger.Point());
        PushNode(*this, city);
        Tap(button);
        WaitFor(Words(notice));
    }
    city->shipStates = {};
    PushNode(*this, city);
    const std::tuple<int, const char*, const char*, std::string_view> cases[] = {
        {ItemId::Jammer, "MapButton.Attack", "", UIName::UI_March},
        {ItemId::Jammer, "MapButton.Scout", "March.RemindSpy", UIName::UI_WorldScout},
        {ItemId::Shield8H, "MapButton.Attack", "March.protectBrokenTips", UIName::UI_March}};
    for (const auto& [item, button, question, window] : cases) {
        Ask(RouteName::UseBuffItem, Msg::UseBuffItem{.itemId = item, .count = 1, .isBuy = true});
        Wait(3);
        TapTile(*this, stranger.Point());
        Tap(button);
        if (*question) {
            WaitFor(Words(question));
            Tap("normalGroup");
        }
        WaitForWindow(window);
        BackToMainScreen();
    }

    MapTile husk;
    Change([&](server::Player& player) { husk = MapSetup::PutWild(player, server::Wilds::Monster, 1); });
    TapTile(*this, husk.Point());
    Tap("Attack");                    // the word under it belongs to the button
    WaitForWindow(UIName::UI_March);  // a hunt does not end it
}

TEST_F(NodeMenu, AnAttackOnATargetThatSlowsTheMarchAsksFirstAlsoWhenItCostsTheShield) {
    Ask(RouteName::UseBuffItem, Msg::UseBuffItem{.itemId = ItemId::Shield8H, .count = 1, .isBuy = true});
    Wait(3);
    TapTile(*this, stranger.Point());
    const auto city = Msg::Clone(*WorldNodeCacheManager::Instance()->GetServerNodeData(stranger.Point()));
    city->attackMarchTimeAddRatio = 10000;
    PushNode(*this, city);
    Tap("MapButton.Attack");
    WaitFor(Words("March.protectBrokenTips"));
    Tap("normalGroup");
    WaitFor(Words("Tips.PsionicSkills"));
    Tap("normalGroup");
    WaitForWindow(UIName::UI_March);
}

TEST_F(NodeMenu, OnASlowLineNoMenuStandsForAnotherTileThanItsButtons) {
    TapTile(*this, Home());
    LookAt(*this, deposit.Point());
    DelayServer(3);
    Tap(ScreenPointOf(deposit.Point()));
    EXPECT_FALSE(Menu().IsShowMenu()) << "the city's buttons would act on the deposit";

    WorldCameraController::Instance()->MoveCameraDirect(stranger.Point());
    Wait(0.6);
    Tap(ScreenPointOf(stranger.Point()));
    Wait(4);
    EXPECT_EQ(Menu().MenuNodeData()->userId, strangerId);
}

TEST_F(NodeMenu, AGathererIsNotSentTwiceCountsDownAndIsRecalled) {
    SendOwn(Msg::MarchType::Collect, deposit);
    TapTile(*this, deposit.Point());
    EXPECT_EQ(Offered(), "Details Recall ");
    PassLeg();
    TapTile(*this, deposit.Point());
    const int before = NumberIn(TextOf("remainText"));
    Wait(3);
    EXPECT_LT(NumberIn(TextOf("remainText")), before);
    const Vector2 recall(Find("MapButton.Recall")->Position());
    Tap(recall);
    Tap(recall);
    WaitUntil([] { return OwnMarch()->march_state == Msg::MarchState::Return; }, "the way home");
    EXPECT_FALSE(Menu().IsShowMenu()) << "of the tile behind the button";
    const auto sent = Sent<Msg::C2SWorldMarchRetreat>(RouteName::WorldMarchRetreat);
    ASSERT_EQ(sent.size(), 1u);
    EXPECT_EQ(*sent[0]->item, Msg::ItemData{}) << "it costs nothing";
}

TEST_F(NodeMenu, AStrangersDepositIsTakenOver) {
    Change([this](server::Player& player) {
        server::DropShield(player);
        MapSetup::Send({player.world, strangerId}, Msg::MarchType::Collect, deposit, 10);
    });
    const auto holder = [this] {
        return WorldNodeCacheManager::Instance()->GetServerNodeData(deposit.Point())->userId;
    };
    while (holder() != strangerId) Pass(5);
    TapTile(*this, deposit.Point());
    EXPECT_EQ(Offered(), "Details Scout Take ");
    Tap("MapButton.Take");
    WaitForWindow(UIName::UI_March);
    marches.Send();
    PassLeg();
    Pass(11);
    EXPECT_EQ(holder(), Uid());
}

TEST_F(NodeMenu, ALineLeadsToItsEndsAndItsMarch) {
    MapTile far;
    Change([&](server::Player& player) {
        const auto husk = server::Wilds().Make(server::Wilds::Monster, 1).value();
        far = server::Atlas(player.world).CallUp(husk, {Home().x + 40, Home().y}).tile;
    });
    SendOwn(Msg::MarchType::Battle, far);
    const auto press = [this](const char* button) {
        const auto road = WorldRoadManager::Instance()->GetMarchRoad(OwnMarch()->id);
        Vector3 spot = Lerp(road->StartPoint, road->EndPoint, 0.5f);
        LookAt(*this, MapGridManager::Point2Grid(spot));
        while (WorldNodeCacheManager::Instance()->GetOvrenEntity(MapGridManager::Point2Grid(spot)))
            spot = MoveTowards(spot, road->EndPoint, 25);
        Tap(Vector2(Camera::Main()->WorldToScreen(spot)));
        Tap(button);
        Settle();
        Wait(1);
    };
    press("MapButton.ToEnd");
    EXPECT_EQ(Menu().MenuNodeData()->point->x, far.x);
    press("MapButton.ToStart");
    EXPECT_EQ(Offered(), "Buffs Enter ");
    press("MapButton.ToMarch");
    EXPECT_EQ(Offered(), "Troops SpeedUp Recall ");
    Tap("MapButton.Troops");
    WaitForWindow(UIName::UI_WorldGetMarch);
    BackToMainScreen();
    Tap("MapButton.SpeedUp");
    WaitForWindow(UIName::UI_MarchSpeedUp);
}

TEST_F(NodeMenu, TheOwnCityIsBroughtOutOfTheCorners) {
    const Vector2 corner(230, Screen::Height() * 0.7f);
    ShowAt(corner, Home());
    Tap(ScreenPointOf(Home()));
    Wait(3);
    EXPECT_EQ(Offered(), "Buffs Enter ");
    const Vector2 middle(Camera::Main()->WorldToScreen(ViewAt(Home())->Owner().Position()));
    EXPECT_GT(middle.x, 290);
    EXPECT_LT(middle.y, corner.y);
}

TEST_F(NodeMenu, AJumpFromAfarBringsTheOwnCityIntoTheMiddle) {
    PinchToHeight(*this, 600);
    WorldCameraController::Instance()->MoveCameraDirect({.x = Home().x + 60, .y = Home().y + 5});
    Settle();
    OvrenUtils::CheckPointOfWorldMap(Home());
    Wait(4);
    EXPECT_EQ(Offered(), "Buffs Enter ");
    EXPECT_LT(glm::distance(ScreenPointOf(Home()), Screen::Size() / 2.f), 100);
}

TEST_F(NodeMenu, TheWholeMenuLiesInTheScreenAndTheMapStaysWhereItIs) {
    const Vector2 screen = Screen::Size();
    for (const Vector2 edge : {Vector2(0.6f, 0.25f), Vector2(0.5f, 0.85f), Vector2(0.85f, 0.5f)}) {
        ShowAt(edge * screen, stranger.Point());
        const Vector2 before = ScreenPointOf(stranger.Point());
        Tap(before);
        Wait(2);
        EXPECT_EQ(ScreenPointOf(stranger.Point()), before);
        EXPECT_EQ(Offered(), "Player Rally Scout Attack ");
        for (const auto& arm : WorldMapManager::Instance()->GetMenuRoot()->GetComponentsInChildren<CityMenuButton>()) {
            const Vector3 button = arm->Owner().Children()[0]->Position();
            EXPECT_GT(button.y, screen.y * 0.18f) << "above the row of buttons";
            EXPECT_LT(button.x, screen.x * 0.87f) << "beside the entries";
        }
        EXPECT_LT(Find("nameText")->Position().y, screen.y * 0.92f) << "below the resources";
        EXPECT_GT(std::abs(Find("nameText")->Position().y - before.y), 60) << "beside the city, not over it";
        Menu().HideMenu();
        Wait(1);
    }
}

TEST_F(NodeMenu, TheCaptionOfTheLowestButtonLiesAboveTheBars) {
    const Msg::WPoint land = FreeTile();
    ShowAt(Screen::Size() * Vector2(0.6f, 0.2f), land);
    Tap(ScreenPointOf(land));
    Wait(1);
    EXPECT_GT(Find("MapButton.PlaceBeacon")->Position().y, Screen::Height() * 0.21f);
}

TEST_F(NodeMenu, TwoButtonsStandBesideTheirNodeNearTheLowerEdge) {
    ShowAt(Screen::Size() * Vector2(0.7f, 0.25f), deposit.Point());
    const Vector2 place = ScreenPointOf(deposit.Point());
    Tap(place);
    Wait(1);
    EXPECT_NEAR(Find("MapButton.Gather")->Position().y, place.y, 80);
}

TEST_F(NodeMenu, ADoubleTapOnACityOnlyOpensItsMenu) {
    TapTile(*this, stranger.Point());
    const Vector2 edge(Find("MapButton.Attack")->Position());  // of the city, where this button appears
    Menu().HideMenu();
    Wait(1);
    TapTwice(edge);
    Wait(1);
    EXPECT_TRUE(Menu().IsShowMenu());
    Tap(edge);
    WaitForWindow(UIName::UI_March);
}

TEST_F(NodeMenu, AButtonStaysUnderTheFingerWhileTheMapMakesRoom) {
    ShowAt(Screen::Size() * Vector2(0.85f, 0.5f), stranger.Point());
    Tap(ScreenPointOf(stranger.Point()));
    Hold("MapButton.Player", 0.6);
    Wait(0.5);
    EXPECT_NE(TopWindow(), UIName::UI_City);
}

TEST_F(NodeMenu, ClosesWhenWhatItIsAboutHasGone) {
    LookAt(*this, deposit.Point());
    Tap(ScreenPointOf(deposit.Point()));
    Wait(1);
    EXPECT_TRUE(Menu().IsShowMenu());
    Push(Msg::WorldNodeDel{.point = Msg::Clone(deposit.Point())});
    Settle();
    Wait(1);
    EXPECT_FALSE(Menu().IsShowMenu());
}

TEST_F(NodeMenu, TheEmptiedTargetOfAMarchLeadsToIt) {
    SendOwn(Msg::MarchType::Collect, deposit);
    LookAt(*this, deposit.Point());
    Push(Msg::WorldNodeDel{.point = Msg::Clone(deposit.Point())});
    Settle();
    // Beyond the end of its line.
    const Vector3 end = MapGridManager::Grid2Point(deposit.Point());
    Tap(Vector2(Camera::Main()->WorldToScreen(MoveTowards(end, MapGridManager::Grid2Point(Home()), -7))));
    EXPECT_TRUE(Menu().FollowQueueTarget());
}

TEST_F(NodeMenu, BehindAWindowItLetsGoOfAMarchThatIsOver) {
    SendOwn(Msg::MarchType::Collect, deposit);
    const std::string id = OwnMarch()->id;
    WorldMapManager::Instance()->ShowMapButtonByTroop(OwnMarch());
    Tap("Heroes");
    Wait(1.5);
    ASSERT_FALSE(Menu().IsShowMenu());
    Push(Msg::PushWorldMarchDel{.marchids = id});
    Wait(0.5);
    EXPECT_FALSE(Menu().FollowQueueTarget());
    EXPECT_EQ(CountSent(RouteName::MarchFollowEnd), 1);
}

TEST_F(NodeMenu, OfAMarchThatIsOverItDoesNotComeBackWithTheMainScreen) {
    SendOwn(Msg::MarchType::Collect, deposit);
    const std::string id = OwnMarch()->id;
    WorldMapManager::Instance()->ShowMapButtonByTroop(OwnMarch());
    WorldCameraController::Instance()->SetFollowTarget(nullptr);  // as for a fight in the tutorial
    Push(Msg::PushWorldMarchDel{.marchids = id});
    Wait(1);
    Tap("Heroes");
    Wait(1.5);
    BackToMainScreen();
    EXPECT_FALSE(Menu().IsShowMenu());
}

TEST(MenuRing, TheRightHalfOfAnEvenRingRunsFromTheOutsideIn) {
    const std::vector<std::vector<float>> rings{{180}, {270, 90}, {270, 225, 90, 135}, {270, 225, 180, 135, 90}};
    for (const auto& ring : rings)
        for (int i = 0; i < std::ssize(ring); ++i)
            EXPECT_EQ(MenuButton::AngleOf(i, static_cast<int>(ring.size())), ring[i]);
}

}  // namespace
