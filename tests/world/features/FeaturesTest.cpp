#include "city/bag/BuffModel.h"
#include "core/OvrenUtils.h"
#include "engine/canvas/Canvas.h"
#include "engine/controls/InputField.h"
#include "engine/device/Screen.h"
#include "engine/input/Input.h"
#include "engine/motion/ClipPlayer.h"
#include "net/ModelManager.h"
#include "protocol/RouteName.h"
#include "rules/EffectId.h"
#include "rules/ItemId.h"
#include "server/world/map/Wilds.h"
#include "social/mail/reports/ReportModel.h"
#include "tests/support/GameTest.h"
#include "tests/support/MarchPlayer.h"
#include "tests/support/NumberIn.h"
#include "ui/text/LocalizationMgr.h"
#include "ui/widgets/BaseItemData.h"
#include "ui/widgets/LoopScrollRect.h"
#include "ui/windows/UIManager.h"
#include "ui/windows/UIName.h"
#include "world/features/favourites/CollectionsModel.h"
#include "world/features/monsters/MonsterAnimationManager.h"
#include "world/features/radar/AreaInfoModel.h"
#include "world/map/MapGridManager.h"
#include "world/map/WorldDataManager.h"
#include "world/map/camera/WorldCameraController.h"
#include "world/map/effects/MapEffectManager.h"
#include "world/map/entities/OvrenEntity.h"
#include "world/map/ground/MapScenery.h"
#include "world/map/nodes/OvrenComponent.h"
#include "world/map/nodes/WorldNodeCacheManager.h"
#include "world/model/WorldItemModel.h"

using OnTheMap::ViewAt;

class MapFeaturesTest : public GameTest {
protected:
    void SetUp() override {
        GameTest::SetUp();
        player.GiveArmy();
        GiveBuilding(/*block=*/5, /*type=*/5, /*level=*/3);  // a radar that tells kinds, but no numbers
        player.GoToMap();
    }
    void Kill(const Msg::WPoint& tile) {
        Push(Msg::WorldNodeDel{.point = Msg::Clone(tile), .Reason = Msg::WorldObjDelReason::Dead});
    }
    void MarchUntilArrival() {
        WaitForWindow(UIName::UI_March);
        player.Send();
        player.FinishLeg();
    }

    MarchPlayer player{*this};
};

TEST_F(MapFeaturesTest, ABeatenMonsterStaysToDie) {
    const Msg::WPoint monster = player.FitOutHunt();
    const int key = MapGridManager::GridPoint2Key(monster);
    const auto cache = WorldNodeCacheManager::Instance();
    const auto model = ViewAt(monster)->Entity()->GetEntityModel();
    ASSERT_TRUE(model);
    MarchUntilArrival();
    EXPECT_TRUE(cache->GetDelayOvrenEntity(key));
    const auto figure = model->GetComponentInChildren<ClipPlayer>();
    Wait(1);
    EXPECT_EQ(figure->ClipName(), "fight");
    WaitUntil([&] { return figure->ClipName() == "die"; }, "the end of the fight");
    EXPECT_GT(model->Up().y, 0.99f) << "the plot of ground does not fall with the husk";
    WaitFor("li_find");  // the notice lists what the player has found
    Wait(2);
    EXPECT_TRUE(cache->GetDelayOvrenEntity(key));
    WaitUntil([&] { return !cache->GetDelayOvrenEntity(key); }, "the monster to disappear");
}

TEST_F(MapFeaturesTest, NoMountainHidesADepositBehindIt) {
    const auto landmarks = SceneObject::Find("Landmarks")->Children();
    const auto isActive = [](const auto& landmark) { return landmark->IsActive(); };
    const auto landmark = std::ranges::find_if(landmarks, isActive);
    ASSERT_NE(landmark, landmarks.end());
    const Msg::WPoint tile = MapGridManager::Point2Grid((*landmark)->Position());
    OnTheMap::PushNode(*this, OnTheMap::Node(MapRules::Deposit, {.x = tile.x - 1, .y = tile.y + 2}));
    Wait(0.1);
    EXPECT_FALSE((*landmark)->IsActive());
}

