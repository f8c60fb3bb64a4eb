#pragma once
#include "net/BaseModel.h"

struct ItemInfoEntity;

// The timed gifts, several a day. The waiting time for the next gift begins when the player takes one, and goes on
// while the player is offline.
class OnlineRewardModel : public BaseModel {
public:
    void InitBuildTypeData();  // finds the id of a day's last gift in the table OnlineRewards
    bool CheckOpen() const;    // whether a gift is still to come or can be taken
    // Returns the seconds until the gift can be taken; below 1 if it can be taken now. Without a gift, returns -1, so
    // check CheckOpen first.
    int64_t GetTimeLeft() const;
    int GetDuringTime() const;  // total waiting time for the current gift, in seconds
    std::vector<Ref<ItemInfoEntity>> GetReward() const;

    void OnTables() override { InitBuildTypeData(); }
    void InitAddServerMsgHandler() override;

private:
    void ReceiveReward(const Msg::OnlineRewardInfo& info);

    bool haveOnlineReward = false;
    int64_t lastTimeStamp = 0;  // server time from which the current gift can be taken
    int rewardIndex = 0, maxId = 0;
    OrderedMap<int32_t, int32_t> reward;  // items of the current gift, with their counts
};
