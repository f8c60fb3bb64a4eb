#include "city/screen/EffectModel.h"
#include "gds/ExpeditionMission.h"
#include "gds/HeroArchaeology.h"
#include "hero/campaign/ChapterModel.h"
#include "hero/campaign/GameChapter.h"
#include "hero/roster/HeroModel.h"
#include "net/ModelManager.h"
#include "protocol/RouteName.h"
#include "rules/EffectId.h"
#include "server/hero/Heroes.h"
#include "tests/support/GameTest.h"
#include "tests/support/HallPlayer.h"
#include "ui/widgets/BaseItemData.h"
#include "ui/widgets/LoopScrollRect.h"
#include "ui/windows/BaseUI.h"
#include "ui/windows/UIManager.h"
#include "ui/windows/UIName.h"

namespace {

class OfficesTest : public GameTest {
protected:
    static auto Hall() { return Model<HeroModel>(); }
    static Ref<Msg::ArchaeologysTask> FirstTask() {
        return Hall()->ArchaeologyListDatas[0].As<Ref<HeroArchaeologyTaskItemData>>()->Task;
    }
    void SendExplorers() {
        player.Give();
        Start();
        player.OpenExplorations();
        for (const char* element : {"CheckBtn#2", "ArchaeologyButton"}) player.Tap(element);
        EXPECT_EQ(CountSent(RouteName::StartArchaeologys), 0);
        for (const char* element : {"autoTeam", "ArchaeologyButton"}) player.Tap(element);
        ASSERT_EQ(FirstTask()->State, 1);
    }
    HallPlayer player{*this};
};

TEST_F(OfficesTest, OneKeyFillsEverySeatAndTheCityGainsByIt) {
    player.Give();
    Start();
    const int before = Model<EffectModel>()->Get(EffectId::BuildTimeAddition);
    EXPECT_TRUE(Hall()->IsShowCanAppointTips());
    player.OpenOffices();
    player.Tap("oneKey");
    player.Tap("appointAll");
    EXPECT_EQ(TopWindow(), UIName::UI_HeroAppointment);
    for (const auto& [office, seats] : {std::pair{1, 2u}, {2, 1u}, {5, 1u}})
        EXPECT_EQ(Hall()->GetOfficialDataByOffId(office)->Heros.size(), seats);
    EXPECT_FALSE(Hall()->IsShowCanAppointTips());
    EXPECT_GT(Model<EffectModel>()->Get(EffectId::BuildTimeAddition), before);
}

TEST_F(OfficesTest, AppointsReplacesAndDismisses) {
    player.Give();
    Start();
    player.OpenOffices();
    for (const char* element : {"emptyGo", "appoint"}) player.Tap(element);
    const int first = Hall()->GetOfficialDataByOffId(1)->Heros.at(0);
    for (const char* element : {"seatedGo", "appoint"}) player.Tap(element);
    EXPECT_EQ(Hall()->GetOfficialDataByOffId(1)->Heros.size(), 1u);
    EXPECT_FALSE(Hall()->IsHadOfficial(first));
    player.Tap("dismiss");
    EXPECT_FALSE(Hall()->GetOfficialDataByOffId(1));
}

TEST_F(OfficesTest, ASecondTapOnDismissBeforeTheListArrivesDoesNothing) {
    player.Give();
    Start();
    player.OpenOffices();
    for (const char* element : {"emptyGo", "appoint"}) player.Tap(element);
    Server().faults.pushDelay = 3;
    for (int tap = 0; tap < 2; ++tap) player.Tap("dismiss");
    EXPECT_EQ(CountSent(RouteName::CancelAppointC2S), 1);
    Wait(3);
    EXPECT_FALSE(Sees("seatedGo"));
}

TEST_F(OfficesTest, AFullTeamThatFailsIsMendedByTheAutomaticChoice) {
    player.Give(12);
    Start();
    int mended = 0;
    for (const auto& [id, row] : HeroArchaeologyManager::Instance()->GetAllDataDict()) {
        if (!Hall()->IsCanArch(*row)) continue;
        const auto pool = Hall()->InitArchaeologyHeroDatas(*row);
        HeroModel::Heroes team(pool.end() - row->GetHeroNumTotal(), pool.end());  // the least suited
        HeroModel::Condition lacking;
        if (Hall()->SetCondition(team, *row, &lacking)) continue;
        EXPECT_FALSE(lacking->IsCan);
        Hall()->AutoArchaeology(pool, *row, team);
        EXPECT_TRUE(Hall()->SetCondition(team, *row)) << "task " << id;
        EXPECT_EQ(std::ssize(team), row->GetHeroNumTotal());
        ++mended;
    }
    EXPECT_GT(mended, 0);
}

TEST_F(OfficesTest, ResetsCostDiamondsOnceTheFreeOneIsUsed) {
    player.Give();
    Start();
    player.OpenExplorations();
    player.Tap("reset");
    const auto money = OnServer<Msg::ResourceInfo>().money;
    // The price, then the diamonds.
    for (const char* element : {"reset", "costGroup", "costGroup"}) player.Tap(element);
    EXPECT_EQ(CountSent(RouteName::ResetArchaeologys), 2);
    EXPECT_LT(OnServer<Msg::ResourceInfo>().money, money);
}

TEST_F(OfficesTest, OtherExplorationsAreNotOfferedBeforeThereAreAny) {
    GiveShipLevel(3);
    GiveBuilding(HallPlayer::kHallPlot, BuildType::AdventurerBase);
    Start();
    player.OpenExplorations();
    EXPECT_FALSE(Sees("reset"));
    player.Give();
    EXPECT_TRUE(Sees("reset"));
}

TEST_F(OfficesTest, WhatAResetFindsIsReadFromTheTop) {
    player.Give();
    Change([](server::Player& owner) {
        owner.Get<Msg::ExpeditionList>().curExpeditionId = 1210;
        server::OpenExplorations(owner);
    });
    Start();
    Change([](server::Player& owner) {  // more than fit on the screen
        for (const auto& buff : owner.Get<Msg::ArchaeologysTaskList>().Buffs) buff->Value = 5;
    });
    player.OpenExplorations();
    player.Tap("reset");
    const auto list = Find("LoopScroll")->GetComponent<LoopScrollRect>();
    list->ScrollToShowIndex(list->totalCount - 1);
    Wait(0.5);
    EXPECT_GT(list->ItemTypeStart(), 0);
    for (const char* element : {"reset", "costGroup", "costGroup"}) player.Tap(element);
    EXPECT_EQ(list->ItemTypeStart(), 0);
}

TEST_F(OfficesTest, ExplorersComeBackWithTheirFinds) {
    SendExplorers();
    Pass(3600);
    player.Tap("reset");  // replaces only the other explorations
    ExpectError("error code");
    AllowError("ServerPrompt");
    RefuseNext(RouteName::GetArchaeologysReward, 1);
    player.Tap("GetRewardBtn");
    EXPECT_EQ(TopWindow(), UIName::UI_HeroExplore) << "nothing has been found yet";
    player.Tap("GetRewardBtn");
    EXPECT_EQ(FirstTask()->State, 3);
    EXPECT_TRUE(FirstTask()->Hero.empty());
}

TEST_F(OfficesTest, FindsCannotBeTakenAgainBeforeTheListArrives) {
    SendExplorers();
    Pass(3600);
    PushAfterAnswers();
    Tap("GetRewardBtn");
    Wait(0.1);
    EXPECT_FALSE(Sees("GetRewardBtn"));
}

TEST_F(OfficesTest, DiamondsFinishAnExplorationAndTouchesComeBack) {
    SendExplorers();
    const auto money = OnServer<Msg::ResourceInfo>().money;
    player.Tap("SpeedUpBtn");
    player.Tap("costGroup");
    Wait(1.5);
    Settle();
    EXPECT_EQ(FirstTask()->State, 2);
    EXPECT_LT(OnServer<Msg::ResourceInfo>().money, money);
    BackToMainScreen();
}

TEST_F(OfficesTest, AnExplorationThatMayNotBeFinishedGoesOnCountingDown) {
    SendExplorers();
    ExpectError("error code");
    AllowError("ServerPrompt");
    RefuseNext(RouteName::FinishArchaeologys, 1);
    player.Tap("SpeedUpBtn");
    player.Tap("costGroup");
    Wait(1.5);
    EXPECT_FALSE(Sees("GetRewardBtn"));
    EXPECT_TRUE(Sees("SpeedUpBtn"));
}

TEST_F(OfficesTest, AResetKeepsWhatIsUnderWayWhichCanBeCalledBack) {
    SendExplorers();
    player.Tap("reset");
    EXPECT_EQ(Hall()->GetArchaeologysTaskList()->FreeTimes, 0);
    EXPECT_EQ(FirstTask()->State, 1);
    for (const char* element : {"TaskName", "callBack", "normalGroup"}) player.Tap(element);
    EXPECT_EQ(FirstTask()->State, 0);
    EXPECT_EQ(TopWindow(), UIName::UI_HeroExplore);
}

TEST_F(OfficesTest, ThePanelOfAPlaceToExploreMakesWayForAMission) {
    player.Give();
    Start();
    player.Tap("Missions");
    Wait(2);
    EXPECT_EQ(TextOf("HeroExploreRed"), std::to_string(Hall()->GetArchaeologysTaskList()->Tasks.size()));
    const auto tapNode = [&](const auto& isWanted) {
        const auto nodes = SceneObject::FindComponents<GameChapter>();
        Tap(Vector2((*std::ranges::find_if(nodes, isWanted))->Owner().Position()));
        Wait(1);
    };
    const auto isPlace = [](const auto& node) {
        return ExpeditionMissionManager::Instance()->GetDataByID(node->Eid())->GetType() ==
               ExpeditionMissionType::HeroArchaeology;
    };
    tapNode(isPlace);
    const auto panel = UIManager::GetCurrentUI();
    EXPECT_EQ(TopWindow(), UIName::UI_ExpeditionInfo_HeroExplore_tips);
    tapNode(isPlace);
    EXPECT_EQ(UIManager::GetCurrentUI(), panel);
    tapNode([](const auto& node) { return node->Eid() == 110; });
    EXPECT_EQ(TopWindow(), UIName::UI_ExpeditionDetail);
    EXPECT_FALSE(panel);
}

TEST_F(OfficesTest, ADoubleTapOnTheFreeResetCostsNothing) {
    player.Give();
    Start();
    player.OpenExplorations();
    DelayServer(0.3);
    TapTwice("reset");
    Wait(1);
    EXPECT_EQ(CountSent(RouteName::ResetArchaeologys), 1);
}

TEST_F(OfficesTest, ASkillForAnOfficeGetsItsSeatAndGrowsWithTheHero) {
    constexpr int kTeodric = 20002, kBuilder = 2;
    player.Give();
    Change([](server::Player& owner) { server::Heroes(owner).Get(kTeodric).qualityLevel = 4; });
    GiveItem(5007002, 100);
    Start();
    player.OpenOffices();
    const auto seats = UIManager::GetCurrentUI()->GetCellObject(1)->Owner().FindInside("emptyGo");
    Tap(seats);
    Wait(1);
    Tap(Handle(&UIManager::GetCurrentUI()->GetCellObject(kTeodric)->Owner()));
    EXPECT_TRUE(Sees("addPanel/skills"));
    Back();
    const auto givesToGarrison = [] {
        return Hall()->GetGarrisonEffects({kTeodric}).contains(EffectId::BuildTimeAddition);
    };
    EXPECT_FALSE(givesToGarrison());
    for (const char* element : {"oneKey", "appointAll"}) player.Tap(element);
    EXPECT_TRUE(givesToGarrison());
    const auto office = Hall()->GetOfficialDataByOffId(kBuilder);
    EXPECT_EQ(office->Heros, std::vector<int32_t>{kTeodric});
    EXPECT_EQ(office->Effects.back()->Heros, std::vector<int32_t>{kTeodric});

    const int before = Model<EffectModel>()->Get(EffectId::BuildTimeAddition);
    Ask(RouteName::HeroStarUp, Msg::HeroStarUp{.heroId = kTeodric});
    Settle();
    EXPECT_GT(Model<EffectModel>()->Get(EffectId::BuildTimeAddition), before);
}

TEST_F(OfficesTest, ATeamIsPickedByHandWhileThePushesPrepareOtherTasks) {
    player.Give();
    Start();
    player.OpenExplorations();
    Tap(UIManager::GetCurrentUI()->GetCellObject({})->Owner().FindInside("CheckBtn"));
    WaitForWindow(UIName::UI_HeroExploreChoose);
    Back();
    player.Tap("CheckBtn#2");  // it takes one scout
    for (const char* hero : {"LoopScroll/Maren Voss", "LoopScroll/Ilka Sorren"}) player.Tap(hero);
    ASSERT_EQ(Hall()->HeroDataSelect.size(), 1u) << "there is no room for the second";
    EXPECT_TRUE(Sees("unmetGo"));
    player.Tap("HeroSelects");
    Push(OnServer<Msg::ArchaeologysTaskList>());
    for (const char* element : {"LoopScroll/Ilka Sorren", "ArchaeologyButton"}) player.Tap(element);
    EXPECT_EQ(FirstTask()->Hero, std::vector<int32_t>{20003});
    EXPECT_TRUE(Hall()->HeroDataSelect.empty());
}

TEST_F(OfficesTest, TheRampartShowsWhenItsHeroesFormACombo) {
    constexpr std::array kTeam{20001, 20003, 20005};
    for (const int hero : kTeam) GiveHero(hero, 10);
    Start();
    TapPlot(2);
    Tap("Garrison");
    WaitForWindow(UIName::UI_GarrisonHero);
    for (const int hero : kTeam) {
        EXPECT_FALSE(Sees("comboEff"));
        Tap("Send a hero");
        Tap("DefenseChooseHero_win(Clone)/" + Hall()->GetOwnHeroDataForId(hero)->GetHeroName());
        Tap("chooseHero");
        Settle();
        Wait(1);
    }
    EXPECT_TRUE(Sees("comboEff"));
    Tap("heroObj/close#3");
    Settle();
    Wait(1);
    EXPECT_FALSE(Sees("comboEff"));
}

}  // namespace
