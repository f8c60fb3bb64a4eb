#include "alliance/members/AllianceModel.h"
#include "events/activities/ActivityRankWindow.h"
#include "net/ModelManager.h"
#include "player/PlayerInfoModel.h"
#include "rules/ItemId.h"
#include "tests/support/AutoPlayer.h"
#include "ui/tests/WindowTest.h"
#include "ui/text/LocalizationMgr.h"

namespace {

constexpr int kOfAlliances = 16;

// A contest with rewards for the first, for the next two and for all others.
class ActivityRankTest : public WindowTest {
protected:
    ActivityRankTest() {
        LocalizationMgr::StartLoad();
        SceneObject::Create("network")->AddComponent<OvrenNetworkManager>();
        const auto player = MakeRef<PlayerInfoModel>();
        ModelManager::GetInstance().RegisterModel(player);
        ModelManager::GetInstance().RegisterModel(MakeRef<AllianceModel>());
        player->ReceivePlayerInfoMessage(MakeRef<Msg::PlayerInfo>(Msg::PlayerInfo{.uid = 3}));
        for (const int uid : {1, 2, 3, 4})
            answer->ranks.push_back(MakeRef<Msg::RankInfo>(Msg::RankInfo{
                .rank = uid, .id = uid, .playerName = fmt::format("Player {}", uid), .rankValue = 5000 - uid}));
        for (const auto& [start, end] : {std::pair(1, 1), {2, 3}, {4, 2'000'000'000}}) {
            const auto item = MakeRef<Msg::RewardInfo>(Msg::RewardInfo{.id = ItemId::Metal, .count = 100 - start});
            answer->reward.push_back(
                MakeRef<Msg::RankReward>(Msg::RankReward{.start = start, .end = end, .reward = {item}}));
        }
    }
    ~ActivityRankTest() override { ModelManager::GetInstance().UnRegisterModel(); }

    void Open(std::string_view window) {
        const auto opened = Cast<ActivityRankWindow>(UIManager::OpenMenuUI(window, {activity}));
        ASSERT_TRUE(opened);
        opened->ReceiveRank(answer);
        Wait(0.5);
    }

    Ref<Msg::ActivityInfo> activity = MakeRef<Msg::ActivityInfo>(Msg::ActivityInfo{.id = 1, .title = "Great Hunt"});
    Ref<Msg::ActRankInfo> answer = MakeRef<Msg::ActRankInfo>();
    AutoPlayer player;
};

TEST_F(ActivityRankTest, ThePlayerSeesHisPlaceAndWhatItBrings) {
    Open(UIName::UI_GMTRank);
    player.WaitFor("Great Hunt: ranking");
    player.WaitFor("My rank: 3");
    player.WaitFor("My points: 4,997");
    player.WaitFor("rewardsRoot/98#2");
    player.WaitFor("parent/98");
    player.Tap("Rewards");
    player.WaitFor("Great Hunt: rewards");
    player.WaitFor("My rank: 3");
}

TEST_F(ActivityRankTest, WhoIsNotAmongTheBestHasNoPlace) {
    answer->ranks.resize(2);
    Open(UIName::UI_GMTRank);
    player.WaitFor("My rank: --");
    EXPECT_FALSE(player.Sees("parent/98"));
}

TEST_F(ActivityRankTest, EachGroupOfPlacesHasItsRewards) {
    Open(UIName::UI_GMTRewardRank);
    for (const char* title : {"Rank 1", "Rank 2-3", "Rank 4-2000000000"}) player.WaitFor(title);
}

TEST_F(ActivityRankTest, WithoutAnAllianceThereIsNoPlaceAmongThem) {
    // If the server sends 0 as the activity's type, the type in this row of ActivityCenter makes the ranking one of
    // alliances.
    std::string row = fmt::format("1\t{}", kOfAlliances);
    for (int column = 2; column < 27; ++column) row += "\t0";
    SetTableSource([row](const std::string& name) { return name == "ActivityCenter" ? row : ""; });
    for (const int type : {kOfAlliances, 0}) {
        activity->type = type;
        Open(UIName::UI_GMTRank);
        player.WaitFor("You have no alliance yet.");
        EXPECT_FALSE(player.Sees("Alliance rank: --"));
        UIManager::CloseAllUi(/*closeNow=*/true);
    }
}

}  // namespace
