#include "city/bag/BagModel.h"
#include "city/buildings/BuildingInfoModel.h"
#include "content/AssetManager.h"
#include "core/OvrenEventManager.h"
#include "gds/FightSkill.h"
#include "gds/HeroColourItem.h"
#include "gds/HeroLevel.h"
#include "hero/campaign/ChapterModel.h"
#include "hero/campaign/GameChapter.h"
#include "hero/roster/EQcomposeEffectItemInfo.h"
#include "hero/roster/ExpsItem.h"
#include "hero/roster/HeroAtributeTips.h"
#include "hero/roster/HeroModel.h"
#include "hero/roster/HeroSkillText.h"
#include "hero/roster/combos/HeroComboItems.h"
#include "msg/common.h"
#include "protocol/RouteName.h"
#include "server/hero/Heroes.h"
#include "tests/support/GameTest.h"
#include "tests/support/MarchPlayer.h"
#include "ui/text/LocalizationMgr.h"
#include "ui/windows/BaseUI.h"
#include "ui/windows/UIManager.h"

namespace {

constexpr int kMaren = 20001, kJoric = 20007, kWenna = 20008, kEdo = 20016;
constexpr int kNotes = 5006011, kManyNotes = 5006014;  // 100 and 10,000 of experience

class HeroTest : public GameTest {
protected:
    HeroTest() { Start(); }

