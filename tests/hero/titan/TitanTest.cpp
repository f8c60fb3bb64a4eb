#include "city/bag/BagModel.h"
#include "city/screen/TopBar.h"
#include "core/OvrenUtils.h"
#include "core/PlayerPreferenceData.h"
#include "events/activities/ActivityModel.h"
#include "hero/roster/HeroModel.h"
#include "hero/titan/TitanModel.h"
#include "hero/titan/TitanSkin.h"
#include "msg/building.h"
#include "msg/enum.h"
#include "msg/titan.h"
#include "net/ModelManager.h"
#include "server/hero/Titan.h"
#include "tests/support/GameTest.h"
#include "tests/support/HallPlayer.h"
#include "tests/support/MarchPlayer.h"
#include "ui/windows/UIManager.h"
#include "ui/windows/UIName.h"
#include "world/model/WorldItemModel.h"

namespace {

class TitanTest : public GameTest {
protected:
    TitanTest() { player.Give(); }
    static auto Titan() { return Model<TitanModel>(); }
    static int Held(int item) { return Model<BagModel>()->GetBagInfoForId(item)->count; }
    HallPlayer player{*this};
};

TEST_F(TitanTest, LearnsFromATapAndFromTheQuickButton) {
    GiveItem(HallPlayer::kTitanExp, 3);
    Start();
    player.OpenTitan();
    const int64_t power = Titan()->GetTitanPower();
    player.Tap("levelUp");
    player.Tap("food");
    EXPECT_EQ(Titan()->TitanData()->exp, 100);
    player.Tap("oneLevel");
    EXPECT_EQ(Titan()->TitanData()->level, 2);
    EXPECT_EQ(Held(HallPlayer::kTitanExp), 1);
    EXPECT_GT(Titan()->GetTitanPower(), power);
    player.Tap("food");
    EXPECT_TRUE(Sees("toCampaign"));
}

TEST_F(TitanTest, WearsRerollsAndTakesApartEquipment) {
    GiveItem(HallPlayer::kCore, 1);
    GiveItem(HallPlayer::kScrap, 5);
    Start();
    player.OpenTitan();
    const int64_t power = Titan()->GetTitanPower();
    player.Tap("slots/equipment");
    player.Tap("equipBtn");
    ASSERT_TRUE(Titan()->titanPutEquipment[1]);
    EXPECT_GT(Titan()->GetTitanPower(), power);
    player.Tap("refreshBtn");
    EXPECT_EQ(Held(HallPlayer::kScrap), 0);
    player.Tap("refreshBtn");
    EXPECT_EQ(TopWindow(), UIName::UI_TitanMaterialTips);
    Back();
    for (const char* element : {"All", "byKind", "sure", "decompseBtn", "takeApart"}) player.Tap(element);
    EXPECT_EQ(Titan()->GetEquipments(0).size(), 1u) << "what he wears is never chosen";
    EXPECT_EQ(OnServer<Msg::TitanInfo>().Equips.size(), 1u);
    EXPECT_EQ(Held(HallPlayer::kScrap), 6);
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

TEST_F(TitanTest, ChangesHisSkinAndTheBackKeyLeavesNothingBehind) {
    GiveItem(HallPlayer::kEmberSkin);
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

TEST_F(TitanTest, ASkinOnLoanRunsOutWhileItIsShown) {
    Start();
    auto record = OnServer<Msg::TitanInfo>();
    record.skins.Set(3, static_cast<int>(OvrenUtils::GetCurrentSeverTime()) + 60);
    Push(record);
    player.OpenTitan();
    player.Tap("skins");
    player.Tap("Frost");
    EXPECT_TRUE(Sees("useGo"));
    Pass(70);
    Wait(1.5);
    EXPECT_EQ(Titan()->GetTitanSkin(3)->State, TitanSkin::Locked);
}

TEST_F(TitanTest, TheSkinThatCallsCanBringIsShownOnceADay) {
    Start();
    Pass(2 * 86400);
    Wait(2);
    BackToMainScreen();
    const auto offers = Model<ActivityModel>()->GetActivityInfosForType(ActivityType::DrawCardSkin);
    ASSERT_FALSE(offers.empty());
    Quit();
    Launch();
    ReachCity();
    for (Wait(2); TopWindow() != UIName::UI_TitanActivity_DrawCard_win && !TopWindow().empty(); Wait(2)) Back();
    WaitForWindow(UIName::UI_TitanActivity_DrawCard_win);
    EXPECT_FALSE(PlayerPreferenceData::IsOpenKeySkinActivity(offers.front()->id));
}

TEST_F(TitanTest, GuardsTheRampartBesideAHeroWhoWasConfirmed) {
    Start();
    UIManager::OpenMenuUI(UIName::UI_GarrisonHero);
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
    marcher.Open({Msg::MarchType::Battle, marcher.Find(MarchPlayer::kFindMonster)});
    player.Tap("titanMarch/openGo");
    marcher.Send();
    EXPECT_TRUE(Model<WorldItemModel>()->IsUseTitan());
    EXPECT_EQ(Titan()->GetTitanCurEnergy(), 10);
    Pass(3 * TitanModel::TitanEnergyRefreshTime() + 5);
    EXPECT_EQ(Titan()->GetTitanCurEnergy(), 13);
}

}  // namespace
