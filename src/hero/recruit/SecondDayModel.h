#pragma once
#include <vector>

#include "net/BaseModel.h"

struct ItemInfoEntity;

// The gift for a player who comes back on his second day.
class SecondDayModel : public BaseModel {
public:
    bool IsOffered() const { return isOffered; }  // it is still to come, or waits to be taken
    int64_t GetTimeLeft() const;                  // seconds; 0: it can be taken
    static std::vector<Ref<ItemInfoEntity>> GetGift();

    void InitAddServerMsgHandler() override;

private:
    void ReceiveReward(const Msg::SecondDayLoginRewardInfo& info);

    bool isOffered = false;
    int64_t readyTime = 0;  // server time
};
