#include "net/OvrenNetworkManager.h"

#include "core/AppState.h"
#include "core/OvrenDebug.h"
#include "core/OvrenEventManager.h"
#include "core/OvrenUtils.h"
#include "engine/data/Bytes.h"
#include "engine/data/Json.h"
#include "engine/input/TapJudge.h"
#include "net/LoginArea.h"
#include "protocol/LooseFields.h"
#include "protocol/MessageType.h"
#include "protocol/ProtoDic.h"
#include "protocol/RepeatedRequest.h"
#include "protocol/RouteName.h"
#include "ui/text/PlainText.h"
#include "ui/windows/UIManager.h"

BIND(OvrenNetworkManager)

namespace {

// Number of immediate attempts to reconnect; after these, an event reports the lost connection.
constexpr int MAX_RETRY = 1;
// A request is given up after it was lost with this many connections, because it may be their cause.
constexpr int kMaxLostConnections = 5;
constexpr std::string_view kKickRoute = "onKickPlayer";

// Returns whether the request changes something and a callback waits for its result.
bool IsOrder(const auto& waiting) { return waiting.fail && !waiting.isReadOnly; }

// Returns whether the request belongs to the login. If such a request is lost, it isn't repeated, because each new
// connection begins with a new login.
bool IsPartOfLogin(std::string_view route) { return route == RouteName::Login || route == RouteName::Enter; }

}  // namespace

void OvrenNetworkManager::OnDestroy() { CloseNetWork(); }

// ---- The connection ----

void OvrenNetworkManager::StartConnectWebSocket() {
    IsKick = false;
    mWebSocket.openCallback = {this, &OvrenNetworkManager::ConnectionOpen};
    mWebSocket.closeCallback = {this, &OvrenNetworkManager::ConnectionClose};
    mWebSocket.errorCallback = {this, &OvrenNetworkManager::ConnectionError};
    mWebSocket.binaryCallback = {this, [this](std::span<const uint8_t> frame) { DispatchProto(frame); }};
    Connect();
}

void OvrenNetworkManager::Connect() {
    LoseRequests();
    awaitsEntry_ = isEntered_;
    mWebSocket.StartConnectServer();
}

void OvrenNetworkManager::CloseNetWork() { mWebSocket.Close(); }
bool OvrenNetworkManager::IsNetWork() const { return mWebSocket.IsOpen(); }

void OvrenNetworkManager::ConnectionOpen() {
    if (++openedInVain_ <= kMaxLostConnections) currentRetryCount = 0;
    mWebSocket.SendMessage(Protocol::EncodeEmptyData(PackageType::PKG_HANDSHAKE));
}

void OvrenNetworkManager::ConnectionClose() { OvrenDebug::Log("network is close......"); }

