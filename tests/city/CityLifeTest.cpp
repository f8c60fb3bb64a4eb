#include "tests/support/OnlineTest.h"

#include "city/bag/BagModel.h"
#include "city/scene/props/AirPlaneAnimation.h"
#include "city/scene/BaseBuilding.h"
#include "city/scene/BlockButtonModel.h"
#include "city/scene/props/BuildingAnimationLogic.h"
#include "city/scene/CityManager.h"
#include "city/scene/props/GainRes.h"
#include "city/scene/props/TrainTroopAnimation.h"
#include "city/scene/props/TransportTroopShip.h"
#include "city/scene/ZNRtsCameraController.h"
#include "city/screen/EffectModel.h"
#include "city/screen/OnlineRewardModel.h"
#include "city/screen/ResourceModel.h"
#include "city/tech/SkillShow.h"
#include "city/troops/TroopModel.h"
#include "content/AssetManager.h"
#include "core/OvrenObjectPool.h"
#include "core/OvrenTimer.h"
#include "core/ZNGameState.h"
#include "engine/content/Scenes.h"
#include "engine/content/Template.h"
#include "engine/device/Device.h"
#include "events/shop/VipModel.h"
#include "gds/PlayerActiveSkill.h"
#include "msg/tech.h"
#include "msg/troop.h"
#include "protocol/RouteName.h"
#include "server/city/City.h"
#include "ui/windows/UIManager.h"

