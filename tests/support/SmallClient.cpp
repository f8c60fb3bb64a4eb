#include "tests/support/SmallClient.h"

#include <boost/asio/io_context.hpp>
#include <boost/asio/ip/tcp.hpp>
#include <boost/asio/ssl.hpp>
#include <boost/beast/core.hpp>
#include <boost/beast/websocket.hpp>
#include <boost/beast/websocket/ssl.hpp>

#include "engine/data/Json.h"
#include "protocol/Protocol.h"
#include "protocol/VekCipher.h"

namespace asio = boost::asio;
using asio::ip::tcp;

struct SmallClient::Link {
    asio::io_context io;
    asio::ssl::context tls{asio::ssl::context::tls_client};
    boost::beast::websocket::stream<asio::ssl::stream<tcp::socket>> stream{io, tls};
    VekCipher cipher;
    Protocol protocol{cipher};
    uint32_t lastRequest = 0;
    std::optional<std::string> answer;  // to it
};

SmallClient::SmallClient(int port, const std::string& account, const std::string& token)
    : link_(std::make_unique<Link>()) {
    auto& stream = link_->stream;
    auto& socket = stream.next_layer().next_layer();
    socket.connect({asio::ip::address_v4::loopback(), static_cast<uint16_t>(port)});
    socket.set_option(tcp::no_delay(true));
    stream.next_layer().handshake(asio::ssl::stream_base::client);
    stream.handshake("localhost", "/");
    stream.binary(true);
    stream.read_message_max(64 << 20);
    Send(Protocol::EncodeEmptyData(PackageType::PKG_HANDSHAKE));
    while (!link_->cipher.HasKey()) Hear();
    Send(Protocol::EncodeEmptyData(PackageType::PKG_HANDSHAKE_ACK));

    Msg::Login login;
    login.account = account;
    login.password = token;
    const auto result = Msg::ParseFrom<Msg::LoginResult>(Ask("Login.Login", login));
    if (result->errorCode > 0) throw std::runtime_error(fmt::format("{} is refused: {}", account, result->errorCode));
    Ask("Area.Enter", Msg::EnterGame{.uid = result->playerUid});
}

SmallClient::~SmallClient() = default;

void SmallClient::Send(std::string_view frame) { link_->stream.write(asio::buffer(frame)); }

std::string SmallClient::Ask(std::string_view route, Msg::MessageView request) {
    std::string body;
    Msg::WriteTo(body, request);
    link_->answer.reset();
    Send(link_->protocol.EncodeBytesForData(route, ++link_->lastRequest, body));
    while (!link_->answer) Hear();
    return *std::move(link_->answer);
}

void SmallClient::Hear() {
    boost::beast::flat_buffer frame;
    link_->stream.read(frame);
    std::string_view rest(static_cast<const char*>(frame.data().data()), frame.size());
    while (const auto package = PackageProtocol::decode(rest)) {
        if (package->type == PackageType::PKG_HEARTBEAT) Send(Protocol::EncodeEmptyData(PackageType::PKG_HEARTBEAT));
        if (package->type == PackageType::PKG_HANDSHAKE) {
            const std::string key = Json::Parse(std::string(package->body))["sys"].AsText();
            link_->cipher.setKey(key);
            link_->cipher.serino = VekCipher::SerialOf(key);
        }
        if (package->type != PackageType::PKG_DATA) continue;
        ServerMessage message = Protocol::DeCodeBytesForTarvik(package->body);
        link_->cipher.Decrypt(message.body);
        if (message.type == MessageType::MSG_PUSH)
            records_[message.route] = std::move(message.body);
        else if (message.id == link_->lastRequest)
            link_->answer = std::move(message.body);
    }
}
