#include "net/OvrenNetworkManager.h"

#include "core/OvrenConstant.h"
#include "core/OvrenDebug.h"
#include "core/OvrenEventManager.h"
#include "core/OvrenUtils.h"
#include "engine/data/Json.h"
#include "engine/web/WebSocket.h"
#include "net/LoginArea.h"
#include "protocol/MessageType.h"
#include "protocol/Package.h"
#include "protocol/ProtoDic.h"
#include "protocol/RepeatedRequest.h"
#include "protocol/RouteName.h"
#include "ui/windows/UIManager.h"

BIND(OvrenNetworkManager)

namespace {

constexpr int MAX_RETRY = 1;  // at once, before the rest of the game hears of an error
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

// These are sent anew with every connection.
bool IsPartOfLogin(std::string_view route) { return route == RouteName::Login || route == RouteName::Enter; }

}  // namespace

void OvrenNetworkManager::OnDestroy() { CloseNetWork(); }

// ---- The connection ----

void OvrenNetworkManager::StartConnectWebSocket() {
    IsKick = false;
    Connect();
}

void OvrenNetworkManager::Connect() {
    if (mWebSocket) {  // whatever it still has to say is about the past
        mWebSocket->onOpen.Clear();
        mWebSocket->onMessage.Clear();
        mWebSocket->onError.Clear();
        mWebSocket->onClosed.Clear();
    }
    LoseRequests();
    isEntered_ = false;
    mWebSocket = WebSocket::Connect(SocketAddress(OvrenConstant::SERVER_URL.Next()));
    mWebSocket->onOpen.Add(this, &OvrenNetworkManager::ConnectionOpen);
    mWebSocket->onMessage.Add(this, &OvrenNetworkManager::DispatchProto);
    mWebSocket->onError.Add(this, &OvrenNetworkManager::ConnectionError);
    mWebSocket->onClosed.Add(this, &OvrenNetworkManager::ConnectionClose);
}

void OvrenNetworkManager::CloseNetWork() {
    if (mWebSocket) mWebSocket->Close();
}

bool OvrenNetworkManager::IsNetWork() const { return mWebSocket && mWebSocket->IsOpen(); }

void OvrenNetworkManager::ConnectionOpen() {
    currentRetryCount = 0;
    SendPackage(ControlPackage(PackageType::PKG_HANDSHAKE));
}

void OvrenNetworkManager::ConnectionClose() { OvrenDebug::Log("the connection is closed"); }

void OvrenNetworkManager::ConnectionError(const std::string& reason) {
    OvrenDebug::LogError("network error: " + reason);
    LoseRequests();
    if (IsKick) return FailLostRequests();
    reqId = 0;
    NetWorkRetry();
}

void OvrenNetworkManager::NetWorkRetry() {
    if (++currentRetryCount > MAX_RETRY) return OvrenEventManager::SendMessage(EventName::WebSocket_Error);
    OvrenDebug::LogWarning("-- Ovren Network error, try reconnect!");
    CloseNetWork();
    Connect();
}

// ---- Sending ----

void OvrenNetworkManager::SendPackage(std::string_view package) { mWebSocket->Send(AsBytes(package)); }

void OvrenNetworkManager::Send(std::string_view route, Msg::MessageView message, Waiting waiting, bool isBlock,
                               bool isBlockNow) {
    if (!IsNetWork()) {
        ++reqId;
        if (waiting.fail) CallAfter(0, waiting.fail);
        return;
    }
    waiting.route = route;
    Msg::WriteTo(waiting.body, message);
    if (route == RouteName::Enter) isEntered_ = true;
    if (isEntered_ || IsPartOfLogin(route))
        Send(std::move(waiting));
    else
        lost_.push_back(std::move(waiting));  // the server does not know yet who asks

    if (!isBlock) return;
    isShowBlockUI = true;
    if (!UIManager::Instance()) return;
    UIManager::ShowBlockLoadingUI();
    if (isBlockNow) UIManager::ShowBlockLoadingUINow();
}

void OvrenNetworkManager::Send(Waiting waiting) {
    PackedMessage packed{MessageType::MSG_REQUEST, ++reqId, LoginArea::GetRouteName(waiting.route), waiting.body};
    if (waiting.firstAttempt)
        RepeatedRequest::Mark(packed.body, waiting.firstAttempt);
    else
        waiting.firstAttempt = RepeatedRequest::KeyOf(session_, packed.id);
    CODEC.Encrypt(packed.body);
    const std::string package = PackageProtocol::encode(PackageType::PKG_DATA, MessageProtocol::encode(packed));
    if (waiting.answer) responseCallback[packed.id] = std::move(waiting);
    SendPackage(package);
}