TEST_F(MapFeaturesTest, NoTreeGrowsThroughABeastThatFalls) {
    const auto scenery = SceneObject::FindComponent<MapScenery>();
    const auto grown = [&] {
        std::set<int> tiles;
        for (const SceneObject* tree : scenery->Owner().Children())
            if (tree->IsActive())
                tiles.insert(MapGridManager::GridPoint2Key(MapGridManager::Point2Grid(tree->Position())));
        return tiles;
    };
    const std::set<int> before = grown();
    for (const int beast : {MapRules::Monster, MapRules::Boss}) {
        const auto place = std::ranges::find_if(before, [](int key) {
            const Msg::WPoint tile = MapGridManager::Key2GridPoint(key);
            // A boss is larger than its tile, and must not stand on another node.
            for (int x = tile.x - 1; x <= tile.x + 1; ++x)
                for (int y = tile.y - 1; y <= tile.y + 1; ++y)
                    if (WorldNodeCacheManager::Instance()->IsCovered(MapGridManager::GridPoint2Key(x, y))) return false;
            return std::abs(tile.x - OnTheMap::Center().x) < 4 && std::abs(tile.y - OnTheMap::Center().y) < 4;
        });
        ASSERT_NE(place, before.end());
        const Msg::WPoint tile = MapGridManager::Key2GridPoint(*place);
        OnTheMap::PushNode(*this, OnTheMap::Node(beast, tile));
        Wait(1);
        const std::set<int> around = grown();
        EXPECT_FALSE(around.contains(*place));
        Kill(tile);
        Wait(3);
        EXPECT_EQ(grown(), around);
        Wait(10);
        EXPECT_EQ(grown(), before);
    }
}

TEST_F(MapFeaturesTest, TwoDeathsAndALandingOnOneTileLeaveOnlyTheCity) {
    ExpectError("data already die!!");
    const Msg::WPoint tile = player.FreeLand(2);
    std::vector<Handle<SceneObject>> models;
    for (int death = 0; death < 2; ++death) {
        OnTheMap::PushNode(*this, OnTheMap::Node(MapRules::Monster, tile));
        Wait(1);
        models.push_back(ViewAt(tile)->Entity()->GetEntityModel());
        Kill(tile);
    }
    OnTheMap::PushNode(*this, OnTheMap::Node(MapRules::City, tile), /*isCityMove=*/true);
    Wait(7);
    EXPECT_TRUE(ViewAt(tile)->Entity()->GetEntityModel());
    Wait(6);
    for (const auto& model : models) EXPECT_FALSE(model && model->IsActiveInScene());
}

TEST_F(MapFeaturesTest, AMonsterTooStrongLeadsToTheNextAndATiredPlayerIsOfferedStamina) {
    Tap("search");
    Tap("items#1");
    Type("indexInput", "3\n");
    Tap("find");
    Tap("MapButton.Attack");
    WaitFor(Word("MonsterDetail.LevLack", {1}));
    EXPECT_NE(TopWindow(), UIName::UI_March);
    Tap(Screen::Size() / 2.f);
    player.Choose("Details", UIName::UI_MonsterDetail);
    EXPECT_FALSE(Sees("cost"));
    Tap("attack");
    Wait(2);
    EXPECT_EQ(Sent<Msg::QuicklyFind>(RouteName::QuicklyFind).back()->level, 1);

    Tap(Screen::Size() / 2.f);
    player.Choose("Details", UIName::UI_MonsterDetail);
    Model<PlayerInfoModel>()->GetStrengthData()->actionPower = 0;
    Tap("attack");
    Tap("Confirm");
    WaitForWindow(UIName::UI_AddExpeditionEnergy_win);
}

TEST_F(MapFeaturesTest, ABossOutOfReachLeadsToAMonster) {
    Change([](server::Player& self) { MapSetup::PutWild(self, server::Wilds::Boss, 1); });
    const Msg::WPoint boss = player.Search(QuickFindType_Boss);
    Tap("MapButton.Attack");
    WaitFor("Beat a husk of level 5 first.");
    EXPECT_NE(TopWindow(), UIName::UI_March);
    player.Visit(boss);
    player.Choose("Details", UIName::UI_BossDetail);
    EXPECT_EQ(TextOf("hpText"), "100%");
    Wait(1);
    EXPECT_THAT(TextOf("timerText"), testing::StartsWith("Active for"));
    Tap("attack");
    Settle();
    EXPECT_EQ(Sent<Msg::QuicklyFind>(RouteName::QuicklyFind).back()->type, QuickFindType_Monster + 1);
}

