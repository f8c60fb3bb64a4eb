#include "tests/support/OnlineTest.h"

#include "city/bag/BagModel.h"
#include "city/bag/BuffModel.h"
#include "city/buildings/BuildQueue.h"
#include "city/buildings/BuildingInfoUI.h"
#include "city/buildings/BuildingUpgradeUI.h"
#include "city/buildings/ChooseBuildingUI.h"
#include "city/buildings/GrowthRoad.h"
#include "city/scene/BlockButtonModel.h"
#include "city/scene/CityManager.h"
#include "city/scene/FanPopup.h"
#include "city/screen/EffectModel.h"
#include "city/screen/ResourceModel.h"
#include "city/tech/TechModel.h"
#include "city/troops/TroopModel.h"
#include "content/AssetManager.h"
#include "core/OvrenObjectPool.h"
#include "core/OvrenTimer.h"
#include "engine/content/Scenes.h"
#include "engine/content/Template.h"
#include "engine/controls/Button.h"
#include "engine/text/Text.h"
#include "events/shop/VipModel.h"
#include "events/tasks/TaskModel.h"
#include "events/tutorial/GuideManager.h"
#include "msg/tech.h"
#include "msg/troop.h"
#include "server/city/City.h"
#include "ui/text/LocalizationMgr.h"
#include "ui/windows/ConfirmPopupWithTwoButton.h"
#include "ui/windows/UIManager.h"

