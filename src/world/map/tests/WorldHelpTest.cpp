#include "alliance/members/AllianceModel.h"
#include "core/CameraHelper.h"
#include "core/OvrenEventManager.h"
#include "core/OvrenUtils.h"
#include "engine/motion/TweenAnimation.h"
#include "msg/dataModel.h"
#include "msg/world.h"
#include "net/ModelManager.h"
#include "player/PlayerInfoModel.h"
#include "tables/TableSource.h"
#include "ui/tests/WindowTest.h"
#include "ui/text/LinkImageText.h"
#include "world/map/WorldMap.h"

namespace {

class FakeWorld : public Component, public IWorldMap {
public:
    std::vector<int> shown;
    void EnterWorld(Delegate<void()> entered) override { entered(); }
    void ShowMapButtonByPoint(const Msg::WPoint& point, bool) override { shown.push_back(point.x); }

private:
    BOUND(FakeWorld)
};
BIND(FakeWorld)

TEST_F(WindowTest, ALinkLeadsToThePlaceThatTheTextNowMeans) {
    const auto world = SceneObject::Create("world")->AddComponent<FakeWorld>();
    IWorldMap::SetCurrent(Cast<IWorldMap>(world));
    App::SetGameMode(GameMode::World);
    const auto text = SceneObject::Create("mail", UIManager::GetGuideRoot())->AddComponent<LinkImageText>();
    for (const int x : {12, 40}) OvrenUtils::QuickMoveLinke(text, {.x = x});
    text->OnHrefClick("point");
    EXPECT_EQ(world->shown, std::vector{40});
}

TEST_F(WindowTest, OwnersOnTheMapAreFriendsOrEnemies) {
    const auto player = MakeRef<PlayerInfoModel>();
    const auto alliances = MakeRef<AllianceModel>();
    ModelManager::GetInstance().RegisterModel(player);
    ModelManager::GetInstance().RegisterModel(alliances);
    alliances->GetAllianceInfo()->shortName = "OWN";
    const auto relation = [](int64_t user, const char* alliance) {
        return OvrenUtils::GetRelationState(
            MakeRef<Msg::WorldNodeData>(Msg::WorldNodeData{.userId = user, .allianceShortName = alliance}));
    };
    EXPECT_EQ(relation(1, "OWN"), AllianceRelationState::None);  // the player is not known yet
    player->ReceivePlayerInfoMessage(MakeRef<Msg::PlayerInfo>(Msg::PlayerInfo{.uid = 7}));
    EXPECT_EQ(relation(7, ""), AllianceRelationState::Self);
    EXPECT_EQ(relation(1, "OWN"), AllianceRelationState::Ally);
    EXPECT_EQ(relation(1, "XYZ"), AllianceRelationState::None);
    ModelManager::GetInstance().UnRegisterModel();
}

TEST_F(WindowTest, TheMoreARewardIsWorthTheMoreIconsFly) {
    std::vector<int> flights;
    const OvrenEventHandle hear = [&](const Value& flight) { flights.push_back(flight.As<Values>()[1].As<int>()); };
    OvrenEventManager::RegisterMessage(EventName::Play_ResIconTween, hear);
    const int metal = 5002201;
    for (const int count : {1000, 1001, 80000}) OvrenUtils::ShowIconTween(metal, count, Vector3(0));
    EXPECT_EQ(flights, (std::vector{4, 5, 10}));
}

TEST_F(WindowTest, AStoryGoesOnWithoutItsFilm) {
    bool hasGoneOn = false;
    EXPECT_FALSE(OvrenUtils::OpenVideo(0, [&] { hasGoneOn = true; }));
    EXPECT_TRUE(std::exchange(hasGoneOn, false));
    EXPECT_TRUE(OvrenUtils::OpenVideo(2, [&] { hasGoneOn = true; }));  // it is not downloaded yet
    Wait(3);
    EXPECT_TRUE(hasGoneOn);
    EXPECT_EQ(UIManager::GetCurrentUIName(), "");
}

TEST_F(WindowTest, TheViewMovesAsideAndBack) {
    const auto helper = SceneObject::Create("view");
    helper->AddComponent<TweenAnimation>()->isAutoPlay = false;
    helper->AddComponent<CameraHelper>();
    Wait(0.1);
    OvrenEventManager::SendMessage(EventName::WorldCameraMoveHelp, Vector3(5, 0, 2));
    Wait(1);
    EXPECT_EQ(helper->LocalPosition(), Vector3(5, 0, 2));
    OvrenEventManager::SendMessage(EventName::WorldCameraMoveHelp, Vector3(0));
    Wait(1);
    EXPECT_EQ(helper->LocalPosition(), Vector3(0));
}

}  // namespace
