#include "server/host/Session.h"

#include "engine/data/Json.h"
#include "server/host/WebServer.h"

namespace server {

namespace {
// In seconds. kHeartbeatInterval: time between two heartbeats. kOvertaken: delay of a package that later ones should
// overtake, for the fault `reorder`. kToShakeHands: longest time for the handshake.
constexpr double kHeartbeatInterval = 10, kOvertaken = 0.05, kToShakeHands = 60;
constexpr int kMaxUnanswered = 3;
constexpr int kRequestsInATurn = 32;    // requests of one client in a turn; then other clients are served
constexpr double kLongestTurn = 0.005;  // seconds for one client's requests in a turn; then other clients are served
// Largest number of a client's requests that may wait, and largest number of bytes that they may have together.
constexpr size_t kMaxWaiting = 1024, kMaxWaitingBytes = 1 << 20;
}  // namespace

Session::Session(std::shared_ptr<Socket> socket, int64_t number, Faults& faults)
    : number(number), socket_(std::move(socket)), faults_(faults), dice_(static_cast<uint32_t>(number)) {
    socket_->onMessage = [this](std::span<const uint8_t> frame) { ReceiveFrame(frame); };
    socket_->onEnd = [this] { isOver_ = true; };
}

Session::~Session() { socket_->onMessage = nullptr, socket_->onEnd = nullptr; }

// ---- Receiving ----

// Decodes a frame and serves its requests. Closes the connection if the frame is malformed.
void Session::ReceiveFrame(std::span<const uint8_t> frame) {
    if (isOver_) return;
    std::string_view rest = AsText(frame);
    const bool isSound = Guarded("a client's frame", [&] {
        while (const auto package = PackageProtocol::decode(rest)) HandlePackage(*package);
        if (!rest.empty()) throw ProtocolError("a frame ends within a package");
    });
    isSound ? ServeRequests() : Cut();
}

// Serves waiting requests. The pushes and the response of a request travel in one frame, so that the connection can't
// break between them.
void Session::ServeRequests() {
    for (; !isOver_ && !inbox_.empty() && served_ < kRequestsInATurn && spent_ < kLongestTurn; ++served_) {
        const double start = Clock::RealTime();
        ServerMessage request = std::move(inbox_.front());
        inbox_.pop_front();
        waitingBytes_ -= request.body.size();
        isServing_ = true;
        if (!Guarded("a client's request", [&] { onRequest(std::move(request)); })) Cut();
        isServing_ = false;
        Flush();
        spent_ += Clock::RealTime() - start;
    }
}

void Session::HandlePackage(const Package& package) {
    switch (package.type) {
        case PackageType::PKG_HANDSHAKE:
            if (state_ != State::New) throw ProtocolError("a second handshake");
            return SendKey();
        case PackageType::PKG_HANDSHAKE_ACK:
            if (state_ == State::New) throw ProtocolError("the handshake has not begun");
            state_ = State::Ready;
            return;
        case PackageType::PKG_HEARTBEAT: unanswered_ = 0; return;
        case PackageType::PKG_DATA: break;
        default: throw ProtocolError("an unknown kind of package");
    }
    if (state_ != State::Ready) throw ProtocolError("a request before the handshake");
    auto request = MessageProtocol::decodeForServer(package.body);
    if (!request) throw ProtocolError("not a request");
    cipher_.Encrypt(request->body);  // decrypts the body: with this cipher, encrypting a second time restores the text
    waitingBytes_ += request->body.size();
    inbox_.push_back(*std::move(request));
    if (inbox_.size() > kMaxWaiting || waitingBytes_ > kMaxWaitingBytes)
        throw ProtocolError("too many requests at once");
}

// ---- Sending ----

// Sends the key and the connection's number. With the number, the client can refer to a request whose response was
// lost.
void Session::SendKey() {
    Json body;
    body.Set("sys", cipher_.MakeKey());
    if (!faults_.isNameless) body.Set("session", number);
    state_ = State::KeySent;
    Send(PackageProtocol::encode(PackageType::PKG_HANDSHAKE, body.ToText()));
}

void Session::SendHeartbeat() {
    nextHeartbeat_ = Clock::RealTime() + kHeartbeatInterval;
    if (unanswered_++ == kMaxUnanswered) return Cut();
    Json body;
    body.Set("time", std::llrint(Clock::UnixTime()));
    Send(PackageProtocol::encode(PackageType::PKG_HEARTBEAT, body.ToText()));
}

void Session::Answer(uint32_t id, std::string body) {
    SendMessage({.type = MessageType::MSG_RESPONSE, .id = id, .body = std::move(body)});
}

void Session::Push(const std::string& route, std::string body) {
    SendMessage({.type = MessageType::MSG_PUSH, .route = route, .body = std::move(body)});
}

void Session::SendMessage(ServerMessage message) {
    cipher_.Decrypt(message.body);  // encrypts the body: the client's Decrypt then restores the text
    const double delay = message.type == MessageType::MSG_PUSH ? faults_.pushDelay : 0;
    Send(PackageProtocol::encode(PackageType::PKG_DATA, MessageProtocol::encode(message)), delay);
}

void Session::Kick() {
    Send(PackageProtocol::encode(PackageType::PKG_KICK, ""));
    Flush();
    socket_->Close();
    isOver_ = true;
}

void Session::Cut() {
    socket_->Cut();
    isOver_ = true;
}

void Session::Send(std::string package, double delay) {
    if (isOver_) return;
    const bool isLast = faults_.packagesLeft >= 0 && faults_.packagesLeft-- == 0;
    if (isLast || Happens(faults_.cut)) return Cut();
    if (Happens(faults_.drop)) return;
    if (Happens(faults_.garble)) package[dice_() % package.size()] ^= static_cast<char>(1 + dice_() % 255);
    const double time = Clock::RealTime() + faults_.delay + delay + (Happens(faults_.reorder) ? kOvertaken : 0);
    outbox_.emplace(time, std::move(package));
    if (!isServing_) Flush();
}

void Session::Flush() {
    std::string frame;
    while (!outbox_.empty() && outbox_.begin()->first <= Clock::RealTime())
        frame += outbox_.extract(outbox_.begin()).mapped();
    if (!frame.empty() && !isOver_) socket_->Send(AsBytes(frame));
}

void Session::Work() {
    if (isOver_) return;
    if (state_ != State::Ready && Clock::RealTime() - since_ > kToShakeHands) return Cut();
    served_ = 0;
    spent_ = 0;
    ServeRequests();
    Flush();
    if (state_ == State::Ready && Clock::RealTime() >= nextHeartbeat_) SendHeartbeat();
}

}  // namespace server
