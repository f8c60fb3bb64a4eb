#pragma once
#include "net/BaseModel.h"

// What the player has bought for a time.
class ShopModel : public BaseModel {
public:
    int GetSubscribeExpire() const {
        return subscribe_ ? subscribe_->subscribeExpire : 0;
    }  // server time; 0: never had one
    bool IsSubscribed() const;

    void InitAddServerMsgHandler() override;

private:
    void ReceiveSubscribeInfo(const Ref<Msg::SubscribeInfo>& info);

    Ref<Msg::SubscribeInfo> subscribe_;
};
