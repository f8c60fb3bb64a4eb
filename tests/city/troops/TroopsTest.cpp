#include "tests/support/Belongings.h"
#include "tests/support/GameTest.h"

#include "city/scene/BlockButtonModel.h"
#include "city/screen/EffectModel.h"
#include "city/troops/TeamInfoModel.h"
#include "city/troops/TrainTroopUI.h"
#include "city/troops/TroopModel.h"
#include "content/AssetManager.h"
#include "core/AppState.h"
#include "core/AudioManager.h"
#include "events/shop/VipModel.h"
#include "gds/ItemQuickUse.h"
#include "protocol/RouteName.h"
#include "server/city/Bag.h"
#include "server/city/City.h"
#include "ui/widgets/AmountChooser.h"
#include "ui/windows/UIManager.h"
#include "world/model/WorldItemModel.h"

namespace {

constexpr int kBarracks = 21, kHospital = 22;
constexpr int kRecruit = 10101, kLineLancer = 10102, kStormLancer = 10103;  // the third needs a barracks of level 10
constexpr int kTraining = 5, kHealing = 4;                                  // lists of speed-ups

// A player with a barracks, a hospital and their windows.
class TroopsTest : public GameTest {
protected:
    TroopsTest() {
        Start();
        troops = Model<TroopModel>();
        Change([](server::Player& player) {
            player.Get<Msg::ResourceInfo>().resources.assign(5, 1'000'000);
            player.Get<Msg::ResourceInfo>().money = 10'000;
            player.Get<Msg::SoldierList>().soldiers = {{kRecruit, 40}};
            player.Get<Msg::SoldierList>().WoundedSoldiers = {{kRecruit, 30}, {kLineLancer, 10}};
            server::City city(player);
            city.Open({kBarracks, kHospital});
            city.SetLevelId(kBarracks, BuildType::Assault * 100 + 6);
            city.SetLevelId(kHospital, BuildType::Hospital * 100 + 3);
        });
        Pass(1);
    }
    int Train(int kind, int count, bool isPromotion = false) {
        return Ask<Msg::TrainTroopsResult>(
                   RouteName::TrainTroops,
                   Msg::TrainTroops{
                       .blockId = kBarracks, .troopId = kind, .count = count, .TrainType = isPromotion ? 1 : 0})
            .err;
    }
    // Uses the first item that the list offers.
    int SpeedUp(int list, int block) {
        const int item = ItemQuickUseManager::Instance()->GetDataByID(list)->GetQucikUseItem().front();
        Change([item](server::Player& player) { server::Bag(player).Give(item, 1); });
        return Ask(RouteName::QuickUseItem,
                   Msg::QuickUseItems{.quickUseId = list, .items = {{item, 1}}, .targetId = std::to_string(block)})
            .errorCode;
    }
    JobModel::Job JobOn(int block) { return Model<JobModel>()->GetJobOperationByBlockId(block); }
    Handle<BaseUI> Open(std::string_view window, const Values& parameters) {
        const auto opened = UIManager::OpenMenuUI(window, parameters);
        Pass(1);
        return opened;
    }