void OvrenNetworkManager::HideBlockUI() {
    if (!isShowBlockUI) return;
    isShowBlockUI = false;
    if (UIManager::Instance()) UIManager::HideBlockLoadingUI();
}

void OvrenNetworkManager::ClearHandler() {
    mHandlerDict.clear();
    responseCallback.clear();
    lost_.clear();
    HideBlockUI();
}

// ---- Requests that lost their connection ----

void OvrenNetworkManager::LoseRequests() {
    for (auto& [id, waiting] : std::exchange(responseCallback, {}))
        if (!IsPartOfLogin(waiting.route)) lost_.push_back(std::move(waiting));
    if (!session_) FailLostRequests();
}

void OvrenNetworkManager::RepeatLostRequests() {
    if (!session_) return FailLostRequests();
    for (Waiting& waiting : std::exchange(lost_, {})) Send(std::move(waiting));
}

void OvrenNetworkManager::FailLostRequests() {
    if (lost_.empty()) return;
    for (const Waiting& waiting : std::exchange(lost_, {}))
        if (waiting.fail) Guarded(*this, "a lost request", waiting.fail);
    HideBlockUI();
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
        case PackageType::PKG_KICK: return ObeyKick();
        case PackageType::PKG_DATA: {
            auto message = MessageProtocol::decodeForClient(package.body);
            // After the connection has ended, only the reason for it still counts.
            if (!message || (!isOpen && message->route != kKickRoute)) return;
            CODEC.Decrypt(message->body);
            if (ProtoDic::ContainRoute(message->route)) return DispatchPush(message->route, message->body);
            if (message->type == MessageType::MSG_PUSH)
                return OvrenDebug::LogError("未知协议号,Route=" + message->route);
            return DispatchAnswer(message->id, message->body);
        }
        default: return;
    }
}

void OvrenNetworkManager::SendHandShakeACK(std::string_view body) {
    const Json handshake = Json::Parse(body);
    if (!CODEC.setKey(handshake["sys"].AsText())) throw ProtocolError("the session key has a wrong length");
    const Json* session = handshake.Find("session");
    session_ = session ? session->AsInteger() : 0;
    SendPackage(ControlPackage(PackageType::PKG_HANDSHAKE_ACK));
    OvrenEventManager::SendMessage(EventName::WebSocket_Connect);
}

void OvrenNetworkManager::ObeyKick() {
    IsKick = true;
    CloseNetWork();
    LoseRequests();
    FailLostRequests();
}

void OvrenNetworkManager::AnswerHeartbeat(std::string_view body) {
    OvrenUtils::SyncServerTime(Json::Parse(body)["time"].AsInteger());
    SendPackage(ControlPackage(PackageType::PKG_HEARTBEAT));
}

void OvrenNetworkManager::Add(const Msg::MessageType& type, ServerMsgHandler handler) {
    mHandlerDict[&type].push_back(std::move(handler));
}

void OvrenNetworkManager::DispatchPush(const std::string& route, const std::string& body) {
    const Msg::MessageType& type = ProtoDic::GetProtoTypeByRoute(route);
    const std::string where = "DispatchProto Error:" + std::string(type.name);
    Guarded(where.c_str(), [&] {
        const Msg::AnyMessage message = ProtoDic::ParseBytesData(body, type);
        const auto found = mHandlerDict.find(&type);
        if (found == mHandlerDict.end()) return;
        const auto handlers = found->second;  // a handler may log in anew, which clears them
        for (const ServerMsgHandler& handler : handlers) Guarded(where.c_str(), [&] { handler(message); });
    });
}

void OvrenNetworkManager::DispatchAnswer(uint32_t id, const std::string& body) {
    const auto found = responseCallback.find(id);
    if (found == responseCallback.end()) return OvrenDebug::Log(fmt::format("an answer that nobody waits for: {}", id));
    const Waiting waiting = std::move(found->second);
    responseCallback.erase(found);
    Guarded("responseCallback Error", [&] { waiting.answer(body); });
    HideBlockUI();
    // The player is back in the game: now the server takes the others.
    if (waiting.route == RouteName::Enter) RepeatLostRequests();
}
