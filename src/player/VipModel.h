#pragma once
#include "msg/dataModel.h"
#include "net/BaseModel.h"

// The player's VIP level, and which of its gifts he has taken.
class VipModel : public BaseModel {
public:
    const Ref<Msg::VipInfo>& GetVipInfo() const { return vipInfo; }  // nothing until the server has sent it
    int GetVipLevel() const { return vipInfo ? vipInfo->vipLv : 0; }

    void InitAddServerMsgHandler() override;

private:
    void ReceiveVipInfo(const Ref<Msg::VipInfo>& info);

    Ref<Msg::VipInfo> vipInfo;
};
