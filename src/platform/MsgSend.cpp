#include "platform/MsgSend.h"

#include "app/AccountData.h"
#include "app/App.h"
#include "engine/device/Device.h"
#include "events/shop/VipModel.h"
#include "net/ModelManager.h"
#include "platform/OvrenLocalEventLogManager.h"
#include "player/PlayerInfoModel.h"

namespace {

enum Function { kLogin = 1, kLogout = 2, kSubmitInfo = 4, kUserCenter = 5, kMessagingToken = 26 };

void Send(Function function, const Json::Members& members = {}) {
    Json message;
    message.Set("funcType", static_cast<int>(function));
    for (const auto& [name, value] : members) message.Set(name, value);
    Device::Current().CallNative("GameMsgQuick", message.ToText());
}

}  // namespace

void MsgSend::Login() {
    Send(kLogin);
    OvrenLocalEventLogManager::RecordEvent("100100");
}
void MsgSend::Logout() { Send(kLogout); }
void MsgSend::OpenUserCenter() { Send(kUserCenter); }
void MsgSend::MessagingToken() { Send(kMessagingToken); }

void MsgSend::SubmitInfoQk() {
    const auto player = Model<PlayerInfoModel>()->GetPlayerInfo();
    const auto vip = Model<VipModel>() ? Model<VipModel>()->GetVipInfo() : nullptr;
    const AccountData& account = *App::Instance()->ServerAccountData;
    Send(kSubmitInfo, {{"userId", std::to_string(player->uid)},
                       {"userName", player->name},
                       {"userLevel", std::to_string(player->level)},
                       {"serverName", account.ServerName},
                       {"vipLevel", vip ? std::to_string(vip->vipLv) : "1"},
                       {"serverId", account.ServerId}});
}
