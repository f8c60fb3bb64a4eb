/*
 * Keeps the latest subscription message and compares its expiry with the server's time.
 */
#include "events/ShopModel.h"

#include "core/OvrenUtils.h"
#include "net/ModelManager.h"
#include "player/RoleModel.h"

void ShopModel::InitAddServerMsgHandler() { RegisterWebSocketHandler(&ShopModel::ReceiveSubscribeInfo); }

void ShopModel::ReceiveSubscribeInfo(const Ref<Msg::SubscribeInfo>& info) {
    subscribe_ = info;
    if (const auto role = Model<RoleModel>()) role->SetSubHead(IsSubscribed());
}

// At the very second of expiry, the subscription is already over.
bool ShopModel::IsSubscribed() const { return OvrenUtils::GetCurrentSeverTime() < GetSubscribeExpire(); }
