#include "server/host/WebServer.h"

#include <boost/asio/co_spawn.hpp>
#include <boost/asio/detached.hpp>
#include <boost/asio/io_context.hpp>
#include <boost/asio/ip/tcp.hpp>
#include <boost/asio/redirect_error.hpp>
#include <boost/asio/ssl.hpp>
#include <boost/asio/steady_timer.hpp>
#include <boost/asio/use_awaitable.hpp>
#include <boost/beast/core.hpp>
#include <boost/beast/http.hpp>
#include <boost/beast/websocket.hpp>
#include <boost/beast/websocket/ssl.hpp>

namespace server {

namespace asio = boost::asio;
namespace beast = boost::beast;
namespace http = beast::http;
using asio::use_awaitable;
using asio::ip::tcp;

namespace {

using MachineTime = std::chrono::steady_clock;

// Largest number of network operations that one Poll carries out, so that it returns however much the clients send.
constexpr int kMaxStepsInAPoll = 4096;
// If a new connection can't be accepted, for example because too many files are open, the server waits this long before
// it accepts the next one.
constexpr auto kDoorPause = std::chrono::milliseconds(100);
constexpr char kTlsGreeting = 0x16;  // first byte that a client sends if it wants TLS
constexpr int kFull = 503;

std::string Unescape(std::string_view text) {
    std::string plain;
    for (size_t i = 0; i < text.size(); ++i) {
        int code = 0;
        if (text[i] == '%' && i + 2 < text.size() &&
            std::from_chars(text.data() + i + 1, text.data() + i + 3, code, 16).ptr == text.data() + i + 3) {
            plain += static_cast<char>(code);
            i += 2;
        } else {
            plain += text[i] == '+' ? ' ' : text[i];
        }
    }
    return plain;
}

WebRequest ToRequest(const http::request<http::string_body>& message) {
    WebRequest request;
    request.method = std::string(message.method_string());
    request.body = message.body();
    for (const auto& field : message) {
        request.headers[ToLower(std::string(field.name_string()))] = std::string(field.value());
    }
    std::string_view target(message.target().data(), message.target().size());
    const size_t mark = std::min(target.find('?'), target.size());
    request.path = Unescape(target.substr(0, mark));
    for (std::string_view rest = target.substr(std::min(mark + 1, target.size())); !rest.empty();) {
        const std::string_view pair = rest.substr(0, rest.find('&'));
        rest.remove_prefix(std::min(pair.size() + 1, rest.size()));
        const size_t equals = std::min(pair.find('='), pair.size());
        request.query[Unescape(pair.substr(0, equals))] = Unescape(pair.substr(std::min(equals + 1, pair.size())));
    }
    return request;
}

// If the client asks for the rest of a file, removes the part that it has already from the response.
void SkipKnownPart(const WebRequest& request, WebAnswer& answer) {
    const auto range = request.headers.find("range");
    if (range == request.headers.end() || answer.status != 200 || !range->second.starts_with("bytes=")) return;
    const std::string& text = range->second;
    size_t first = 0;
    const auto [end, error] = std::from_chars(text.data() + 6, text.data() + text.size(), first);
    if (error != std::errc() || std::string_view(end, text.data() + text.size()) != "-") return;
    const size_t whole = answer.body.size();
    answer.status = first < whole ? 206 : 416;
    answer.headers["Content-Range"] =
        first < whole ? fmt::format("bytes {}-{}/{}", first, whole - 1, whole) : fmt::format("bytes */{}", whole);
    answer.body.erase(0, first);
}

std::string ToHttp(const WebAnswer& answer, bool keepAlive) {
    if (answer.raw) return *answer.raw;
    http::response<http::string_body> message(static_cast<http::status>(answer.status), 11, answer.body);
    for (const auto& [name, value] : answer.headers) message.set(name, value);
    message.keep_alive(keepAlive);
    message.prepare_payload();
    std::ostringstream wire;
    wire << message;
    return std::move(wire).str();
}

// An HTTP connection that hasn't become a web socket. `since` is when it began, or when its last response was finished.
struct Visit {
    int descriptor;
    bool isServed = false;  // true while the client waits for its response; false while the server waits for a request
    MachineTime::time_point since = MachineTime::now();
};

template <class Stream>
class SocketOf : public Socket, public std::enable_shared_from_this<SocketOf<Stream>> {
public:
    SocketOf(Stream stream, const WebServer::Limits& limits)
        : stream_(std::move(stream)), maxUnread_(limits.maxUnread) {
        stream_.binary(true);
        stream_.read_message_max(limits.largestMessage);
        const auto patience = std::chrono::milliseconds(std::llround(limits.patience * 1000));
        // The timeout counts only for the opening and the closing handshake. In between, a web socket may be silent for
        // any time: the game server itself closes those whose clients have gone.
        stream_.set_option(
            beast::websocket::stream_base::timeout{patience, beast::websocket::stream_base::none(), false});
    }