namespace {

constexpr int kShip = 1, kUpgrade = 1002, kFinish = 1004;

// A player in his city, with its windows.
class BuildingWindowsTest : public OnlineTest {
protected:
    BuildingWindowsTest() {
        SceneObject::Create("timer")->AddComponent<OvrenTimer>();
        SceneObject::Create("pool")->AddComponent<OvrenObjectPool>();
        LogIn<JobModel, ResourceModel, BuildingInfoModel, BlockButtonModel, EffectModel, BagModel, VipModel, BuffModel,
              TroopModel, TechModel, TaskModel>();
        city = Model<BuildingInfoModel>();
        jobs = Model<JobModel>();
        AssetManager::Instance()->LoadPrefab("UIManager")->Instantiate();
        Scenes::Current().Load("MainPlain");
        Pass(8, 0.1);
        SetPurse(1'000'000, 100'000);
    }
    void SetPurse(int64_t resources, int diamonds) {
        server->Change(uid, [&](server::Player& player) {
            player.Get<Msg::ResourceInfo>().resources.assign(5, resources);
            player.Get<Msg::ResourceInfo>().money = diamonds;
        });
        Pass(1, 0.1);
    }
    std::vector<int> ButtonsOf(int block) {
        std::vector<int> ids;
        const auto row = BlockButtonModel::GetBuildingOn(block);
        for (const auto& button : Model<BlockButtonModel>()->GetBuildButtonForType(
                 row->GetType(), city->GetBuildStatuForBlockId(block), block))
            ids.push_back(button->GetID());
        return ids;
    }
    static bool Has(const std::vector<int>& buttons, int id) {
        return std::find(buttons.begin(), buttons.end(), id) != buttons.end();
    }
    void TapBlock(int block) {
        CityManager::GetInstance()->GetMainPlainLandByBlockId(block)->HandleTap();
        Pass(1, 0.1);
    }
    template <class Window>
    Handle<Window> Top() {
        return Cast<Window>(UIManager::GetCurrentUI());
    }
    void Press(const char* button) {
        UIManager::GetCurrentUI()->Owner().FindInside(button)->GetComponent<Button>()->Click();
    }

    Ref<BuildingInfoModel> city;
    Ref<JobModel> jobs;
};

TEST_F(BuildingWindowsTest, AnEmptyPlotBecomesABuilding) {
    const int block = city->ChooseFreeBuildBlock();
    TapBlock(block);
    ASSERT_TRUE(Top<ChooseBuildingUI>());
    Press("Build_btn");
    Pass(1, 0.1);
    const auto window = Top<BuildingUpgradeUI>();
    ASSERT_TRUE(window);
    window->Upgrade(/*isInstant=*/false);
    ASSERT_TRUE(Wait([&] { return bool(jobs->GetJobOperationByBlockId(block)); }));
    EXPECT_TRUE(Has(ButtonsOf(block), kFinish));
    EXPECT_FALSE(Has(ButtonsOf(block), kUpgrade));
    Pass(10, 0.1);
    EXPECT_FALSE(Top<BuildingUpgradeUI>()) << "it closes by itself";
    EXPECT_TRUE(city->GetBuildingDataForBlockId(block));
}

TEST_F(BuildingWindowsTest, ThePlayerIsShownWhatToBuild) {
    CityManager::GetInstance()->GoToPreBuild(BuildType::MineralFactory * 100 + 1);
    Pass(4, 0.1);
    const auto menu = Top<ChooseBuildingUI>();
    ASSERT_TRUE(menu);
    EXPECT_TRUE(GuideManager::IsHaveFingerGuide());
    UIManager::CloseUI();
    Pass(1, 0.1);
    EXPECT_FALSE(GuideManager::IsHaveFingerGuide());
}

TEST_F(BuildingWindowsTest, AStoppedConstructionLeavesAnEmptyPlot) {
    const int block = city->ChooseFreeBuildBlock();
    Ask<Msg::Result>("CreateBuilding", Msg::CreateBuilding{.blockId = block, .buildId = 1701});
    EXPECT_TRUE(CityManager::GetInstance()->HasBuilding(block));
    UIManager::OpenMenuUI(UIName::UI_BuildingDetail, {block});
    Pass(0.5, 0.1);
    Top<BuildingInfoUI>()->CannelBuild();
    Pass(0.5, 0.1);
    Press("normalGroup");
    Pass(0.5, 0.1);
    EXPECT_FALSE(jobs->GetJobOperationByBlockId(block));
    EXPECT_FALSE(CityManager::GetInstance()->HasBuilding(block));
}

// Whoever would lose something is told so before.
TEST_F(BuildingWindowsTest, WhatWouldBeLostIsAskedAbout) {
    constexpr int kLaboratory = 4, kClinic = 25;
    server->Change(uid, [](server::Player& player) {
        server::City built(player);
        built.Open({kClinic});
        built.SetLevelId(kShip, 108);
        built.SetLevelId(kClinic, BuildType::Medical * 100 + 2);
        player.Get<Msg::SoldierList>().WoundedSoldiers = {{11201, 10}};
    });
    Pass(1, 0.1);
    const auto question = [&] {
        Pass(0.5, 0.1);
        return UIManager::GetCurrentUI()->Owner().FindInside("content")->GetComponent<Text>()->GetText();
    };

    UIManager::OpenMenuUI(UIName::UI_BuildingLevelUp, {kShip, 109});
    Top<BuildingUpgradeUI>()->Upgrade(/*isInstant=*/false);
    EXPECT_EQ(question(), LocalizationMgr::GetTextForKey("Tips.Shieldcancel"));
    EXPECT_FALSE(jobs->GetJobOperationByBlockId(kShip));
    UIManager::CloseUI();

    UIManager::OpenMenuUI(UIName::UI_BuildingDetail, {kClinic});
    Top<BuildingInfoUI>()->CannelBuild();
    EXPECT_EQ(question(), LocalizationMgr::GetTextForKey("Tips.WoundedBattalion"));
    UIManager::CloseUI();
    UIManager::CloseUI();

    ASSERT_EQ(Ask<Msg::Result>("Research", Msg::Research{.techId = 101}).errorCode, 0);
    Pass(0.5, 0.1);
    UIManager::OpenMenuUI(UIName::UI_BuildingDetail, {kLaboratory});
    Top<BuildingInfoUI>()->CannelBuild();
    EXPECT_EQ(question(), LocalizationMgr::GetTextForKey("Tips.CancelResearch"));
    Top<ConfirmPopupWithTwoButton>()->ClickConfirmBtn();
    EXPECT_TRUE(Wait([&] { return !jobs->GetJobOperationByBlockId(kLaboratory); }));
}

TEST_F(BuildingWindowsTest, TheRingGoesWithTheJobThatItIsAbout) {
    TapBlock(kShip);
    const auto ring = FanPopup::Instance();
    EXPECT_TRUE(ring->IsShow());
    EXPECT_TRUE(Has(ButtonsOf(kShip), kUpgrade));
    EXPECT_FALSE(Has(ButtonsOf(kShip), kFinish));

    Ask<Msg::Result>("UpgradeBuilding", Msg::UpgradeBuilding{.blockId = kShip});
    const auto job = jobs->GetJobOperationByBlockId(kShip);
    ASSERT_TRUE(job);
    CityManager::GetInstance()->GetMainPlainLandByBlockId(kShip)->ShowFanPopButton();
    EXPECT_TRUE(Has(ButtonsOf(kShip), kFinish));
    Pass(job->needTime + 2.0, 0.5);
    EXPECT_FALSE(ring->IsShow());
    EXPECT_EQ(city->GetShipLevel(), 2);
}

TEST_F(BuildingWindowsTest, TwoFastTapsRaiseABuildingOnce) {
    UIManager::OpenMenuUI(UIName::UI_BuildingLevelUp, {kShip, 102});
    Pass(1, 0.1);
    const auto window = Top<BuildingUpgradeUI>();
    ASSERT_TRUE(window);
    window->Upgrade(/*isInstant=*/true);
    window->Upgrade(/*isInstant=*/true);
    Pass(3, 0.1);
    EXPECT_EQ(city->GetShipLevel(), 2);
    EXPECT_TRUE(Top<BuildingUpgradeUI>()) << "it goes on with the next level";
}

TEST_F(BuildingWindowsTest, MissingResourcesAreOfferedForDiamonds) {
    SetPurse(0, 100'000);
    UIManager::OpenMenuUI(UIName::UI_BuildingLevelUp, {kShip, 102});
    Pass(1, 0.1);
    Top<BuildingUpgradeUI>()->Upgrade(/*isInstant=*/false);
    Pass(1, 0.1);
    EXPECT_EQ(UIManager::GetCurrentUIName(), UIName::UI_ConfirmPopup);
    EXPECT_FALSE(jobs->GetJobOperationByBlockId(kShip));
    Press("costGroup");
    ASSERT_TRUE(Wait([&] { return bool(jobs->GetJobOperationByBlockId(kShip)); }));
    EXPECT_LT(Model<ResourceModel>()->GameMoney, 100'000);
}

TEST_F(BuildingWindowsTest, ASecondCrewWorksOnlyWhileItIsHired) {
    EXPECT_EQ(FindBuildQueue(100), BuildQueue::Free);
    Ask<Msg::Result>("UpgradeBuilding", Msg::UpgradeBuilding{.blockId = kShip});
    EXPECT_EQ(FindBuildQueue(100), BuildQueue::SecondNeverHired);
    server->Change(uid, [&](server::Player& player) {
        const auto now = static_cast<int>(player.Now());
        player.Get<Msg::UpgradeBuildingList>().jobList.push_back(
            MakeRef<Msg::Job>(Msg::Job{.expire = now + 120, .queue_buy_time = now}));
    });
    Pass(1, 0.5);
    EXPECT_EQ(FindBuildQueue(100), BuildQueue::Free);
    EXPECT_EQ(FindBuildQueue(200), BuildQueue::SecondLeavesTooEarly);
}

TEST_F(BuildingWindowsTest, ABuildingMovesToAnotherPlot) {
    const int from = city->ChooseFreeBuildBlock();
    Ask<Msg::Result>("CreateBuilding", Msg::CreateBuilding{.blockId = from, .buildId = 1701});
    Pass(8, 0.2);
    ASSERT_TRUE(city->GetBuildingDataForBlockId(from));
    const int to = city->GetSwapBuildingBlockIds(from).front();
    UIManager::OpenMenuUI(UIName::UI_BuildingMove_Tips, {MakeRef<CreateBuildingUIEntity>(from)});
    Pass(1, 0.1);
    OvrenEventManager::SendMessage(EventName::SwapBlockBuilding, kShip);  // it cannot go there
    OvrenEventManager::SendMessage(EventName::SwapBlockBuilding, to);
    Pass(2, 0.1);
    EXPECT_FALSE(city->GetBuildingDataForBlockId(from));
    EXPECT_TRUE(city->GetBuildingDataForBlockId(to));
    EXPECT_FALSE(city->IsSwapBuildingState);
}

TEST_F(BuildingWindowsTest, EachLevelOfTheShipHasOneGift) {
    const auto step = WarshipGrowthRewardManager::Instance()->GetDataByID(1);
    EXPECT_EQ(GrowthRoad::StateOf(*step), GrowthRoad::State::ToCome);
    EXPECT_GT(Ask<Msg::Result>("GetGrowthRoadReward", Msg::GetGrowthRoadReward{.Id = 1}).errorCode, 0);
    Ask<Msg::Result>("UpgradeBuilding", Msg::UpgradeBuilding{.blockId = kShip, .isInstant = true});
    EXPECT_EQ(GrowthRoad::StateOf(*step), GrowthRoad::State::Waiting);
    GrowthRoad::GetShipGrowthReward(1);
    ASSERT_TRUE(Wait([&] { return GrowthRoad::StateOf(*step) == GrowthRoad::State::Taken; }));
    EXPECT_GT(Model<BagModel>()->GetBagInfoForId(step->GetWarshipGrowthContentReward()[0][0])->count, 0);
}

TEST_F(BuildingWindowsTest, AFireEatsTheWallUntilItIsPutOut) {
    const int strength = city->GetBridgeInfo()->MaxDefence;
    ASSERT_GT(strength, 0);
    server->Change(uid, [](server::Player& player) {
        auto& wall = player.Get<Msg::BridgeInfo>();
        wall.IsBurn = true;
        wall.StartBurnTime = wall.UpdateTime = static_cast<int32_t>(player.Now());
        wall.EndBurnTime = wall.StartBurnTime + 36'000;
    });
    Pass(1);
    EXPECT_TRUE(city->IsShowBridgeFire());
    city->ShowBridgeFire();
    EXPECT_FALSE(city->IsShowBridgeFire());
    EXPECT_TRUE(city->GetBridgeInfo()->IsBurn) << "though the player has seen it";
    Pass(7200, 60);
    EXPECT_EQ(Ask<Msg::Result>("OutFire", Msg::OutFire{}).errorCode, 0);
    const int burnt = city->GetBridgeInfo()->CurDefence;
    EXPECT_NEAR(strength - burnt, 120, 2) << "60 points an hour";
    EXPECT_EQ(Ask<Msg::Result>("BridgeRepair", Msg::BridgeRepair{}).errorCode, 0);
    EXPECT_GT(city->GetBridgeInfo()->CurDefence, burnt);
    EXPECT_GT(Ask<Msg::Result>("BridgeRepair", Msg::BridgeRepair{}).errorCode, 0) << "too soon";
}

}  // namespace
