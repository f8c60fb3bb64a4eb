/*
 * Stores the VIP record that the server sends and announces each new one as RefreshVip.
 */
#include "player/VipModel.h"

#include "core/OvrenEventManager.h"

void VipModel::InitAddServerMsgHandler() { RegisterWebSocketHandler(&VipModel::ReceiveVipInfo); }

void VipModel::ReceiveVipInfo(const Ref<Msg::VipInfo>& info) {
    vipInfo = info;
    OvrenEventManager::SendMessage(EventName::RefreshVip);
}