    void Send(std::span<const uint8_t> message) override {
        unread_ += message.size();
        if (unread_ > maxUnread_) return Cut();
        outbox_.emplace_back(message.begin(), message.end());
        if (outbox_.size() == 1) Run(WriteAll());
    }
    void Close() override {
        isClosing_ = true;
        if (outbox_.empty()) Run(SayGoodbye());
    }
    void Cut() override {
        beast::error_code ignored;
        beast::get_lowest_layer(stream_).close(ignored);
    }
    void SendRaw(std::string bytes) override { Run(WriteRaw(std::move(bytes))); }

    asio::awaitable<void> Listen(http::request<http::string_body> greeting, std::function<void()> onOpen) {
        co_await stream_.async_accept(greeting, use_awaitable);
        onOpen();
        try {
            for (;;) {
                beast::flat_buffer message;
                co_await stream_.async_read(message, use_awaitable);
                const auto data = message.cdata();
                if (onMessage) onMessage(std::span(static_cast<const uint8_t*>(data.data()), data.size()));
            }
        } catch (const boost::system::system_error&) {
            if (onEnd) onEnd();
        }
    }

private:
    // Runs a coroutine, such as one that sends a message, beside Listen. Its errors are ignored: if the connection
    // breaks, Listen notices that, too, and calls `onEnd`.
    void Run(asio::awaitable<void> work) {
        asio::co_spawn(stream_.get_executor(), std::move(work),
                       [self = this->shared_from_this()](std::exception_ptr) {});
    }
    asio::awaitable<void> WriteAll() {
        while (!outbox_.empty()) {
            co_await stream_.async_write(asio::buffer(outbox_.front()), use_awaitable);
            unread_ -= outbox_.front().size();
            outbox_.pop_front();
        }
        if (isClosing_) co_await SayGoodbye();
    }
    asio::awaitable<void> WriteRaw(std::string bytes) {
        co_await asio::async_write(stream_.next_layer(), asio::buffer(bytes), use_awaitable);
    }
    asio::awaitable<void> SayGoodbye() {
        co_await stream_.async_close(beast::websocket::close_code::normal, use_awaitable);
    }

    beast::websocket::stream<Stream> stream_;
    std::deque<engine::Bytes> outbox_;
    size_t maxUnread_, unread_ = 0;
    bool isClosing_ = false;  // whether the connection closes once the outbox is empty
};

}  // namespace

struct WebServer::Work {
    Work(WebServer& server, int port, Identity identity)
        : server(server),
          identity(std::move(identity)),
          door(io, {asio::ip::address_v4::loopback(), static_cast<uint16_t>(port)}),
          nextPoll(io) {
        tls.use_private_key(asio::buffer(this->identity.key), asio::ssl::context::pem);
        tls.use_certificate(asio::buffer(this->identity.certificate), asio::ssl::context::pem);
        asio::co_spawn(io, Welcome(), asio::detached);
    }

    asio::awaitable<void> Welcome() {
        for (;;) {
            beast::error_code refused;
            tcp::socket client = co_await door.async_accept(asio::redirect_error(use_awaitable, refused));
            if (refused) {
                asio::steady_timer pause(io, kDoorPause);
                co_await pause.async_wait(use_awaitable);
            } else {
                if (visits.size() >= server.limits.maxVisits) DropIdlest();
                asio::co_spawn(io, Serve(std::move(client)), asio::detached);
            }
        }
    }

    // If there are too many connections, closes the one that has been silent longest. Connections that wait for a
    // response are closed only if there are no others.
    void DropIdlest() {
        std::erase_if(visits, [](const auto& known) { return known.expired(); });
        const auto rank = [](const std::weak_ptr<Visit>& known) {
            const auto visit = known.lock();
            return std::pair(visit->isServed, visit->since);
        };
        const auto idlest = std::ranges::min_element(visits, {}, rank);
        if (idlest == visits.end() || visits.size() < server.limits.maxVisits) return;
        ::shutdown(idlest->lock()->descriptor, SHUT_RDWR);
        visits.erase(idlest);
    }