TEST_F(MapFeaturesTest, ASwarmShowsWhatIsLeftOfItAndStaysToDie) {
    server::MapTile swarm;
    Change([&](server::Player& self) { swarm = MapSetup::PutWild(self, server::Wilds::GroupBoss, 1); });
    OnTheMap::LookAt(*this, swarm.Point());
    WaitFor("100%");
    OnTheMap::PinchToHeight(*this, 330);
    EXPECT_FALSE(Sees("100%")) << "from afar there is only the icon";
    OnTheMap::PinchToHeight(*this, 150);
    EXPECT_TRUE(Sees("100%"));
    const auto node = Msg::Clone(*ViewAt(swarm.Point())->NodeData());
    node->curHp = 0;
    OnTheMap::PushNode(*this, node);
    WaitFor("0.01%");
    const auto model = ViewAt(swarm.Point())->Entity()->GetEntityModel();
    Kill(swarm.Point());
    Wait(8);
    EXPECT_TRUE(model->IsActiveInScene());
    EXPECT_FALSE(Sees("0.01%"));
    Wait(4);
    EXPECT_FALSE(model && model->IsActiveInScene());
}

TEST_F(MapFeaturesTest, TheSearchProposesTheBestDepositsAlsoFarFromTheMiddle) {
    player.Search(QuickFindType_R1);
    EXPECT_EQ(Sent<Msg::QuicklyFind>(RouteName::QuicklyFind).back()->level, 10);
}

TEST_F(MapFeaturesTest, GatheringCountsWhileThePlayerWatchesAndEndsInHisWindow) {
    player.Search(QuickFindType_R1);
    player.Choose("Details", UIName::UI_GatherDetail);
    Tap("help");
    WaitForWindow(UIName::UI_WorldHelp_win);
    const std::string page = TextOf("Desc");
    Tap("Tog5");
    EXPECT_NE(TextOf("Desc"), page);
    Back();
    Tap("gatherButton");
    MarchUntilArrival();
    Tap("Gathering");
    player.Choose("Details", UIName::UI_GatherDetail);
    const int before = NumberIn(TextOf("gatherCount"));
    Wait(3);
    EXPECT_GT(NumberIn(TextOf("gatherCount")), before);
    Engine::Current().Frame(60);  // the device sleeps
    EXPECT_GE(NumberIn(TextOf("gatherCount")), before + 60);

    Tap("gatherBuffGo");
    WaitForWindow(UIName::UI_UseBuffItem);
    Back();
    player.FinishLeg();
    WaitUntilGone("recall");
}

TEST_F(MapFeaturesTest, APlayerWhoLooksAtADepositSeesAStrangerComeAndLeave) {
    AllowError("data already die!!");  // neighbours hunt, and something new may come onto their quarry's tile
    const Msg::WPoint deposit = player.Search(QuickFindType_R1);
    player.Choose("Details", UIName::UI_GatherDetail);
    int64_t march = 0, way = 0;
    Change([&](server::Player& self) {
        server::Player stranger(self.world, MapSetup::PutStranger(self, 100));
        stranger.Get<Msg::PlayerInfo>().name = "Bram";
        server::City(stranger).SetLevelId(1, 112);
        const auto& sent = MapSetup::Send(stranger, Msg::MarchType::Collect, {deposit.x, deposit.y}, 100);
        march = sent.id;
        way = sent.end - self.Now();
    });
    Pass(static_cast<double>(way + 1));
    WaitFor(Word("Title.Gathering"));
    EXPECT_EQ(TextOf("rightOwnNameText"), "Bram");
    WaitUntil([&] { return NumberIn(TextOf("gatherCount")) > 0; }, "the amount that is gathered");
    Change([&](server::Player& self) { server::GoHome(self.world, self.world.Get<server::March>(march)); });
    WaitFor(Word("Title.GatherDrop"));
    EXPECT_EQ(TextOf("rightOwnNameText"), "");
    EXPECT_EQ(TextOf("gatherCount"), "0");
}

TEST_F(MapFeaturesTest, AWindowLeavesWithWhatItIsAbout) {
    for (const bool isLineGone : {false, true}) {
        const Msg::WPoint monster = player.Search(QuickFindType_Monster);
        player.Choose("Details", UIName::UI_MonsterDetail);
        if (isLineGone) CutConnection();
        Change([&](server::Player& self) {
            server::Atlas atlas(self.world);
            atlas.Remove(*atlas.At({monster.x, monster.y}));
        });
        WaitFor(Word("ErrorCode_TargetGone"));
        WaitUntil(&UIManager::CurrentUI, "the map");
    }
}

