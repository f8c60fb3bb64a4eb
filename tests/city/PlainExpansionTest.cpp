#include "battle/screen/ExpeditionPlotUI.h"
#include "city/bag/BagModel.h"
#include "city/buildings/BuildingInfoModel.h"
#include "city/scene/BlockButtonModel.h"
#include "city/scene/CityManager.h"
#include "city/scene/plain/MainPlainExpandAni.h"
#include "city/screen/EffectModel.h"
#include "city/screen/OnlineRewardModel.h"
#include "city/screen/ResourceModel.h"
#include "city/troops/TroopModel.h"
#include "content/AssetManager.h"
#include "core/OvrenEventManager.h"
#include "core/OvrenObjectPool.h"
#include "core/OvrenTimer.h"
#include "core/PlayerPreferenceData.h"
#include "engine/content/Scenes.h"
#include "engine/content/Template.h"
#include "engine/physics/Collider.h"
#include "events/shop/VipModel.h"
#include "server/city/City.h"
#include "tests/support/OnlineTest.h"
#include "ui/windows/UIManager.h"

namespace {

constexpr int kHeroesHall = 11;  // its plot lies on the land of the first stage
constexpr int kMonument = 14;    // and this one on that of the second

// A city whose main ship has just reached the level at which the plain grows.
class PlainExpansionTest : public OnlineTest {
protected:
    PlainExpansionTest() {
        SceneObject::Create("timer")->AddComponent<OvrenTimer>();
        SceneObject::Create("pool")->AddComponent<OvrenObjectPool>();
        AssetManager::Instance()->LoadPrefab("UIManager")->Instantiate();
        LogIn<JobModel, ResourceModel, BuildingInfoModel, BlockButtonModel, EffectModel, TroopModel, BagModel, VipModel,
              OnlineRewardModel>();
        Scenes::Current().Load("MainPlain");
        Pass(10, 0.1);
        server->Change(uid, [](server::Player& player) { server::City(player).SetLevelId(1, 103); });
        Pass(0);
        UIManager::OpenMenuUI(UIName::UI_BaseLevelUp_fulltips);
        OvrenEventManager::SendMessage(EventName::MainPlainExpandPlay, true);
        Pass(0.2, 0.1);
    }
    // A tap there reaches the building, not the thicket over it.
    static bool IsReached(int block) {
        return CityManager::GetInstance()->GetMainPlainLandByBlockId(block)->GetComponent<BoxCollider>()->IsEnabled();
    }
    static bool HasControl() { return UIManager::GetHUDRoot()->IsActive(); }
};

TEST_F(PlainExpansionTest, AFlightShowsTheNewBuildingsOnce) {
    EXPECT_FALSE(HasControl());
    Pass(8, 0.1);
    const auto story = Cast<ExpeditionPlotUI>(UIManager::GetCurrentUI());
    ASSERT_TRUE(story);
    for (int line = 0; line < 2; ++line) story->ClickGoOn();
    Pass(0.5, 0.1);
    EXPECT_FALSE(story);
    EXPECT_TRUE(HasControl());
    EXPECT_TRUE(CityManager::GetInstance()->HasBuilding(kHeroesHall));
    EXPECT_TRUE(IsReached(kHeroesHall));
    EXPECT_FALSE(IsReached(kMonument));
    EXPECT_EQ(PlayerPreferenceData::GetIntFromPref(PlayerPreferenceData::MainPlainExpand), 1);
}

TEST_F(PlainExpansionTest, WhoLeavesTheCityMeanwhileKeepsControl) {
    EXPECT_FALSE(HasControl());
    SceneObject::FindComponent<MainPlainExpandAni>()->Owner().DestroyNow();
    EXPECT_TRUE(HasControl());
}

}  // namespace
