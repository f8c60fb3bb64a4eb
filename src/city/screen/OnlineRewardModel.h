#pragma once
#include "engine/OrderedMap.h"
#include "net/BaseModel.h"

struct ItemInfoEntity;
namespace Msg {
struct OnlineRewardInfo;
}

// The gifts that come one after the other while the player stays in the game.
class OnlineRewardModel : public BaseModel {
public:
    void InitBuildTypeData();     // looks how many there are
    bool CheckOpen() const;       // one is still to come, or waits to be taken
    int64_t GetTimeLeft() const;  // seconds; 0 or less: it can be taken; -1 also when none is to come
    int GetDuringTime() const;    // that the player waits for this one in all
    std::vector<Ref<ItemInfoEntity>> GetReward() const;

    void OnTables() override { InitBuildTypeData(); }
    void InitAddServerMsgHandler() override;

private:
    void ReceiveReward(const Msg::OnlineRewardInfo& info);

    bool haveOnlineReward = false;
    int64_t lastTimeStamp = 0;  // from then on it can be taken
    int rewardIndex = 0, maxId = 0;
    OrderedMap<int32_t, int32_t> reward;  // items and their counts
};