TEST_F(MapFeaturesTest, AFavouriteIsKeptRenamedAndDeleted) {
    const Msg::WPoint deposit = player.Search(QuickFindType_R1);
    player.Choose("Details", UIName::UI_GatherDetail);
    Tap("collection");
    Tap("keep");
    Tap("collection");
    WaitFor("You have already saved this place.");
    Back();
    Tap("favourites");
    Tap("editorButton");
    Type("markInput", "منجم غني");
    Tap("toggles#3");
    Tap("changeGo");
    Wait(1);
    EXPECT_EQ(Model<CollectionsModel>()->GetCollection(deposit)->name, "منجم غني");
    Tap("toggles#2");
    EXPECT_FALSE(Sees("منجم غني"));
    const auto places = Model<CollectionsModel>();
    places->OnCollectionAdd(OnTheMap::Home(), "Home", places->GetCollection(deposit)->type);
    Tap("Enemies");
    Tap("deleteButton"), Settle();
    Tap(Input::Current().PointerPosition()), Settle();
    EXPECT_EQ(places->Collections(), 1) << "a double tap deletes only one";
}

TEST_F(MapFeaturesTest, TheListOfFavouritesDoesNotScrollWhenSomeAreDeleted) {
    const auto places = Model<CollectionsModel>();
    for (int number = 10; number < 30; ++number)
        places->OnCollectionAdd({.x = number, .y = 5}, fmt::format("place {}", number), Msg::FavoriteType::Favorite);
    Settle();
    Tap("favourites");
    Swipe("listScrollRect", {0, 400});
    Wait(2);
    const auto list = Find("listScrollRect")->GetComponent<LoopScrollRect>();
    const int first = list->ItemTypeStart();
    ASSERT_GT(first, 0);
    const std::string before = TextOf("nameText");
    Tap("deleteButton#3");
    Wait(1);
    EXPECT_EQ(places->Collections(), 19);
    EXPECT_EQ(list->ItemTypeStart(), first);
    EXPECT_EQ(TextOf("nameText"), before);
    Tap("toggles#2");
    EXPECT_EQ(list->ItemTypeStart(), 0) << "another tab";
}

TEST_F(MapFeaturesTest, APlaceIsSharedAndAFavouriteDeletedElsewhereIsForgotten) {
    const Msg::WPoint deposit = player.Search(QuickFindType_R1);
    player.Choose("Details", UIName::UI_GatherDetail);
    Tap("collection");
    Tap("share");
    Tap("Kingdom");
    WaitFor("Shared.");
    Tap("collection");
    Tap("keep");
    BackToMainScreen();
    CollectionsModel::OnCollectionDeleteList({Msg::Clone(deposit)});
    Settle();
    EXPECT_TRUE(Model<CollectionsModel>()->GetCollection(deposit));
    OnTheMap::FlyHome(*this);
    OnTheMap::FlyOut(*this);
    EXPECT_EQ(Model<CollectionsModel>()->Collections(), 0);
}

TEST_F(MapFeaturesTest, ACastleOnTheMiniMapLeadsThereAndLayersAreRemembered) {
    Tap("overview");
    WaitFor("SelfPlayerTag/MiniMapPosition_cell(Clone)");
    Tap("AllianceBtn");
    Wait(0.5);
    Tap("StarInfo#1");
    Wait(1);
    EXPECT_EQ(OnTheMap::Center().x, 600);
    Tap("overview");
    Tap("SelfPlayerTag/MiniMapPosition_cell(Clone)");
    Wait(1);
    EXPECT_EQ(OnTheMap::Center().x, OnTheMap::Home().x);
    EXPECT_NE(TopWindow(), UIName::UI_MiniMap);
    Tap("overview");
    Tap("ForcesBtn");
    Tap(Vector2(Find("view")->Position()) + Vector2(Screen::Height() / 10, 0));
    Wait(1);
    EXPECT_NEAR(OnTheMap::Center().x, 750, 5) << "any touch arms it";
}

