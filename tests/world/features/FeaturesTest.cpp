#include "core/OvrenUtils.h"
#include "engine/canvas/Canvas.h"
#include "engine/controls/Button.h"
#include "engine/controls/InputField.h"
#include "engine/device/Screen.h"
#include "net/ModelManager.h"
#include "protocol/RouteName.h"
#include "tests/support/GameTest.h"
#include "tests/support/MarchPlayer.h"
#include "ui/windows/UIManager.h"
#include "ui/windows/UIName.h"
#include "world/features/favourites/CollectionsModel.h"
#include "world/map/MapGridManager.h"
#include "world/map/WorldDataManager.h"
#include "world/map/effects/CityEditorHelper.h"
#include "world/map/effects/MapEffectManager.h"
#include "world/map/entities/OvrenEntity.h"
#include "world/map/nodes/OvrenComponent.h"
#include "world/map/nodes/WorldNodeCacheManager.h"
#include "world/model/WorldItemModel.h"

class MapFeaturesTest : public GameTest {
protected:
    void SetUp() override {
        GameTest::SetUp();
        player.GiveArmy();
        player.GoToMap();
    }
    void Open(std::string_view window, const Values& parameters) {
        UIManager::OpenMenuUI(window, parameters);
        WaitForWindow(window);
        Settle();
        Wait(1);
        TakePicture(std::string(window));
    }
    void OpenDetails(std::string_view window, const MarchPlayer::Node& node) {
        Model<WorldItemModel>()->SetGetWorldDetail(node->point->x, node->point->y);
        Settle();
        Open(window, {node});
    }
    void MarchUntilArrival() {
        WaitForWindow(UIName::UI_March);
        player.Send();
        Pass(Model<WorldItemModel>()->GetRecords().at(0)->endTime - OvrenUtils::GetCurrentSeverTime() + 1);
        Settle();
    }

    MarchPlayer player{*this};
};

TEST_F(MapFeaturesTest, ABeatenMonsterStaysToDie) {
    const auto monster = player.Find(MarchPlayer::kFindMonster);
    const int key = MapGridManager::GridPoint2Key(monster->point);
    OnTheMap::LookAt(*this, *monster->point);
    const auto cache = WorldNodeCacheManager::Instance();
    ASSERT_TRUE(cache->GetOvrenEntity(key)->Entity()->GetEntityModel());
    TakePicture("monster on the map");
    OpenDetails(UIName::UI_MonsterDetail, monster);
    Tap("attack");
    MarchUntilArrival();
    EXPECT_TRUE(cache->GetDelayOvrenEntity(key));
    Wait(13);
    EXPECT_FALSE(cache->GetDelayOvrenEntity(key));
}

TEST_F(MapFeaturesTest, ABossOutOfReachLeadsToAMonster) {
    OpenDetails(UIName::UI_BossDetail, player.Find(QuickFindType_Boss + 1));
    EXPECT_EQ(TextOf("hpText"), "100%");
    Tap("attack");
    Settle();
    EXPECT_EQ(Sent<Msg::QuicklyFind>(RouteName::QuicklyFind).back()->type, MarchPlayer::kFindMonster);
}

TEST_F(MapFeaturesTest, GatheringCountsWhileThePlayerWatches) {
    const auto deposit = player.Find(MarchPlayer::kFindMetal);
    OpenDetails(UIName::UI_GatherDetail, deposit);
    Tap("gatherButton");
    MarchUntilArrival();
    OpenDetails(UIName::UI_GatherDetail, deposit);
    const int before = std::stoi(TextOf("gatherCount"));
    Wait(3);
    EXPECT_GT(std::stoi(TextOf("gatherCount")), before);
    Tap("recall");
    Settle();
    EXPECT_EQ(CountSent(RouteName::WorldMarchRetreat), 1);
}

TEST_F(MapFeaturesTest, AFavouriteIsKeptRenamedAndDeleted) {
    const auto deposit = player.Find(MarchPlayer::kFindMetal);
    OpenDetails(UIName::UI_GatherDetail, deposit);
    Tap("collection");
    Tap("keep");
    Wait(1);
    Back();
    Tap("favourites");
    Tap("editorButton");
    Type("markInput", "Rich");
    Tap("changeGo");
    Wait(1);
    TakePicture("favourites");
    EXPECT_EQ(Model<CollectionsModel>()->GetCollection(*deposit->point)->name, "Rich");
    Tap("deleteButton");
    Settle();
    EXPECT_EQ(Model<CollectionsModel>()->Collections(), 0);
}

