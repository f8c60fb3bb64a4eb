#include "city/scene/CityManager.h"
#include "city/screen/EffectModel.h"
#include "city/screen/ResourceModel.h"
#include "city/tech/TechModel.h"
#include "city/troops/TroopModel.h"
#include "core/AppState.h"
#include "events/tutorial/OvrenTaskManager.h"
#include "gds/ServerConfig.h"
#include "protocol/RouteName.h"
#include "rules/EffectId.h"
#include "server/city/City.h"
#include "tests/city/EitherOrderTest.h"
#include "ui/text/LocalizationMgr.h"

namespace {

constexpr int kOverseer = 101, kForeman = 102, kScholar = 103;  // talents, the later ones after the first
constexpr int kRecruit = 10101;

// A player with ten points for talents.
class StrategyTest : public EitherOrderTest {
protected:
    using Points = OrderedMap<int32_t, int32_t>;
    void Begin(const Points& points = {}) {
        GiveRiches();
        GiveFullCity();
        Change([points](server::Player& player) {
            player.Get<Msg::PlayerInfo>().level = 11;
            server::City(player).ChangeEffects([&] { player.Get<Msg::TalentInfo>().Pages.front()->Points = points; });
        });
        EitherOrderTest::Start();
    }
    void OpenTalents() {
        Tap("portrait");
        Tap(Word("Btn.Strategy"));
        WaitForWindow(UIName::UI_Strategy);
    }
    void Choose(const std::string& skill) {
        Tap("Skills");
        WaitForWindow(UIName::UI_ActiveStrategy);
        Tap("LoopScroll/" + Word("Talent." + skill));
    }
    void Use(const std::string& skill) {
        Choose(skill);
        Tap("UseButton");
    }
    int Saved(int talent) {
        const Points points = OnServer<Msg::TalentInfo>().Pages.front()->Points;
        return points.Contains(talent) ? *points.Find(talent) : 0;
    }
    int Uses() const { return CountSent(RouteName::UsePlayerActiveSkill); }
    static bool Shows(const std::string& effect) { return bool(SceneObject::Find(effect + "(Clone)")); }
    void ExpectTouchesAreBack() {
        Wait(3);
        Tap("Bag");
        WaitUntilGone("Skills");
    }
};
IN_EITHER_ORDER(StrategyTest);

TEST_P(StrategyTest, TheDetailsOfASkillListNoEffect) {
    Begin();
    OpenTalents();
    Tap("Strategy104");
    WaitForWindow(UIName::UI_StrategyUpdateActive_win);
    Tap("…");
    WaitForWindow(UIName::UI_TechDetail_win);
    EXPECT_TRUE(Sees("Brings in 4 hours of mine output at once."));
    EXPECT_FALSE(Sees("+"));
}

TEST_P(StrategyTest, APlanIsSavedWhenItsWindowClosesAndKeptWhenThatIsRefused) {
    Begin();
    const int ofOthers = Model<EffectModel>()->Get(EffectId::AllProduction);
    OpenTalents();
    Tap("Strategy102");
    WaitFor("NotFullLevelObj");
    Back();
    Tap("Strategy101");
    Tap("startFinishBtn");
    EXPECT_EQ(TextOf("CostAllText"), "4");
    Tap("AllBtn");
    WaitForWindow(UIName::UI_Strategy);
    EXPECT_EQ(TextOf("StrategyText"), "5");
    EXPECT_EQ(CountSent(RouteName::TalentPage), 0);

    RefuseNext(RouteName::TalentPage, 1102);
    AllowError("1102");
    BackToMainScreen();
    EXPECT_EQ(Saved(kOverseer), 0);
    OpenTalents();
    EXPECT_EQ(TextOf("StrategyText"), "5");
    Tap(Word("UI.Plan2"));  // the second plan needs a VIP level
    WaitFor(Word("Btn.UpgradeVIP"));
    Wait(1);
    EXPECT_EQ(Saved(kOverseer), 5);
    EXPECT_EQ(Model<EffectModel>()->Get(EffectId::AllProduction) - ofOthers, 1000);
    EXPECT_GE(Model<EffectModel>()->GetEffectProduction(ResourcesType::Metal, 1000), 100)
        << "though nothing is for metal alone";
}

TEST_P(StrategyTest, WhatIsChosenWhileAPlanIsBeingSavedIsSavedToo) {
    Begin();
    const auto talents = Model<TechModel>();
    talents->TalentPage(1);
    for (const int level : {1, 2}) {
        talents->StudyStrategy(kOverseer, level);
        if (level == 1) talents->SetTalentPage(1, /*isReset=*/false);
    }
    Wait(1);
    EXPECT_EQ(Saved(kOverseer), 1);
    OpenTalents();
    BackToMainScreen();
    Wait(1);
    EXPECT_EQ(Saved(kOverseer), 2);
}

TEST_P(StrategyTest, WhatIsChosenWithoutALineIsSavedWhenThereIsOne) {
    Begin();
    ExpectError("error code ==== 100001");
    StopServer();
    WaitUntil([] { return !OvrenNetworkManager::Instance()->IsNetWork(); }, "the end of the line");
    Model<TechModel>()->TalentPage(1);
    Model<TechModel>()->StudyStrategy(kOverseer, 2);
    OpenTalents();
    BackToMainScreen();
    StartServer();
    WaitUntilOnline();
    Wait(1);
    EXPECT_EQ(Saved(kOverseer), 2);
}

TEST_P(StrategyTest, AResetTakesAnItemAndARefusedOneNothing) {
    Begin({{kOverseer, 5}, {kForeman, 2}});
    const int item = ServerConfigManager::Instance()->GetResetStrategyItemInfo().at(0);
    GiveItem(item);
    OpenTalents();
    const auto reset = [this] {
        Tap("ResetButton");
        WaitFor(Word("Tips.ResetConsumptionProps"));
        Tap("ResourceImage");
        Wait(1.5);
    };
    RefuseNext(RouteName::TalentPage, 1102);
    AllowError("1102");
    reset();
    EXPECT_EQ(TextOf("StrategyText"), "3");
    reset();
    EXPECT_EQ(TextOf("StrategyText"), "10");
    EXPECT_EQ(Model<TechModel>()->GetLastStrategyValue(), 10);
    EXPECT_EQ(Held(item), 0);
}

TEST_P(StrategyTest, TheServerGivesNoMorePointsThanThereAre) {
    Begin();
    const auto save = [this](const Points& points, int page = 1) {
        return Ask(RouteName::TalentPage, Msg::TalentPage{.PageId = page, .Points = points}).errorCode;
    };
    EXPECT_NE(save({{kOverseer, 6}}), 0) << "it has five levels";
    EXPECT_NE(save({{kForeman, 1}}), 0) << "another one comes first";
    EXPECT_NE(save({{kOverseer, 5}, {kForeman, 5}, {kScholar, 1}}), 0) << "there are ten points";
    EXPECT_NE(save({{kOverseer, 5}}, 2), 0) << "this plan needs a VIP level";
    EXPECT_EQ(save({{kOverseer, 5}, {kForeman, 5}}), 0);
}

// ---- Skills

TEST_P(StrategyTest, ASkillThatIsNotLearnedLeadsToItsTalent) {
    Begin({{kOverseer, 5}, {kForeman, 4}});
    Choose("Harvest");
    Tap("CheckButton");
    WaitForWindow(UIName::UI_StrategyUpdateActive_win);
    WaitFor("UnlockText");
}

TEST_P(StrategyTest, TheWoundedAreHealedAtTheHospitalAndTheSkillRests) {
    Begin({{207, 1}});
    Use("Emergency");
    WaitFor(Word("ActiveSkillsPrompt2"));
    EXPECT_EQ(Uses(), 0);
    Change([](server::Player& player) { player.Get<Msg::SoldierList>().WoundedSoldiers = {{kRecruit, 700}}; });
    Wait(1);
    Tap("UseButton");
    WaitFor(Word("ActiveSkillsPrompt1", {500}));
    WaitUntil([] { return Shows("ef_Skill_Healing"); }, "the effect");
    EXPECT_EQ(TroopModel::CountOf(Model<TroopModel>()->GetWoundedSoiders()), 200);
    Wait(5.1);
    EXPECT_FALSE(Shows("ef_Skill_Healing"));

    Use("Emergency");
    WaitFor(Word("Tips.SkillColdDown"));
    EXPECT_EQ(Uses(), 1);
    Pass(22 * 3600);
    EXPECT_FALSE(Sees(Word("Tips.Cooling")));
}

TEST_P(StrategyTest, ASkillOfTheCityLeadsBackFromTheMap) {
    Begin({{104, 1}});
    Tap("world button");
    WaitUntil([] { return AppState::GetGameMode() == GameMode::World; }, "the map");
    Wait(3);
    Use("Harvest");
    WaitUntil([this] { return CountSent(RouteName::GainResource) > 0; }, "the mines");
    EXPECT_EQ(AppState::GetGameMode(), GameMode::City);
    ExpectTouchesAreBack();
}

TEST_P(StrategyTest, ASkillOfTheMapIsUsedOnlyThere) {
    Begin({{111, 1}, {210, 1}});
    Use("Homecoming");
    WaitFor(Word("ActiveSkillsPrompt3"));
    Tap("LoopScroll/" + Word("Talent.HiddenStores"));
    Tap("UseButton");
    Wait(1.1);
    EXPECT_EQ(Uses(), 0);
    WaitUntil([this] { return Uses() == 1; }, "the request");
    EXPECT_EQ(AppState::GetGameMode(), GameMode::World);
    Use("HiddenStores");
    WaitFor(Word("Tips.SkillTakeEffect"));
}

TEST_P(StrategyTest, ADoubleTapCallsOnce) {
    Begin({{104, 1}});
    Choose("Harvest");
    const Vector2 button(Find("UseButton/label")->Position());
    DelayServer(0.5);
    Tap(button);
    Tap(button);
    Wait(1);
    EXPECT_EQ(Uses(), 1);
    ExpectTouchesAreBack();
}

TEST_P(StrategyTest, AnotherSkillChosenBeforeTheAnswerIsNotUsed) {
    Begin({{104, 1}, {111, 1}});
    Choose("Harvest");
    DelayServer(0.5);
    Tap("UseButton");
    Tap("LoopScroll/" + Word("Talent.HiddenStores"));
    WaitFor(Word("Tips.SuccessfulSkillsUse", {Word("Talent.Harvest")}));
    Wait(4);
    EXPECT_EQ(Uses(), 1);
    EXPECT_EQ(AppState::GetGameMode(), GameMode::City);
}

TEST_P(StrategyTest, ASecondSkillWaitsForTheAnswerToTheFirst) {
    Begin({{104, 1}, {110, 1}});
    Choose("Harvest");
    DelayServer(2);
    Tap("UseButton");
    Tap("LoopScroll/" + Word("Talent.SecondWind"));
    Tap("UseButton");
    WaitFor(Word("Tips.SuccessfulSkillsUse", {Word("Talent.Harvest")}));
    Wait(4);
    EXPECT_EQ(Uses(), 1);
    ExpectTouchesAreBack();
}

TEST_P(StrategyTest, ASkillWhoseWindowHasClosedBeforeTheAnswerIsStillAnnounced) {
    Begin({{104, 1}});
    Choose("Harvest");
    DelayServer(0.5);
    Tap("UseButton");
    Back();
    WaitFor(Word("Tips.SuccessfulSkillsUse", {Word("Talent.Harvest")}));
    ExpectTouchesAreBack();
}

TEST_P(StrategyTest, ASkillOfAnotherPlanAsksToPutThatPlanToUse) {
    Change([](server::Player& player) {
        player.Get<Msg::VipInfo>().vipLv = ServerConfigManager::Instance()->GetTalentUnlockVipLevel();
        auto& pages = player.Get<Msg::TalentInfo>().Pages;
        if (pages.size() < 2) pages.push_back(MakeRef<Msg::TalentPage>(Msg::TalentPage{.PageId = 2}));
        pages[1]->Points = {{104, 1}};
    });
    Begin();
    Tap("Skills");
    WaitForWindow(UIName::UI_ActiveStrategy);
    Tap(Word("UI.Plan2"));
    Tap("LoopScroll/" + Word("Talent.Harvest"));
    Tap("UseButton");
    DelayServer(0.5);
    Tap("normalGroup");
    WaitForWindow(UIName::UI_ActiveStrategy);
    Back();  // doesn't wait for the answer
    WaitFor(Word("Tips.StrategicActive", {2}));
    Wait(1);  // until the main screen has slid back
    Use("Harvest");
    WaitFor(Word("Tips.SuccessfulSkillsUse", {Word("Talent.Harvest")}));
}

TEST_P(StrategyTest, AnotherTaskEndsASkillBeforeItsWay) {
    Begin({{111, 1}});
    Use("HiddenStores");
    Wait(1.1);
    OvrenTaskManager::Instance()->StopTask();
    ExpectTouchesAreBack();
    EXPECT_EQ(Uses(), 0);
    EXPECT_EQ(AppState::GetGameMode(), GameMode::City);
}

TEST_P(StrategyTest, EverySkillGivesTheTouchesBack) {
    Begin({{110, 1}, {204, 1}, {211, 1}});
    Ask<Msg::TrainTroopsResult>("TrainTroops", Msg::TrainTroops{.blockId = 20, .troopId = 10101, .count = 100});
    for (int used = 1; const char* skill : {"SecondWind", "Volunteers", "Interference"}) {
        Use(skill);
        WaitUntil([&] { return Uses() == used; }, skill);
        ++used;
        ExpectTouchesAreBack();
        Back();
    }
}

}  // namespace
