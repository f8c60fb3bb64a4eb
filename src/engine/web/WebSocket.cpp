#include "engine/web/WebSocket.h"

#include <boost/asio/co_spawn.hpp>
#include <boost/asio/connect.hpp>
#include <boost/asio/io_context.hpp>
#include <boost/asio/ip/tcp.hpp>
#include <boost/asio/ssl.hpp>
#include <boost/asio/use_awaitable.hpp>
#include <boost/beast/core.hpp>
#include <boost/beast/websocket.hpp>
#include <boost/beast/websocket/ssl.hpp>
#include <deque>

#include "engine/Engine.h"
#include "engine/web/Network.h"
#include "engine/web/Url.h"

namespace engine {

namespace asio = boost::asio;
namespace beast = boost::beast;
using asio::use_awaitable;
using asio::ip::tcp;

namespace {

// Limits in seconds: for connecting, for closing, and for the server's silence. After kToSaySomething without a
// message, the client pings the server. After the same time without an answer, the connection ends.
constexpr double kToConnect = 10, kToClose = 3, kToSaySomething = 20;
constexpr double kSecondsPerFrame = 0.008;
constexpr size_t kLargestMessage = 32 << 20;

std::string Describe(const std::exception_ptr& failure) {
    try {
        std::rethrow_exception(failure);
    } catch (const std::exception& reason) {
        return reason.what();
    }
}

}  // namespace

// The connection itself. It exists until the connection has ended and its last task is done.
struct WebSocket::Link : std::enable_shared_from_this<Link> {
    enum class State { Connecting, Open, Closing, Ended };

    Link(asio::io_context& context, Url target)
        : io(context), url(std::move(target)), tls(asio::ssl::context::tls_client), stream(context, tls) {}

    asio::awaitable<void> Live();
    asio::awaitable<void> WriteAll();
    asio::awaitable<void> Ping() { co_await stream.async_ping({}, use_awaitable); }
    asio::awaitable<void> SayGoodbye() {
        co_await stream.async_close(beast::websocket::close_code::normal, use_awaitable);
    }

    // Starts a coroutine that uses this connection, for example to send a message, without waiting for it. If the
    // coroutine throws, the connection ends.
    void Run(asio::awaitable<void> work) {
        asio::co_spawn(io, std::move(work), [self = shared_from_this()](std::exception_ptr failure) {
            if (failure) self->End(Describe(failure));
        });
    }
    void Heard() {
        lastSign = Clock::RealTime();
        pinged = false;
    }
    void CheckPatience();
    void End(const std::string& reason);

