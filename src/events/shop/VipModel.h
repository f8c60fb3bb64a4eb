#pragma once
#include "msg/dataModel.h"
#include "net/BaseModel.h"

// The player's VIP level, and the gifts that the player has taken.
class VipModel : public BaseModel {
public:
    const Ref<Msg::VipInfo>& GetVipInfo() const { return vipInfo; }  // nothing until the server has sent it
    int GetVipLevel() const { return vipInfo ? vipInfo->vipLv : 0; }
    bool IsGiftWaiting() const { return vipInfo && !vipInfo->dailyReward; }  // today's gift for the player's level
    bool IsVipBuy(int vipLv) const;  // the player has bought this level's gift pack
    // Whether the level brings something that the ones before it did not have.
    static bool IsNewEffect(int vipId, int effectId, int effectVal);
    // How much a level allows of something; nothing for a level that does not exist.
    static std::optional<int> EffectAt(int vipLevel, int effectId);
    int IsCanGetMoreQueueCount() const;  // a higher level with more marches at a time; 0: there is none

    void InitAddServerMsgHandler() override;

private:
    void ReceiveVipInfo(const Ref<Msg::VipInfo>& info);

    Ref<Msg::VipInfo> vipInfo;
};
