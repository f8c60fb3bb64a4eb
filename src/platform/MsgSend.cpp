/*
 * Builds the game's messages to the native part as JSON objects with a function number and sends
 * them through SDKManager. InitSDK uses the publisher's channel, while the other methods that send
 * anything go through TellAggregator to the aggregator's.
 */
#include "platform/MsgSend.h"

#include "app/AccountData.h"
#include "app/App.h"
#include "events/shop/VipModel.h"
#include "net/ModelManager.h"
#include "platform/OvrenLocalEventLogManager.h"
#include "platform/SDKManager.h"
#include "player/PlayerInfoModel.h"

namespace {

// The native side chooses its action by these numbers. LocalPlatform handles 1, 2 and 5 under the
// names in its enum Asked, so change both together.
enum Function { kInit = -1, kLogin = 1, kLogout = 2, kSubmitInfo = 4, kUserCenter = 5, kMessagingToken = 26 };

// Login has no members and so sends just the number 1 under FunctionTypeName.
Json MessageFor(Function function, const Json::Members& members = {}) {
    Json message;
    message.Set(SDKManager::FunctionTypeName, static_cast<int>(function));
    for (const auto& [name, value] : members) message.Set(name, value);
    return message;
}

void TellAggregator(Function function, const Json::Members& members = {}) {
    SDKManager::Instance().SendMsgToQK(MessageFor(function, members));
}

}  // namespace

void MsgSend::InitSDK() { SDKManager::Instance().SendMsgToPellith(MessageFor(kInit)); }

void MsgSend::Login() {
    TellAggregator(kLogin);
    OvrenLocalEventLogManager::RecordEvent("100100");
}
void MsgSend::Logout() { TellAggregator(kLogout); }
void MsgSend::OpenUserCenter() { TellAggregator(kUserCenter); }
void MsgSend::MessagingToken() { TellAggregator(kMessagingToken); }

// Call this only when the player's record and the server's account data are present. The VIP data
// may be missing; the level is then sent as "1". Numbers are sent as text, so level 12 becomes
// "12".
void MsgSend::SubmitInfoQk() {
    const auto player = Model<PlayerInfoModel>()->GetPlayerInfo();
    const auto vip = Model<VipModel>() ? Model<VipModel>()->GetVipInfo() : nullptr;
    const AccountData& account = *App::Instance()->ServerAccountData;
    TellAggregator(kSubmitInfo, {{"userId", std::to_string(player->uid)},
                                 {"userName", player->name},
                                 {"userLevel", std::to_string(player->level)},
                                 {"serverName", account.ServerName},
                                 {"vipLevel", vip ? std::to_string(vip->vipLv) : "1"},
                                 {"serverId", account.ServerId}});
}

void MsgSend::ClearToken() {}
void MsgSend::GetAccountInfo() {}
void MsgSend::SwichAccount(int) {}
void MsgSend::BlindAccount(int) {}
void MsgSend::ShareToFBWithUrl(const std::string&, const std::string&) {}
void MsgSend::InviteFriends(bool) {}
void MsgSend::GetPlatformFriends(int) {}
void MsgSend::GetFBAppJumpRequest() {}
void MsgSend::SendGameEventLog(const std::string&) {}
void MsgSend::ShowIOSRating(const std::string&) {}
void MsgSend::GetIOSRatingTimes() {}
void MsgSend::GetSDKVersion() {}
void MsgSend::CallGCM() {}
void MsgSend::GetDeviceId() {}