void OvrenNetworkManager::ConnectionError(const std::string& reason) {
    OvrenDebug::LogError(fmt::format("{}   network is error.....==={}: {}", IsKick, reqId, reason));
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

void OvrenNetworkManager::Send(std::string_view route, Msg::MessageView message, Waiting waiting, bool isBlock,
                               bool isBlockNow) {
    // If a FetchNowOrFail exists, a read-only request fails without a connection instead of waiting for one. Its
    // response is ignored if the player has gone to another scene meanwhile.
    if (waiting.isReadOnly && fetchNowOrFail_ > 0) {
        waiting.fail = [] { OvrenUtils::ErrorCodeShow(kConnectionLost); };
        waiting.answer = [take = std::move(waiting.answer), scene = AppState::GetGameMode()](std::string_view body) {
            if (scene == AppState::GetGameMode()) take(body);
        };
    }
    if (!IsNetWork() && waiting.fail) {
        ++reqId;
        CallAfter(0, waiting.fail);
        return;
    }
    if (IsOrder(waiting) && inBackground_ == 0) TapJudge::Current().NoteOrder();
    waiting.route = route;
    waiting.body = Msg::ToBytes(message);
    if (route == RouteName::Enter) RepeatLostRequests();
    if (IsNetWork() && CODEC.HasKey() && (!awaitsEntry_ || IsPartOfLogin(route)))
        Send(std::move(waiting));
    else
        lost_.push_back(std::move(waiting));

    if (!isBlock || inBackground_ > 0 || !IsNetWork()) return;
    isShowBlockUI = true;
    if (!UIManager::Instance()) return;
    UIManager::ShowBlockLoadingUI();
    if (isBlockNow) UIManager::ShowBlockLoadingUINow();
}

template <class Look>
void OvrenNetworkManager::ForEachWaiting(const Look& look) const {
    std::ranges::for_each(responseCallback | std::views::values, look);
    std::ranges::for_each(lost_, look);
}

bool OvrenNetworkManager::IsAsking(uint64_t order) const {
    bool isAsking = false;
    ForEachWaiting([&](const Waiting& waiting) { isAsking |= waiting.firstAttempt == order; });
    return isAsking;
}

bool OvrenNetworkManager::IsAsking(std::string_view route, Msg::MessageView message) const {
    const Waiting* last = nullptr;
    ForEachWaiting([&](const Waiting& waiting) {
        if (waiting.route == route) last = &waiting;
    });
    return last && last->body == Msg::ToBytes(message);
}

void OvrenNetworkManager::Send(Waiting waiting) {
    const uint32_t id = ++reqId;
    std::string body = waiting.body;
    if (waiting.firstAttempt)
        RepeatedRequest::Mark(body, waiting.firstAttempt);
    else if (!waiting.isReadOnly)
        waiting.firstAttempt = RepeatedRequest::KeyOf(session_, id);
    const std::string package = mProtocol.EncodeBytesForData(LoginArea::GetRouteName(waiting.route), id, body);
    responseCallback[id] = std::move(waiting);
    mWebSocket.SendMessage(package);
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
    isEntered_ = awaitsEntry_ = false;
    HideBlockUI();
}

// ---- Requests that lost their connection ----

void OvrenNetworkManager::LoseRequests() {
    for (auto& [id, waiting] : std::exchange(responseCallback, {})) {
        if (IsPartOfLogin(waiting.route)) continue;
        ++waiting.lostConnections;
        lost_.push_back(std::move(waiting));
    }
    std::vector<Waiting> hopeless;
    for (Waiting& waiting : std::exchange(lost_, {}))
        (CanRetry(waiting) ? lost_ : hopeless).push_back(std::move(waiting));
    for (const Waiting& waiting : hopeless) Fail(waiting);
}

// Returns whether a lost request may be sent again. This is not allowed after kMaxLostConnections, nor for a read-only
// request that was made while a FetchNowOrFail existed. An order that was sent before also needs a connection with a
// number (`session_`): without it the server could carry the order out twice.
bool OvrenNetworkManager::CanRetry(const Waiting& lost) const {
    if (lost.isReadOnly) return !lost.fail && lost.lostConnections < kMaxLostConnections;
    return lost.lostConnections == 0 || (session_ && lost.lostConnections < kMaxLostConnections);
}

// Repeats lost orders after the login, before the player enters the game. So their responses arrive before the records
// that follow `Enter`, and the client ends with the current records. Read-only requests wait until after `Enter`,
// because their responses are newer still.
void OvrenNetworkManager::RepeatLostRequests() {
    for (Waiting& waiting : std::exchange(lost_, {}))
        if (waiting.lostConnections == 0 || waiting.isReadOnly)
            lost_.push_back(std::move(waiting));
        else if (session_)
            Send(std::move(waiting));
        else
            Fail(waiting);
}

// Sends the requests that had to wait until the player has entered the game, in the order in which they were made.
void OvrenNetworkManager::SendNewRequests() {
    isEntered_ = true;
    awaitsEntry_ = false;
    for (Waiting& waiting : std::exchange(lost_, {})) Send(std::move(waiting));
}

void OvrenNetworkManager::FailLostRequests() {
    for (const Waiting& waiting : std::exchange(lost_, {})) Fail(waiting);
}

void OvrenNetworkManager::Fail(const Waiting& lost) {
    HideBlockUI();
    if (lost.fail) Guarded(*this, "a lost request", lost.fail);
}

// ---- Receiving ----

void OvrenNetworkManager::DispatchProto(std::span<const uint8_t> frame) {
    const bool isOpen = IsNetWork();
    std::string_view rest = AsText(frame);
    Guarded(*this, "a received frame", [&] {
        while (const auto package = PackageProtocol::decode(rest)) DispatchProto(*package, isOpen);
    });
}

void OvrenNetworkManager::DispatchProto(const Package& package, bool isOpen) {
    if (package.type == PackageType::PKG_DATA) return DispatchData(package.body, isOpen);
    if (!isOpen) return;
    if (package.type == PackageType::PKG_HANDSHAKE) SendHandShakeACK(package.body);
    if (package.type == PackageType::PKG_HEARTBEAT) AnswerHeartbeat(package.body);
    if (package.type == PackageType::PKG_KICK) ObeyKick();
}

void OvrenNetworkManager::DispatchData(std::string_view data, bool isOpen) {
    ServerMessage message = Protocol::DeCodeBytesForTarvik(data);
    // After the connection has ended, only one push is still handled: the one with the server's reason for ending it.
    if (!isOpen && message.route != kKickRoute) return;
    CODEC.Decrypt(message.body);
    if (ProtoDic::ContainRoute(message.route))
        DispatchPush(message.route, message.body);
    else
        DispatchAnswer(message);
}

void OvrenNetworkManager::SendHandShakeACK(std::string_view body) {
    const Json handshake = Json::Parse(body);
    const std::string token = handshake["sys"].AsText(), serial = VekCipher::SerialOf(token);
    CODEC.setKey(token);  // keeps the old key if the token contains none
    CODEC.serino = serial;
    const Json* session = handshake.Find("session");
    session_ = session ? session->AsInteger() : 0;
    mWebSocket.SendMessage(Protocol::EncodeEmptyData(PackageType::PKG_HANDSHAKE_ACK));
    OvrenEventManager::SendMessage(EventName::WebSocket_Connect);
}

void OvrenNetworkManager::ObeyKick() {
    // True if the push with the server's reason for removing the player has already arrived.
    const bool isTold = std::exchange(IsKick, true);
    CloseNetWork();
    LoseRequests();
    FailLostRequests();
    if (!isTold) DispatchPush(std::string(kKickRoute), "");
}

void OvrenNetworkManager::AnswerHeartbeat(std::string_view body) {
    OvrenUtils::SyncServerTime(Json::Parse(body)["time"].AsInteger());
    mWebSocket.SendMessage(Protocol::EncodeEmptyData(PackageType::PKG_HEARTBEAT));
}

void OvrenNetworkManager::Add(const Msg::MessageType& type, ServerMsgHandler handler) {
    mHandlerDict[&type].push_back(std::move(handler));
}

void OvrenNetworkManager::DispatchPush(const std::string& route, const std::string& body) {
    const Msg::MessageType& type = ProtoDic::GetProtoTypeByRoute(route);
    const std::string where = "DispatchProto Error:" + std::string(type.name) + "\nException";
    Guarded(where.c_str(), [&] {
        const Msg::AnyMessage message = ProtoDic::ParseBytesData(body, type);
        MakeNamesPlain(message);
        const auto found = mHandlerDict.find(&type);
        if (found == mHandlerDict.end()) return;
        const auto handlers = found->second;  // a copy, because a handler may log in again, which clears the list
        for (const ServerMsgHandler& handler : handlers) Guarded(where.c_str(), [&] { handler(message); });
    });
}

void OvrenNetworkManager::MakeNamesPlain(Msg::AnyMessage message) {
    Msg::ForEachText(message, [](const Msg::MessageType& owner, std::string_view field, std::string& text) {
        // Names of offers keep their markup, for example colours, because they come from the operators.
        const bool isOffer = &owner == &Msg::RechargeGiftInfo::Descriptor;
        if (!isOffer && (field.ends_with("name") || field.ends_with("Name"))) text = AsPlainText(text);
    });
}

void OvrenNetworkManager::DispatchAnswer(const ServerMessage& message) {
    const auto found = responseCallback.find(message.id);
    if (found == responseCallback.end()) {
        // A late response without a waiting request is only a warning. A push of an unknown type is an error.
        const std::string line = "未知协议号,Route=" + message.route;
        return message.route.empty() ? OvrenDebug::LogWarning(line) : OvrenDebug::LogError(line);
    }
    const Waiting waiting = std::move(found->second);
    responseCallback.erase(found);
    const bool isRefusedLogin =
        waiting.route == RouteName::Login && Msg::ParseFrom<Msg::LoginResult>(message.body)->errorCode > 0;
    if (waiting.route == RouteName::Enter || isRefusedLogin) openedInVain_ = 0;
    HideBlockUI();  // before the callback, which may send the next order and cover the screen again
    if (IsOrder(waiting)) TapJudge::Current().NoteAnswer();
    Guarded("responseCallback Error", [&] { waiting.answer(message.body); });
    // After a successful `Enter` the player is in the game, and the server accepts the other requests.
    if (waiting.route == RouteName::Enter && Msg::ParseFrom<Msg::Result>(message.body)->errorCode < 1)
        SendNewRequests();
}