TEST_F(MapFeaturesTest, SearchJumpAndMiniMapMoveTheCamera) {
    Tap("search");
    Tap("higher");
    Tap("lower");
    Back();
    Wait(1);  // the panels slide back
    Tap("place");
    Type("xInpt", "5000");
    EXPECT_EQ(Find("xInpt")->GetComponent<InputField>()->GetText(), "1199");
    Type("xInpt", "120");
    Tap("go");
    Wait(4);
    EXPECT_EQ(OnTheMap::Center().x, 120);

    Tap("overview");
    Wait(1);
    const Vector2 eastOfMiddle = Vector2(Find("view")->Position()) + Vector2(Screen::Height() / 10, 0);
    Tap(eastOfMiddle);
    EXPECT_EQ(OnTheMap::Center().x, 120) << "the first touch only arms it";
    Tap(eastOfMiddle);
    Wait(1);
    EXPECT_NEAR(OnTheMap::Center().x, 750, 5);
    EXPECT_NEAR(OnTheMap::Center().y, 750, 5);

    OnTheMap::PinchToHeight(*this, 500);
    Tap(Vector2(Find("view")->Position()) - Vector2(Screen::Height() / 12, 0));
    Wait(1);
    EXPECT_LT(OnTheMap::Center().x, 400) << "the panel leads there too";
}

TEST_F(MapFeaturesTest, TheRadarWarnsUntilItIsSilenced) {
    player.LetCome(Msg::MarchType::Battle);
    const auto glow = UIManager::GetCanvas()->Owner().FindChild("HitMask(Clone)")->FindChild("MaskIcon");
    EXPECT_TRUE(glow->IsActiveInScene());
    Tap("AttackWarnButton");
    Wait(1);
    EXPECT_FALSE(glow->IsActiveInScene()) << "it lies over a window";
    Tap("Ignore");
    Tap("Ignore");
    BackToMainScreen();
    EXPECT_TRUE(glow->IsActiveInScene());
    Tap("AttackWarnButton");
    Wait(1);
    Tap("Ignore");
    BackToMainScreen();
    EXPECT_FALSE(glow->IsActiveInScene());

    const auto radar = Model<RaderModel>();
    const int before = radar->GetDataCount();
    Push(Msg::RaderInfo{.starTime = OvrenUtils::GetCurrentSeverTime() - 60, .needTime = 60, .marchId = "arrived"});
    EXPECT_EQ(radar->GetDataCount(), before + 1);
    radar->RefreshData();
    EXPECT_EQ(radar->GetDataCount(), before);
}

TEST_F(MapFeaturesTest, TheCityMovesOnlyToFreeLandAndForItsItem) {
    GiveItem(ItemId::MoveCity);
    const int money = OnServer<Msg::ResourceInfo>().money;
    const Msg::WPoint home = OnTheMap::Home(), land = player.FreeLand(5);
    const auto countLandmarks = [] {
        const auto all = SceneObject::Find("Landmarks")->Children();
        return std::ranges::count_if(all, [](const auto& landmark) { return landmark->IsActive(); });
    };
    EXPECT_GT(countLandmarks(), 0);
    player.Visit(land);
    player.Choose("MoveHere", UIName::UI_CityMove);
    EXPECT_EQ(TextOf("countText"), "1");
    OnTheMap::LookAt(*this, home);
    EXPECT_EQ(countLandmarks(), 0) << "one could hide the chosen place";
    EXPECT_FALSE(Find("btnSure")->GetComponent<Button>()->IsInteractable());
    const Msg::WPoint elsewhere = player.FreeLand(9);
    OnTheMap::LookAt(*this, elsewhere);
    EXPECT_TRUE(Find("btnSure")->GetComponent<Button>()->IsInteractable());
    OnTheMap::PushNode(*this, OnTheMap::Node(MapRules::Monster, elsewhere));
    EXPECT_FALSE(Find("btnSure")->GetComponent<Button>()->IsInteractable()) << "it has just been taken";
    OnTheMap::LookAt(*this, {.x = land.x, .y = 0});
    EXPECT_FALSE(Find("btnSure")->GetComponent<Button>()->IsInteractable()) << "cities can't stand on the rim";
    Back();
    EXPECT_FALSE(MapEffectManager::Instance()->IsMoveCity());

    player.Visit(land);
    player.Choose("MoveHere", UIName::UI_CityMove);
    Tap("btnSure");
    WaitFor("city button");
    Wait(7);
    EXPECT_EQ(OnServer<Msg::PlayerInfo>().point->x, land.x);
    EXPECT_EQ(OnServer<Msg::ResourceInfo>().money, money);
    EXPECT_TRUE(ViewAt(land)->Entity()->GetEntityModel());
    EXPECT_FALSE(ViewAt(home));
}

