#include "city/buildings/BuildingInfoModel.h"
#include "city/buildings/JobModel.h"
#include "city/screen/EffectModel.h"
#include "city/screen/ResourceModel.h"
#include "city/tech/TechModel.h"
#include "core/PlayerPreferenceData.h"
#include "protocol/RouteName.h"
#include "rules/EffectId.h"
#include "tests/city/EitherOrderTest.h"
#include "ui/text/LocalizationMgr.h"
#include "ui/widgets/BaseItemData.h"
#include "ui/windows/BaseUI.h"
#include "ui/windows/UIManager.h"

namespace {

constexpr int kLaboratory = 4;  // the block, and the type
constexpr int kSmelting = 101, kCurrents = 102, kScaffolds = 103, kVaults = 104;

// A rich player with a laboratory of the third level.
class ResearchTest : public EitherOrderTest {
protected:
    void Begin(const OrderedMap<int32_t, int32_t>& levels = {}, int laboratory = 3) {
        GiveRiches();
        GiveShipLevel(5);
        GiveBuilding(kLaboratory, BuildType::Library, laboratory);
        Change([levels](server::Player& player) { player.Get<Msg::TechnologyInfo>().TechnologyLvls = levels; });
        EitherOrderTest::Start();
    }
    void OpenLaboratory() {
        TapPlot(kLaboratory);
        Tap(Word("City.Research"));
        WaitForWindow(UIName::UI_TechlabResearching);
    }
    void OpenTree() {
        OpenLaboratory();
        Tap("TechGroupInfoInfos");
        WaitForWindow(UIName::UI_TechTree);
    }
    void Open(int tech) {
        Tap(fmt::format("Tech{}", tech));
        WaitForWindow(UIName::UI_TechResearch_win);
    }
    int Research(int tech) { return Ask(RouteName::Research, Msg::Research{.techId = tech}).errorCode; }
    static int LevelOf(int tech) { return Model<TechModel>()->GetCurrentTechLevelById(tech); }
    static TechModel::Tech Row(int tech) { return LibiaryTechManager::Instance()->GetDataByID(tech); }
};
IN_EITHER_ORDER(ResearchTest);

TEST_P(ResearchTest, AShortResearchIsFinishedForNothingAndWorks) {
    Begin();
    const auto cost = static_cast<int32_t>(Row(kSmelting)->GetCostR1()[0]);
    Change([cost](server::Player& player) { player.Get<Msg::ResourceInfo>().resources = {0, cost, cost, 0, 0}; });
    OpenTree();
    Open(kSmelting);
    EXPECT_EQ(TextOf("UpgradeNowTxt"), Word("UI.Free"));
    Tap("startFinishBtn");
    WaitFor("ResearchingObj");  // the window stays
    EXPECT_FALSE(Sees("notEnoughGo")) << "it has been paid for";
    EXPECT_NE(Research(kCurrents), 0) << "one at a time";
    EXPECT_EQ(TextOf("SpeedUpText"), Word("UI.Free"));
    Tap("SpeedUpText");
    WaitFor("CanResearchObj");
    EXPECT_EQ(TextOf("TechCurrentLevelText"), "1/20");
    EXPECT_FALSE(TechModel::GetLibraryJob());
    EXPECT_EQ(Model<EffectModel>()->Get(EffectId::MetalEffect), Row(kSmelting)->GetEffectValue()[0]);
    EXPECT_EQ(Model<ResourceModel>()->GameMoney, 50'000);
}

TEST_P(ResearchTest, ALongResearchClosesItsWindowAndEndsInTheTree) {
    Begin({{kSmelting, 1}, {kScaffolds, 2}}, 5);
    OpenTree();
    Open(kScaffolds);
    Tap("startFinishBtn");
    WaitForWindow(UIName::UI_TechTree);
    WaitFor("CdText");

    Open(kCurrents);
    WaitFor("jobListNode");
    const std::string left = TextOf("jobTimeTxt");
    Tap("startFinishBtn");
    WaitFor(Word("Tips.InsufficientQueue"));
    Wait(2);
    EXPECT_NE(TextOf("jobTimeTxt"), left);
    Tap("finishNow");  // this button works even while the laboratory is busy
    WaitUntil([] { return LevelOf(kCurrents) == 1; }, "the level");
    Pass(TechModel::GetLibraryJob()->needTime);
    EXPECT_FALSE(Sees("jobListNode"));
    Back();
    WaitFor("3/20");
}

TEST_P(ResearchTest, WhatIsMissingLeadsToWhereItIsGot) {
    Begin();
    OpenTree();
    Open(kVaults);
    EXPECT_TRUE(Sees("needCount")) << "the price is told all the same";
    EXPECT_FALSE(Sees("startFinishBtn"));
    EXPECT_NE(Research(kVaults), 0);
    ASSERT_EQ(Research(kCurrents), 0);
    Wait(1);
    Tap("TechBuildInfoRecommend");
    WaitFor(Word("Tips.ScienceResearching"));
    Tap("TechLevelRecommendInfos");
    WaitFor("CurrentInfos/" + Word(Row(kScaffolds)->GetLibiaryTechName()));
    Back();

    Pass(60);
    Open(kVaults);
    Tap("TechBuildInfoRecommend");
    Wait(2);
    EXPECT_EQ(TopWindow(), "BuildingLevelUp");
}

TEST_P(ResearchTest, ItCanBeGivenUpForHalfOfItsPrice) {
    Begin();
    const int64_t metal = Metal();
    OpenTree();
    Open(kSmelting);
    Tap("startFinishBtn");
    Tap(Word("Btn.CancelResearch"));
    WaitFor(Word("Tips.CancelResearch"));
    Tap("button/" + Word("Btn.CancelResearch"));
    WaitForWindow(UIName::UI_TechTree);
    Wait(1);
    EXPECT_FALSE(TechModel::GetLibraryJob());
    EXPECT_FALSE(Sees("CdText"));
    EXPECT_NEAR(Metal(), metal - Row(kSmelting)->GetCostR1()[0] / 2, 20);
}

TEST_P(ResearchTest, TheFirstPageRecommendsAgainWhenTheTimeIsUp) {
    Begin({{kSmelting, 1}});
    OpenLaboratory();
    ASSERT_EQ(Research(kSmelting), 0);
    Tap("TechGroupInfoInfos#3");
    WaitFor(Word("Tips.ResourceBuildingLevelNotEnough", {5}));
    RefuseNext(RouteName::InstantFinishResearch, 1102);
    AllowError("1102");
    Tap("SpeedUpText");
    Wait(1);
    EXPECT_TRUE(TechModel::GetLibraryJob());
    Pass(60);
    Tap("TechRecommendInfos");  // the lowest level comes first
    WaitForWindow(UIName::UI_TechResearch_win);
    WaitFor("CurrentInfos/" + Word(Row(kCurrents)->GetLibiaryTechName()));
}

TEST_P(ResearchTest, ADoubleTapPaysForOneLevel) {
    Begin({{kSmelting, 1}, {kScaffolds, 2}}, 9);
    PlayerPreferenceData::IsOpenPaymentTips.Set(true);  // switches off the question before diamonds are spent
    OpenTree();
    Open(kScaffolds);
    const Vector2 button(Find("UpgradeNowTxt")->Position());
    for (const double line : {0.5, 0.0}) {
        DelayServer(line);
        TapTwice(button);
        Wait(2);
    }
    EXPECT_EQ(LevelOf(kScaffolds), 4);
}

TEST_P(ResearchTest, FromACompleteTechnologyAWayLeadsBackToTheLaboratory) {
    Begin({{kSmelting, static_cast<int>(Row(kSmelting)->GetTechLockLevel().size())}});
    OpenTree();
    Open(kSmelting);
    Tap(Word("Btn.ToLaboratory"));
    WaitForWindow(UIName::UI_TechlabResearching);
    Back();
    WaitForWindow(UIName::UI_City);
}

TEST_P(ResearchTest, ATreeHasAColumnForEachLevelThatOpensSomething) {
    Begin({{kSmelting, 1}});
    const auto model = Model<TechModel>();
    model->InitTechTree(1);
    model->GetAllLibiaryTechesCurrentType();
    EXPECT_EQ(model->GetPreAxisX(5), 2);
    EXPECT_EQ(model->GetPreAxisX(4), -1);
    EXPECT_EQ(model->GetTechListByLevel(5).size(), 2u);
    EXPECT_TRUE(model->GetTechListByIndex(-1).second.empty());
    EXPECT_TRUE(model->IsNextLibiaryOpen(0));
    EXPECT_FALSE(model->IsNextLibiaryOpen(1)) << "the laboratory is too small";
    EXPECT_FALSE(model->IsNextLibiaryOpen(5));

    constexpr int kPacks = 202, kColumns = 206;  // the latter comes two columns after what it needs
    const auto tree = UIManager::OpenMenuUI(UIName::UI_TechTree, {2});
    WaitForWindow(UIName::UI_TechTree);
    const auto lineTo = [&](int tech) {
        return tree->GetCellObject(tech)->Owner().FindChild("LeftLine")->Rect()->Width();
    };
    EXPECT_EQ(lineTo(kColumns) - lineTo(kPacks), 320);
}

}  // namespace
