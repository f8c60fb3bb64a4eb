#include "tests/support/GameTest.h"

#include "city/bag/BagModel.h"
#include "city/buildings/BuildingInfoModel.h"
#include "city/buildings/ConfigModel.h"
#include "city/scene/BaseBuilding.h"
#include "city/scene/CityManager.h"
#include "city/screen/EffectModel.h"
#include "city/screen/OnlineRewardModel.h"
#include "city/screen/ResourceModel.h"
#include "content/AssetManager.h"
#include "core/OvrenObjectPool.h"
#include "engine/content/Scenes.h"
#include "events/shop/VipModel.h"
#include "gds/ItemQuickUse.h"
#include "gds/Shop.h"
#include "protocol/RouteName.h"
#include "rules/ItemId.h"
#include "rules/QuickUseId.h"

namespace {

// A new player's city, played against the server by the tables' rules.
class CityTest : public GameTest {
protected:
    CityTest() { Enter(); }
    void Enter() {
        Start();
        city = Model<BuildingInfoModel>();
        resources = Model<ResourceModel>();
        jobs = Model<JobModel>();
    }
    int Upgrade(int block) {
        return Ask<Msg::Result>(RouteName::UpgradeBuilding, Msg::UpgradeBuilding{.blockId = block}).errorCode;
    }
    int Create(int block, int type) {
        return Ask<Msg::Result>(RouteName::CreateBuilding,
                                Msg::CreateBuilding{.blockId = block, .buildId = type * 100 + 1})
            .errorCode;
    }
    int SpeedUp(int block, int count, int item = ItemId::SpeedUp5M) {
        const Msg::QuickUseItems request{.quickUseId = QuickUseId::SpeedUpBuilding,
                                         .items = {{item, count}},
                                         .targetId = std::to_string(block)};
        return Ask<Msg::Result>(RouteName::QuickUseItem, request).errorCode;
    }
    // The first kind of building that the menu of the block offers.
    int Offered(int block) {
        for (const auto& entry : city->GetCreateBuildList(block))
            if (!entry.isLock) return entry.buildingType->GetID();
        return 0;
    }
    // An open, empty block on which the type can be built now.
    int PlaceFor(int type) {
        for (int block = 1; block < 200; ++block) {
            if (!city->IsUnLockBlockId(block) || city->GetBuildingDataForBlockId(block)) continue;
            for (const auto& entry : city->GetCreateBuildList(block))
                if (!entry.isLock && entry.buildingType->GetID() == type) return block;
        }
        return 0;
    }
    // Describes everything that the player would miss if it were lost.
    std::string Describe() {
        std::string text = fmt::format("ship {}, diamonds {}", city->GetShipLevel(), resources->GameMoney);
        for (int type = 0; type <= 4; ++type) text += fmt::format(", {}", resources->GetResourceForType(type));
        for (int block = 1; block < 200; ++block) {
            if (!city->IsUnLockBlockId(block)) continue;
            const auto row = city->GetBuildingDataForBlockId(block);
            text += fmt::format("\n{}: {}", block, row ? row->GetID() : 0);
            if (const auto job = jobs->GetJobOperationByBlockId(block))
                text += fmt::format(", becomes {} at {}", job->id, job->EndTime());
        }
        for (int type = 1; type <= 28; ++type) text += city->GetUnlockStateByBuildType(type) ? '+' : '-';
        return text + fmt::format("\n{} speed-ups", Model<BagModel>()->GetBagInfoForId(ItemId::SpeedUp5M)->count);
    }
    void RestartClient() {
        Quit();
        Enter();
    }
    void MakeRich() {
        Change([](server::Player& player) {
            auto& purse = player.Get<Msg::ResourceInfo>();
            purse.resources.assign(5, 1'000'000'000);
            purse.money = 1'000'000;
        });
        Settle();
    }

    Ref<BuildingInfoModel> city;
    Ref<ResourceModel> resources;
    Ref<JobModel> jobs;
};

TEST_F(CityTest, ANewPlayerBuildsWhatTheMenuOffers) {
    EXPECT_EQ(city->GetShipLevel(), 1);
    const int block = city->ChooseFreeBuildBlock();
    ASSERT_GT(block, 0);
    const int type = Offered(block);
    ASSERT_GT(type, 0);
    EXPECT_EQ(Create(block, type), 0);
    const auto job = jobs->GetJobOperationByBlockId(block);
    ASSERT_TRUE(job);
    EXPECT_EQ(city->GetBuildStatuForBlockId(block), BuildStatusType::Updating);
    EXPECT_GT(Upgrade(1), 0) << "there is one queue";
    Pass(job->needTime + 2);
    ASSERT_TRUE(city->GetBuildingDataForBlockId(block));
    EXPECT_EQ(city->GetBuildingDataForBlockId(block)->GetType(), type);
    EXPECT_FALSE(jobs->GetJobOperationByBlockId(block));
}

TEST_F(CityTest, CostsAreTakenAndWhatIsMissingIsRefused) {
    const int next = city->GetBuildingDataForBlockId(1)->GetID() + 1;
    const int64_t cost = BuildingLevelManager::Instance()->GetDataByID(next)->GetCostRSS()[ResourcesType::Metal];
    const int64_t before = resources->GetResourceForType(ResourcesType::Metal);
    ASSERT_GT(cost, 0);
    ASSERT_TRUE(city->CanUpgrade(next));
    EXPECT_EQ(Upgrade(1), 0);
    EXPECT_EQ(resources->GetResourceForType(ResourcesType::Metal), before - cost);
    Change([](server::Player& player) {
        player.Get<Msg::ResourceInfo>().resources.assign(5, 0);
        player.Get<Msg::ResourceInfo>().money = 0;
    });
    Pass(3600);
    EXPECT_GT(Upgrade(2), 0);
}

TEST_F(CityTest, TheMainShipReachesLevelSix) {
    MakeRich();
    for (int round = 0; round < 200 && city->GetShipLevel() < 6; ++round) {
        int wanted = 1;
        // What the ship asks for comes first.
        for (const int condition : BuildingInfoModel::GetPreConditionsForLevelId(100 + city->GetShipLevel() + 1)) {
            const int type = condition / 100;
            const auto highest = city->GetBuildingDataForType(type);
            if (!highest) {
                const int block = PlaceFor(type);
                ASSERT_GT(block, 0) << "no place for a building of type " << type;
                ASSERT_EQ(Create(block, type), 0) << type;
                wanted = 0;
                break;
            }
            if (highest->GetLevel() < condition % 100) wanted = city->GetBlockIdByType(type);
        }
        if (wanted > 0 && !city->GetUnlockStateByBuildType(city->GetBuildingDataForBlockId(wanted)->GetType())) {
            city->UnlockBuilding(wanted, city->GetBuildingDataForBlockId(wanted)->GetType());
            Pass(1);
        }
        if (wanted > 0) {
            ASSERT_EQ(Upgrade(wanted), 0) << "block " << wanted << " at ship level " << city->GetShipLevel();
        }
        for (const auto& job : jobs->GetBuildJobOperations()) Pass(static_cast<double>(job->needTime) + 2);
    }
    EXPECT_EQ(city->GetShipLevel(), 6);

    // The player empties a mine, speeds up the work, and leaves while the rest is still to do.
    const int mine = city->GetBlockIdByType(BuildType::MineralFactory);
    const int64_t metal = resources->GetResourceForType(ResourcesType::Metal);
    resources->ClickCollect(mine);
    WaitUntil([&] { return resources->GetResourceForType(ResourcesType::Metal) > metal; }, "the change");
    const int wall = city->GetBlockIdByType(BuildType::Bridge), level = 5;
    GiveBuilding(wall, BuildType::Bridge, level);
    ASSERT_EQ(Upgrade(wall), 0);
    const int64_t end = jobs->GetJobOperationByBlockId(wall)->EndTime();
    GiveItem(ItemId::SpeedUpBuilding1M, 1);
    ASSERT_EQ(SpeedUp(wall, 1, ItemId::SpeedUpBuilding1M), 0);
    WaitUntil([&] { return jobs->GetJobOperationByBlockId(wall)->EndTime() == end - 60; }, "the change");
    const std::string left = Describe();
    RestartClient();
    EXPECT_EQ(Describe(), left);

    city->InstantBuilding(wall, nullptr);
    WaitUntil([&] { return city->GetBuildingDataForBlockId(wall)->GetLevel() == level + 1; }, "the change");
}

TEST_F(CityTest, MinesFillUpAndAreEmptied) {
    const auto mines = city->GetBuildingDatasByTyoe(BuildType::MineralFactory);
    int block = mines.empty() ? 0 : mines.front().first;
    if (block == 0) {
        MakeRich();
        block = PlaceFor(BuildType::MineralFactory);
        ASSERT_EQ(Create(block, BuildType::MineralFactory), 0);
        Pass(600);
    }
    Pass(3600);
    EXPECT_GT(resources->GetProductionByBlockId(block), 0);
    const int64_t before = resources->GetResourceForType(ResourcesType::Metal);
    resources->ClickCollect(block);
    WaitUntil([&] { return resources->GetResourceForType(ResourcesType::Metal) > before; }, "the change");
    EXPECT_LT(resources->GetProductionByBlockId(block), 10);
}

TEST_F(CityTest, AllMinesAreEmptiedAtOnce) {
    MakeRich();
    std::vector<int> blocks;
    for (const int type : {BuildType::MineralFactory, BuildType::MineralFactory, BuildType::Refined}) {
        blocks.push_back(PlaceFor(type));
        ASSERT_EQ(Create(blocks.back(), type), 0);
        Pass(600);
    }
    Wait(60);  // the client counts second by second
    for (const int block : blocks) EXPECT_GT(resources->GetProductionByBlockId(block), 10) << block;
    resources->ClickCollectAll();
    Pass(1);
    for (const int block : blocks) EXPECT_LT(resources->GetProductionByBlockId(block), 10) << block;
}

TEST_F(CityTest, SpeedUpsShortenTheWorkForWhichTheyAreUsed) {
    const int block = city->ChooseFreeBuildBlock();
    const auto held = [] { return Model<BagModel>()->GetBagInfoForId(ItemId::SpeedUp5M)->count; };
    const auto use = [&](int count) { return SpeedUp(block, count); };
    const int before = held();
    ASSERT_GT(before, 0);
    EXPECT_GT(use(1), 0) << "nothing is being built";
    ASSERT_EQ(Create(block, Offered(block)), 0);
    EXPECT_GT(use(before + 1), 0);
    EXPECT_EQ(held(), before);
    EXPECT_EQ(use(1), 0);
    EXPECT_EQ(held(), before - 1);
    Pass(1);
    EXPECT_TRUE(city->GetBuildingDataForBlockId(block));
}

TEST_F(CityTest, FinishingWorkAtOnceHasItsPrice) {
    for (const auto& [seconds, price] : std::map<int32_t, int32_t>{
             {-5, 0}, {0, 0}, {1, 10}, {61, 20}, {1000, 140}, {3600, 360}, {90000, 5360}, {118801, 7770}})
        EXPECT_EQ(ConfigModel::TransformMoneyForTime1(seconds, false), price) << seconds;

    const int32_t free = city->GetFreeSpeedUpTime();
    ASSERT_GT(free, 0);
    EXPECT_EQ(ConfigModel::TransformMoneyForTime1(free, true), 0);
    EXPECT_EQ(ConfigModel::TransformMoneyForTime(free, true), 0);
    EXPECT_EQ(ConfigModel::TransformMoneyForTime(free + 600, true), ConfigModel::TransformMoneyForTime(600, false));
    EXPECT_GT(ConfigModel::TransformMoneyForTime(600, false), 0);
}

TEST_F(CityTest, LessIsNeverDearer) {
    const auto time = [](int seconds) { return ConfigModel::TransformMoneyForTime(seconds, false); };
    const auto resource = [](int missing) { return ResourceModel::TransforMoneyForResource(missing); };
    for (int amount = 1; amount < 5'000'000; amount += 1 + amount / 1000) {
        ASSERT_LE(time(amount), time(amount + 1)) << amount << " seconds";
        ASSERT_LE(resource(amount), resource(amount + 1)) << amount << " missing";
    }
    for (const int block : {1000, 200'000, 3'000'000}) EXPECT_LE(resource(block - 1), resource(block));
    for (const int block : {60, 600, 57'600, 172'800}) EXPECT_LE(time(block - 1), time(block));
}

TEST_F(CityTest, NoItemIsDearerThanWhatItSaves) {
    const auto compare = [](int list, int32_t (*priceOf)(int)) {
        for (const int id : ItemQuickUseManager::Instance()->GetDataByID(list)->GetQucikUseItem()) {
            const auto offer = BagModel::GetShopByItemId(id);
            const auto item = ItemNewManager::Instance()->GetDataByID(id);
            if (offer) EXPECT_LE(offer->GetDiscountPrice(), priceOf(BagModel::GetItemEffectValue(*item))) << id;
        }
    };
    for (const int work : {QuickUseId::SpeedUpBuilding, QuickUseId::SpeedUpResearch, QuickUseId::SpeedUpHealing,
                           QuickUseId::SpeedUpTraining})
        compare(work, [](int seconds) { return ConfigModel::TransformMoneyForTime(seconds, false); });
    for (const int resource :
         {ResourcesType::Metal, ResourcesType::Energy, ResourcesType::Adamantium, ResourcesType::Psychic})
        compare(ResourceModel::TransforQuickUseIdForResource(resource),
                [](int missing) { return int32_t{ResourceModel::TransforMoneyForResource(missing)}; });
}

TEST_F(CityTest, ATaskIsRewardedOnceAndOnlyWhenItIsDone) {
    const auto take = [&] {
        return Ask<Msg::Result>(RouteName::GetMainTaskReward, Msg::GetMainTaskReward{.TaskId = 1001, .TaskType = 1})
            .errorCode;
    };
    EXPECT_GT(take(), 0);
    ASSERT_EQ(Create(PlaceFor(BuildType::MineralFactory), BuildType::MineralFactory), 0);
    Pass(60);
    const auto metal = [&] { return OnServer<Msg::ResourceInfo>().resources.at(ResourcesType::Metal); };
    const int64_t before = metal();
    EXPECT_EQ(take(), 0);
    EXPECT_EQ(metal(), before + 1000) << "the pack is opened at once";
    EXPECT_GT(take(), 0);
}

TEST_F(CityTest, ARestartedServerKnowsTheCityAndItsJobs) {
    MakeRich();
    const int block = city->ChooseFreeBuildBlock();
    const int type = Offered(block);
    ASSERT_EQ(Create(block, type), 0);
    StopServer();
    Clock::Advance(3600);
    StartServer();
    Enter();
    const auto built = city->GetBuildingDataForBlockId(block);
    ASSERT_TRUE(built);
    EXPECT_EQ(built->GetType(), type);
}

// If the server refuses an order, all running work is restored, even if no later message would bring it back.
TEST_F(CityTest, ARefusalCostsNoWork) {
    constexpr int kHospital = 23, kTornDown = 24;
    ExpectError("error code");
    const auto file = [&](int block, JobType::Id type) {
        const auto now = static_cast<int64_t>(Clock::UnixTime());
        jobs->AddJobOperation(
            MakeRef<JobOperation>(JobOperation{.blockId = block, .jobType = type, .needTime = 7200, .starTime = now}));
    };
    file(kHospital, JobType::Treatment);
    city->CheckJobOnBuild(kHospital);
    city->CheckJobOnBuild(1);
    city->SwapBlockBuilding(kHospital, 1, [] { FAIL() << "the ship cannot move"; });
    Pass(1);
    ASSERT_EQ(Create(PlaceFor(BuildType::MineralFactory), BuildType::MineralFactory), 0);
    Pass(1);
    EXPECT_TRUE(jobs->GetJobOperationByBlockId(kHospital));

    file(kTornDown, JobType::Destory_Build);
    city->CancelDestoryBuild(kTornDown, [] { FAIL() << "the server does not know of it"; });
    Pass(1);
    EXPECT_TRUE(jobs->GetJobOperationByBlockId(kTornDown));
}

}  // namespace
