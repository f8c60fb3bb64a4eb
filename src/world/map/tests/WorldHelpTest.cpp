/*
 * Checks helpers of OvrenUtils and the CameraHelper inside the window test's environment. Models,
 * events and a file are set up as the game would supply them, and the results are read from return
 * values, events, callbacks or positions.
 */
#include "alliance/members/AllianceModel.h"
#include "app/VideoUpdateManager.h"
#include "core/CameraHelper.h"
#include "core/OvrenEventManager.h"
#include "core/OvrenUtils.h"
#include "engine/motion/TweenAnimation.h"
#include "net/ModelManager.h"
#include "player/PlayerInfoModel.h"
#include "rules/ItemId.h"
#include "tables/TableSource.h"
#include "ui/tests/WindowTest.h"

namespace {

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
    // The alliance's name matches already, but without the player's own data there is no relation.
    EXPECT_EQ(relation(1, "OWN"), AllianceRelationState::None);  // the player is not known yet
    player->ReceivePlayerInfoMessage(MakeRef<Msg::PlayerInfo>(Msg::PlayerInfo{.uid = 7}));
    // The user id decides here, so no alliance is needed.
    EXPECT_EQ(relation(7, ""), AllianceRelationState::Self);
    EXPECT_EQ(relation(1, "OWN"), AllianceRelationState::Ally);
    EXPECT_EQ(relation(1, "XYZ"), AllianceRelationState::None);
    ModelManager::GetInstance().UnRegisterModel();
}

TEST_F(WindowTest, TheMoreARewardIsWorthTheMoreIconsFly) {
    std::vector<int> flights;
    // The second value of the event is the number of icons: 1000 gives 4, 1001 gives 5, and 80000
    // gives 10.
    const OvrenEventHandle hear = [&](const Value& flight) { flights.push_back(flight.As<Values>()[1].As<int>()); };
    OvrenEventManager::RegisterMessage(EventName::Play_ResIconTween, hear);
    for (const int count : {1000, 1001, 80000}) OvrenUtils::ShowIconTween(ItemId::Metal1K, count, Vector3(0));
    // The handler refers to the local `flights`, so it must be gone before the test ends.
    OvrenEventManager::UnRegisterMessage(EventName::Play_ResIconTween, hear);
    EXPECT_EQ(flights, (std::vector{4, 5, 10}));
}

TEST_F(WindowTest, AStoryGoesOnWithoutItsFilm) {
    bool hasGoneOn = false;
    EXPECT_FALSE(OvrenUtils::OpenVideo(0, [&] { hasGoneOn = true; }));
    // The callback has run before OpenVideo returned false. The exchange resets the flag for the
    // second case.
    EXPECT_TRUE(std::exchange(hasGoneOn, false));

    // This file exists but can't be played, so OpenVideo returns true and the story goes on a
    // little later, with no window left open.
    Files::Write(VideoUpdateManager::GetFile("NewPlayerGuide_CG_01"), "no film");
    EXPECT_TRUE(OvrenUtils::OpenVideo(2, [&] { hasGoneOn = true; }));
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
    // The message carries a target and not an offset: an offset of 0 would leave the view at (5,
    // 0, 2).
    OvrenEventManager::SendMessage(EventName::WorldCameraMoveHelp, Vector3(0));
    Wait(1);
    EXPECT_EQ(helper->LocalPosition(), Vector3(0));
}

}  // namespace
