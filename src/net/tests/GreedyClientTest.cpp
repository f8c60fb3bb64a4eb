#include <gmock/gmock.h>
#include <netinet/in.h>
#include <sys/socket.h>
#include <unistd.h>

#include "engine/web/WebSocket.h"
#include "protocol/RouteName.h"
#include "server/host/Handler.h"
#include "tests/support/OnlineTest.h"

// Limits on what one client can do to the local server.

namespace {

// A connection that sends what the test gives it, and reads nothing.
class BareConnection {
public:
    explicit BareConnection(int port, std::string_view words = "") {
        const sockaddr_in place{AF_INET, htons(static_cast<uint16_t>(port)), {htonl(INADDR_LOOPBACK)}, {}};
        EXPECT_EQ(connect(descriptor_, reinterpret_cast<const sockaddr*>(&place), sizeof place), 0);
        send(descriptor_, words.data(), words.size(), 0);
    }
    ~BareConnection() { close(descriptor_); }
    bool IsDropped() const {
        char byte;
        return recv(descriptor_, &byte, 1, MSG_DONTWAIT | MSG_PEEK) == 0;
    }

private:
    int descriptor_ = socket(AF_INET, SOCK_STREAM, 0);
};

class KickModel : public BaseModel {
public:
    void InitAddServerMsgHandler() override { RegisterWebSocketHandler(&KickModel::OnKick); }
    int kicks = 0;

private:
    void OnKick(const Msg::KickPlayer&) { ++kicks; }
};

class GreedyClientTest : public OnlineTest {
protected:
    int Refusal(std::string_view route, const auto& request) { return Ask<Msg::Result>(route, request).errorCode; }
    int LoginCode(std::string account, const char* password) {
        PlayerInfoModel::SetLoginResultForAreaId(-1);
        Msg::Login login;
        login.account = std::move(account);
        login.password = password;
        return Ask<Msg::LoginResult>(RouteName::Login, login).errorCode;
    }
};

TEST_F(GreedyClientTest, WhoeverSaysNothingOrComesTooOftenIsDropped) {
    server::WebServer web;
    web.limits.patience = 0.05;
    const BareConnection silent(web.Port()), slow(web.Port(), "GET / HTTP/1.1\r\n");
    EXPECT_TRUE(Wait([&] { return web.Poll(), silent.IsDropped() && slow.IsDropped(); }));

    web.limits = {.maxVisits = 1};
    const BareConnection first(web.Port()), second(web.Port());
    EXPECT_TRUE(Wait([&] { return web.Poll(), first.IsDropped(); })) << "who has been silent longest makes room";
    EXPECT_FALSE(second.IsDropped());

    bool isOver = false;
    const auto socket = WebSocket::Connect(fmt::format("wss://localhost:{}/", server->Port()));
    ASSERT_TRUE(Wait([&] { return socket->IsOpen(); }));
    for (int second = 0; second < 65 && !isOver; ++second) {
        Work(1);
        Wait([&] { return isOver = !socket->IsOpen(); }, 10);
    }
    EXPECT_TRUE(isOver) << "it answers pings, but has never shaken hands";
}

TEST_F(GreedyClientTest, WhoeverDoesNotReadIsDropped) {
    server::WebServer web;
    web.limits.maxUnread = 1 << 20;
    std::shared_ptr<server::Socket> client;
    bool isOver = false;
    web.onSocket = [&](std::shared_ptr<server::Socket> socket, const server::WebRequest&) {
        client = std::move(socket);
        client->onEnd = [&] { isOver = true; };
    };
    const BareConnection deaf(web.Port(),
                              "GET / HTTP/1.1\r\nHost: here\r\nConnection: upgrade\r\nUpgrade: websocket\r\n"
                              "Sec-WebSocket-Version: 13\r\nSec-WebSocket-Key: AAAAAAAAAAAAAAAAAAAAAA==\r\n\r\n");
    ASSERT_TRUE(Wait([&] { return web.Poll(), client != nullptr; }));
    for (int piece = 0; piece < 500 && !isOver; ++piece) {
        client->Send(Bytes(100'000));
        web.Poll();
    }
    EXPECT_TRUE(isOver);
}

TEST_F(GreedyClientTest, ManyRequestsAreServedOverSeveralTurns) {
    LogIn();
    int served = 0, mostInATurn = 0;
    server->refuseForTest = [&](std::string_view, std::string_view) { return ++served, 0; };
    for (int i = 0; i < 300; ++i)
        OvrenNetworkManager::Instance()->SendMessageByWebSocket(RouteName::GetServerTime, Msg::ServerTimeInfo{});
    int before = 0;
    EXPECT_TRUE(Wait([&] {
        mostInATurn = std::max(mostInATurn, served - std::exchange(before, served));
        return served == 300;
    }));
    EXPECT_LE(mostInATurn, 32);

    served = mostInATurn = before = 0;
    server->refuseForTest = [&](std::string_view, std::string_view) { return Clock::Advance(0.002), ++served, 0; };
    for (int i = 0; i < 30; ++i)
        OvrenNetworkManager::Instance()->SendMessageByWebSocket(RouteName::GetServerTime, Msg::ServerTimeInfo{});
    EXPECT_TRUE(Wait([&] {
        mostInATurn = std::max(mostInATurn, served - std::exchange(before, served));
        return served == 30;
    }));
    EXPECT_LE(mostInATurn, 3) << "of those that take long";
}

TEST_F(GreedyClientTest, RefusalsFillNoLog) {
    LogIn();
    int lines = 0;
    const LogSink before =
        SetLogSink([&](LogLevel, std::string_view line) { lines += line.find("refused to player") != line.npos; });
    for (int i = 0; i < 50; ++i) EXPECT_GT(Refusal(RouteName::GetDailyTaskReward, Msg::GetDailyTaskReward{}), 0);
    Pass(61);
    SetLogSink(before);
    EXPECT_EQ(lines, 2);
}

TEST_F(GreedyClientTest, TextsAndListsHaveALargestSize) {
    LogIn();
    EXPECT_GT(Refusal(RouteName::SetPushSwitch, Msg::SetPushSwitch{.pushId = std::vector<int32_t>(1001, 1)}), 0);
    EXPECT_GT(Refusal(RouteName::OnSendAfServerEvent, Msg::OnSendAfServerEvent{.eventName = std::string(9000, 'x')}),
              0);
    Msg::FinishGuidType guides;
    for (int id = 1; id <= 900; ++id) guides.guidType.push_back(id);
    EXPECT_EQ(Refusal(RouteName::FinishGuideType, guides), 0);
    for (int32_t& id : guides.guidType) id += 900;
    EXPECT_GT(Refusal(RouteName::FinishGuideType, guides), 0) << "nor does a list grow by pieces";
    EXPECT_EQ(LoginCode(std::string(200, 'x'), ""), 406);
}

TEST_F(GreedyClientTest, NoRecordGrowsForEverAndAFullOneCanShrink) {
    LogIn();
    const auto choose = [&](size_t count) {
        return Refusal(RouteName::SetPushSwitch, Msg::SetPushSwitch{.pushId = std::vector<int32_t>(count, 1)});
    };
    EXPECT_EQ(choose(900), 0);
    server->limits.largestRecord = 500;
    EXPECT_GT(choose(901), 0);
    EXPECT_EQ(choose(800), 0);
    EXPECT_GT(choose(801), 0);
}

TEST_F(GreedyClientTest, OnlyTheLatestAnswersAreRemembered) {
    server->Change([](server::World& world) {
        server::ResponseCache answers(world);
        // Returns the key with which a client marks a repeated request. The server has to expect any number, because
        // clients choose it.
        const auto numberOf = [](uint64_t request) { return request * 64 + 1; };
        answers.Add(2, numberOf(1100), "another player's");  // uses the same number as a request of player 1
        constexpr uint64_t kVeryHigh = uint64_t{1} << 63;
        for (uint64_t request = 1; request <= 1100; ++request) {
            answers.Add(1, numberOf(request), "done");
            answers.Add(3, kVeryHigh + request, "done");
        }
        EXPECT_FALSE(answers.Find(3, kVeryHigh + 1));
        EXPECT_THROW(answers.Find(1, numberOf(1)), server::Refusal) << "it would be done again";
        EXPECT_TRUE(answers.Find(1, numberOf(100)));
        EXPECT_EQ(answers.Find(2, numberOf(1100))->answer, "another player's");
    });
}

TEST_F(GreedyClientTest, AccountsAndConnectionsHaveALargestNumber) {
    LogIn();
    EXPECT_EQ(Refusal(RouteName::SetPushSwitch, Msg::SetPushSwitch{.pushId = {1}}), 0);
    server->limits = {.maxConnections = 1, .maxAccounts = 1};
    EXPECT_EQ(LoginCode("second", "secret"), server::Refusal("ErrorCode_ServerIsFull").code);
    EXPECT_FALSE(server->GetAccounts().Find("second"));
    server->limits.maxAccounts = 2;
    EXPECT_EQ(LoginCode("second", "secret"), 0);

    const auto connect = [&] { return WebSocket::Connect(fmt::format("wss://localhost:{}/", server->Port())); };
    bool isOpen = false, isRefused = false;
    const auto refused = connect();
    refused->onOpen.Add([&] { isOpen = true; });
    refused->onError.Add([&](const std::string&) { isRefused = true; });
    EXPECT_TRUE(Wait([&] { return isRefused; }));
    EXPECT_FALSE(isOpen) << "it would count as a connection that came about";

    server->limits.maxConnections = 2;
    const auto idle = connect();
    ASSERT_TRUE(Wait([&] { return idle->IsOpen(); }));
    const auto later = connect();
    EXPECT_TRUE(Wait([&] { return later->IsOpen() && !idle->IsOpen(); }));
    EXPECT_TRUE(OvrenNetworkManager::Instance()->IsNetWork());
}

TEST_F(GreedyClientTest, ASecondLoginLeavesTheGameAndTokensCannotBeGuessedAtWill) {
    LogIn<KickModel>();
    EXPECT_EQ(Refusal(RouteName::Enter, Msg::EnterGame{.uid = uid}), 0);
    EXPECT_TRUE(IsInGame());
    EXPECT_EQ(LoginCode("other", "secret"), 0);
    EXPECT_FALSE(IsInGame());
    EXPECT_FALSE(server->IsInGame(server->GetAccounts().Find("other")->uid));
    for (int guess = 0; guess < 5; ++guess) EXPECT_EQ(LoginCode("other", "guess"), 406);
    EXPECT_TRUE(Wait([] { return !OvrenNetworkManager::Instance()->IsNetWork(); }));
    EXPECT_EQ(Model<KickModel>()->kicks, 1) << "he is told, though the server gave no reason";
}

TEST_F(GreedyClientTest, WhoNeverEntersKeepsNoSeat) {
    LogIn();
    server->queue.seats = 1;
    EXPECT_EQ(LoginCode("invented", "secret"), 0) << "on the same connection, so he has left his seat";
    server->CutAll();
    EXPECT_TRUE(Wait([&] { return IsInGame(); })) << "the other has gone without having entered";
}

}  // namespace
