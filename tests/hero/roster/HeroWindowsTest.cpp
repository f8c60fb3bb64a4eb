#include "city/screen/TopBar.h"
#include "content/AssetManager.h"
#include "core/OvrenEventManager.h"
#include "core/OvrenUtils.h"
#include "engine/controls/InputField.h"
#include "gds/HeroColourItem.h"
#include "gds/HeroLevel.h"
#include "gds/HeroOfficial.h"
#include "hero/campaign/ChapterModel.h"
#include "hero/campaign/GameChapter.h"
#include "hero/roster/HeroAtributeTips.h"
#include "hero/roster/HeroOverViewInfo.h"
#include "hero/roster/combos/HeroComboItems.h"
#include "hero/roster/gear/EQcomposeEffectItemInfo.h"
#include "rules/EffectId.h"
#include "rules/ItemId.h"
#include "tests/hero/roster/HeroGame.h"
#include "tests/support/MarchPlayer.h"
#include "tests/support/OnTheMap.h"
#include "ui/text/LocalizationMgr.h"
#include "ui/windows/BaseUI.h"
#include "ui/windows/ModelViewer.h"
#include "ui/windows/UIManager.h"

namespace {

class HeroWindowsTest : public HeroGame {
protected:
    void OpenMaren() {
        Tap("Heroes");
        Tap("Maren Voss");
        WaitForWindow(UIName::UI_HeroInfo);
    }
    void HoldOnly(int item) {
        Change([](server::Player& player) {
            player.Get<Msg::BagList>().bagInfo.clear(), player.Push(player.Get<Msg::BagList>());
        });
        GiveItem(item);
    }
};

TEST_F(HeroWindowsTest, ALevelReachedWithNothingLeftOverShowsAFullBar) {
    const auto needFor = [](int level) { return HeroLevelManager::Instance()->GetDataByID(level)->GetNeedExp(); };
    HoldOnly(ItemId::HeroExp100);
    ChangeHero(kMaren, [&](Msg::Hero& hero) { hero.level = 5, hero.exp = needFor(6) - 100; });
    OpenMaren();
    PushAfterAnswers();
    Tap("AddExpButton");
    Tap("upButton");
    Wait(6);
    EXPECT_EQ(Own(kMaren)->level, 6);
    EXPECT_EQ(TextOf("heroExp"), OvrenUtils::OutOf(needFor(7), needFor(7)));
}

TEST_F(HeroWindowsTest, TheWindowShowsWhatTooFewNotesBring) {
    HoldOnly(ItemId::HeroExp100);
    ChangeHero(kMaren, [](Msg::Hero& hero) { hero.level = 5, hero.exp = 0; });
    OpenMaren();
    Tap("AddExpButton");
    WaitFor("+100 experience");
    EXPECT_EQ(TextOf("newLevel"), "+100 experience");
}

TEST_F(HeroWindowsTest, AHeroAtTheHighestLevelOfTheQualityLearnsNothing) {
    ChangeHero(kMaren, [](Msg::Hero& hero) { hero.level = 10; });
    OpenMaren();
    EXPECT_EQ(TextOf("heroExp"), "Full");
    Tap("AddExpButton");
    WaitFor("This is the highest level for now.");
}

TEST_F(HeroWindowsTest, AfterTheCelebrationTheHerosPageShowsTheNewQuality) {
    GiveItem(ItemId::HeroExp100, 30);
    OpenMaren();
    Tap("LevelUpButton");
    Tap("upButton");
    WaitUntil([&] { return Own(kMaren)->level > 1; }, "the answer");
    Wait(6);
    const auto hero = Own(kMaren);
    const int need = HeroLevelManager::Instance()->GetDataByID(hero->level + 1)->GetNeedExp();
    EXPECT_EQ(TextOf("CombateValue"), OvrenUtils::GetStrForNumber(hero->GetCombateValue()));
    EXPECT_EQ(TextOf("heroExp"), OvrenUtils::OutOf(hero->exp, need));
}

TEST_F(HeroWindowsTest, ACelebrationGoesOnWhateverOthersDo) {
    GiveItem(ItemId::HeroExp10K, 1);
    OpenMaren();
    Tap("LevelUpButton");
    Tap("upButton");
    const auto page = SceneObject::FindComponent<HeroOverViewInfo>();
    WaitUntil([&] { return page->GetInTween(); }, "the celebration");
    ChangeHero(kWenna, [](Msg::Hero& hero) { hero.level = 7; });
    Settle();
    Step(3);
    EXPECT_EQ(Own(kWenna)->level, 7);
    EXPECT_TRUE(page->GetInTween());
}

TEST_F(HeroWindowsTest, AHeroWhomTheTablesLackIsOfferedNowhere) {
    Change([](server::Player& player) { player.Push(Msg::Hero{.heroId = 29999, .level = 50, .star = 6}); });
    OnTheMap::FlyOut(*this);
    const std::pair<std::string_view, Values> kChoices[] = {
        {UIName::UI_HeroList, {}},
        {UIName::UI_ChooseHero, {101}},
        {UIName::UI_HeroAppoint_win, {HeroOfficialManager::Instance()->GetDataByID(1)}},
        {UIName::UI_HeroExploreChoose, {MakeRef<Msg::ArchaeologysTask>(Msg::ArchaeologysTask{.TaskId = 1})}},
        {UIName::UI_DefenseHeroChoose, {0}},
        {UIName::UI_MarchHeroChoose, {0}}};
    for (const auto& [window, parameters] : kChoices) {
        UIManager::OpenMenuUI(window, parameters);
        WaitFor("Maren Voss");
        EXPECT_FALSE(Sees(Word("UI.Level", {50}))) << window;
        UIManager::CloseAllUi(true);
        Wait(0.5);
    }
}

TEST_F(HeroWindowsTest, TheArrowsShowHeroesAsTheyAreNow) {
    OpenMaren();
    ChangeHero(kMaren, [](Msg::Hero& hero) { hero.level = 7; });
    Tap("right");
    Tap("left");
    EXPECT_EQ(TextOf("CombateValue"), OvrenUtils::GetStrForNumber(Own(kMaren)->GetCombateValue()));
}

TEST_F(HeroWindowsTest, APieceOfSeveralMaterialsIsPutTogetherAndWorn) {
    ChangeHero(kMaren, [](Msg::Hero& hero) { hero.qualityLevel = 3, hero.level = 20; });
    const auto piece = HeroModel::GetPieceFor(*Own(kMaren), 0);
    const auto part = [&](int i) {
        return HeroColourItemManager::Instance()->GetDataByID(piece->GetNeedItemId().at(i));
    };
    GiveItem(part(0)->GetToItemID(), 2);
    OpenMaren();
    Tap("EquipSlots");
    WaitForWindow(UIName::UI_EQcompose_win);
    const std::string first = TextOf("NameText");
    Tap("ScrollRectItems/count#2");
    EXPECT_NE(TextOf("NameText"), first);
    EXPECT_TRUE(Sees("OrigionText"));
    Tap("ScrollRectItems/find#2");
    WaitForWindow("ItemOriginLogic_win");
    Back();
    GiveItem(part(1)->GetToItemID(), 1);
    Tap("OneKeyButton");
    WaitForWindow(UIName::UI_HeroInfo);
    EXPECT_EQ(Own(kMaren)->GetEquipmentid(0), piece->GetID());
    Tap("EquipSlots");
    WaitForWindow(UIName::UI_ItemTips);
}

TEST_F(HeroWindowsTest, AHeroGoesOnDressingBehindAnotherPage) {
    for (int slot = 0; slot < 6; ++slot) GiveItem(HeroModel::GetPieceFor(*Own(kMaren), slot)->GetToItemID());
    OpenMaren();
    DelayServer(0.2);
    Tap("OneKeyEquipment");
    Tap("Attributes");
    WaitUntil([&] { return Heroes()->CanUpHeroQualityById(kMaren); }, "all six pieces");
}

TEST_F(HeroWindowsTest, ALevelCanBeTyped) {
    GiveItem(ItemId::HeroExp100, 30);
    OpenMaren();
    Tap("LevelUpButton");
    Type("inputTargetField", "3\n");
    Tap("upButton");
    WaitUntil([&] { return Own(kMaren)->level > 1; }, "the answer");
    EXPECT_EQ(Own(kMaren)->level, 3);
}

TEST_F(HeroWindowsTest, TheTipsOfATeamCompleteItsCombo) {
    constexpr int kThird = 20003;
    GiveHero(kThird);
    for (const int hero : {kMaren, kJoric}) Ask(RouteName::AddDefenceHero, Msg::AddDefenceHero{.HeroId = hero});
    TapPlot(2);
    Tap("Garrison");
    Tap("comboImage");
    WaitForWindow(UIName::UI_HeroCombo_tips);
    Wait(0.5);
    EXPECT_FALSE(Sees("btn_go#2"));
    EXPECT_FALSE(TopBar::Current()->BackBtn()->Owner().IsActiveInScene()) << "it would lie over the portrait";
    Tap("btn_go");
    WaitUntil([&] { return Own(kThird)->teamStatus == TeamStatus_Guard; }, "the third defender");
    Wait(1);
    Tap("comboImage");
    WaitForWindow(UIName::UI_HeroCombo);
}

TEST_F(HeroWindowsTest, TheTipsAlsoCompleteTheTeamOfAMission) {
    GiveHero(20003);
    Tap("Missions");
    Wait(2);
    for (const auto& node : SceneObject::FindComponents<GameChapter>())
        if (node->Eid() == 101) Tap(Vector2(node->Owner().Position()));
    for (const char* element :
         {"challengeBtn", "Maren Voss", "Ilka Sorren", "comboImage", "btn_go", "comboImage", "btn_go"}) {
        Tap(element);
        Wait(1);
    }
    EXPECT_TRUE(HeroModel::GetHerosCombo(Model<ChapterModel>()->GetSelectHeroList()));
}

using HeroesOnTheMapTest = GameTest;

TEST_F(HeroesOnTheMapTest, TheTipsPutTheMissingHeroIntoTheFreePlaceOfAMarch) {
    MarchPlayer player(*this);
    player.GiveArmy();
    for (const int hero : {20001, 20003, 20005}) GiveHero(hero, 10);  // the strongest march, and these make a combo
    player.GoToMap();
    player.FitOutHunt();
    const int second = WorldMarchContainer::Instance()->GetMarchHeros().at(1);
    for (const char* element : {"removeHero1", "comboImage", "btn_go"}) Tap(element);
    EXPECT_EQ(WorldMarchContainer::Instance()->GetHeroIndexById(second), 1);
}

TEST_F(HeroWindowsTest, AllThatAHeroCanWearIsPutOnOnce) {
    const auto pieces = Own(kMaren)->mHeroColourTable->GetNextHeroColourItemId();
    for (const int slot : {1, 4})
        GiveItem(HeroColourItemManager::Instance()->GetDataByID(pieces[slot])->GetToItemID(), 2);
    const int able = Heroes()->GetCanEquipNumber(*Own(kMaren));
    OpenMaren();
    Tap("OneKeyEquipment");
    WaitUntil([&] { return !Heroes()->IsCanEquipment(*Own(kMaren)); }, "the answer");
    Wait(2);
    EXPECT_EQ(std::ranges::count_if(Own(kMaren)->Hero->equipments, [](int piece) { return piece > 0; }), able);
    EXPECT_EQ(TextOf("CombateValue"), OvrenUtils::GetStrForNumber(Own(kMaren)->GetCombateValue()));
}

TEST_F(HeroWindowsTest, APieceThatIsPutOnAfterItsWindowHasClosedIsShown) {
    OpenMaren();
    Tap("UpQualityButton");
    Tap("EquipSlots");
    WaitForWindow(UIName::UI_EQcompose_win);
    DelayServer(0.5);
    Tap("OnEquipButton");
    Back();
    WaitUntil([] { return Own(kMaren)->GetEquipmentid(0) > 0; }, "the answer");
    Wait(0.5);
    Tap("EquipSlots");
    Wait(0.5);
    EXPECT_NE(TopWindow(), UIName::UI_EQcompose_win);  // which would offer to put the piece on
}

TEST_F(HeroWindowsTest, TheWindowOfAPieceClosesWhenThePieceIsPutOnWithAllOthers) {
    OpenMaren();
    DelayServer(1);
    Tap("OneKeyEquipment");
    Tap("EquipSlots");
    WaitForWindow(UIName::UI_EQcompose_win);
    WaitUntil([] { return Own(kMaren)->GetEquipmentid(0) > 0; }, "the answer");
    WaitForWindow(UIName::UI_HeroInfo);
}

TEST_F(HeroWindowsTest, NotesThatComeWhileThePlayerChoosesCanBeReadButAreNotChosen) {
    HoldOnly(ItemId::HeroExp100);
    OpenMaren();
    Tap("LevelUpButton");
    const auto level = [this] {
        return std::stoi(Find("inputTargetField")->GetComponentInChildren<InputField>()->GetText());
    };
    const int before = level();
    GiveItem(ItemId::HeroExp10K);
    Wait(0.5);
    EXPECT_EQ(level(), before);
    Tap("+");
    EXPECT_EQ(level(), before + 1);
    Type("inputTargetField", "9");
    GiveItem(ItemId::HeroExp100);
    Wait(0.5);
    EXPECT_EQ(level(), 9);
}

TEST_F(HeroWindowsTest, NotesThatWouldBeWastedAreAskedAboutWhateverLevelWasChosen) {
    HoldOnly(ItemId::HeroExp10K);
    ChangeHero(kMaren, [](Msg::Hero& hero) { hero.level = 8; });
    OpenMaren();
    Tap("LevelUpButton");
    Type("inputTargetField", "9\n");
    Tap("upButton");
    WaitFor(Word("Tips.SomeEXPItemWillBeInvalid"));
    EXPECT_EQ(CountSent(RouteName::HeroUseExpItems), 0);
}

TEST_F(HeroWindowsTest, ADoubleTapBuysOneStarAndDressesTheHeroOnce) {
    GiveItem(Own(kMaren)->gdsHero->GetHeroFragment(), 1000);
    for (int slot = 0; slot < 6; ++slot) GiveItem(HeroModel::GetPieceFor(*Own(kMaren), slot)->GetToItemID());
    OpenMaren();
    DelayServer(0.3);
    TapTwice("OneKeyEquipment");
    WaitUntil([&] { return Heroes()->CanUpHeroQualityById(kMaren); }, "all six pieces");
    EXPECT_EQ(CountSent(RouteName::HeroEquip), 6);
    Tap("Stars");
    TapTwice("New star");
    WaitForWindow(UIName::UI_StarUp_win);
    EXPECT_EQ(CountSent(RouteName::HeroStarUp), 1);
}

TEST_F(HeroWindowsTest, CommonShardsReplaceAHerosOwnAlsoAfterARefusal) {
    const int need = HeroModel::GetShardNeed(*Own(kMaren));
    GiveItem(Own(kMaren)->gdsHero->GetHeroFragment(), need - 20);
    GiveItem(HeroModel::GetCommonShard(*Own(kMaren)), 25);
    OpenMaren();
    Tap("Stars");
    Tap("IconForUpStar");
    WaitForWindow(UIName::UI_ItemTips);
    Back();
    Tap("find shards");
    WaitForWindow("ItemOriginLogic_win");
    Back();
    ExpectError("error code");
    RefuseNext(RouteName::ExchangeHeroDebris, 1);
    for (const char* element : {"UpButton", "costGroup"}) Tap(element);
    Wait(3);
    EXPECT_EQ(CountSent(RouteName::HeroStarUp), 0);
    PushAfterAnswers();
    for (const char* element : {"UpButton", "costGroup"}) Tap(element);
    WaitForWindow(UIName::UI_StarUp_win);
    EXPECT_EQ(Sent<Msg::ExchangeHeroDebris>(RouteName::ExchangeHeroDebris).back()->count, 20);
    EXPECT_EQ(TextOf("newLevel"), Word("UI.Level", {2}));
    EXPECT_EQ(Own(kMaren)->star, 2);
}

TEST_F(HeroWindowsTest, ShardsThatAreExchangedAfterTheWindowHasClosedAreCounted) {
    const int need = HeroModel::GetShardNeed(*Own(kMaren));
    GiveItem(HeroModel::GetCommonShard(*Own(kMaren)), 2 * need);
    OpenMaren();
    Tap("Stars");
    Tap("ExchangeIcon");
    WaitForWindow(UIName::UI_HeroPartExchange);
    DelayServer(0.5);
    Tap("ExchangeButton");
    Back();
    Wait(1.5);
    DelayServer(0);
    Tap("UpButton");
    WaitForWindow(UIName::UI_StarUp_win);
    EXPECT_EQ(CountSent(RouteName::ExchangeHeroDebris), 1);
}

TEST_F(HeroWindowsTest, NoMoreShardsAreExchangedThanThereAre) {
    GiveItem(HeroModel::GetCommonShard(*Own(kMaren)), 12);
    OpenMaren();
    for (const char* element : {"Stars", "Exchange", "−"}) Tap(element);
    EXPECT_EQ(TextOf("Counts"), "11/12");
    Type("inputTargetField", "500\n");
    Tap("ExchangeButton");
    WaitForWindow(UIName::UI_HeroInfo);
    EXPECT_EQ(HeroModel::GetShardCount(*Own(kMaren)), 12);
}

TEST_F(HeroWindowsTest, TheHeroWhomTheArrowsOfAWindowLeadToGrows) {
    GiveItem(ItemId::HeroExp100, 30);
    GiveItem(HeroModel::GetCommonShard(*Own(kJoric)), 12);
    OpenMaren();
    for (const char* element : {"LevelUpButton", "hero after", "upButton"}) Tap(element);
    WaitUntil([&] { return Own(kJoric)->level > 1; }, "Joric's next level");
    EXPECT_EQ(Own(kMaren)->level, 1);
    WaitForWindow(UIName::UI_HeroInfo);
    for (const char* element : {"Stars", "Exchange", "hero before", "hero after", "ExchangeButton"}) Tap(element);
    WaitForWindow(UIName::UI_HeroInfo);
    EXPECT_EQ(HeroModel::GetShardCount(*Own(kJoric)), 12);

    // One window over another, and a hero who has no use for the upper one.
    GiveItem(HeroModel::GetPieceFor(*Own(kMaren), 0)->GetToItemID());
    Model<HeroModel>()->OnHeroEquip(kMaren, 0, {});
    for (const char* element : {"btnOverView", "UpQualityButton", "Upobj/EquipSlots"}) Tap(element);
    WaitForWindow(UIName::UI_EQcompose_win);
    Tap("hero before");
    WaitForWindow(UIName::UI_UpHeroQuality);
    EXPECT_EQ(TextOf("HeroRankUp_win(Clone)/NameText"), Own(kMaren)->GetHeroNameWithQuality());
}

TEST_F(HeroWindowsTest, TheArrowsBesideAPieceLeadToWhatAnotherHerosPieceIsMadeOf) {
    for (const auto& [hero, quality] : {std::pair(kMaren, 3), std::pair(kJoric, 6)})
        ChangeHero(hero, [quality](Msg::Hero& changed) { changed.level = 60, changed.qualityLevel = quality; });
    OpenMaren();
    Tap("EquipSlots");
    WaitForWindow(UIName::UI_EQcompose_win);
    const std::string before = TextOf("NameText");
    Tap("hero after");
    EXPECT_NE(TextOf("NameText"), before);
}

TEST_F(HeroWindowsTest, TheHeaderAndTheSkillsOfOneStillToComeAreExplained) {
    Tap("Heroes");
    Tap("Ilka Sorren");
    Tap("duty");
    WaitForWindow(UIName::UI_AttributeDesc_tips);
    Back();
    Tap("Skills#2");
    WaitForWindow(UIName::UI_TrookSkill);
    EXPECT_THAT(Find("UnitSkill_tips(Clone)")->FindInside("skillName")->GetComponent<Text>()->GetText(),
                testing::EndsWith("6"))
        << "as it will be with all stars";
}

TEST_F(HeroWindowsTest, WhenNoHeroIsStillToComeThereIsOneList) {
    for (int hero = 20002; hero <= 20025; ++hero) GiveHero(hero);
    Tap("Heroes");
    WaitFor("loop/Maren Voss");
    const auto list = UIManager::GetCurrentUI();
    list->ScrollToCell(kEdo);
    Wait(1);
    Tap(Handle(&list->GetCellObject(kEdo)->Owner()));
    WaitForWindow(UIName::UI_HeroInfo);
    EXPECT_EQ(Heroes()->GetCurrentHeroData()->heroId, kEdo);
}

TEST_F(HeroWindowsTest, EachHeroKeepsHisCardWhenAnotherComesBeforeHim) {
    Tap("Heroes");
    const auto list = UIManager::GetCurrentUI();
    const auto card = list->GetCellObject(kMaren);
    GiveItem(Heroes()->GetHeroDataForId(kEdo)->gdsHero->GetHeroFragment(), 10);
    ChangeHero(kMaren, [](Msg::Hero& hero) { hero.level = 2; });
    EXPECT_EQ(list->GetCellObject(kMaren), card);
    EXPECT_EQ(card->Owner().FindInside("NameText")->GetComponent<Text>()->GetText(), "Maren Voss");
    const auto first = list->GetCellObject(29999);
    EXPECT_EQ(first, list->GetCellObject(kEdo)) << "a guide for an unknown hero points at the first one";
    EXPECT_LT(first->Owner().Position().x, card->Owner().Position().x);
}

TEST_F(HeroWindowsTest, AGuideFindsTheLastHeroWhoIsStillToCome) {
    Tap("Heroes");
    const auto list = UIManager::GetCurrentUI();
    const int last = Heroes()->HeroDatasLow().back()->heroId;
    list->ScrollToCell(last);
    Wait(1);
    Tap(Handle(&list->GetCellObject(last)->Owner()));
    WaitForWindow(UIName::UI_HeroInfo);
    EXPECT_EQ(Heroes()->GetCurrentHeroData()->heroId, last);
}

TEST_F(HeroWindowsTest, ShardsThatAreEnoughLeadToTheHeroWhoThenJoins) {
    GiveItem(Heroes()->GetHeroDataForId(kEdo)->gdsHero->GetHeroFragment(), 10);
    Wait(1);
    Tap("CanGetHeroArea");
    Tap("CallObj");
    WaitForWindow(UIName::UI_GetHeroShow);
    Tap("heroName");
    WaitFor("LevelUpButton");
    EXPECT_TRUE(Own(kEdo));
    Settle();
    EXPECT_TRUE(UIManager::GetDisplayModel()->GetModelObject()) << "the hero's own page shows the model, too";
}

TEST_F(HeroWindowsTest, TheHintAboutAHeroClosesWhenTheHeroJoinsInAnotherWay) {
    GiveItem(Heroes()->GetHeroDataForId(kEdo)->gdsHero->GetHeroFragment(), 10);
    Wait(1);
    EXPECT_TRUE(Sees("CanGetHeroArea"));
    GiveHero(kEdo);
    Wait(1);
    EXPECT_FALSE(Sees("CanGetHeroArea"));
}

TEST_F(HeroWindowsTest, TheTipOfAPieceMovesOnToAnItem) {
    const auto piece = HeroModel::GetPieceFor(*Own(kMaren), 0);
    const auto tip = UIManager::OpenMenuUI("HeroColourItem_tips", {piece->GetToItemID(), Vector3(300, 200, 0)});
    const auto isShown = [&](const char* part) { return tip->Owner().FindInside(part)->IsActive(); };
    EXPECT_EQ(tip->Owner().GetComponentsInChildren<EQcomposeEffectItemInfo>().size(), piece->GetEffect().size());
    EXPECT_TRUE(isShown("LimitLevelText"));
    OvrenEventManager::SendMessage(EventName::UpdataTips, Values{ItemId::HeroExp100, Vector3(500, 400, 0)});
    EXPECT_FALSE(isShown("LimitLevelText") || isShown("LoopScroll"));
    Wait(0.8);
    Tap(Vector2(20, 300));
    Wait(0.5);
    EXPECT_FALSE(tip);
}

TEST_F(HeroWindowsTest, LinesOfEffectsLeaveNoGapAndAreUsedAgain) {
    const auto panel = AssetManager::Instance()->LoadPrefab("HeroEffects_part")->Instantiate(UIManager::GetMenuRoot());
    const auto tips = panel->GetComponent<HeroAtributeTips>();
    tips->InitUIData(OrderedMap<int, int>{{8001, 5}, {-7, 1}, {EffectId::AttackOfAll, 500}, {8002, 3}});
    EXPECT_THAT(tips->GetText(1)->GetText(), testing::EndsWith("5%"));
    tips->Hide();
    tips->InitUIData(OrderedMap<int, int>{{8003, 2}});
    EXPECT_EQ(panel->GetComponentsInChildren<Text>().size(), 1u);
}

TEST_F(HeroWindowsTest, APortraitInAComboSaysWhetherTheHeroIsChosenOrBusy) {
    Ask(RouteName::AddDefenceHero, Msg::AddDefenceHero{.HeroId = kJoric});
    const auto cell = AssetManager::Instance()->LoadPrefab("HeroComboHead_cell")->Instantiate(UIManager::GetMenuRoot());
    using enum HeroComboSource;
    for (const auto& [hero, team, isChosen, isBusy] : {std::tuple{kJoric, def, true, false},
                                                       {kJoric, pvp, false, true},
                                                       {kJoric, none, false, false},
                                                       {kEdo, pvp, false, false}}) {
        cell->GetComponent<HeroComboGroupHead>()->Init(hero, team);
        EXPECT_EQ(cell->FindInside("icon_comp")->IsActive(), isChosen);
        EXPECT_EQ(cell->FindInside("icon_busy")->IsActive(), isBusy);
    }
    Tap(cell);
    WaitForWindow(UIName::UI_ShowItem);
}

}  // namespace