    void DropIdlers() {
        const std::chrono::duration<double> patience(server.limits.patience);
        std::erase_if(visits, [&](const std::weak_ptr<Visit>& known) {
            const auto visit = known.lock();
            if (visit && MachineTime::now() - visit->since > patience) ::shutdown(visit->descriptor, SHUT_RDWR);
            return !visit;
        });
    }

    asio::awaitable<void> Serve(tcp::socket client) {
        auto visit = std::make_shared<Visit>(client.native_handle());
        visits.push_back(visit);
        co_await client.async_wait(tcp::socket::wait_read, use_awaitable);
        char first = 0;
        client.receive(asio::buffer(&first, 1), tcp::socket::message_peek);
        client.set_option(tcp::no_delay(true));
        if (first != kTlsGreeting) co_return co_await Talk(std::move(client), std::move(visit));
        asio::ssl::stream<tcp::socket> secured(std::move(client), tls);
        co_await secured.async_handshake(asio::ssl::stream_base::server, use_awaitable);
        co_await Talk(std::move(secured), std::move(visit));
    }

    template <class Stream>
    asio::awaitable<void> Talk(Stream stream, std::shared_ptr<Visit> visit) {
        beast::flat_buffer buffer;
        for (bool goesOn = true; goesOn;) {
            visit->since = MachineTime::now();
            visit->isServed = false;
            http::request_parser<http::string_body> parser;
            parser.body_limit(server.limits.largestMessage);
            co_await http::async_read(stream, buffer, parser, use_awaitable);
            visit->isServed = true;
            const auto message = parser.release();
            const WebRequest request = ToRequest(message);
            const bool isForSocket = beast::websocket::is_upgrade(message) && server.onSocket;
            // Closes the connection if a browser asks for a web socket. Otherwise any web page that is open on this
            // machine could play on the game server. Browsers send the field "origin", and the game's client doesn't.
            if (isForSocket && message.find(http::field::origin) != message.end()) co_return;
            if (isForSocket && server.hasRoomForSocket()) {
                visit = nullptr;
                const auto socket = std::make_shared<SocketOf<Stream>>(std::move(stream), server.limits);
                co_return co_await socket->Listen(message, [&] { server.onSocket(socket, request); });
            }
            WebAnswer answer = isForSocket        ? WebAnswer{.status = kFull}
                            : server.onRequest ? server.onRequest(request)
                                                  : WebAnswer{.status = 404};
            SkipKnownPart(request, answer);
            goesOn = message.keep_alive() && !answer.raw && answer.cutAfter == std::string::npos;
            co_await Write(stream, ToHttp(answer, goesOn).substr(0, answer.cutAfter), answer.bytesPerPoll);
        }
        beast::error_code ignored;
        beast::get_lowest_layer(stream).shutdown(tcp::socket::shutdown_both, ignored);
    }

    template <class Stream>
    asio::awaitable<void> Write(Stream& stream, std::string wire, size_t bytesPerPoll) {
        const size_t step = bytesPerPoll > 0 ? bytesPerPoll : wire.size();
        for (size_t sent = 0; sent < wire.size(); sent += step) {
            co_await asio::async_write(stream, asio::buffer(wire.data() + sent, std::min(step, wire.size() - sent)),
                                       use_awaitable);
            if (bytesPerPoll == 0) continue;
            beast::error_code interrupted;
            nextPoll.expires_at(asio::steady_timer::time_point::max());
            co_await nextPoll.async_wait(asio::redirect_error(use_awaitable, interrupted));
        }
    }

    WebServer& server;
    asio::io_context io{1};
    asio::ssl::context tls{asio::ssl::context::tls_server};
    Identity identity;
    std::vector<std::weak_ptr<Visit>> visits;
    tcp::acceptor door;
    // Slow responses wait for this timer before they send their next bytes. It never expires by itself: each Poll
    // cancels it.
    asio::steady_timer nextPoll;
};

WebServer::WebServer(int port, Identity identity) : work_(std::make_unique<Work>(*this, port, std::move(identity))) {}
WebServer::~WebServer() = default;

void WebServer::Poll(double patience) {
    work_->nextPoll.cancel();
    if (patience > 0) work_->io.run_one_for(std::chrono::milliseconds(std::llround(patience * 1000)));
    for (int step = 0; step < kMaxStepsInAPoll && work_->io.poll_one() > 0;) ++step;
    work_->DropIdlers();
    work_->io.restart();
}

int WebServer::Port() const { return work_->door.local_endpoint().port(); }
std::string WebServer::Address(const std::string& scheme) const {
    return fmt::format("{}://localhost:{}/", scheme, Port());
}
const std::string& WebServer::Certificate() const { return work_->identity.certificate; }

}  // namespace server