TEST_F(MapFeaturesTest, AMapThatStillGlidesKeepsThePlaceThatIsPaidFor) {
    GiveRiches();
    player.Visit(player.FreeLand(5));
    player.Choose("MoveHere", UIName::UI_CityMove);
    Swipe(Vector2(900, 600), Vector2(150, 0));
    Tap("btnSure");
    const auto view = WorldCameraController::Instance();
    const Vector3 place = view->CameraGridPosition();
    WaitForWindow(UIName::UI_ConfirmPopup);
    Wait(1);
    EXPECT_EQ(view->CameraGridPosition(), place);
}

TEST_F(MapFeaturesTest, AnItemThatComesDuringTheQuestionEndsTheQuestionAndNotThePlacing) {
    GiveRiches();
    player.Visit(player.FreeLand(5));
    player.Choose("MoveHere", UIName::UI_CityMove);
    Tap("btnSure");
    WaitForWindow(UIName::UI_ConfirmPopup);
    GiveItem(ItemId::MoveCity);
    WaitForWindow(UIName::UI_CityMove);
    EXPECT_EQ(TextOf("countText"), "1");
}

TEST_F(MapFeaturesTest, HelpShowsItsTroopsOnTheRadar) {
    player.LetCome(Msg::MarchType::YuanSolider);
    player.WatchIncoming(UIName::UI_SupportTroopDetail_win);
    EXPECT_EQ(TextOf("Population_var"), "80");
    EXPECT_EQ(TextOf("numText"), "80");
}

TEST_F(MapFeaturesTest, AWeakRadarCannotCountAndTheAllianceIsCalled) {
    player.PutCity(9, /*isAlly=*/true);
    player.LetCome(Msg::MarchType::Battle);
    player.WatchIncoming(UIName::UI_TroopDetail2_win);
    EXPECT_EQ(TextOf("numText"), "??");
    Back();
    Tap("CallBackTeam");
    Tap("Confirm");
    WaitFor("Shared.");
}

TEST_F(MapFeaturesTest, ARallyShowsItsMembersUntilItHasArrived) {
    player.LetCome(Msg::MarchType::Battle, /*rallyTime=*/1);
    player.WatchIncoming(UIName::UI_TroopRallyDetail_win);
    EXPECT_THAT(TextOf("Score"), testing::StartsWith("2/"));
    EXPECT_EQ(Find("NumberPeople")->Children().size(), 2u);
    Pass(60);  // the rally is complete, so it sets out before its time is over
    const auto& rally = Model<RaderModel>()->GetRadarModelData().begin()->second;
    Pass(static_cast<double>(RaderModel::ArrivalOf(*rally) - OvrenUtils::GetCurrentSeverTime() - 5));
    EXPECT_NE(TextOf("TroopRallyDetail_win(Clone)/time"), Word("UI.NoDisplayTime")) << "it is still on its way";
    Pass(3600);
    WaitForWindow(UIName::UI_Radar);
    WaitFor("NoItem");
}

TEST_F(MapFeaturesTest, AScoutTakesTheTimeThatWasTold) {
    player.Visit(player.PutCity(30));
    player.Choose("Scout", UIName::UI_WorldScout);
    EXPECT_EQ(TextOf("nameText"), "Orla");
    const std::string told = TextOf("timeText");
    Tap("send scout");
    WaitFor("Scouting");
    EXPECT_EQ(OvrenUtils::GetHoursString(player.OwnMarch()->endTime - player.OwnMarch()->startTime), told);
}

TEST_F(MapFeaturesTest, PlayersWhoComeAndGoAreKnownInTheArea) {
    const auto area = Model<AreaInfoModel>();
    const int before = area->GetTotalPlayerCount();
    player.PutCity(9);
    ASSERT_EQ(area->GetTotalPlayerCount(), before + 1);
    const auto newcomer = area->GetPlayerBaseInfoForIndex(before);
    Push(Msg::PlayerEnterArea{.playerBaseInfo = newcomer});
    Push(Msg::PlayerEnterArea{});
    Push(Msg::PlayerEnterArea{.playerBaseInfo = MakeRef<Msg::PlayerBaseInfo>(Msg::PlayerBaseInfo{.uid = Uid()})});
    EXPECT_FALSE(area->GetPlayerBaseInfoForIndex(before + 1));
    Push(Msg::PlayerLeaveArea{.playerUid = newcomer->uid});
    EXPECT_EQ(area->GetTotalPlayerCount(), before);
}