TEST_F(MapFeaturesTest, SearchJumpAndMiniMapMoveTheCamera) {
    Tap("search");
    Tap("higher");
    TakePicture("search");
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
    TakePicture("mini map");
    const Vector2 eastOfMiddle = Vector2(Find("view")->Position()) + Vector2(Screen::Height() / 10, 0);
    Tap(eastOfMiddle);
    EXPECT_EQ(OnTheMap::Center().x, 120) << "the first touch only arms it";
    Tap(eastOfMiddle);
    Wait(1);
    EXPECT_NEAR(OnTheMap::Center().x, 750, 5);
    EXPECT_NEAR(OnTheMap::Center().y, 750, 5);
    OnTheMap::PinchToHeight(*this, 500);
    Wait(1);
    TakePicture("mini map panel");
}

TEST_F(MapFeaturesTest, TheRadarWarnsUntilItIsSilenced) {
    Change([](server::Player& self) {
        server::DropShield(self);
        const auto home = server::HomeOf(self.world, self.uid);
        MapSetup::Send({self.world, MapSetup::PutStranger(self, 80)}, Msg::MarchType::Battle, home, 80);
    });
    Settle();
    const auto glow = UIManager::GetCanvas()->Owner().FindChild("HitMask(Clone)");
    EXPECT_TRUE(glow->IsActive());
    Tap("AttackWarnButton");
    Wait(1);
    TakePicture("radar");
    Tap("Ignore");
    EXPECT_FALSE(glow->IsActive());
    Tap("Ignore");
    EXPECT_TRUE(glow->IsActive());
}

TEST_F(MapFeaturesTest, TheCityMovesOnlyToFreeLand) {
    const auto start = MarchPlayer::EastOfHome(6);
    bool isFree = false;
    std::optional<Msg::WPoint> confirmed;
    auto& placed = MapEffectManager::Instance()->EditorHelp;
    placed.SetBaseType(start, 2, CityEditorHelper::kOwnCity);
    placed.SetCallBack([&](int) { return isFree; }, [&](int x, int y) { confirmed = Msg::WPoint{.x = x, .y = y}; });
    GiveItem(5003026, 1);
    Settle();
    MapEffectManager::Instance()->ShowMoveCity(false);
    Wait(1);
    EXPECT_FALSE(Find("btnSure")->GetComponent<Button>()->IsInteractable());
    isFree = true;
    MapEffectManager::Instance()->UpdateMoveEnable();
    TakePicture("moving");
    Tap("btnSure");
    EXPECT_EQ(confirmed, (Msg::WPoint{.x = start->x, .y = start->y}));
    EXPECT_FALSE(MapEffectManager::Instance()->IsMoveCity());
    WaitFor("city button");
}

TEST_F(MapFeaturesTest, HelpShowsItsTroopsOnTheRadar) {
    Change([](server::Player& self) {
        const auto home = server::HomeOf(self.world, self.uid);
        MapSetup::Send({self.world, MapSetup::PutAlly(self, 80)}, Msg::MarchType::YuanSolider, home, 80);
    });
    Tap("ReinforceButton");
    Tap("Check_btn");
    Settle();
    EXPECT_EQ(TextOf("Population_var"), "80");
}

TEST_F(MapFeaturesTest, AScoutIsSent) {
    Open(UIName::UI_WorldScout, {MarchPlayer::CityAt(3)});
    AllowError("error code");
    Tap("send scout");
    Settle();
    EXPECT_EQ(Sent<Msg::C2SWorldMarch>(RouteName::WorldMarch).at(0)->type, Msg::MarchType::Scout);
}

TEST_F(MapFeaturesTest, AGreatDepositKeepsTheAmountsOfOthersSecret) {
    const auto node = OnTheMap::Node(MapRules::SuperDeposit, *MarchPlayer::EastOfHome(4));
    node->cid = 300601;
    const auto march = MakeRef<Msg::SuperCollectMarch>(
        Msg::SuperCollectMarch{.marchBase = MakeRef<Msg::MarchBaseInfo>(), .allianceid = 9});
    Model<WorldItemModel>()->WorldGetDetail = MakeRef<Msg::S2CWorldGetDetail>(
        Msg::S2CWorldGetDetail{.point = node->point, .allianceShortName = {"ASH"}, .tax = 1250, .march = {march}});
    Open(UIName::UI_SuperGatherDetail, {node});
    EXPECT_EQ(TextOf("taxText"), "12.5%");
    EXPECT_EQ(TextOf("fightText"), "????");
}
