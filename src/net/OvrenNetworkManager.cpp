#include "net/OvrenNetworkManager.h"

#include "core/OvrenConstant.h"
#include "core/OvrenDebug.h"
#include "core/OvrenEventManager.h"
#include "core/OvrenUtils.h"
#include "engine/data/Json.h"
#include "engine/web/WebSocket.h"
#include "player/PlayerInfoModel.h"
#include "protocol/MessageType.h"
#include "protocol/Package.h"
#include "protocol/ProtoDic.h"

BIND(OvrenNetworkManager)

namespace {

constexpr int kMostRetries = 1;  // at once, before the rest of the game hears of an error
constexpr std::string_view kKickRoute = "onKickPlayer";

std::string ControlPackage(PackageType type) {
    return PackageProtocol::encode(type, MessageProtocol::encode({MessageType::MSG_REQUEST, 1, "", ""}));
}

// "https://host/" becomes "wss://host/".
std::string SocketAddress(std::string address) {
    for (const std::string_view scheme : {"http://", "https://"})
        if (address.starts_with(scheme)) address.erase(0, scheme.size());
    return "wss://" + address;
}

}  // namespace

void OvrenNetworkManager::OnCreate() {
    Singleton::OnCreate();
    cipher_ = VekCipher(handshakeKey);
}

void OvrenNetworkManager::OnDestroy() { CloseNetWork(); }

// ---- The connection ----

void OvrenNetworkManager::StartConnectWebSocket() {
    IsKick = false;
    Connect();
}

void OvrenNetworkManager::Connect() {
    socket_ = WebSocket::Connect(SocketAddress(OvrenConstant::SERVER_URL.Next()));
    socket_->onOpen.Add(this, &OvrenNetworkManager::ConnectionOpen);
    socket_->onMessage.Add(this, &OvrenNetworkManager::DispatchProto);
    socket_->onError.Add(this, &OvrenNetworkManager::ConnectionError);
}

void OvrenNetworkManager::CloseNetWork() {
    if (socket_) socket_->Close();
}

bool OvrenNetworkManager::IsNetWork() const { return socket_ && socket_->IsOpen(); }

void OvrenNetworkManager::ConnectionOpen() {
    retries_ = 0;
    SendPackage(ControlPackage(PackageType::PKG_HANDSHAKE));
}

void OvrenNetworkManager::ConnectionError(const std::string& reason) {
    OvrenDebug::LogError("network error: " + reason);
    FailRequests();
    if (IsKick) return;
    if (++retries_ > kMostRetries) return OvrenEventManager::SendMessage(EventName::WebSocket_Error);
    OvrenDebug::LogWarning("-- Ovren Network error, try reconnect!");
    CloseNetWork();
    Connect();
}

// The numbers of requests start again with each connection, so an old callback must not get a new answer.
void OvrenNetworkManager::FailRequests() {
    reqId_ = 0;
    const auto lost = std::exchange(waiting_, {});
    for (const auto& [id, waiting] : lost)
        if (waiting.fail) Guarded(*this, "a lost request", waiting.fail);
}

// ---- Sending ----

void OvrenNetworkManager::SendPackage(std::string_view package) { socket_->Send(AsBytes(package)); }

void OvrenNetworkManager::Send(std::string_view route, Msg::MessageView message, Waiting waiting, bool isBlock,
                               bool isBlockNow) {
    PackedMessage packed{MessageType::MSG_REQUEST, ++reqId_, PlayerInfoModel::GetRouteName(route), ""};
    if (!IsNetWork()) {
        if (waiting.fail) CallAfter(0, waiting.fail);
        return;
    }
    Msg::WriteTo(packed.body, message);
    cipher_.Encrypt(packed.body);
    const std::string package = PackageProtocol::encode(PackageType::PKG_DATA, MessageProtocol::encode(packed));
    if (waiting.answer) waiting_[packed.id] = std::move(waiting);
    SendPackage(package);

    if (!isBlock) return;
    isShowBlockUI_ = true;
    if (!blockUI_) return;
    blockUI_->ShowBlock();
    if (isBlockNow) blockUI_->ShowBlockNow();
}

void OvrenNetworkManager::HideBlockUI() {
    if (!isShowBlockUI_) return;
    isShowBlockUI_ = false;
    if (blockUI_) blockUI_->Hide();
}

// ---- Receiving ----

void OvrenNetworkManager::DispatchProto(std::span<const uint8_t> frame) {
    std::string_view rest = AsText(frame);
    Guarded(*this, "a received frame", [&] {
        while (const auto package = PackageProtocol::decode(rest)) DispatchPackage(*package);
    });
}

void OvrenNetworkManager::DispatchPackage(const Package& package) {
    const bool isOpen = IsNetWork();
    if (!isOpen && package.type != PackageType::PKG_DATA) return;
    switch (package.type) {
        case PackageType::PKG_HANDSHAKE: return SendHandShakeACK(package.body);
        case PackageType::PKG_HEARTBEAT: return AnswerHeartbeat(package.body);
        case PackageType::PKG_KICK: IsKick = true; return CloseNetWork();
        case PackageType::PKG_DATA: {
            auto message = MessageProtocol::decodeForClient(package.body);
            // After the connection has ended, only the reason for it still counts.
            if (!message || (!isOpen && message->route != kKickRoute)) return;
            cipher_.Decrypt(message->body);
            if (ProtoDic::ContainRoute(message->route)) return DispatchPush(message->route, message->body);
            return DispatchAnswer(message->id, message->body);
        }
        default: return;
    }
}

void OvrenNetworkManager::SendHandShakeACK(std::string_view body) {
    const std::string token = Json::Parse(body)["sys"].AsText();
    if (!cipher_.setKey(token)) throw ProtocolError("the server's session key has a wrong length");
    SendPackage(ControlPackage(PackageType::PKG_HANDSHAKE_ACK));
    OvrenEventManager::SendMessage(EventName::WebSocket_Connect);
}

void OvrenNetworkManager::AnswerHeartbeat(std::string_view body) {
    OvrenUtils::SyncServerTime(Json::Parse(body)["time"].AsInteger());
    SendPackage(ControlPackage(PackageType::PKG_HEARTBEAT));
}

void OvrenNetworkManager::Add(const Msg::MessageType& type, ServerMsgHandler handler) {
    handlers_[&type].push_back(std::move(handler));
}

void OvrenNetworkManager::DispatchPush(const std::string& route, const std::string& body) {
    const Msg::MessageType& type = ProtoDic::GetProtoTypeByRoute(route);
    const std::string where = "DispatchProto Error:" + std::string(type.name);
    Guarded(where.c_str(), [&] {
        const Msg::AnyMessage message = ProtoDic::ParseBytesData(body, type);
        const auto found = handlers_.find(&type);
        if (found == handlers_.end()) return;
        const auto handlers = found->second;  // a handler may log in anew, which clears them
        for (const ServerMsgHandler& handler : handlers) Guarded(where.c_str(), [&] { handler(message); });
    });
}

void OvrenNetworkManager::DispatchAnswer(uint32_t id, const std::string& body) {
    const auto found = waiting_.find(id);
    if (found == waiting_.end()) return OvrenDebug::LogError(fmt::format("an answer that nobody waits for: {}", id));
    const auto answer = std::move(found->second.answer);
    waiting_.erase(found);
    Guarded("responseCallback Error", [&] { answer(body); });
    HideBlockUI();
}
