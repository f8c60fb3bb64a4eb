/*
 * Keeps the list of nearby players up to date from server messages: an area message replaces the
 * list, and later messages add or remove single players. The player's own entry is left out on
 * both ways in.
 */
#include "world/features/radar/AreaInfoModel.h"

#include "core/EventName.h"
#include "core/OvrenEventManager.h"
#include "net/ModelManager.h"
#include "player/PlayerInfoModel.h"

void AreaInfoModel::InitAddServerMsgHandler() {
    RegisterWebSocketHandler(&AreaInfoModel::ReceiveArea);
    RegisterWebSocketHandler(&AreaInfoModel::OnPlayerEnterArea);
    RegisterWebSocketHandler(&AreaInfoModel::OnPlayerLeaveArea);
    RegisterWebSocketHandler(&AreaInfoModel::OnPlayerMove);
}

Ref<Msg::PlayerBaseInfo> AreaInfoModel::GetPlayerBaseInfoForIndex(int index) const {
    // A negative index, or one equal to the count, gives null.
    return index >= 0 && index < GetTotalPlayerCount() ? infoValueList[index] : nullptr;
}

void AreaInfoModel::ReceiveArea(const Msg::AreaInfo& area) {
    infoValueList.clear();
    for (const auto& [uid, player] : area.players)
        if (!Model<PlayerInfoModel>()->IsMe(uid)) infoValueList.push_back(player);
}

void AreaInfoModel::OnPlayerEnterArea(const Msg::PlayerEnterArea& push) {
    const auto& self = Model<PlayerInfoModel>()->GetPlayerInfo();
    // Without the player's own data, the own entry could not be recognised, so the message is
    // dropped.
    if (!self || !push.playerBaseInfo || push.playerBaseInfo->uid == self->uid) return;
    const int64_t uid = push.playerBaseInfo->uid;
    // A player who is already listed keeps the old entry, so no uid is added twice.
    if (std::ranges::none_of(infoValueList, [uid](const auto& known) { return known->uid == uid; }))
        infoValueList.push_back(push.playerBaseInfo);
    OvrenEventManager::SendMessage(EventName::Refresh_SkyScan_Data);
}

void AreaInfoModel::OnPlayerLeaveArea(const Msg::PlayerLeaveArea& push) {
    // Listeners are told only if someone was really removed.
    if (std::erase_if(infoValueList, [&](const auto& known) { return known->uid == push.playerUid; }) > 0)
        OvrenEventManager::SendMessage(EventName::Refresh_SkyScan_Data);
}
