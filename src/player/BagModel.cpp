#include "player/BagModel.h"

#include "core/OvrenEventManager.h"

void BagModel::InitAddServerMsgHandler() {
    RegisterWebSocketHandler(&BagModel::ReceiveBagData);
    RegisterWebSocketHandler(&BagModel::ReceiveUpdateBagInfo);
}

Ref<Msg::BagInfo> BagModel::GetBagInfoForId(int id) const {
    const auto* held = BagInfos.Find(id);
    return held ? *held : MakeRef<Msg::BagInfo>(Msg::BagInfo{.id = id});
}

void BagModel::ReceiveBagData(const Ref<Msg::BagList>& list) {
    for (const auto& info : list->bagInfo) BagInfos.Set(info->id, info);
    OvrenEventManager::SendMessage(EventName::Refresh_BagItemData);
}

void BagModel::ReceiveUpdateBagInfo(const Ref<Msg::BagInfo>& info) {
    BagInfos.Set(info->id, info);
    OvrenEventManager::SendMessage(EventName::Refresh_BagItemData);
}