TEST_F(MapFeaturesTest, TheRadarListsThePlayersNearby) {
    player.LetCome(Msg::MarchType::Battle);
    Tap("AttackWarnButton");
    Tap("neighbours");
    WaitForWindow(UIName::UI_SkyScan);
    Push(Msg::AreaInfo{});
    player.PutCity(9);
    Tap("SkyScan_cell(Clone)");
    WaitForWindow(UIName::UI_OtherPlayerInfo_win);
}

TEST_F(MapFeaturesTest, TheBonusesOfAnArmyHaveTheirLines) {
    const Handle<SceneObject> canvas = &UIManager::GetCanvas()->Owner();
    OvrenUtils::Cells seen, helping;
    OvrenUtils::AddItems(Values{buffdetailInfo{EffectId::AttackOfAll, 1200}}, canvas, seen, "RaderBuffDetail_cell");
    OvrenUtils::AddItems(Values{EffectId::AttackOfAll}, canvas, helping, "BuffDetail_cell");
    const auto textIn = [](const OvrenUtils::Cells& cells, const char* name) {
        return cells.at(0)->Owner().FindInside(name)->GetComponent<Text>()->GetText();
    };
    EXPECT_THAT(textIn(seen, "Data"), testing::HasSubstr("12%"));
    EXPECT_EQ(textIn(helping, "EffectName"), textIn(seen, "Desc"));
}

TEST_F(MapFeaturesTest, AFindThatTheTablesDoNotKnowKeepsItsCount) {
    constexpr int kUnknown = 987654;
    ExpectError("987654");
    Model<ReportModel>()->InitItemDatas({{kUnknown, 3}});
    OvrenUtils::Cells finds;
    OvrenUtils::AddItems(Values{0}, &UIManager::GetCanvas()->Owner(), finds, "GatherExtraItem_cell");
    EXPECT_EQ(finds.at(0)->Owner().FindInside("count")->GetComponent<Text>()->GetText(), "x3");
    EXPECT_TRUE(finds.at(0)->Owner().FindInside("qulityIcon")->GetComponent<Image>()->GetSprite());
}

TEST_F(MapFeaturesTest, OneOfSeveralFiguresIsShown) {
    const auto figures = SceneObject::Create("figures");
    for (const char* name : {"Stalker", "Brute"}) SceneObject::Create(name)->SetParent(figures);
    figures->AddComponent<MonsterShowHelp>()->MonsterShow("Brute");
    EXPECT_FALSE(figures->FindChild("Stalker")->IsActive());
    EXPECT_TRUE(figures->FindChild("Brute")->IsActive());
}

TEST_F(MapFeaturesTest, OnASmallerMapTheSearchAndTheMiniMapKeepToIt) {
    MapGridManager::SetMapSize(500);
    *Model<PlayerInfoModel>()->GetPlayerInfo()->point = {.x = 250, .y = 280};
    Tap("search");
    Tap(fmt::format("items#{}", QuickFindType_R1 + 1));
    Wait(0.5);
    EXPECT_EQ(Find("indexInput")->GetComponent<InputField>()->GetText(), "Level 10");
    Back();
    Wait(1);

    Tap("overview");
    Wait(1);
    const int before = CountSent(RouteName::WorldGet);
    for (int touch = 0; touch < 2; ++touch) Tap(Vector2(Find("view")->Position()) + Vector2(330, 0));
    Wait(1);
    EXPECT_EQ(TopWindow(), UIName::UI_MiniMap);
    EXPECT_EQ(CountSent(RouteName::WorldGet), before);

    const auto overlay =
        Template::Parse(
            R"(<object class="MiniMapScale" selfTrans="this"><object id="childTrans" scale="12 12 12"/></object>)",
            "overlay")
            ->Instantiate();
    EXPECT_EQ(overlay->Position(), Vector3(7000, 0, 7000));
    EXPECT_FLOAT_EQ(overlay->Child(0)->LocalScale().x, 5);
}
