#pragma once
#include "net/BaseModel.h"

// The player's VIP level, and the gifts that the player has taken.
class VipModel : public BaseModel {
public:
    // Returns the player's VIP level and gifts; nothing until the server has sent them.
    const Ref<Msg::VipInfo>& GetVipInfo() const { return vipInfo; }
    int GetVipLevel() const { return vipInfo ? vipInfo->vipLv : 0; }
    int PointsTo(int level) const;  // returns how many VIP points the player lacks for this level
    // Returns whether today's gift for the player's level can still be taken.
    bool IsGiftWaiting() const { return vipInfo && !vipInfo->dailyReward; }
    bool IsVipBuy(int vipLv) const;  // returns whether the player has bought this level's gift pack
    // Returns whether an effect is new at this VIP level, which means that the previous level lacks it. A privilege
    // (EffectId::LAN_Key) is only new if no lower level has it.
    static bool IsNewEffect(int vipId, int effectId, int effectVal);
    // Returns the value of an effect at a level; 0 if the level lacks the effect, nothing if the level doesn't exist.
    static std::optional<int> EffectAt(int vipLevel, int effectId);
    // Returns the highest VIP level above the player's that has an effect on the number of marches at a time; 0 if
    // there is none.
    int IsCanGetMoreQueueCount() const;

    void InitAddServerMsgHandler() override;

private:
    void ReceiveVipInfo(const Ref<Msg::VipInfo>& info);

    Ref<Msg::VipInfo> vipInfo;
};
