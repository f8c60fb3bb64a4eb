#pragma once
#include "city/buildings/BuildingInfoModel.h"
#include "city/scene/BaseBuilding.h"
#include "city/scene/CityManager.h"
#include "city/scene/FanPopup.h"
#include "server/city/City.h"
#include "tests/support/GameTest.h"
#include "ui/text/LocalizationMgr.h"

// A player in the city.
class CityGame : public GameTest {
protected:
    static constexpr int kShip = 1, kRampart = 2, kLaboratory = 4, kPlot = 21, kMine = 103, kNextMine = 104;

    static CityManager& Scene() { return *CityManager::GetInstance(); }
    static Handle<BaseBuilding> On(int block) { return CityManager::FindBuilding(block); }
    static Ref<JobOperation> JobOn(int block) { return Model<JobModel>()->GetJobOperationByBlockId(block); }
    static int LevelOn(int block) {
        const auto row = Model<BuildingInfoModel>()->GetBuildingDataForBlockId(block);
        return row ? row->GetID() : 0;
    }

    void Choose(int block, const std::string& button) {
        TapPlot(block);
        Tap(button);
        Wait(1);
    }
    void Agree() {
        Tap("normalGroup");
        Wait(2);
    }
    void StartUpgrade(int block) {
        ASSERT_EQ(Ask("UpgradeBuilding", Msg::UpgradeBuilding{.blockId = block}).errorCode, 0);
        Wait(0.5);
    }

    // In the models, and in what is seen.
    void ExpectSameAsServer() {
        Wait(1.5);
        const auto jobs = OnServer<Msg::UpgradeBuildingList>().jobList;
        EXPECT_EQ(Model<JobModel>()->GetBuildJobOperations().size(), jobs.size());
        for (const auto& job : jobs) EXPECT_TRUE(JobOn(job->blockId) && JobOn(job->blockId)->id == job->id);
        for (const auto& building : OnServer<Msg::BuildingList>().buildings) {
            const int block = building->blockId;
            EXPECT_EQ(LevelOn(block), building->buildLevelId) << block;
            if (block >= 20) EXPECT_EQ(bool(On(block)), building->buildLevelId > 0 || JobOn(block)) << block;
        }
    }
};
