#include "city/bag/BagModel.h"
#include "city/buildings/BuildingInfoModel.h"
#include "city/scene/BlockButtonModel.h"
#include "city/screen/EffectModel.h"
#include "city/screen/LocalPopHintManager.h"
#include "city/screen/OnlineRewardModel.h"
#include "city/screen/ResourceModel.h"
#include "content/AssetManager.h"
#include "core/OvrenObjectPool.h"
#include "core/OvrenTimer.h"
#include "core/PlayerPreferenceData.h"
#include "engine/content/Scenes.h"
#include "engine/content/Template.h"
#include "engine/input/AutoPlayer.h"
#include "events/shop/VipModel.h"
#include "server/city/City.h"
#include "server/player/Level.h"
#include "tests/support/OnlineTest.h"
#include "ui/windows/UIManager.h"

namespace {

// A player in his city, who is told what happens.
class PopHintTest : public OnlineTest {
protected:
    PopHintTest() {
        SceneObject::Create("timer")->AddComponent<OvrenTimer>();
        SceneObject::Create("pool")->AddComponent<OvrenObjectPool>();
        AssetManager::Instance()->LoadPrefab("UIManager")->Instantiate();
        SceneObject::Create("hints")->AddComponent<LocalPopHintManager>();
        LogIn<JobModel, ResourceModel, BuildingInfoModel, BlockButtonModel, EffectModel, BagModel, VipModel,
              OnlineRewardModel>();
        Scenes::Current().Load("MainPlain");
        Pass(10, 0.1);
        PlayerPreferenceData::SaveIntToPref(PlayerPreferenceData::MainPlainExpand, 3);  // no flights here
    }
    void Reach(int shipLevel, int experience) {
        server->Change(uid, [=](server::Player& player) {
            server::City(player).SetLevelId(1, 100 + shipLevel);
            server::GainExperience(player, experience);
        });
        Pass(3, 0.1);
    }
    // Closes what is open, and says what that was.
    std::string Next() {
        const std::string window = UIManager::GetCurrentUIName();
        UIManager::CloseUI();
        Pass(5, 0.1);
        return window;
    }
};

TEST_F(PopHintTest, OneNoticeFollowsTheOtherAndNoneComesTwice) {
    EXPECT_EQ(UIManager::GetCurrentUIName(), UIName::UI_City);
    Reach(5, 4000);
    const std::set<std::string> seen = {Next(), Next()};
    const std::set<std::string> expected = {std::string(UIName::UI_PlayerLevelUp_fulltips),
                                            std::string(UIName::UI_ShipLevelUp_fulltips)};
    EXPECT_EQ(seen, expected);
    EXPECT_EQ(UIManager::GetCurrentUIName(), UIName::UI_City);
    Pass(5, 0.1);
    EXPECT_EQ(UIManager::GetCurrentUIName(), UIName::UI_City);
}

TEST_F(PopHintTest, HeIsAskedForHisOpinionOnceHeHasTime) {
    UIManager::OpenMenuUI(UIName::UI_CommonSetting_win);
    Model<PlayerInfoModel>()->CheckRateNotice();
    Model<PlayerInfoModel>()->CheckRateNotice();
    Pass(2, 0.1);
    EXPECT_EQ(Next(), UIName::UI_CommonSetting_win);
    EXPECT_EQ(Next(), UIName::UI_RateNotice_win);
    EXPECT_EQ(UIManager::GetCurrentUIName(), UIName::UI_City);
}

}  // namespace
