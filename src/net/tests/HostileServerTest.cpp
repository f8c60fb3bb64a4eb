#include <gmock/gmock.h>
#include <malloc.h>

#include "engine/data/Json.h"
#include "protocol/MessageType.h"
#include "protocol/Package.h"
#include "protocol/RouteName.h"
#include "protocol/VekCipher.h"
#include "server/host/WebServer.h"
#include "tests/support/OnlineTest.h"

namespace {

// Makes the false and malformed data of a server that wants to harm the client.
class Liar {
public:
    explicit Liar(VekCipher& cipher) : cipher_(cipher) {}

    std::string Speak() {
        std::string frame;
        for (int packages = Pick(4); packages >= 0; --packages) frame += SpeakPackage();
        for (int faults = Pick(12) - 8; faults > 0 && !frame.empty(); --faults) {
            const size_t place = Pick(static_cast<int>(frame.size()));
            if (Pick(2) == 0)
                frame[place] = static_cast<char>(Pick(256));
            else
                frame.resize(place);
        }
        return frame;
    }
    int Pick(int count) { return std::uniform_int_distribution(0, count - 1)(dice_); }

private:
    std::string Rubbish(int length) {
        std::string bytes(static_cast<size_t>(Pick(length)), ' ');
        for (char& byte : bytes) byte = static_cast<char>(Pick(256));
        return bytes;
    }
    std::string SpeakPackage() {
        static const std::vector<std::string> handshakes = {"{}",
                                                            "[]",
                                                            "{\"sys\": 1}",
                                                            "{\"sys\": \"abc\"}",
                                                            "{\"sys\": \"AAAA\", \"session\": \"x\"}",
                                                            "{\"time\": 1e300}",
                                                            "{\"time\": -5}",
                                                            std::string(5000, '[')};
        switch (Pick(4)) {
            case 0: return PackageProtocol::encode(PackageType::PKG_HANDSHAKE, handshakes[Pick(8)]);
            case 1: return PackageProtocol::encode(PackageType::PKG_HEARTBEAT, handshakes[Pick(8)]);
            case 2: return PackageProtocol::encode(PackageType::PKG_DATA, Rubbish(50));
            default: return PackageProtocol::encode(PackageType::PKG_DATA, SpeakMessage());
        }
    }
    std::string SpeakMessage() {
        ServerMessage message{.type = MessageType::MSG_RESPONSE, .id = static_cast<uint32_t>(Pick(9))};
        if (Pick(2) == 0) {
            const auto types = Msg::AllTypes();
            message.type = MessageType::MSG_PUSH;
            message.route = "on" + std::string(types[Pick(static_cast<int>(types.size()))]->name);
        }
        message.body = Rubbish(Pick(100) == 0 ? 100'000 : 200);
        cipher_.Decrypt(message.body);
        return MessageProtocol::encode(message);
    }

    VekCipher& cipher_;
    std::mt19937 dice_{7};
};

class HostileServerTest : public OnlineTest {
protected:
    HostileServerTest() {
        KillServer();
        Network::Trust(web.Certificate());
        OvrenConstant::SERVER_URL = LocalizedString::ServerURL({web.Address("https")});
        web.onSocket = [this](std::shared_ptr<server::Socket> socket, const server::WebRequest&) {
            client = socket;
            client->onMessage = [](std::span<const uint8_t>) {};
            Json handshake;
            handshake.Set("sys", cipher.MakeKey());
            handshake.Set("session", 1);
            client->Send(AsBytes(PackageProtocol::encode(PackageType::PKG_HANDSHAKE, handshake.ToText())));
        };
    }
    VekCipher cipher;
    server::WebServer web;
    std::shared_ptr<server::Socket> client;
};

TEST_F(HostileServerTest, RubbishNeitherEndsTheGameNorFillsItsMemory) {
    const auto end = std::chrono::steady_clock::now() + std::chrono::seconds(1);
    const auto before = SetLogSink([](LogLevel, std::string_view) {});
    OvrenNetworkManager::Instance()->StartConnectWebSocket();
    Liar liar(cipher);
    size_t atFirst = 0;
    for (int round = 0; round < 400 || std::chrono::steady_clock::now() < end; ++round) {
        if (client && liar.Pick(500) == 0) std::exchange(client, nullptr)->SendRaw("no frame at all");
        for (int i = 0; client && i < 20; ++i) client->Send(AsBytes(liar.Speak()));
        OvrenNetworkManager::Instance()->SendMessageByWebSocket(
            RouteName::GetServerTime, Msg::ServerTimeInfo{}, [](const Msg::ServerTimeInfo&) {}, true);
        web.Poll();
        engine.Frame(0.1);
        if (OvrenNetworkManager::Instance()->IsKick) OvrenNetworkManager::Instance()->StartConnectWebSocket();
        if (round == 200) atFirst = mallinfo2().uordblks;
    }
    SetLogSink(before);
    EXPECT_LT(mallinfo2().uordblks, atFirst + (20 << 20));

    // After all this the client still works with an honest server.
    StartServer();
    LogIn();
}

}  // namespace
