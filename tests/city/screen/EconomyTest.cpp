/*
 * Checks that the client reckons resources and effects as the server does. Two of the tests change
 * the player on the server and compare its figures with those in the client's models; the other
 * two only push messages or call a model directly and expect fixed numbers. Stored reads the
 * client's amount, so a comparison with the server needs Change to fetch the other side.
 */
#include "city/buildings/BuildingInfoModel.h"
#include "city/screen/EffectModel.h"
#include "city/screen/ResourceModel.h"
#include "net/ModelManager.h"
#include "rules/EffectId.h"
#include "server/city/City.h"
#include "server/city/Troops.h"
#include "tests/support/GameTest.h"

namespace {

constexpr int kRecruit = 10101;

class EconomyTest : public GameTest {
protected:
    EconomyTest() { Start(); }
    // The wait gives the client time to take in the message before the caller reads a model.
    void Tell(Msg::MessageView message) {
        Push(message);
        Wait(0.2);
    }
    static int64_t Stored(int resource) { return Model<ResourceModel>()->GetResourceForType(resource); }
};

// 36,000 recruits eat 7200 an hour, so 2 a second: after a minute about 120 of the 5000 above the
// safe amount are gone, after 1200 seconds more about 2520. A day would take 172,800, far more
// than there is, so the stock must stop at exactly the safe amount.
TEST_F(EconomyTest, TheArmyEatsAllButWhatIsSafe) {
    int64_t safe = 0, left = 0;
    const auto look = [&](server::Player& player) {
        left = server::City(player).Resources().resources[ResourcesType::Energy];
    };
    Change([&](server::Player& player) {
        safe = server::City(player).SafeAmount(ResourcesType::Energy);
        server::City(player).Resources().resources[ResourcesType::Energy] = safe + 5000;
        server::AddTroops(player, kRecruit, 36'000);  // two units in a second
    });
    Wait(1);
    EXPECT_NEAR(Model<ResourceModel>()->GetFule(), 7200, 100);
    Wait(60);
    EXPECT_NEAR(Stored(ResourcesType::Energy), safe + 5000 - 120, 10) << "the client does not know it yet";
    Change(look);
    EXPECT_NEAR(left, Stored(ResourcesType::Energy), 5);
    Clock::Advance(1200);  // the device sleeps
    Wait(1.1);
    const int64_t known = Stored(ResourcesType::Energy);
    Change(look);
    EXPECT_NEAR(left, known, 10) << "an upgrade would cost crystals that are not shown";
    Pass(86400);
    Change(look);
    EXPECT_EQ(left, safe);
}

TEST_F(EconomyTest, AMineBringsInWhatTheGameShows) {
    constexpr int kMine = 101, kShareThatLeavesFractions = 3;
    GiveBuilding(kMine, BuildType::MineralFactory, 1);
    const Msg::EffectList bonus{
        .effects = {{EffectId::MetalEffect, kShareThatLeavesFractions}, {EffectId::AllProduction, 0}}};
    int64_t made = 0;
    Change([&](server::Player& player) {
        player.Get<Msg::EffectList>() = bonus;
        player.Get<Msg::ResourceBuildingInfoList>().infos = {MakeRef<Msg::ResourceBuildingInfo>(
            Msg::ResourceBuildingInfo{.blockid = kMine, .updatetime = static_cast<int32_t>(player.Now() - 3600)})};
        server::City(player).ChangeEffects(
            [&] { made = player.Get<Msg::ResourceBuildingInfoList>().infos.at(0)->count; });
    });
    // The server already holds this list; the client must get the same one, or the two would
    // reckon with different bonuses.
    Tell(bonus);
    EXPECT_EQ(made, Model<ResourceModel>()->GetBuildTotalResource(kMine));
    EXPECT_EQ(made, Model<EffectModel>()->GetMetalTotalProduction()) << "it is the only mine";
}

TEST_F(EconomyTest, EffectsChangeTimesAndAmounts) {
    const auto none = MakeRef<EffectModel>();
    EXPECT_EQ(none->GetResearchTime(100), 100);
    EXPECT_EQ(none->GetFreeSpeedUpTime(-5), 0);
    EXPECT_EQ(none->GetMarchSoldierScore(), 0);

    // Apart from the free speed-up and the base score, the values count in ten-thousandths. A
    // speed bonus divides the time: 3000 and 2000 for the barracks give 100 / 1.5, so 67, while
    // the hospital gets 100 / 1.3, so 77. The score is rounded up: 1000 * 1.1001 gives 1101.
    Tell(Msg::EffectList{.effects = {{EffectId::ConsumeEnergy, 1000},
                                     {EffectId::TrainTroopAddition, 3000},
                                     {EffectId::TrainSpeedOfBarracks + int{BuildType::Assault}, 2000},
                                     {EffectId::MarchSoldierScore, 1000},
                                     {EffectId::AlliaceHelpTimeAddition, 10000},
                                     {EffectId::CarryAddition, 5000},
                                     {EffectId::AdamantiumCollect, 2500},
                                     {EffectId::MarchSoldierScoreAdd, 1001},
                                     {EffectId::BuildTimeAddition, 10000},
                                     {EffectId::BuildFreeSpeedUpAddition, 300},
                                     {EffectId::TransportAddition, 1000}}});
    const auto effects = Model<EffectModel>();
    EXPECT_EQ(effects->GetBuildTime(100), 50);
    EXPECT_EQ(effects->GetTrainTroopTime(100, BuildType::Assault), 67);
    EXPECT_EQ(effects->GetTrainTroopTime(100, BuildType::Hospital), 77) << "that is no barracks";
    EXPECT_EQ(effects->GetFreeSpeedUpTime(60), 300);
    EXPECT_EQ(effects->GetMarchTimeByEffVal(10, 8, 10000), 8);
    EXPECT_EQ(effects->GetAlliacneHelpTime(60, 1000, 0.25f), 251);
    EXPECT_EQ(effects->GetMarchSoldierScore(), 1101);
    EXPECT_EQ(effects->GetTroopCarry(3), 5);
    EXPECT_DOUBLE_EQ(effects->GetTroopCosumeEnergy(50), 45);
    EXPECT_DOUBLE_EQ(effects->GetAdamantiumCollect(10), 12.5);
    EXPECT_NEAR(effects->GetTransportAfterTax(1000, 0.3f), 200, 0.01);
}

TEST_F(EconomyTest, CostsAreTakenAndGivenBackInPart) {
    const auto resources = Model<ResourceModel>();
    Tell(Msg::ResourceInfo{.money = 7, .resources = {0, 100, 50, 0, 0}});
    // The refund for 3 metal adds 1, and the negative entry leaves energy as it is. A cost above
    // the stock stops at zero.
    resources->RefundResource({0, 3, -4, 0, 0}, 25);  // a fifth: halves go to the even digit
    EXPECT_EQ(Stored(ResourcesType::Metal), 101);
    EXPECT_EQ(Stored(ResourcesType::Energy), 50);
    resources->ReduceResourceForCost({0, 500, 10});
    EXPECT_EQ(Stored(ResourcesType::Metal), 0);
    EXPECT_EQ(Stored(ResourcesType::Energy), 40);
    // One level for each full tenth that is held, plus one, but no more than 10: 89 gives 8 + 1,
    // and 200 stays at 10.
    for (const auto& [held, level] : std::map<int, int>{{9, 1}, {10, 2}, {89, 9}, {90, 10}, {200, 10}})
        EXPECT_EQ(ResourceModel::GetCreatResourceValue(100, held), level) << held;
}

}  // namespace
