#include "city/screen/TopBar.h"
#include "content/AssetManager.h"
#include "core/OvrenUtils.h"
#include "core/PlayerPreferenceData.h"
#include "events/activities/ActivityModel.h"
#include "gds/ModelShowParameter.h"
#include "gds/ServerConfig.h"
#include "gds/TitanAppearance.h"
#include "gds/TitanLevelUp.h"
#include "hero/campaign/ChapterModel.h"
#include "hero/campaign/GameChapter.h"
#include "hero/roster/HeroModel.h"
#include "hero/titan/TitanModel.h"
#include "hero/titan/TitanSkin.h"
#include "hero/titan/slots/TitanBattleInfo.h"
#include "net/ModelManager.h"
#include "rules/ItemId.h"
#include "server/hero/Titan.h"
#include "tests/support/Belongings.h"
#include "tests/support/GameTest.h"
#include "tests/support/HallPlayer.h"
#include "tests/support/MarchPlayer.h"
#include "ui/text/LocalizationMgr.h"
#include "ui/windows/UIManager.h"
#include "ui/windows/UIName.h"
#include "world/model/WorldItemModel.h"

namespace {

class TitanTest : public GameTest {
protected:
    TitanTest() { player.Give(); }
    static auto Titan() { return Model<TitanModel>(); }
    HallPlayer player{*this};
};

using SleepingTitanTest = GameTest;

TEST_F(SleepingTitanTest, WakesWhenTheHangarIsOpened) {
    GiveShipLevel(7);
    Start();
    EXPECT_FALSE(Model<TitanModel>()->TitanIsOpen());
    EXPECT_EQ(Ask(RouteName::BuildingTypeUnlock, Msg::BuildingTypeUnlock{26}).errorCode, 0);
    EXPECT_TRUE(Model<TitanModel>()->TitanIsOpen());
}

TEST_F(TitanTest, LearnsFromATapAndFromTheQuickButton) {
    GiveItem(ItemId::TitanExp100, 3);
    Start();
    player.OpenTitan();
    const int64_t power = Titan()->GetTitanPower();
    player.Tap("levelUp");
    player.Tap("food");
    EXPECT_EQ(Titan()->TitanData()->exp, 100);
    player.Tap("oneLevel");
    EXPECT_EQ(Titan()->TitanData()->level, 2);
    EXPECT_EQ(Held(ItemId::TitanExp100), 1);
    EXPECT_GT(Titan()->GetTitanPower(), power);
    player.Tap("food");
    EXPECT_TRUE(Sees("toCampaign"));
}

TEST_F(TitanTest, WearsRerollsAndTakesApartEquipment) {
    GiveItem(ItemId::TitanCore, 1);
    GiveItem(ItemId::TitanScrap, 5);
    Start();
    player.OpenTitan();
    const int64_t power = Titan()->GetTitanPower();
    player.Tap("slots/equipment");
    player.Tap("equipBtn");
    ASSERT_TRUE(Titan()->titanPutEquipment[1]);
    EXPECT_GT(Titan()->GetTitanPower(), power);
    player.Tap("refreshBtn");
    EXPECT_EQ(Held(ItemId::TitanScrap), 0);
    player.Tap("refreshBtn");
    EXPECT_EQ(TopWindow(), UIName::UI_TitanMaterialTips);
    Back();
    for (const char* element : {"All", "byKind", "sure", "decompseBtn", "takeApart"}) player.Tap(element);
    EXPECT_EQ(Titan()->GetEquipments(0).size(), 1u) << "equipment that the titan wears is never chosen";
    EXPECT_EQ(OnServer<Msg::TitanInfo>().Equips.size(), 1u);
    EXPECT_EQ(Held(ItemId::TitanScrap), 3);
}

// Sixteen levels are enough, even if each piece is only a little better than the one before.
TEST_F(TitanTest, FindsTheBestEquipmentForEachSlotInTime) {
    constexpr int kTop = 5, kLastLevel = 17;
    GiveItem(ItemId::TitanExp100, TitanLevelUpManager::Instance()->GetDataByID(kLastLevel)->GetAllNeedExp() / 100 + 1);
    Start();
    Ask(RouteName::AddTitanExp, Msg::AddTitanExp{.items = {{ItemId::TitanExp100, Held(ItemId::TitanExp100)}}});
    EXPECT_EQ(Titan()->TitanData()->level, kLastLevel);
    for (int part = 1; part <= 4; ++part) {
        const auto pieces = Titan()->GetEquipments(part);
        EXPECT_TRUE(std::ranges::any_of(pieces, [](const auto& piece) {
            return piece->EquipData->GetQuality() == kTop;
        })) << part;
    }
}

TEST_F(TitanTest, ACoreInTheBagLeadsToHisEquipment) {
    Change([](server::Player& owner) { owner.Get<Msg::BagList>().bagInfo.clear(); });
    GiveItem(ItemId::TitanCore);
    Start();
    for (const char* button : {"bag button", "Bag_cell(Clone)", "useBtnGo"}) Tap(button);
    WaitForWindow(UIName::UI_TitanInfo);
}

TEST_F(TitanTest, ADoubleTapWearsAPieceAndPaysForItsEffectsOnce) {
    GiveItem(ItemId::TitanCore, 4);
    GiveItem(ItemId::TitanScrap, 20);
    Start();
    player.OpenTitan();
    player.Tap("slots/equipment");
    for (const auto& [line, isWorn, scrap] : {std::tuple(0.2, true, 15), {0.0, false, 10}}) {
        SCOPED_TRACE(line);
        DelayServer(line);
        for (const char* button : {"equipBtn", "refreshBtn"}) TapTwice(button);
        Wait(1);
        EXPECT_EQ(bool(Titan()->titanPutEquipment[1]), isWorn);
        EXPECT_EQ(Held(ItemId::TitanScrap), scrap);
    }
}

TEST_F(TitanTest, KeepsTheNewPieceWhenTheOldOneIsToldOfLast) {
    Start();
    for (const auto& [id, isWorn] : {std::pair{900, true}, {901, true}, {900, false}})
        Push(Msg::GetTitanEquip{
            .equip = MakeRef<Msg::TitanEquipData>(Msg::TitanEquipData{.id = id, .tempId = 1011, .isUse = isWorn})});
    Settle();
    ASSERT_TRUE(Titan()->titanPutEquipment[1]);
    EXPECT_EQ(Titan()->titanPutEquipment[1]->EquipMsg->id, 901);
}

TEST_F(TitanTest, ChangesTheSkinAndTheBackKeyLeavesNothingBehind) {
    GiveItem(ItemId::EmberSkin);
    Start();
    player.OpenTitan();
    for (const char* element : {"skins", "TitanSkin_cell(Clone)#2", "activeGo", "activeButton", "useGo"})
        player.Tap(element);
    EXPECT_EQ(Titan()->GetCurTitanSkin(), 2);
    EXPECT_TRUE(Sees("usingGo"));
    player.Tap("TitanSkin_cell(Clone)#3");
    Press("Escape");
    Wait(1);
    EXPECT_EQ(Titan()->GetDisplayTitanSkinData()->GetId(), 2);
    player.OpenTitan();
    Tap(Handle(&TopBar::Current()->BackBtn()->Owner()));
    WaitUntilGone("levelUp");
}

TEST_F(TitanTest, CanFightInEachSkin) {
    Start();
    for (const auto& [id, skin] : TitanAppearanceManager::Instance()->GetAllDataDict()) {
        const auto look = ModelShowParameterManager::Instance()->GetDataByID(skin->GetModel());
        const std::string fighter = look->GetBattelModel() + "_Parent";
        EXPECT_TRUE(AssetManager::Instance()->LoadPrefab(fighter, AssetManager::Model_ParentPrefab_Path)) << fighter;
    }
}

TEST_F(TitanTest, ASkinFromTradersIsShownOnTheTitan) {
    constexpr int kAmber = 5006027, kPrice = 300, kEmber = 2;
    Start();
    Pass(8 * 86400);
    GiveItem(kAmber, kPrice);
    BackToMainScreen();
    Tap("activity");
    WaitForWindow(UIName::UI_Activity);
    ScrollTo("loopScrollRect/Ember traders", "loopScrollRect");
    Tap("loopScrollRect/Ember traders");
    player.Tap("exchangeButton");
    EXPECT_EQ(Held(ItemId::EmberSkin), 1);
    TakePicture("the offer to see the skin");
    player.Tap("normalGroup");
    WaitForWindow(UIName::UI_TitanInfo);
    Wait(1);
    TakePicture("the new skin");
    EXPECT_EQ(Titan()->GetDisplayTitanSkinData()->GetId(), kEmber);
    for (const char* element : {"activeGo", "activeButton", "useGo"}) player.Tap(element);
    EXPECT_EQ(Titan()->GetCurTitanSkin(), kEmber);
}

TEST_F(TitanTest, ASkinOnLoanChangesTheBerthUntilItRunsOut) {
    constexpr int kFrost = 3, kFrostForFourWeeks = 5009050;
    GiveItem(kFrostForFourWeeks);
    Start();
    player.OpenTitan();
    for (const char* element : {"skins", "Frost", "activeGo", "activeButton#2", "useGo"}) player.Tap(element);
    EXPECT_TRUE(SceneObject::Find("city_titan_frost(Clone)"));
    EXPECT_NEAR(Titan()->GetActiveTime(kFrost) - OvrenUtils::GetCurrentSeverTime(), 28 * 86400, 60);
    Pass(static_cast<double>(Titan()->GetActiveTime(kFrost) - OvrenUtils::GetCurrentSeverTime()) + 5);
    Wait(1.5);
    EXPECT_EQ(Titan()->GetTitanSkin(kFrost)->State, TitanSkin::Locked);
    EXPECT_FALSE(SceneObject::Find("city_titan_frost(Clone)"));
    EXPECT_GT(Ask(RouteName::ChangeTitanSkin, Msg::ChangeTitanSkin{.skinId = kFrost}).errorCode, 0);
}

TEST_F(TitanTest, AHeldFingerFeedsTheTitanAgainAndAgain) {
    GiveItem(ItemId::TitanExp100, 50);
    Start();
    player.OpenTitan();
    player.Tap("levelUp");
    Hold("food", 0.7);
    Settle();
    EXPECT_EQ(Held(ItemId::TitanExp100), 49) << "a slow tap";
    Hold("food", 1.8);
    Wait(1);
    EXPECT_NEAR(Held(ItemId::TitanExp100), 49 - 15, 1) << "every second frame of the last second";
}

TEST_F(TitanTest, UseAllReachesTheHighestLevelIfThereIsEnoughFood) {
    for (int kind = 0; kind < 4; ++kind) GiveItem(ItemId::TitanExp100 + kind, 1000);
    Start();
    player.OpenTitan();
    player.Tap("levelUp");
    player.Tap("food");
    player.Tap("allLevels");
    EXPECT_EQ(OnServer<Msg::TitanInfo>().level, std::ssize(TitanLevelUpManager::Instance()->GetAllDataDict()));
}

TEST_F(TitanTest, QuickTapsOnASlowLineUseNoMoreFoodThanThereIs) {
    GiveItem(ItemId::TitanExp100, 2);
    Start();
    player.OpenTitan();
    player.Tap("levelUp");
    DelayServer(0.5);
    for (int tap = 0; tap < 5; ++tap) Hold("food", 0.06);
    Wait(2);
    EXPECT_EQ(CountSent(RouteName::AddTitanExp), 2);
}

TEST_F(TitanTest, APreciousPieceIsTakenApartOnlyAfterAQuestion) {
    Start();
    Change([](server::Player& owner) {
        const auto piece = MakeRef<Msg::TitanEquipData>(Msg::TitanEquipData{.id = 900, .tempId = 1014});
        owner.Get<Msg::TitanInfo>().Equips.push_back(piece);
        owner.Push(Msg::GetTitanEquip{.equip = piece});
    });
    player.OpenTitan();
    for (const char* element : {"slots/equipment", "decomposeBtn"}) player.Tap(element);
    EXPECT_EQ(CountSent(RouteName::TitanEquipSplit), 0);
    player.Tap(Word("Btn.Confirm"));
    EXPECT_FALSE(Titan()->GetTitanEquipment(900));
    EXPECT_EQ(Held(ItemId::TitanScrap), 4);
}

TEST_F(TitanTest, ScoutsAndReportsTellWhatTheyKnowOfTheTitan) {
    Start();
    const auto make = [](const char* name) {
        return AssetManager::Instance()->LoadPrefab(name)->Instantiate(UIManager::GetMenuRoot());
    };
    const auto cell = make("TitanBaseInfo_cell");
    for (const auto& [level, text] : {std::pair{7, "Level 7"}, {-1, ""}}) {
        cell->GetComponent<BaseItemData>()->ChangeData(0, MakeRef<Msg::SpyTitan>(Msg::SpyTitan{.Level = level}));
        EXPECT_EQ(cell->FindInside("levText")->GetComponent<Text>()->GetText(), text);
        EXPECT_EQ(cell->FindInside("levEnoughGo")->IsActive(), level < 0);
    }
    const auto report = make("TitanBattleInfo_part")->GetComponent<TitanBattleInfo>();
    EXPECT_TRUE(report->SetAttack(
        MakeRef<Msg::BattleReportTitan>(Msg::BattleReportTitan{.id = TitanModel::TITANID, .FightScore = 4321})));
    EXPECT_FALSE(report->SetDefence(MakeRef<Msg::BattleReportTitan>()));
    EXPECT_EQ(TextOf("attackPowerText"), "4321");
}

TEST_F(TitanTest, AMissionCostsTheTitansEnergy) {
    constexpr int kMission = 201;
    Change([](server::Player& owner) { owner.Get<Msg::ExpeditionList>().curExpeditionId = kMission; });
    Start();
    player.Tap("Missions");
    Wait(2);
    for (const auto& node : SceneObject::FindComponents<GameChapter>())
        if (node->Eid() == kMission) Tap(Vector2(node->Owner().Position()));
    player.Tap("challengeBtn");
    WaitForWindow(UIName::UI_ExpeditionChooseHero);
    if (Model<ChapterModel>()->GetSelectHeroCount() == 0) player.Tap("Sefa Lindqvist");
    if (!Find("titanToggle")->GetComponent<Toggle>()->IsOn()) player.Tap("titanToggle");
    player.Tap("ovrenBtn");
    player.Tap("normalGroup");  // the team is weak
    EXPECT_EQ(OnServer<Msg::TitanInfo>().energy, 30 - ServerConfigManager::Instance()->GetTitanEnergyConsumptionPve());
}

TEST_F(TitanTest, TheSkinThatCallsCanBringIsShownOnceADay) {
    GiveShipLevel(12);  // in a smaller city, the hero of the second day would greet the player first
    Start();
    Pass(21 * 86400);
    Wait(2);
    BackToMainScreen();
    const auto offers = Model<ActivityModel>()->GetActivityInfosForType(ActivityType::DrawCardSkin);
    ASSERT_FALSE(offers.empty());
    for (int visit = 1; visit <= 2; ++visit) {  // the first one of a day has the news and the gifts
        Quit();
        Launch();
        ReachCity();
        Wait(2);
        for (int i = 0; i < 5 && TopWindow() != UIName::UI_TitanActivity_DrawCard_win; ++i, Wait(2)) Back();
    }
    WaitForWindow(UIName::UI_TitanActivity_DrawCard_win);
    EXPECT_FALSE(PlayerPreferenceData::IsOpenKeySkinActivity(offers.front()->id));
}

TEST_F(TitanTest, GuardsTheRampartBesideAHeroWhoWasConfirmed) {
    Start();
    TapPlot(2);
    player.Tap("Garrison");
    player.Tap("titanGarrrison/openGo");
    EXPECT_TRUE(Sees("titanGarrrison/toggle"));
    player.Tap("addBtn");
    Back();
    EXPECT_EQ(CountSent(RouteName::AddDefenceHero), 0);
    for (const char* element : {"addBtn", "heroScroll/Ilka Sorren", "chooseHero"}) player.Tap(element);
    const auto wall = OnServer<Msg::BridgeInfo>();
    EXPECT_EQ(wall.TitanId, 1);
    ASSERT_EQ(wall.DefenceHeroIds.size(), 1u);
    EXPECT_EQ(Model<HeroModel>()->GetOwnHeroDataForId(wall.DefenceHeroIds[0])->GetHeroName(), "Ilka Sorren");
}

TEST_F(TitanTest, MarchesForEnergyThatComesBack) {
    MarchPlayer marcher(*this);
    marcher.GiveArmy();
    marcher.GoToMap();
    marcher.FitOutHunt();
    player.Tap("titanMarch/openGo");
    marcher.Send();
    EXPECT_TRUE(Model<WorldItemModel>()->IsUseTitan());
    EXPECT_EQ(Titan()->GetTitanCurEnergy(), 20);
    EXPECT_GT(Ask(RouteName::SetDefenceTitan, Msg::SetDefenceTitan{.TitanId = 1}).errorCode, 0) << "the titan is away";
    Pass(3 * TitanModel::TitanEnergyRefreshTime() + 5);
    EXPECT_EQ(Titan()->GetTitanCurEnergy(), 23);
}

TEST_F(TitanTest, IsSaidToNeedARestWithoutEnergyForAMarch) {
    MarchPlayer marcher(*this);
    marcher.GiveArmy();
    marcher.GoToMap();
    Change([](server::Player& self) { self.Push(Msg::UpdateTitanEnergy{.energy = 9}); });
    marcher.FitOutHunt();
    EXPECT_TRUE(Sees("The titan needs a rest."));
    EXPECT_FALSE(Sees("The titan is ready"));
}

}  // namespace