    static Ref<HeroModel> Heroes() { return Model<HeroModel>(); }
    static Ref<HeroData> Own(int id) { return Heroes()->GetOwnHeroDataForId(id); }
    void ChangeHero(int heroId, const std::function<void(Msg::Hero& hero)>& change) {
        Change([&](server::Player& player) { change(server::Heroes(player).Get(heroId)); });
    }
    template <class Request>
    int CodeOf(std::string_view route, const Request& request) {
        return Ask<Msg::Result>(route, request).errorCode;
    }
    int Teach(int heroId, int item, int count) {
        Msg::HeroUseExpItems request{.heroId = heroId};
        request.useItems.push_back(MakeRef<Msg::UseItem>(Msg::UseItem{.id = item, .count = count}));
        return Ask<Msg::DataUpdates>(RouteName::HeroUseExpItems, request).errorCode;
    }
    static Ref<HeroData> Some(const Msg::Hero& hero) { return MakeRef<HeroData>(MakeRef<Msg::Hero>(hero)); }
};

TEST_F(HeroTest, TheListHoldsThoseWhoCanComeThenHisOwnThenTheOthers) {
    GiveItem(Own(kMaren)->gdsHero->GetHeroFragment() - kMaren + kEdo, 10);  // all that Edo asks for
    Heroes()->GetViewListHeroDatasByDuty(0);
    std::vector<int> up;
    for (const auto& hero : Heroes()->HeroDatasUp()) up.push_back(hero->heroId);
    EXPECT_EQ(up, (std::vector<int>{kEdo, kMaren, kJoric, kWenna}));
    EXPECT_EQ(Heroes()->HeroDatasLow().size(), 20);
    EXPECT_EQ(Heroes()->GetHeroBeside(kEdo, -1)->heroId, kWenna) << "the list has no end";
    EXPECT_EQ(Heroes()->GetHeroBeside(kWenna, 1)->heroId, kEdo);

    bool hasCome = false;
    Heroes()->CallHero(kEdo, [&] { hasCome = true; });
    WaitUntil([&] { return hasCome; }, "the answer");
    EXPECT_TRUE(Own(kEdo)->IsHaveHero);
    EXPECT_EQ(Own(kEdo)->level, 1);
    EXPECT_GT(CodeOf(RouteName::HeroCompose, Msg::HeroCompose{.heroId = kEdo}), 0) << "he is there already";
}

TEST_F(HeroTest, AHeroWhomTheTablesDoNotKnowYetIsListedLast) {
    Change([](server::Player& player) { player.Push(Msg::Hero{.heroId = 29999, .level = 50, .star = 6}); });
    ASSERT_TRUE(Own(29999));
    EXPECT_EQ(Heroes()->GetOwnHeroIds().back(), 29999);
    EXPECT_EQ(Heroes()->GetOwnHeroDatasByDuty(1).size(), 2);
}

TEST_F(HeroTest, TheWindowOfASkillNamesItAndItsNextLevel) {
    const auto skill = FightSkillManager::Instance()->GetDataByID(Own(kMaren)->skills.at(0));
    UIManager::OpenMenuUI("HeroSkillLevel_win", {skill, 0, Own(kMaren)});
    WaitForWindow("HeroSkillLevel_win");
    EXPECT_EQ(Sees("nextObj"), skill->GetNextId() > 0);
    EXPECT_EQ(Sees("topLevelObj"), skill->GetNextId() < 1);
}

TEST_F(HeroTest, ExperienceRaisesHisLevelUpToThatOfHisQuality) {
    GiveItem(kNotes, 10);
    const int toSecond = HeroLevelManager::Instance()->GetDataByID(2)->GetNeedExp();
    EXPECT_EQ(Teach(kMaren, kNotes, 1), 0);
    EXPECT_EQ(Own(kMaren)->level, 2);
    EXPECT_EQ(Own(kMaren)->exp, 100 - toSecond);
    EXPECT_GT(Teach(kMaren, kNotes, 1000), 0) << "he does not have so many";
    EXPECT_GT(Teach(kMaren, kNotes, -1), 0);
    EXPECT_GT(Teach(kMaren, 5001020, 1), 0) << "nobody learns from that";

    GiveItem(kManyNotes, 10);
    EXPECT_EQ(Teach(kMaren, kManyNotes, 10), 0);
    EXPECT_EQ(Own(kMaren)->level, Own(kMaren)->GetMaxLevel());
    EXPECT_GT(Teach(kMaren, kNotes, 1), 0) << "nothing is wasted on a hero who can not learn more";
}

TEST(ExpsItemTest, AsManyNotesAsNeededAndNoMore) {
    struct Case {
        const char* what;
        std::vector<ExpsItem> held;  // item, experience, how many
        int64_t experience;
        std::vector<int> chosen;
    };
    for (const Case& test : std::vector<Case>{
             {"one is too much, but there is none smaller", {{1, 1000, 5}}, 300, {1}},
             {"a large one makes the small one needless", {{1, 10, 1}, {2, 1000, 5}}, 500, {0, 1}},
             {"only as many go back as were taken", {{1, 10, 2}, {2, 100, 1}, {3, 1000, 1}}, 125, {0, 0, 1}},
             {"the small ones are enough", {{1, 100, 10}, {2, 500, 10}}, 250, {3, 0}},
             {"there are too few", {{1, 100, 2}}, 5000, {2}},
             {"nothing is needed", {{1, 100, 2}}, -40, {0}},
         }) {
        std::vector<int> chosen;
        for (const ExpsItem& item : ExpsItem::Choose(test.held, test.experience))
            chosen.push_back(item.AddExpNeedCount);
        EXPECT_EQ(chosen, test.chosen) << test.what;
    }
}

TEST_F(HeroTest, ShardsBringHisNextStar) {
    const int need = HeroModel::GetShardNeed(*Own(kJoric));
    const int shard = Own(kJoric)->gdsHero->GetHeroFragment(), common = 5006033;
    GiveItem(shard, need - 5);
    EXPECT_FALSE(Heroes()->IsCanUpStar(*Own(kJoric)));
    EXPECT_GT(CodeOf(RouteName::HeroStarUp, Msg::HeroStarUp{.heroId = kJoric}), 0);
    GiveItem(common, 5);
    EXPECT_EQ(CodeOf(RouteName::ExchangeHeroDebris, Msg::ExchangeHeroDebris{.heroId = kJoric, .count = 5}), 0);
    EXPECT_TRUE(Heroes()->IsCanUpStar(*Own(kJoric)));
    const auto before = Own(kJoric);
    EXPECT_EQ(CodeOf(RouteName::HeroStarUp, Msg::HeroStarUp{.heroId = kJoric}), 0);
    EXPECT_EQ(Own(kJoric)->star, 2);
    EXPECT_GT(Own(kJoric)->GetCombateValue(), before->GetCombateValue());
    EXPECT_EQ(HeroModel::GetShardCount(*Own(kJoric)), 0);
}

TEST_F(HeroTest, SixPiecesLeadToTheNextQuality) {
    constexpr int kSecond = 2;
    ChangeHero(kMaren, [](Msg::Hero& hero) { hero.qualityLevel = kSecond, hero.level = 10; });
    const auto pieces = Own(kMaren)->mHeroColourTable->GetNextHeroColourItemId();
    for (int slot = 0; slot < 6; ++slot) {
        EXPECT_FALSE(HeroModel::CanEquip(*Own(kMaren), slot));
        EXPECT_FALSE(Heroes()->CanUpHeroQualityById(kMaren));
        // The first is found; the others are put together from two smaller ones.
        const auto piece = HeroColourItemManager::Instance()->GetDataByID(pieces[slot]);
        const auto part = HeroColourItemManager::Instance()->GetDataByID(piece->GetNeedItemId()[0]);
        if (slot == 0)
            GiveItem(piece->GetToItemID(), 1);
        else
            GiveItem(part->GetToItemID(), 2);
        EXPECT_TRUE(HeroModel::CanEquip(*Own(kMaren), slot));
        if (slot > 0) {
            EXPECT_EQ(CodeOf(RouteName::EquipCompose, Msg::EquipCompose{.equipId = pieces[slot]}), 0);
        }
        bool isWorn = false;
        Heroes()->OnHeroEquip(kMaren, slot, [&] { isWorn = true; });
        WaitUntil([&] { return isWorn; }, "the answer");
        EXPECT_EQ(Own(kMaren)->GetEquipmentid(slot), pieces[slot]);
    }
    bool isDone = false;
    Heroes()->UpgradeHeroQuality(kMaren, [&] { isDone = true; });
    WaitUntil([&] { return isDone; }, "the answer");
    EXPECT_EQ(Own(kMaren)->qulityLevel, kSecond + 1) << "once, although the push and the answer both tell of it";
    EXPECT_EQ(Own(kMaren)->GetEquipmentid(0), 0);
}

TEST_F(HeroTest, WhatHeIsAbleToDoFollowsFromTheTables) {
    const auto first = Some({.heroId = kMaren, .level = 1, .star = 1});
    const auto& row = *first->gdsHero;
    EXPECT_EQ(first->qulityLevel, 1) << "an old record without a quality";
    EXPECT_EQ(first->GetAttrbuteValueByType(0), row.GetInitStength());
    const auto grown = Some({.heroId = kMaren, .level = 101, .star = 1});
    EXPECT_EQ(grown->GetAttrbuteValueByType(1), row.GetInitAgility() + row.GetAgilityGrowth());
    EXPECT_EQ(grown->GetAttrbuteValueByType(4), 0);
    EXPECT_EQ(Some({.heroId = kMaren, .level = 2, .star = 1})->GetAttrbuteValueByType(1),
              row.GetInitAgility() + row.GetAgilityGrowth() / 100 + 1)
        << "a part of a point counts as a whole one";

    EXPECT_EQ(first->skills.size(), 1);
    EXPECT_EQ(first->GetFightSkill(0)->GetID(), row.GetHeroSkillGroup()[0]);
    EXPECT_FALSE(first->GetUnactiveSkill(2));
    EXPECT_TRUE(first->GetUnactiveSkill(2, /*alsoLocked=*/true));
    const auto next = HeroModel::GetUnlockSkillId(kMaren, row.GetHeroSkillUnlockColour()[2]);
    EXPECT_EQ(next.slot, 2);
    EXPECT_EQ(HeroModel::GetUnlockSkillId(kMaren, 3).id, -1);
}

TEST_F(HeroTest, ASkillThatAlsoFiresInFightsIsStillAPassiveOne) {
    const auto maren = Some({.heroId = kMaren, .level = 1, .star = 1, .qualityLevel = 2});
    const int skill = maren->skills.at(1);
    ASSERT_TRUE(FightSkillManager::Instance()->GetDataByID(skill));
    EXPECT_EQ(maren->GetPassiveSkillIds(), std::vector<int32_t>{skill});
    EXPECT_EQ(maren->GetActionSkillId(), maren->skills.at(0));
    EXPECT_FALSE(HeroSkillText::Of(skill).isActive);
    EXPECT_THAT(HeroSkillText::InSlot(1, skill).shortDescription, testing::HasSubstr("Effect:"))
        << "what it is worth, which fights do not know";
}

TEST_F(HeroTest, ThreeWhoBelongTogetherFormACombo) {
    EXPECT_FALSE(HeroModel::GetHerosCombo({kMaren, 20002}));
    EXPECT_TRUE(HeroModel::GetHerosCombo({20007, 20002, kMaren}));
    EXPECT_FALSE(HeroModel::GetHerosCombo({20007, 20002, 20003}));
    EXPECT_EQ(HeroModel::GetHerosPerhapsCombo({kMaren}).size(), 2);
    EXPECT_TRUE(HeroModel::GetHerosPerhapsCombo({}).empty());
}

TEST_F(HeroTest, HeWhoGuardsTheRampartDoesNothingElse) {
    const auto guard = [&](int hero) { return CodeOf(RouteName::AddDefenceHero, Msg::AddDefenceHero{.HeroId = hero}); };
    EXPECT_EQ(guard(kJoric), 0);
    EXPECT_GT(guard(kJoric), 0);
    EXPECT_GT(guard(kEdo), 0) << "he has not joined";
    EXPECT_EQ(Own(kJoric)->teamStatus, TeamStatus_Guard);
    EXPECT_EQ(Model<BuildingInfoModel>()->GetBridgeInfo()->DefenceHeroIds, std::vector<int32_t>{kJoric});
    EXPECT_EQ(CodeOf(RouteName::RemoveDefenceHero, Msg::RemoveDefenceHero{.HeroId = kJoric}), 0);
    EXPECT_EQ(Own(kJoric)->teamStatus, TeamStatus_Idle);
}

class HeroWindowsTest : public HeroTest {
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
    HoldOnly(kNotes);
    ChangeHero(kMaren, [&](Msg::Hero& hero) { hero.level = 5, hero.exp = needFor(6) - 100; });
    OpenMaren();
    Tap("AddExpButton");
    Tap("upButton");
    Wait(6);
    EXPECT_EQ(Own(kMaren)->level, 6);
    EXPECT_EQ(TextOf("heroExp"), fmt::format("{0}/{0}", needFor(7)));
}

TEST_F(HeroWindowsTest, AfterTheCelebrationHisPageSaysWhatHeHasBecome) {
    GiveItem(kNotes, 30);
    OpenMaren();
    Tap("LevelUpButton");
    Tap("upButton");
    WaitUntil([&] { return Own(kMaren)->level > 1; }, "the answer");
    Wait(6);
    const auto hero = Own(kMaren);
    const int need = HeroLevelManager::Instance()->GetDataByID(hero->level + 1)->GetNeedExp();
    EXPECT_EQ(TextOf("CombateValue"), std::to_string(hero->GetCombateValue()));
    EXPECT_EQ(TextOf("heroExp"), fmt::format("{}/{}", hero->exp, need));
}

TEST_F(HeroWindowsTest, TheArrowsShowHeroesAsTheyAreNow) {
    OpenMaren();
    ChangeHero(kMaren, [](Msg::Hero& hero) { hero.level = 7; });
    Tap("right");
    Tap("left");
    EXPECT_EQ(TextOf("CombateValue"), std::to_string(Own(kMaren)->GetCombateValue()));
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

TEST_F(HeroWindowsTest, HeGoesOnDressingBehindAnotherPage) {
    for (int slot = 0; slot < 6; ++slot) GiveItem(HeroModel::GetPieceFor(*Own(kMaren), slot)->GetToItemID());
    OpenMaren();
    DelayServer(0.2);
    Tap("OneKeyEquipment");
    Tap("Values");
    WaitUntil([&] { return Heroes()->CanUpHeroQualityById(kMaren); }, "all six pieces");
}

TEST_F(HeroWindowsTest, ALevelCanBeTyped) {
    GiveItem(kNotes, 30);
    OpenMaren();
    Tap("LevelUpButton");
    Type("inputTargetField", "3\n");
    Tap("upButton");
    WaitUntil([&] { return Own(kMaren)->level > 1; }, "the answer");
    EXPECT_EQ(Own(kMaren)->level, 3);
}

TEST_F(HeroWindowsTest, TheTipsOfATeamCompleteItsCombo) {
    constexpr int kThird = 20002;
    GiveHero(kThird);
    for (const int hero : {kMaren, kJoric}) CodeOf(RouteName::AddDefenceHero, Msg::AddDefenceHero{.HeroId = hero});
    TapPlot(2);
    Tap("Garrison");
    Tap("comboImage");
    WaitForWindow(UIName::UI_HeroCombo_tips);
    Wait(0.5);
    EXPECT_FALSE(Sees("btn_go#2"));
    Tap("btn_go");
    WaitUntil([&] { return Own(kThird)->teamStatus == TeamStatus_Guard; }, "the third defender");
    Wait(1);
    Tap("comboImage");
    WaitForWindow(UIName::UI_HeroCombo);
}

TEST_F(HeroWindowsTest, TheTipsAlsoCompleteTheTeamOfAMission) {
    GiveHero(20002);
    Tap("Missions");
    Wait(2);
    for (const auto& node : SceneObject::FindComponents<GameChapter>())
        if (node->Eid() == 101) Tap(Vector2(node->Owner().Position()));
    for (const char* element : {"challengeBtn", "Joric Pell", "comboImage", "btn_go", "comboImage", "btn_go"}) {
        Tap(element);
        Wait(1);
    }
    EXPECT_TRUE(HeroModel::GetHerosCombo(Model<ChapterModel>()->GetSelectHeroList()));
}

using HeroesOnTheMapTest = GameTest;

TEST_F(HeroesOnTheMapTest, TheTipsPutTheMissingHeroIntoTheFreePlaceOfAMarch) {
    MarchPlayer player(*this);
    player.GiveArmy();
    player.GoToMap();
    player.FitOutHunt();
    const int second = WorldMarchContainer::Instance()->GetMarchHeros().at(1);
    for (const char* element : {"removeHero1", "comboImage", "btn_go"}) Tap(element);
    EXPECT_EQ(WorldMarchContainer::Instance()->GetHeroIndexById(second), 1);
}

TEST_F(HeroWindowsTest, AllThatHeCanWearIsPutOnOnce) {
    const auto pieces = Own(kMaren)->mHeroColourTable->GetNextHeroColourItemId();
    for (const int slot : {1, 4})
        GiveItem(HeroColourItemManager::Instance()->GetDataByID(pieces[slot])->GetToItemID(), 2);
    const int able = Heroes()->GetCanEquipNumber(*Own(kMaren));
    OpenMaren();
    Tap("OneKeyEquipment");
    WaitUntil([&] { return !Heroes()->IsCanEquipment(*Own(kMaren)); }, "the answer");
    Wait(2);
    EXPECT_EQ(std::ranges::count_if(Own(kMaren)->Hero->equipments, [](int piece) { return piece > 0; }), able);
    EXPECT_EQ(TextOf("CombateValue"), std::to_string(Own(kMaren)->GetCombateValue()));
}

TEST_F(HeroWindowsTest, NotesThatWouldBeWastedAreAskedAboutWhateverLevelWasChosen) {
    HoldOnly(kManyNotes);
    ChangeHero(kMaren, [](Msg::Hero& hero) { hero.level = 8; });
    OpenMaren();
    Tap("LevelUpButton");
    Type("inputTargetField", "9\n");
    Tap("upButton");
    WaitFor(Word("Tips.SomeEXPItemWillBeInvalid"));
    EXPECT_EQ(CountSent(RouteName::HeroUseExpItems), 0);
}

TEST_F(HeroWindowsTest, ADoubleTapBuysOneStarAndDressesHimOnce) {
    GiveItem(Own(kMaren)->gdsHero->GetHeroFragment(), 1000);
    for (int slot = 0; slot < 6; ++slot) GiveItem(HeroModel::GetPieceFor(*Own(kMaren), slot)->GetToItemID());
    OpenMaren();
    DelayServer(0.3);
    Tap("OneKeyEquipment");
    Tap("OneKeyEquipment");
    WaitUntil([&] { return Heroes()->CanUpHeroQualityById(kMaren); }, "all six pieces");
    EXPECT_EQ(CountSent(RouteName::HeroEquip), 6);
    Tap("Stars");
    Tap("New star");
    Tap("New star");
    WaitForWindow(UIName::UI_StarUp_win);
    EXPECT_EQ(CountSent(RouteName::HeroStarUp), 1);
}

TEST_F(HeroWindowsTest, CommonShardsMakeUpForHisOwnAlsoAfterARefusal) {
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

TEST_F(HeroWindowsTest, TheExchangeKeepsItsAmountAndItsHero) {
    GiveItem(HeroModel::GetCommonShard(*Own(kMaren)), 12);
    OpenMaren();
    for (const char* element : {"Stars", "Exchange", "−"}) Tap(element);
    EXPECT_EQ(TextOf("Counts"), "11/12");
    Tap("hero after");
    EXPECT_EQ(Heroes()->GetCurrentHeroData()->heroId, kJoric);
    Type("inputTargetField", "500\n");
    Tap("ExchangeButton");
    WaitForWindow(UIName::UI_HeroInfo);
    EXPECT_EQ(HeroModel::GetShardCount(*Own(kMaren)), 12);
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
                testing::EndsWith(" 6"))
        << "as it will be with all stars";
}

TEST_F(HeroWindowsTest, WhenNobodyIsStillToComeThereIsOneList) {
    for (int hero = 20002; hero <= 20024; ++hero) GiveHero(hero);
    Tap("Heroes");
    WaitFor("loop/Maren Voss");
    const auto list = UIManager::GetCurrentUI();
    list->ScrollToCell(kEdo);
    Wait(1);
    Tap(Handle(&list->GetCellObject(kEdo)->Owner()));
    WaitForWindow(UIName::UI_HeroInfo);
    EXPECT_EQ(Heroes()->GetCurrentHeroData()->heroId, kEdo);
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
}

TEST_F(HeroWindowsTest, TheTipOfAPieceMovesOnToAnItem) {
    const auto piece = HeroModel::GetPieceFor(*Own(kMaren), 0);
    const auto tip = UIManager::OpenMenuUI("HeroColourItem_tips", {piece->GetToItemID(), Vector3(300, 200, 0)});
    const auto isShown = [&](const char* part) { return tip->Owner().FindInside(part)->IsActive(); };
    EXPECT_EQ(tip->Owner().GetComponentsInChildren<EQcomposeEffectItemInfo>().size(), piece->GetEffect().size());
    EXPECT_TRUE(isShown("LimitLevelText"));
    OvrenEventManager::SendMessage(EventName::UpdataTips, Values{kNotes, Vector3(500, 400, 0)});
    EXPECT_FALSE(isShown("LimitLevelText") || isShown("LoopScroll"));
    Wait(0.5);
    Tap(Vector2(20, 300));
    Wait(0.5);
    EXPECT_FALSE(tip);
}

TEST_F(HeroWindowsTest, LinesOfEffectsLeaveNoGapAndAreUsedAgain) {
    const auto panel = AssetManager::Instance()->LoadPrefab("HeroEffects_part")->Instantiate(UIManager::GetMenuRoot());
    const auto tips = panel->GetComponent<HeroAtributeTips>();
    tips->InitUIData(OrderedMap<int, int>{{8001, 5}, {-7, 1}, {7201, 500}, {8002, 3}});
    EXPECT_THAT(tips->GetText(1)->GetText(), testing::EndsWith("5%"));
    tips->Hide();
    tips->InitUIData(OrderedMap<int, int>{{8003, 2}});
    EXPECT_EQ(panel->GetComponentsInChildren<Text>().size(), 1u);
}

TEST_F(HeroWindowsTest, AHeadOfAComboSaysWhoIsChosenAndWhoIsBusy) {
    CodeOf(RouteName::AddDefenceHero, Msg::AddDefenceHero{.HeroId = kJoric});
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