    asio::io_context& io;
    Url url;
    asio::ssl::context tls;
    beast::websocket::stream<asio::ssl::stream<tcp::socket>> stream;
    std::deque<Bytes> outbox;
    Ref<WebSocket> socket;  // the object that game code uses; null once the connection has ended
    State state = State::Connecting;
    bool wasOpen = false, pinged = false;
    // Real time from which the server's silence is measured: that of its last message, of the last ping to it, or of
    // the last change of `state`.
    double lastSign = Clock::RealTime();
};

class WebSocketClient : public Module {
public:
    ~WebSocketClient() override {
        for (const auto& link : links_) link->socket = nullptr;
    }
    void OnPhase(Phase phase) override {
        if (phase != Phase::Network || links_.empty()) return;
        Work();
        const auto now = links_;
        for (const auto& link : now) link->CheckPatience();
        Work();  // sends the pings that CheckPatience has requested, without waiting for the next frame
        std::erase_if(links_, [](const auto& link) { return link->state == WebSocket::Link::State::Ended; });
    }
    Ref<WebSocket> Connect(Url url) {
        auto link = std::make_shared<WebSocket::Link>(io_, std::move(url));
        links_.push_back(link);
        link->socket = MakeRef<WebSocket>(link);
        link->Run(link->Live());
        return link->socket;
    }

private:
    // Sends and receives data, but only for a short time, so that the frame isn't delayed. Data that is left over stays
    // in the system's buffers, which slows down the server.
    void Work() {
        const double end = Clock::RealTime() + kSecondsPerFrame;
        while (io_.poll_one() > 0 && Clock::RealTime() < end) {
        }
        io_.restart();
    }
    asio::io_context io_{1};
    std::vector<std::shared_ptr<WebSocket::Link>> links_;
};

asio::awaitable<void> WebSocket::Link::Live() {
    if (url.scheme != "wss" || url.host.empty()) throw std::invalid_argument("not the address of a web socket");
    Network::UseTrusted(tls.native_handle());
    auto& secured = stream.next_layer();
    secured.set_verify_mode(asio::ssl::verify_peer);
    secured.set_verify_callback(asio::ssl::host_name_verification(url.host));
    SSL_set_tlsext_host_name(secured.native_handle(), url.host.c_str());
    stream.read_message_max(kLargestMessage);
    stream.binary(true);
    stream.control_callback([this](beast::websocket::frame_type, beast::string_view) { Heard(); });

    tcp::resolver resolver(io);
    const auto places = co_await resolver.async_resolve(url.host, url.port, use_awaitable);
    co_await asio::async_connect(secured.next_layer(), places, use_awaitable);
    secured.next_layer().set_option(tcp::no_delay(true));
    co_await secured.async_handshake(asio::ssl::stream_base::client, use_awaitable);
    co_await stream.async_handshake(url.host + ":" + url.port, url.target, use_awaitable);
    if (state != State::Connecting) co_return;

    state = State::Open;
    wasOpen = true;
    Heard();
    Guarded("a web socket that opens", [&] { socket->onOpen(); });
    while (state != State::Ended) {
        beast::flat_buffer message;
        co_await stream.async_read(message, use_awaitable);
        Heard();
        const auto data = message.cdata();
        if (stream.got_binary() && socket)
            Guarded("a web socket's message", [&, kept = socket] {
                kept->onMessage(std::span(static_cast<const uint8_t*>(data.data()), data.size()));
            });
    }
}

asio::awaitable<void> WebSocket::Link::WriteAll() {
    while (!outbox.empty()) {
        co_await stream.async_write(asio::buffer(outbox.front()), use_awaitable);
        outbox.pop_front();
    }
}

void WebSocket::Link::CheckPatience() {
    const double quiet = Clock::RealTime() - lastSign;
    if (state == State::Connecting && quiet > kToConnect) End("the server does not answer");
    if (state == State::Closing && (!wasOpen || quiet > kToClose)) End("");
    if (state != State::Open || quiet <= kToSaySomething) return;
    if (pinged) return End("the server has fallen silent");
    Heard();
    pinged = true;
    Run(Ping());
}

void WebSocket::Link::End(const std::string& reason) {
    if (state == State::Ended) return;
    const bool asked = state == State::Closing;
    state = State::Ended;
    beast::error_code ignored;
    beast::get_lowest_layer(stream).close(ignored);
    const Ref<WebSocket> ended = std::exchange(socket, nullptr);
    Guarded("a web socket that ends", [&] { asked ? ended->onClosed() : ended->onError(reason); });
}

WebSocket::WebSocket(std::weak_ptr<Link> link) : link_(std::move(link)) {}

Ref<WebSocket> WebSocket::Connect(const std::string& address) {
    return Engine::Get<WebSocketClient>().Connect(Url::Parse(address).value_or(Url()));
}

bool WebSocket::IsOpen() const {
    const auto link = link_.lock();
    return link && link->state == Link::State::Open;
}

bool WebSocket::Send(std::span<const uint8_t> message) {
    if (!IsOpen()) return false;
    const auto link = link_.lock();
    link->outbox.emplace_back(message.begin(), message.end());
    if (link->outbox.size() == 1) link->Run(link->WriteAll());
    return true;
}

void WebSocket::Close() {
    const auto link = link_.lock();
    if (!link || link->state >= Link::State::Closing) return;
    const bool open = link->state == Link::State::Open;
    link->state = Link::State::Closing;
    link->Heard();
    if (open) link->Run(link->SayGoodbye());
}

}  // namespace engine
