#include "tests/support/OnlineTest.h"

#include "app/ServerRecords.h"
#include "city/bag/BagModel.h"
#include "city/scene/BlockButtonModel.h"
#include "city/screen/EffectModel.h"
#include "city/screen/ResourceModel.h"
#include "city/tech/TechModel.h"
#include "city/troops/TroopModel.h"
#include "content/AssetManager.h"
#include "core/OvrenTimer.h"
#include "engine/content/Template.h"
#include "events/shop/VipModel.h"
#include "gds/ItemQuickUse.h"
#include "msg/talent.h"
#include "msg/tech.h"
#include "msg/troop.h"
#include "protocol/RouteName.h"
#include "server/city/Bag.h"
#include "server/city/City.h"

namespace {

constexpr int kLaboratory = 4;  // the block, and the type
constexpr int kSmelting = 101, kCurrents = 102, kScaffolds = 103, kVaults = 104;
constexpr int kOverseer = 101, kForeman = 102, kScholar = 103, kHarvest = 104;  // talents, each after the ones before
constexpr int kMetalMines = 1132, kAllMines = 1130;                             // effects
constexpr int kEmergency = 6, kMedicine = 207, kRecruit = 11201;                // a skill, its talent, soldiers

// A player with a laboratory of the third level, and with ten points for talents.
class ResearchTest : public OnlineTest {
protected:
    ResearchTest() {
        SceneObject::Create("timer")->AddComponent<OvrenTimer>();
        LogIn<JobModel, ResourceModel, TroopModel, BuildingInfoModel, BlockButtonModel, EffectModel, BagModel, VipModel,
              TechModel>();
        AssetManager::Instance()->LoadPrefab("UIManager")->Instantiate();
        model = Model<TechModel>();
        server->Change(uid, [](server::Player& player) {
            player.Get<Msg::ResourceInfo>().resources.assign(5, 100'000);
            player.Get<Msg::ResourceInfo>().money = 1000;
            player.Get<Msg::PlayerInfo>().level = 11;
            server::City(player).SetLevelId(kLaboratory, BuildType::Library * 100 + 3);
        });
        Pass(1);
        ofOthers = Effect(kAllMines);
    }
    template <Msg::Message Request>
    int Try(std::string_view route, const Request& request) {
        return Ask<Msg::Result>(route, request).errorCode;
    }
    int Research(int tech) { return Try(RouteName::Research, Msg::Research{.techId = tech}); }
    int Effect(int id) { return Model<EffectModel>()->Get(id); }
    int64_t Metal() { return Model<ResourceModel>()->GetResourceForType(1); }
    JobModel::Job Job() { return Model<JobModel>()->GetJobOperationByBlockId(kLaboratory); }
    TechState StateOf(int tech) { return model->GetState(*LibiaryTechManager::Instance()->GetDataByID(tech)); }

    Ref<TechModel> model;
    int ofOthers = 0;  // what the mines gain without any talent
};

TEST_F(ResearchTest, WhatHasBeenLearnedWorks) {
    EXPECT_EQ(StateOf(kSmelting), TechState::Open);
    EXPECT_EQ(StateOf(kScaffolds), TechState::Locked) << "smelting comes first";
    EXPECT_NE(Research(kScaffolds), 0);
    ASSERT_EQ(Research(kSmelting), 0);
    EXPECT_EQ(StateOf(kSmelting), TechState::Running);
    ASSERT_TRUE(Job());
    EXPECT_NE(Research(kCurrents), 0) << "one at a time";
    EXPECT_NE(Try(RouteName::UpgradeBuilding, Msg::UpgradeBuilding{.blockId = kLaboratory}), 0);

    Pass(Job()->needTime + 2);
    EXPECT_FALSE(Job());
    EXPECT_EQ(model->GetCurrentTechLevelById(kSmelting), 1);
    EXPECT_EQ(Effect(kMetalMines), LibiaryTechManager::Instance()->GetDataByID(kSmelting)->GetEffectValue()[0]);
    EXPECT_EQ(StateOf(kScaffolds), TechState::Open);
    EXPECT_EQ(StateOf(kVaults), TechState::Locked) << "the laboratory is too small";
}

TEST_F(ResearchTest, ItCanBeHurriedAndGivenUp) {
    const int64_t metal = Metal();
    const auto smelting = LibiaryTechManager::Instance()->GetDataByID(kSmelting);
    ASSERT_EQ(Research(kSmelting), 0);
    EXPECT_EQ(Metal(), metal - smelting->GetCostR1()[0]);
    TechModel::CancelResearchTech();
    Pass(1);
    EXPECT_FALSE(Job());
    EXPECT_EQ(Metal(), metal - smelting->GetCostR1()[0] / 2);

    ASSERT_EQ(Research(kSmelting), 0);
    const int item = ItemQuickUseManager::Instance()->GetDataByID(3)->GetQucikUseItem().back();  // the largest
    server->Change(uid, [item](server::Player& player) { server::Bag(player).Give(item, 1); });
    EXPECT_EQ(Try(RouteName::QuickUseItem, Msg::QuickUseItems{.quickUseId = 3, .items = {{item, 1}}, .targetId = "4"}),
              0);
    Pass(2);
    EXPECT_EQ(model->GetCurrentTechLevelById(kSmelting), 1);
}

TEST_F(ResearchTest, APlanIsKeptUntilTheServerHasIt) {
    model->StudyStrategy(1, kOverseer, 5);
    EXPECT_EQ(model->GetCurResidueTalent(1), 5);
    EXPECT_TRUE(model->GetIsCanUnlock(1, *PlayerTechManager::Instance()->GetDataByID(kForeman)));
    EXPECT_FALSE(model->GetIsCanUnlock(1, *PlayerTechManager::Instance()->GetDataByID(kHarvest)));

    // Something else changes the plans meanwhile, and the first attempt is refused.
    server->Change(uid, [](server::Player& player) { player.Get<Msg::TalentInfo>().CurPage = 1; });
    server->Change(uid, [](server::Player& player) { player.Get<Msg::PlayerInfo>().level = 2; });
    model->SetTalentPage(1);
    Pass(1);
    EXPECT_EQ(Effect(kAllMines), ofOthers);
    EXPECT_EQ(model->GetStrategyLevleById(1, kOverseer), 5);

    server->Change(uid, [](server::Player& player) { player.Get<Msg::PlayerInfo>().level = 11; });
    model->SetTalentPage(1);
    Pass(1);
    EXPECT_EQ(Effect(kAllMines) - ofOthers, PlayerTechManager::Instance()->GetDataByID(kOverseer)->GetEffectValue()[4]);
}

TEST_F(ResearchTest, ARefusedResetTakesNothing) {
    model->StudyStrategy(1, kOverseer, 5);
    model->SetTalentPage(1);
    server->Change(uid, [](server::Player& player) { player.Get<Msg::ResourceInfo>().money = 0; });
    Pass(1);
    model->ResetStrategy(1, {});
    Pass(1);
    EXPECT_EQ(model->GetStrategyLevleById(1, kOverseer), 5);
    model->StudyStrategy(1, kForeman, 1);
    model->SetTalentPage(1);
    Pass(1);
    EXPECT_EQ(model->GetCurResidueTalent(1), 4) << "the plan goes on as a whole";

    server->Change(uid, [](server::Player& player) { player.Get<Msg::ResourceInfo>().money = 5000; });
    model->ResetStrategy(1, {});
    Pass(1);
    EXPECT_EQ(model->GetCurResidueTalent(1), 10);
    EXPECT_LT(Model<ResourceModel>()->GameMoney, 5000);
    EXPECT_EQ(Effect(kAllMines), ofOthers);
}

TEST_F(ResearchTest, TheServerGivesNoMorePointsThanThereAre) {
    const auto save = [this](const OrderedMap<int32_t, int32_t>& points, int page = 1) {
        return Try(RouteName::TalentPage, Msg::TalentPage{.PageId = page, .Points = points});
    };
    EXPECT_NE(save({{kOverseer, 6}}), 0) << "it has five levels";
    EXPECT_NE(save({{kForeman, 1}}), 0) << "another one comes first";
    EXPECT_NE(save({{kOverseer, 5}, {kForeman, 5}, {kScholar, 1}}), 0) << "there are ten points";
    EXPECT_NE(save({{kOverseer, 5}}, 2), 0) << "this plan needs a VIP level";
    EXPECT_EQ(save({{kOverseer, 5}, {kForeman, 5}}), 0);
}

TEST_F(ResearchTest, ASkillWorksOnceAndThenRests) {
    server->Change(uid, [](server::Player& player) {
        player.Get<Msg::TalentInfo>().Pages.front()->Points = {{kMedicine, 1}};
        player.Get<Msg::SoldierList>().WoundedSoldiers = {{kRecruit, 700}};
    });
    const auto use = [this] {
        return Ask<Msg::UsePlayerActiveSkillResult>(RouteName::UsePlayerActiveSkill,
                                                    Msg::UsePlayerActiveSkill{.SkillId = kEmergency})
            .errorCode;
    };
    EXPECT_EQ(use(), 0);
    EXPECT_EQ(TroopModel::CountOf(Model<TroopModel>()->GetWoundedSoiders()), 200);
    EXPECT_NE(use(), 0);
    const auto skill = PlayerActiveSkillManager::Instance()->GetDataByID(kEmergency);
    EXPECT_EQ(model->GetActiveSkillCd(kEmergency).state, TechModel::SkillState::CoolingDown);
    Pass(skill->GetCoolDown(), 600);
    EXPECT_EQ(model->GetActiveSkillCd(kEmergency).state, TechModel::SkillState::Ready);
    EXPECT_EQ(use(), 0);
}

}  // namespace