namespace {

constexpr int kShip = 1, kBarracks = 21, kMine = 101, kSquare = 12, kLancer = 11201, kVolunteers = 5;

// A city in which something goes on.
class CityLifeTest : public OnlineTest {
protected:
    CityLifeTest() {
        SceneObject::Create("timer")->AddComponent<OvrenTimer>();
        SceneObject::Create("pool")->AddComponent<OvrenObjectPool>();
        LogIn<JobModel, ResourceModel, BuildingInfoModel, BlockButtonModel, EffectModel, TroopModel, BagModel, VipModel,
              OnlineRewardModel>();
        server->Change(uid, [](server::Player& player) {
            Build(player, kShip, BuildType::Ship * 100 + 12);
            Build(player, kBarracks, BuildType::Assault * 100 + 5);
            Build(player, kMine, BuildType::MineralFactory * 100 + 5);
            Build(player, kSquare, BuildType::EventSquare * 100 + 1);
        });
        server->Change(uid, [](server::Player& player) {
            for (const auto& mine : player.Get<Msg::ResourceBuildingInfoList>().infos) mine->count = 100'000;
        });
        AssetManager::Instance()->LoadPrefab("UIManager")->Instantiate();
        Scenes::Current().Load("MainPlain");
        Pass(10, 0.1);
    }
    static void Build(server::Player& player, int block, int level) {
        auto& buildings = player.Get<Msg::BuildingList>().buildings;
        if (!server::City(player).Find(block))
            buildings.push_back(MakeRef<Msg::BuildingInfo>(Msg::BuildingInfo{.blockId = block}));
        if (!server::City(player).IsUnlocked(level / 100))
            player.Get<Msg::BuildingTypeUnlockList>().BuildTypes.push_back(level / 100);
        server::City(player).SetLevelId(block, level);
    }
    static Handle<BaseBuilding> On(int block) { return CityManager::GetInstance()->GetBaseBuildForBlockId(block); }
    static size_t Ships() {
        const auto places = SceneObject::FindComponents<TransportTroopShip>();
        return std::count_if(places.begin(), places.end(), [](const auto& place) { return place->HasShip(); });
    }
    void SetSoldiers(int count) {
        server->Change(uid, [count](server::Player& player) {
            player.Get<Msg::SoldierList>().soldiers = {{kLancer, count}};
        });
        Pass(1, 0.1);
    }
};

TEST_F(CityLifeTest, WhatIsCollectedFliesAwayAndTheBubbleFollows) {
    const auto mine = On(kMine);
    ASSERT_TRUE(mine->GetTips());
    const int64_t before = Model<ResourceModel>()->GetResourceForType(1);
    mine->GetTips()->ClickTips();
    EXPECT_TRUE(mine->GetTips()->IsShowingAmount());
    EXPECT_GT(SceneObject::FindComponents<GainRes>().size(), 1);
    Pass(0.8, 0.1);
    EXPECT_TRUE(mine->GetTips()) << "the amount stays until all of it has arrived";
    Pass(0.6, 0.1);
    EXPECT_TRUE(SceneObject::FindComponents<GainRes>().empty());
    EXPECT_FALSE(mine->GetTips());
    EXPECT_GT(Model<ResourceModel>()->GetResourceForType(1), before);
}

TEST_F(CityLifeTest, AShakeOfThePhoneEmptiesTheMines) {
    const auto isBeingEmptied = [] { return On(kMine)->GetTips()->IsShowingAmount(); };
    for (const float gentle : {1.f, 0.f, 0.9f, -0.1f}) {
        Device::Current().acceleration.x = gentle;
        Pass(0.1, 0.1);
        EXPECT_FALSE(isBeingEmptied()) << gentle;
    }
    Device::Current().acceleration.x = 1;
    Pass(0.1, 0.1);
    EXPECT_TRUE(isBeingEmptied());
    Device::Current().acceleration.x = 0;
}

TEST_F(CityLifeTest, TheFleetGrowsAndShrinksWithTheArmy) {
    const std::pair<int, size_t> armies[] = {{0, 0}, {1, 1}, {50, 2}, {40'000, 6}, {1'000'000, 6}, {49, 1}, {0, 0}};
    for (const auto& [soldiers, ships] : armies) {
        SetSoldiers(soldiers);
        EXPECT_EQ(Ships(), ships) << soldiers;
    }
}

TEST_F(CityLifeTest, NewSoldiersAreFlownToTheFleet) {
    const auto train = [&](int count) {
        return Ask<Msg::TrainTroopsResult>(RouteName::TrainTroops,
                                           Msg::TrainTroops{.blockId = kBarracks, .troopId = kLancer, .count = count});
    };
    EXPECT_GT(train(100'000).err, 0);
    const int before = Model<TroopModel>()->GetAllTroops();
    const auto training = train(5);
    ASSERT_EQ(training.err, 0);
    EXPECT_GT(train(5).err, 0) << "the barracks is busy";
    EXPECT_EQ(On(kBarracks)->GetTipsStatus(), BuildTipsStatus::TimeProgress);
    Pass(training.time + 2);
    ASSERT_EQ(On(kBarracks)->GetTipsStatus(), BuildTipsStatus::FinishTrain);

    On(kBarracks)->GetTips()->ClickTips();
    EXPECT_TRUE(Wait([&] { return Model<TroopModel>()->GetAllTroops() == before + 5; }));
    EXPECT_FALSE(On(kBarracks)->GetTips());
    EXPECT_TRUE(SceneObject::FindComponent<TrainTroopAnimation>());
    Pass(3, 0.1);
    EXPECT_FALSE(SceneObject::FindComponent<TrainTroopAnimation>()) << "they are on board";
    const auto plane = SceneObject::FindComponent<AirPlaneAnimation>();
    ASSERT_TRUE(plane);
    Pass(2.8, 0.1);
    const auto ship = SceneObject::FindComponent<TransportTroopShip>();
    EXPECT_LT(glm::distance(plane->Owner().Position(), ship->Owner().Position()), 1);
    Pass(2, 0.1);
    EXPECT_FALSE(plane);
}

TEST_F(CityLifeTest, OfAllNewsTheMostImportantIsShown) {
    std::set<BuildTipsStatus> news;
    const auto listen = [&](BuildTipsStatus status, int order) {
        BaseBuilding::SetTipsOfType(
            BuildType::EventSquare,
            [&news, status](int) { return news.contains(status) ? status : BuildTipsStatus::None; }, order);
    };
    listen(BuildTipsStatus::Notice, 2);
    listen(BuildTipsStatus::CheckIn, 1);
    const auto shown = [] {
        On(kSquare)->InitBuildTipsData();
        return On(kSquare)->GetTipsStatus();
    };
    EXPECT_EQ(shown(), BuildTipsStatus::None);
    news = {BuildTipsStatus::Notice};
    EXPECT_EQ(shown(), BuildTipsStatus::Notice);
    news = {BuildTipsStatus::Notice, BuildTipsStatus::CheckIn};
    EXPECT_EQ(shown(), BuildTipsStatus::CheckIn);
    for (const int order : {1, 2})
        BaseBuilding::SetTipsOfType(
            BuildType::EventSquare, [](int) { return BuildTipsStatus::None; }, order);
}

TEST(BuildingAnimationTest, EachEffectHasItsMoment) {
    Engine engine;
    Clock::SetManual(1000);
    const auto scene = Template::Parse(R"(<object>
        <BuildingAnimationLogic EndTime="1">
            <AnimationGroups Effects="dust smoke" EffectPlayTimes="0.5 2"/>
            <AnimationGroupsPrepare Effects="lamp" EffectPlayTimes="0"/>
        </BuildingAnimationLogic>
        <object name="dust" active="false"/><object name="smoke" active="false"/><object name="lamp" active="false"/>
    </object>)",
                                       "scene.xml")
                           ->Instantiate();
    bool isDone = false;
    scene->GetComponent<BuildingAnimationLogic>()->DoneAction = [&] { isDone = true; };
    const auto shown = [&] {
        std::string names;
        for (const SceneObject* child : scene->Children())
            if (child->IsActive()) names += child->Name() + " ";
        return names;
    };
    engine.Frame(0.1);
    EXPECT_EQ(shown(), "");
    for (int i = 0; i < 6; ++i) engine.Frame(0.1);
    EXPECT_EQ(shown(), "dust ");
    EXPECT_FALSE(isDone);
    for (int i = 0; i < 6; ++i) engine.Frame(0.1);
    EXPECT_TRUE(isDone) << "though an effect is still to come";
    scene->GetComponent<BuildingAnimationLogic>()->PlayPrepareAnimation();
    for (int i = 0; i < 10; ++i) engine.Frame(0.1);
    EXPECT_EQ(shown(), "dust smoke lamp ");
}

TEST_F(CityLifeTest, ASkillLeavesTheSceneTouchable) {
    const auto state = SceneObject::Create("game state")->AddComponent<ZNGameState>();
    state->Owner().KeepAcrossScenes();
    const auto volunteers = MakeRef<Msg::ItemData>(Msg::ItemData{.type = 1, .id = kLancer, .count = 200});
    const auto skill = PlayerActiveSkillManager::Instance()->GetDataByID(kVolunteers);
    const auto use = [&] { SkillShow::Play(*skill, Msg::UsePlayerActiveSkillResult{.items = {volunteers}}, 0); };
    use();
    EXPECT_FALSE(state->TouchEnable()) << "the view goes to the barracks";
    Pass(5, 0.1);
    EXPECT_TRUE(state->TouchEnable());

    ZNRtsCameraController::Instance()->ResetOriginFocus();
    Pass(5, 0.1);
    use();
    Scenes::Current().Load("MainPlain");  // before it gets there
    Pass(1, 0.1);
    EXPECT_TRUE(state->TouchEnable());
}

}  // namespace