    Ref<TroopModel> troops;
};

TEST_F(TroopsTest, SoldiersAreTrainedFasterWithItemsAndWaitToBeCollected) {
    ASSERT_EQ(Train(kRecruit, 50), 0);
    EXPECT_NE(Train(kRecruit, 1), 0) << "the barracks is busy";
    EXPECT_NE(Ask(RouteName::UpgradeBuilding, Msg::UpgradeBuilding{.blockId = kBarracks}).errorCode, 0)
        << "also for builders";
    const int before = JobOn(kBarracks)->needTime;
    EXPECT_EQ(SpeedUp(kTraining, kBarracks), 0);
    EXPECT_LT(JobOn(kBarracks)->needTime, before);

    TroopModel::InstantTraining(kBarracks);
    Pass(2);
    EXPECT_EQ(troops->GetOwnTroopCountById(kRecruit), 40) << "they wait";
    troops->GetNewTroops(kBarracks);
    Pass(1);
    EXPECT_EQ(troops->GetOwnTroopCountById(kRecruit), 90);
    EXPECT_FALSE(JobOn(kBarracks));
}

TEST_F(TroopsTest, TrainedSoldiersAreAnnouncedOnce) {
    const auto isHeard = [] { return !!AudioManager::GetSoundPlayLogicByName("troops_trained"); };
    ASSERT_EQ(Train(kRecruit, 5), 0);
    Pass(static_cast<double>(JobOn(kBarracks)->TimeLeft()) - 1);
    EXPECT_FALSE(isHeard());
    Wait(2);
    EXPECT_TRUE(isHeard());
    Restart();
    Wait(1);
    EXPECT_TRUE(JobOn(kBarracks));
    EXPECT_FALSE(isHeard()) << "they have waited since before the login";
}

TEST_F(TroopsTest, FinishedWorkIsNotAnnouncedInAFight) {
    ASSERT_EQ(Train(kRecruit, 5), 0);
    AppState::SetGameMode(GameMode::PVEBattle);
    Pass(static_cast<double>(JobOn(kBarracks)->TimeLeft()) - 1);
    Wait(2);
    EXPECT_FALSE(AudioManager::GetSoundPlayLogicByName("troops_trained"));
    AppState::SetGameMode(GameMode::City);
}

TEST_F(TroopsTest, APromotionCostsTheDifferenceAndCanBeGivenUp) {
    const int64_t metal = Metal();
    ASSERT_EQ(Train(kRecruit, 20, /*isPromotion=*/true), 0);
    const auto recruit = ArmyManager::Instance()->GetDataByID(kRecruit),
               better = ArmyManager::Instance()->GetDataByID(kLineLancer);
    const int64_t price = 20 * (better->GetCostRSS()[1] - recruit->GetCostRSS()[1]);
    EXPECT_EQ(Metal(), metal - price);
    EXPECT_EQ(troops->GetOwnTroopCountById(kRecruit), 20);
    EXPECT_EQ(JobOn(kBarracks)->subType, SubJobType::Upgrading_Army);

    TroopModel::CancelTraining(kBarracks);
    Pass(1);
    EXPECT_EQ(troops->GetOwnTroopCountById(kRecruit), 40);
    EXPECT_EQ(Metal(), metal - price / 2);
    EXPECT_NE(Train(kLineLancer, 1, /*isPromotion=*/true), 0) << "nothing better can be trained here";
    EXPECT_NE(Train(kStormLancer, 1), 0);
}

TEST_F(TroopsTest, TheWoundedComeBackOnceHealed) {
    TroopModel::InjuredSoldiers({{kRecruit, 30}}, /*fastbuy=*/false);
    Pass(1);
    ASSERT_TRUE(JobOn(kHospital));
    EXPECT_EQ(TroopModel::CountOf(troops->GetWoundedSoiders()), 10);
    EXPECT_NE(Ask(RouteName::InjuredSoldiers, Msg::InjuredSoldiers{.soldiers = {{kLineLancer, 10}}}).errorCode, 0);
    EXPECT_NE(Ask(RouteName::GainWoundedSoldiers, Msg::GainWoundedSoldiers{}).errorCode, 0) << "too early";

    // The healing tells no first duration, which the bar of this window would measure against.
    const auto window = Open(UIName::UI_QuickUseSpeedUp, {kHospital});
    ASSERT_TRUE(window);
    const double shown = window->GetComponentInChildren<Slider>()->GetValue();
    EXPECT_TRUE(shown >= 0 && shown <= 1) << shown;
    window->CloseImmediate(true);

    EXPECT_EQ(SpeedUp(kHealing, kHospital), 0);
    Pass(3600);
    troops->GainWoundedSoldiers(kHospital);
    Pass(1);
    EXPECT_EQ(troops->GetOwnTroopCountById(kRecruit), 70);
}

TEST_F(TroopsTest, HealingIsRecommendedAsFarAsTheResourcesGo) {
    const auto best = ArmyManager::Instance()->GetDataByID(kLineLancer);
    const int64_t forSix = best->GetCostRSS()[1] * 6 * 3 / 10 + 1;  // healing costs three tenths
    Change([&](server::Player& player) { player.Get<Msg::ResourceInfo>().resources = {0, forSix, 1'000'000, 0, 0}; });
    Pass(1);
    const auto solution = troops->RecommendedSolution(TroopModel::RecommendedSolutionType::Heal);
    ASSERT_TRUE(solution.Contains(kLineLancer));
    EXPECT_EQ(solution[kLineLancer], 6);
    EXPECT_FALSE(solution.Contains(kRecruit)) << "nothing is left for them";
}

TEST_F(TroopsTest, ATypedNumberIsHeldWithinTheRange) {
    const auto window = Open(UIName::UI_TrainTroop, {BuildType::Assault, kBarracks});
    ASSERT_TRUE(window);
    const auto amount = window->GetComponentInChildren<AmountChooser>();
    const int most = Model<EffectModel>()->GetTrainTroopMaxNum(BuildType::Assault);
    ASSERT_GT(most, 12);
    EXPECT_EQ(amount->Count(), most) << "as many as can be paid";
    const std::pair<const char*, int> cases[] = {
        {"12/20", 12}, {"7", 7}, {"1a", 1}, {"", 1}, {"-3", 1}, {"0", 1}, {"99999999999999999999", most}};
    for (const auto& [text, count] : cases) {
        amount->InputNum(text);
        EXPECT_EQ(amount->Count(), count) << text;
    }
}

TEST_F(TroopsTest, AnOrderWithoutAResponseDoesNotLockThePlayerIn) {
    const auto window = Open(UIName::UI_TrainTroop, {BuildType::Assault, kBarracks});
    ASSERT_TRUE(window);
    AllowError("");  // whatever is said of the connection
    StopServer();
    Pass(1);
    window->Owner().FindInside("train")->GetComponent<Button>()->Click();
    Pass(1);
    StartServer();
    Pass(10);
    if (window) window->CloseUI();
    Pass(1);
    EXPECT_FALSE(UIManager::IsHasBaseUi(UIName::UI_TrainTroop));
}

TEST_F(TroopsTest, TrainingMovesWithTheBarracks) {
    constexpr int kOther = 25;
    Change([](server::Player& player) { server::City(player).Open({kOther}); });
    ASSERT_EQ(Train(kRecruit, 5), 0);
    ASSERT_EQ(
        Ask(RouteName::SwapBlockBuilding, Msg::SwapBlockBuilding{.blockId1 = kBarracks, .blockId2 = kOther}).errorCode,
        0);
    Pass(600);
    EXPECT_EQ(Ask(RouteName::GainTroops, Msg::GainTroops{.blockId = kOther}).errorCode, 0);
}

TEST_F(TroopsTest, FormationsAreSavedWhenTheyHaveChanged) {
    const auto formations = Model<TeamInfoModel>();
    formations->SetTeamInfo(0, {0, 0, 0}, {{kRecruit, 20}, {kLineLancer, 0}});
    formations->SetTeamInfo(1, {}, {{kLineLancer, 5}});
    formations->SetTeamInfo(0, {0, 0, 0}, {{kRecruit, 20}});  // as before
    Pass(1);
    const auto saved = [&] {
        std::vector<std::pair<int, size_t>> teams;
        Change([&](server::Player& player) {
            for (const auto& team : player.Get<Msg::TeamInfo>().teams)
                teams.emplace_back(team->teamId, team->troops.size());
        });
        return teams;
    };
    EXPECT_EQ(saved(), (std::vector<std::pair<int, size_t>>{{0, 1}, {1, 1}}));
    formations->SetTeamInfo(0, {0, 0, 0}, {{kRecruit, 20}, {kLineLancer, 3}});
    Pass(1);
    EXPECT_EQ(saved(), (std::vector<std::pair<int, size_t>>{{1, 1}, {0, 2}}));
    EXPECT_EQ(formations->GetTeamById(0)->troops.size(), 2u);
    EXPECT_FALSE(formations->GetTeamById(2));
}

}  // namespace
