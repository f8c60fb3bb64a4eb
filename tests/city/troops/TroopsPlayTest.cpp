#include "city/buildings/BuildingInfoModel.h"
#include "city/scene/BuildingTips.h"
#include "city/screen/TopBar.h"
#include "city/troops/DismissTroopUI.h"
#include "city/troops/GarageFloatUI.h"
#include "city/troops/LanderHeroItem.h"
#include "city/troops/LanderModel.h"
#include "city/troops/TrainOrder.h"
#include "city/troops/TroopModel.h"
#include "content/AssetManager.h"
#include "core/AppState.h"
#include "core/OvrenUtils.h"
#include "hero/roster/HeroModel.h"
#include "protocol/RouteName.h"
#include "rules/ItemId.h"
#include "tests/city/EitherOrderTest.h"
#include "ui/text/LocalizationMgr.h"
#include "ui/widgets/AmountChooser.h"
#include "ui/windows/UIManager.h"

namespace {

constexpr int kBarracksPlot = 20, kHospitalPlot = 21, kFirstUnit = 10101;

class TroopsPlayTest : public EitherOrderTest {
protected:
    TroopsPlayTest() {
        GiveRiches();
        EmptyBag();
        GiveBuilding(kBarracksPlot, BuildType::Assault, 1);
        GiveBuilding(kHospitalPlot, BuildType::Hospital, 3);
    }
    void Wound(int count) {
        Change([count](server::Player& player) {
            player.Get<Msg::SoldierList>().WoundedSoldiers = {{kFirstUnit, count}};
        });
    }
    void Visit(int plot, const char* button, std::string_view window) {
        TapPlot(plot);
        if (TopWindow() != window) Tap(button);
        WaitForWindow(window);
    }
    // Begins to heal the wounded soldiers, and opens the hospital's window again.
    void BeginHealing(const char* amount = nullptr) {
        Visit(kHospitalPlot, "Heal", UIName::UI_BuildingTreatmentUI);
        if (amount) Type("itemSelectCount", amount);
        Tap("CommonFinishBtn");
        WaitForWindow(UIName::UI_City);
        Wait(1);
        Visit(kHospitalPlot, "Heal", UIName::UI_BuildingTreatmentUI);
    }
    int AtHome() {
        Wait(0.5);
        const int shown = Model<TroopModel>()->GetOwnTroopCountById(kFirstUnit);
        EXPECT_EQ(shown, OnServer<Msg::SoldierList>().soldiers[kFirstUnit]);
        return shown;
    }
    static int64_t CountBubbles(BuildTipsStatus status) {
        return std::ranges::count_if(SceneObject::FindComponents<BuildingTips>(),
                                     [status](const auto& tips) { return tips->TipsStatus == status; });
    }
    void PassUntilOver(int plot) {
        Wait(0.5);
        Pass(static_cast<double>(Model<JobModel>()->GetJobOperationByBlockId(plot)->TimeLeft()) + 3);
    }
    void Collect(int plot) {
        BackToMainScreen();
        Wait(1.5);
        TapPlot(plot);
    }
};
IN_EITHER_ORDER(TroopsPlayTest);

TEST_P(TroopsPlayTest, SoldiersAreTrainedSpedUpAndCollected) {
    GiveItem(ItemId::SpeedUpTraining1M, 200);  // a minute of training
    Start();
    const int before = AtHome(), money = OnServer<Msg::ResourceInfo>().money;
    Visit(kBarracksPlot, "Train", UIName::UI_TrainTroop);
    Tap("train");
    WaitForWindow(UIName::UI_City);
    Visit(kBarracksPlot, "Train", UIName::UI_TrainTroop);
    Tap("Speed up");
    Tap("speedBtn");
    WaitUntil([this] { return CountSent(RouteName::InstantTraining) == 1; }, "the request that ends the training");
    Collect(kBarracksPlot);
    EXPECT_EQ(AtHome(), before + Sent<Msg::TrainTroops>(RouteName::TrainTroops).at(0)->count);
    EXPECT_EQ(OnServer<Msg::ResourceInfo>().money, money);
    ExpectSameBag();
}

TEST_P(TroopsPlayTest, TheWayBackIsClosedUntilAnOrderIsAnswered) {
    Start();
    Visit(kBarracksPlot, "Train", UIName::UI_TrainTroop);
    DelayServer(1);
    TapTwice("train");
    const auto back = TopBar::Current()->BackBtn();
    EXPECT_FALSE(back->IsInteractable());
    WaitForWindow(UIName::UI_City);
    EXPECT_TRUE(back->IsInteractable());
    EXPECT_EQ(CountSent(RouteName::TrainTroops), 1);
}

// No push says so: the client's own timer does.
TEST_P(TroopsPlayTest, FinishedTrainingShowsItsBubble) {
    Start();
    Visit(kBarracksPlot, "Train", UIName::UI_TrainTroop);
    Tap("train");
    WaitForWindow(UIName::UI_City);
    Wait(1);
    EXPECT_EQ(CountBubbles(BuildTipsStatus::FinishTrain), 0);
    Pass(Model<JobModel>()->GetJobOperationByBlockId(kBarracksPlot)->needTime + 2);
    EXPECT_EQ(CountBubbles(BuildTipsStatus::FinishTrain), 1);
}

TEST_P(TroopsPlayTest, TroopsThatWaitToBeCollectedDoNotBlockTheNextBarracksAndHospital) {
    constexpr int kNextBarracks = 22, kNextHospital = 23;
    GiveBuilding(kNextBarracks, BuildType::Assault, 1);
    GiveBuilding(kNextHospital, BuildType::Hospital, 3);
    Wound(30);
    Start();
    Visit(kBarracksPlot, "Train", UIName::UI_TrainTroop);
    Tap("train");
    WaitForWindow(UIName::UI_City);
    Visit(kHospitalPlot, "Heal", UIName::UI_BuildingTreatmentUI);
    Tap("CommonFinishBtn");
    WaitForWindow(UIName::UI_City);
    Pass(3600);
    Wound(20);

    Visit(kNextBarracks, "Train", UIName::UI_TrainTroop);
    Wait(1.5);
    Tap("train");
    WaitForWindow(UIName::UI_City);
    EXPECT_EQ(CountSent(RouteName::TrainTroops), 2);
    DelayServer(1);
    Visit(kNextHospital, "Heal", UIName::UI_BuildingTreatmentUI);
    Tap("SelectCancelBtn");
    Wait(1.5);
    Tap("SelectAllBtn");  // the answer about the other troops has not changed the choice
    DelayServer(0);
    Tap("CommonFinishBtn");
    Wait(0.5);
    const auto patients = OnServer<Msg::InjuredSoldierInfo>().soldiers;
    ASSERT_TRUE(patients.Contains(kFirstUnit));
    EXPECT_EQ(patients[kFirstUnit], 20);
}

TEST_P(TroopsPlayTest, TheHighestHospitalHealsForAll) {
    constexpr int kNextHospital = 23;
    GiveShipLevel(9);
    GiveBuilding(kNextHospital, BuildType::Hospital, 3);
    Wound(30);
    Start();
    const auto jobOn = [](int block) { return Model<JobModel>()->GetJobOperationByBlockId(block); };
    ASSERT_EQ(Ask("UpgradeBuilding", Msg::UpgradeBuilding{.blockId = kHospitalPlot}).errorCode, 0);
    Visit(kNextHospital, "Heal", UIName::UI_BuildingTreatmentUI);
    EXPECT_TRUE(Sees(Word("UI.BarracksRemainUpgrade"))) << "no troops are healed meanwhile";
    EXPECT_FALSE(Sees("CommonFinishBtn"));
    BackToMainScreen();
    PassUntilOver(kHospitalPlot);

    ASSERT_EQ(Ask("UpgradeBuilding", Msg::UpgradeBuilding{.blockId = kNextHospital}).errorCode, 0);
    Ask("InjuredSoldiers", Msg::InjuredSoldiers{.soldiers = {{kFirstUnit, 30}}});
    Change([](server::Player& player) { player.Get<Msg::InjuredSoldierInfo>().NeedTime = 86'400; });
    PassUntilOver(kNextHospital);
    ASSERT_EQ(Ask("UpgradeBuilding", Msg::UpgradeBuilding{.blockId = kNextHospital}).errorCode, 0);
    PassUntilOver(kNextHospital);
    EXPECT_TRUE(jobOn(kNextHospital)) << "it is the highest now, and cannot grow before they are well";
    EXPECT_FALSE(jobOn(kHospitalPlot));
}

TEST_P(TroopsPlayTest, TrainingThatAListLeavesOutEndsOnlyIfItWasMissedWithoutALine) {
    constexpr int kNextBarracks = 22;
    GiveBuilding(kNextBarracks, BuildType::Assault, 1);
    Start();
    for (const int block : {kBarracksPlot, kNextBarracks})
        Ask<Msg::TrainTroopsResult>(RouteName::TrainTroops,
                                    Msg::TrainTroops{.blockId = block, .troopId = kFirstUnit, .count = 10});
    const auto jobs = OnServer<Msg::TrainingTroopList>().jobList;
    ASSERT_EQ(jobs.size(), 2u);
    const auto isTraining = [] { return bool(Model<JobModel>()->GetJobOperationByBlockId(kNextBarracks)); };
    Push(Msg::TrainingTroopList{.jobList = {jobs.front()}});
    Wait(0.5);
    EXPECT_TRUE(isTraining());

    CutConnection();
    Change([](server::Player& player) { player.Get<Msg::TrainingTroopList>().jobList.pop_back(); });
    WaitUntilOnline();
    Wait(1);
    EXPECT_FALSE(isTraining());
}

TEST_P(TroopsPlayTest, EveryHospitalKnowsWhetherTroopsAreWounded) {
    GiveBuilding(22, BuildType::Hospital, 2);
    Start();
    for (const int wounded : {30, 0}) {
        Change([wounded](server::Player& player) {
            player.Get<Msg::SoldierList>().WoundedSoldiers = {};
            if (wounded > 0) player.Get<Msg::SoldierList>().WoundedSoldiers.Set(kFirstUnit, wounded);
        });
        Wait(0.5);
        EXPECT_EQ(CountBubbles(BuildTipsStatus::WoundedSolider), wounded > 0 ? 2 : 0);
    }
}

TEST_P(TroopsPlayTest, AfterADismissalOnlyTheRemainingTroopsAreHealed) {
    Wound(30);
    Start();
    const int before = AtHome();
    Visit(kHospitalPlot, "Heal", UIName::UI_BuildingTreatmentUI);
    Tap("HospitalUnit_cell(Clone)/dismiss");
    Type("UnitRetire_win(Clone)/itemSelectCount", "10\n");
    Tap("Dismiss");
    Tap("normalGroup");
    WaitForWindow(UIName::UI_BuildingTreatmentUI);
    Tap("SelectAllBtn");
    Tap("CommonFinishBtn");
    Wait(1);
    EXPECT_EQ(Sent<Msg::InjuredSoldiers>(RouteName::InjuredSoldiers).at(0)->soldiers[kFirstUnit], 20);
    Pass(3600);
    Collect(kHospitalPlot);
    EXPECT_EQ(AtHome(), before + 20);
}

TEST_P(TroopsPlayTest, TroopsThatComeHomeDoNotChangeTheChosenWounded) {
    Wound(30);
    Start();
    Visit(kHospitalPlot, "Heal", UIName::UI_BuildingTreatmentUI);
    Type("itemSelectCount", "20");
    for (const int wounded : {30, 40}) {
        Change([wounded](server::Player& player) {
            player.Get<Msg::SoldierList>().soldiers = {{kFirstUnit, 500 + wounded}};
            player.Get<Msg::SoldierList>().WoundedSoldiers = {{kFirstUnit, wounded}};
            if (wounded > 30) player.Get<Msg::SoldierList>().WoundedSoldiers.Set(kFirstUnit + 1, 5);  // on top
        });
        Wait(0.5);
    }
    Tap("CommonFinishBtn");
    Wait(1);
    EXPECT_EQ(Sent<Msg::InjuredSoldiers>(RouteName::InjuredSoldiers).at(0)->soldiers[kFirstUnit], 20);
}

TEST_P(TroopsPlayTest, AHealingOfAMomentCanBeFinishedAtOnceToo) {
    Wound(1);
    Start();
    const int before = AtHome();
    Visit(kHospitalPlot, "Heal", UIName::UI_BuildingTreatmentUI);
    Tap("RightFinishBtn");
    Tap("Confirm");
    WaitForWindow(UIName::UI_City);
    EXPECT_EQ(AtHome(), before + 1);
}

TEST_P(TroopsPlayTest, TheHospitalCountsDownTheTimeThatIsLeftNow) {
    Wound(90);
    Start();
    BeginHealing();
    auto helped = *Model<TroopModel>()->GetInjuredSoldierInfo();
    const int64_t left = helped.StartTime + helped.NeedTime - OvrenUtils::GetCurrentSeverTime();
    ASSERT_GT(left, 10);
    helped.NeedTime -= static_cast<int32_t>(left) - 2;
    Push(helped);
    Wait(5);
    EXPECT_EQ(TopWindow(), UIName::UI_City);
}

TEST_P(TroopsPlayTest, AHealingThatIsStoppedCanBeginAnew) {
    Wound(30);
    Start();
    BeginHealing("20\n");
    Tap("Stop");
    Tap("normalGroup");
    WaitFor("CommonFinishBtn");
    EXPECT_FALSE(Model<JobModel>()->GetJobOperationByBlockId(kHospitalPlot));
    EXPECT_EQ(TroopModel::CountOf(Model<TroopModel>()->GetWoundedSoiders()), 30);
}

TEST_P(TroopsPlayTest, AHealingThatIsStoppedOnTheWayToTheMapLeavesTheHospitalFree) {
    Wound(300);
    Start();
    BeginHealing();
    Tap("Stop");
    DelayServer(1.5);
    Tap("normalGroup");
    BackToMainScreen();
    Tap("StarMapBtn");
    WaitUntil([] { return AppState::GetGameMode() == GameMode::World; }, "the map");
    EXPECT_TRUE(Model<JobModel>()->GetJobOperationByBlockId(kHospitalPlot)) << "the response has not arrived yet";
    Wait(2);
    EXPECT_FALSE(Model<JobModel>()->GetJobOperationByBlockId(kHospitalPlot));
}

TEST_P(TroopsPlayTest, EachKindShowsHowManyThePlayerCanPayUntilTheNumberIsChanged) {
    GiveBuilding(kBarracksPlot, BuildType::Assault, 5);
    GiveRiches(75, 1000);  // enough for one soldier of the second kind, or two of the first
    Start();
    Visit(kBarracksPlot, "Train", UIName::UI_TrainTroop);
    const auto count = [this] { return Find("TrainUnit(Clone)")->GetComponentInChildren<TrainOrder>()->GetCount(); };
    EXPECT_EQ(count(), 1);
    Tap("TrainTroop_cell(Clone)");
    EXPECT_EQ(count(), 2);
    Tap("TrainTroop_cell(Clone)#2");
    EXPECT_EQ(count(), 2);
}

TEST_P(TroopsPlayTest, APromotionAtOnceOfAllSoldiersClosesItsWindow) {
    GiveBuilding(kBarracksPlot, BuildType::Assault, 10);
    Change([](server::Player& player) { player.Get<Msg::SoldierList>().soldiers = {{kFirstUnit, 5}}; });
    Start();
    DelayServer(0.2);
    const auto units = Model<TroopModel>()->GetArmyForBuildType(BuildType::Assault);
    UIManager::OpenPopupByName(UIName::UI_UnitUpGrade_win, {kBarracksPlot, units.front()});
    WaitForWindow(UIName::UI_UnitUpGrade_win);
    Find("UnitUpGrade_win(Clone)")->GetComponentInChildren<TrainOrder>()->InstantTrain();
    Tap("Confirm");
    Wait(2);
    EXPECT_EQ(Model<TroopModel>()->GetOwnTroopCountById(kFirstUnit), 0);
    EXPECT_NE(TopWindow(), UIName::UI_UnitUpGrade_win);
}

TEST_P(TroopsPlayTest, WhatShowsAKindFollowsItsCount) {
    const auto have = [this](int count) {
        Change([count](server::Player& player) { player.Get<Msg::SoldierList>().soldiers = {{kFirstUnit, count}}; });
        Wait(0.5);
    };
    GiveBuilding(kBarracksPlot, BuildType::Assault, 10);
    Start();
    const auto unit = Model<TroopModel>()->GetArmyForBuildType(BuildType::Assault).front();
    const struct {
        std::string_view window;
        Values parameters;
        const char* count;
    } cases[] = {{UIName::UI_TroopDetail, {kFirstUnit}, "haveCount"},
                 {UIName::UI_DismissTroop, {kFirstUnit, DissolveType::DissolveTroop}, ""},
                 {UIName::UI_UnitUpGrade_win, {kBarracksPlot, unit}, ""},
                 {UIName::UI_GarrisonHero, {}, "UnitCount"}};
    for (const auto& [window, parameters, count] : cases) {
        have(5);
        UIManager::OpenMenuUI(window, parameters);
        WaitForWindow(window);
        have(7);
        const auto amount = UIManager::GetCurrentUI()->Owner().GetComponentInChildren<AmountChooser>();
        EXPECT_EQ(amount ? std::to_string(amount->Most()) : TextOf(count), "7") << window;
        BackToMainScreen();
    }
}

using TroopPlansTest = GameTest;

TEST_F(TroopPlansTest, APresetTakesItsHeroOffTheListAndIsSaved) {
    Start();
    const auto landers = Model<LanderModel>();
    const auto team = MakeRef<TeamData>(TeamData{.troopCount = 5, .troopId = kFirstUnit});
    landers->teamList = {team};
    landers->InitEditHeroList();
    const int hero = landers->GetHeroIdForIndex(0);
    ASSERT_GT(hero, 0);
    EXPECT_TRUE(landers->GetIdleTeams().empty());

    const auto make = [](const char* name) {
        return AssetManager::Instance()->LoadPrefab(name)->Instantiate(UIManager::GetWindowRoot());
    };
    const auto cell = make("LanderHero_cell")->GetComponent<LanderHeroItem>();
    cell->ChangeData(0, Value());
    make("GarageFloat")
        ->GetComponent<GarageFloatUI>()
        ->ShowUI(
            {.btnTxt = "Choose",
             .value = hero,
             .callback = [&](const Value& id) { landers->EditLander(id.As<int>(), team, LanderModel::kEditsHero); },
             .gridCount = 4,
             .ItemData = cell});
    Tap("Choose");
    Settle();
    EXPECT_NE(landers->GetHeroIdForIndex(0), hero);
    EXPECT_EQ(landers->GetIdleTeams().size(), 1u);
    EXPECT_EQ(Sent<Msg::SetTeam>(RouteName::SetTeam).at(0)->heroId, std::vector{hero});
    EXPECT_EQ(Model<TroopModel>()->CalTroopsCapacity(),
              5 * TroopModel::GetNewTroopAttribute(kFirstUnit, 1)->baseCapacity);
}

TEST_F(TroopPlansTest, SoldiersArePresentedByAWindowAndByAFilm) {
    Start();
    UIManager::OpenMenuUI(UIName::UI_TroopInfo, {std::to_string(kFirstUnit)});
    WaitFor(TroopModel::GetNewTroopAttribute(kFirstUnit, 1)->troopName);
    EXPECT_FALSE(TextOf("damageTxt").empty());
    BackToMainScreen();
    bool isOver = false;
    OvrenUtils::OpenVideo(3, [&] { isOver = true; }, BuildType::Assault);
    WaitFor("UnitAttribute");
    Tap("closeFilm");
    EXPECT_TRUE(isOver);
}

TEST_F(TroopPlansTest, WhatTroopsAreGoodAtIsToldWithItsNumbers) {
    Start();
    for (const int skill : ArmyManager::Instance()->GetDataByID(kFirstUnit + 2)->GetSkill_1()) {
        UIManager::OpenMenuUI(UIName::UI_TrookSkill, {skill, Vector3(0)});
        EXPECT_THAT(TextOf("skillDesc"), testing::ContainsRegex("[1-9]%")) << skill;
        Back();
    }
}

}  // namespace
