#include <gmock/gmock.h>

#include "net/ServerRequests.h"
#include "protocol/RepeatedRequest.h"
#include "server/host/Handler.h"
#include "server/host/ResponseCache.h"
#include "tests/support/OnlineTest.h"

namespace {

// A small game on the server for these tests: the player buys things for money, and gets a wage after an hour. The
// money is stored in ErrorTips, a message that the real game doesn't store.

constexpr std::string_view kBuy = "TestBuy", kWork = "TestWork", kBroken = "TestBroken";

const server::Mirror<Msg::ErrorTips> purse([](server::Player&, Msg::ErrorTips& first) { first.code = 100; });

const server::Handler buy(kBuy, [](server::Player& player, const Msg::BuyItem& request) {
    auto& money = player.Get<Msg::ErrorTips>().code;
    money -= request.count;
    server::Require(money >= 0, "ErrorCode_NoMoney");
});

const server::Timer payday("TestPayday", [](server::Player& player, int64_t wage) {
    player.Get<Msg::ErrorTips>().code += static_cast<int32_t>(wage);
    player.Push(Msg::ServerTimeInfo{.now = static_cast<int32_t>(player.Now())});
});

const server::Handler work(kWork, [](server::Player& player, const Msg::BuyItem& request) {
    payday.Start(player, request.count, player.Now() + 3600);
});

const server::Handler broken(kBroken, [](server::Player& player, const Msg::BuyItem&) {
    player.Get<Msg::ErrorTips>().code = 0;
    throw std::runtime_error("oops");
});

class PurseModel : public BaseModel {
public:
    void InitAddServerMsgHandler() override {
        RegisterWebSocketHandler(&PurseModel::OnPurse);
        RegisterWebSocketHandler(&PurseModel::OnTime);
    }
    int money = -1, paidAt = 0;
    std::function<void()> onPurse;

private:
    void OnPurse(const Msg::ErrorTips& purse) {
        money = purse.code;
        if (onPurse) onPurse();
    }
    void OnTime(const Msg::ServerTimeInfo& time) { paidAt = time.now; }
};

class ConnectionTest : public OnlineTest {
protected:
    int Buy(int price) { return Ask<Msg::Result>(kBuy, Msg::BuyItem{.count = price}).errorCode; }
    int Money() { return Model<PurseModel>()->money; }
};

TEST_F(ConnectionTest, RequestsChangeTheWorldAndTheClientHearsOfIt) {
    LogIn<PurseModel>();
    EXPECT_EQ(Money(), 100);
    EXPECT_EQ(Buy(30), 0);
    EXPECT_EQ(Money(), 70);
    EXPECT_GT(Buy(71), 0);
    EXPECT_EQ(Money(), 70);
    EXPECT_GT(Ask<Msg::Result>(kBroken, Msg::BuyItem{}).errorCode, 0);
    EXPECT_GT(Ask<Msg::Result>("TestNobodyKnows", Msg::BuyItem{}).errorCode, 0);
    EXPECT_EQ(Buy(70), 0);
    EXPECT_EQ(Money(), 0);
}

TEST_F(ConnectionTest, WhatIsDueHappensWhileNobodyIsThere) {
    LogIn<PurseModel>();
    const auto start = static_cast<int>(Clock::UnixTime());
    Ask<Msg::Result>(kWork, Msg::BuyItem{.count = 5});
    Ask<Msg::Result>(kWork, Msg::BuyItem{.count = 7});
    Pass(3599);
    EXPECT_EQ(Money(), 100);
    KillServer();
    Pass(3600);
    StartServer();
    Pass(40);
    EXPECT_EQ(Money(), 112);
    server->Change(uid, [&](server::Player& player) { payday.Start(player, 1, player.Now() + 10); });
    Pass(11);
    EXPECT_EQ(Money(), 113);
    EXPECT_EQ(Model<PurseModel>()->paidAt, start + 3599 + 3600 + 40 + 10);
}

// The connection breaks after 0, 1, 2… packages: in the handshake, at the login, or while the server answers. Then the
// server is killed and started again.
TEST_F(ConnectionTest, ARequestIsAnsweredAndDoneOnceWheneverTheServerIsKilled) {
    LogIn<PurseModel>();
    for (int packages = 0; packages < 12; ++packages) {
        SCOPED_TRACE(packages);
        const int before = Money();
        int answers = 0;
        if (packages % 2 == 0) server->CutAll();
        server->faults.packagesLeft = packages / 2;
        for (int i = 0; i < 3; ++i)
            OvrenNetworkManager::Instance()->SendMessageByWebSocket(
                kBuy, Msg::BuyItem{.count = 1}, [&](const Msg::Result& answer) { answers += answer.errorCode == 0; });
        EXPECT_TRUE(Wait([&] { return server->faults.packagesLeft < 0; }));
        KillServer();
        StartServer();
        Pass(40);
        EXPECT_EQ(answers, 3);
        EXPECT_EQ(Money(), before - 3);
    }
}

TEST_F(ConnectionTest, WhatNobodyWaitsForArrivesAllTheSame) {
    LogIn<PurseModel>();
    const int before = Money();
    const auto tell = [] { OvrenNetworkManager::Instance()->SendMessageByWebSocket(kBuy, Msg::BuyItem{.count = 1}); };
    tell();
    server->CutAll();
    EXPECT_TRUE(Wait([&] { return !OvrenNetworkManager::Instance()->IsNetWork(); }));
    tell();
    EXPECT_TRUE(Wait([&] { return Money() == before - 2; }));
}

TEST_F(ConnectionTest, TheSameIsAskedOnceWhileItWaitsAlsoWhenItIsLost) {
    LogIn<PurseModel>();
    int done = 0;
    const auto buy = [&](int price) { SendOrder({kBuy, Msg::BuyItem{.count = price}}, [&] { ++done; }); };
    for (const int price : {1, 1, 10, 1}) buy(price);
    server->CutAll();
    EXPECT_TRUE(Wait([&] { return !OvrenNetworkManager::Instance()->IsNetWork(); }));
    buy(1);
    EXPECT_TRUE(Wait([&] { return done == 3; }));
    EXPECT_EQ(Money(), 88);
    buy(1);
    EXPECT_TRUE(Wait([&] { return done == 4; }));
    EXPECT_EQ(Money(), 87);
}

// Lost requests are repeated before `Enter`. Otherwise the records that follow it would show the game as it was before
// the lost request, and the repeated request would undo a newer change of the player.
TEST_F(ConnectionTest, WhatWasLostIsRepeatedBeforeHeEntersAndAnythingNewFollows) {
    LogIn<PurseModel>();
    std::vector<int> purses, prices;
    server->refuseForTest = [&](std::string_view route, std::string_view body) {
        if (route == kBuy) prices.push_back(Msg::ParseFrom<Msg::BuyItem>(body)->count);
        return 0;
    };
    const auto buy = [](int price) { SendOrder({kBuy, Msg::BuyItem{.count = price}}, {}); };
    buy(1);
    Model<PurseModel>()->onPurse = [&] {
        // The first push comes from the repeated request, before `Enter`. The order that is made here has to wait until
        // the player is in the game.
        if (purses.empty()) buy(2);
        purses.push_back(Money());
    };
    server->CutAll();
    EXPECT_TRUE(Wait([&] { return purses.size() == 3; }));
    EXPECT_THAT(purses, testing::ElementsAre(99, 99, 97));
    EXPECT_THAT(prices, testing::ElementsAre(1, 2));
}

TEST_F(ConnectionTest, ALostAnswerComesAgainWithWhatWasToldBeforeIt) {
    LogIn<PurseModel>();
    std::vector<std::string> heard;
    Model<PurseModel>()->onPurse = [&] { heard.push_back(std::to_string(Money())); };
    server->faults.packagesLeft = 0;
    SendOrder({kBuy, Msg::BuyItem{.count = 30}}, [&] { heard.push_back("bought"); });
    EXPECT_TRUE(Wait([&] { return heard.size() == 3; }));
    EXPECT_THAT(heard, testing::ElementsAre("70", "bought", "70"));
}

TEST_F(ConnectionTest, OnlyAfterALossRequestsWaitForTheGame) {
    ModelManager::GetInstance().RegisterModel(MakeRef<PlayerInfoModel>());
    server->loginRefusal = 101;
    OvrenNetworkManager::Instance()->StartConnectWebSocket();
    Pass(2);
    EXPECT_FALSE(IsInGame());
    EXPECT_GT(Buy(1), 0) << "the server's refusal";
}

// If the server can't recognise repeated requests, a lost order may have been carried out or not. So its callback gets
// an error. A request that had to wait for the login is sent all the same.
TEST_F(ConnectionTest, NothingIsRepeatedWhereTheServerWouldNotNotice) {
    server->faults.isNameless = true;
    LogIn<PurseModel>();
    std::vector<int> answers;
    const auto buy = [&] {
        OvrenNetworkManager::Instance()->SendMessageByWebSocket(
            kBuy, Msg::BuyItem{.count = 10}, [&](const Msg::Result& answer) { answers.push_back(answer.errorCode); });
    };
    buy();
    server->CutAll();
    EXPECT_TRUE(Wait([&] { return !answers.empty() && OvrenNetworkManager::Instance()->IsNetWork(); }));
    EXPECT_FALSE(IsInGame());
    buy();
    EXPECT_TRUE(Wait([&] { return answers.size() == 2; }));
    EXPECT_THAT(answers, testing::ElementsAre(OvrenNetworkManager::kConnectionLost, 0));
    EXPECT_EQ(Money(), 90);
}

// A window sends a read-only request to fill itself. Sending it again does no harm.
TEST_F(ConnectionTest, AQuestionIsAnsweredAsSoonAsThePlayerIsInTheGame) {
    server->faults.isNameless = true;
    LogIn();
    std::vector<std::string> answered;
    const auto ask = [&](const char* name) {
        FetchFromServer<Msg::ServerTimeInfo>({RouteName::GetServerTime, Msg::ServerTimeInfo{}},
                                             [&, name](const auto&) { answered.push_back(name); });
    };
    server->loginRefusal = 101;
    ask("whose answer is lost");
    {
        const FetchNowOrFail now;
        ask("to open a window with it");
    }
    server->CutAll();
    EXPECT_TRUE(Wait([&] { return !OvrenNetworkManager::Instance()->IsNetWork(); }));
    ask("without a connection");
    Pass(60);
    EXPECT_THAT(answered, testing::IsEmpty()) << "he was refused";
    server->loginRefusal = 0;
    OvrenNetworkManager::Instance()->StartConnectWebSocket();
    EXPECT_TRUE(Wait([&] { return answered.size() == 2; }));
    EXPECT_THAT(answered, testing::ElementsAre("whose answer is lost", "without a connection"));

    KillServer();
    EXPECT_TRUE(Wait([&] { return !OvrenNetworkManager::Instance()->IsNetWork(); }));
    ask("of another player");
    StartServer();
    LogIn("another");
    Pass(10);
    EXPECT_EQ(answered.size(), 2);
}

// A request that breaks each connection is given up. Otherwise it would keep the player out forever.
TEST_F(ConnectionTest, ARequestThatEndsEveryConnectionIsGivenUp) {
    LogIn<PurseModel>();
    int code = 0;
    OvrenNetworkManager::Instance()->SendMessageByWebSocket(
        RouteName::OnSendAfServerEvent, Msg::OnSendAfServerEvent{.eventName = std::string(1 << 20, 'x')},
        [&](const Msg::Result& answer) { code = answer.errorCode; });
    EXPECT_TRUE(Wait([&] { return code != 0; }));
    EXPECT_EQ(code, OvrenNetworkManager::kConnectionLost);
    EXPECT_TRUE(Wait([&] { return IsInGame(); }));
    EXPECT_EQ(Buy(30), 0);
}

// After a day the server may have forgotten its response to a lost order. It then refuses the repeated order, because
// it can't know whether it has been carried out.
TEST_F(ConnectionTest, WhatWasLostForDaysIsNotDoneAgain) {
    LogIn<PurseModel>();
    int code = 0;
    server->faults.packagesLeft = 0;
    OvrenNetworkManager::Instance()->SendMessageByWebSocket(
        kBuy, Msg::BuyItem{.count = 30}, [&](const Msg::Result& answer) { code = answer.errorCode; });
    EXPECT_TRUE(Wait([&] { return server->faults.packagesLeft < 0; }));
    KillServer();
    Pass(25 * 3600, 600);
    StartServer();
    server->Change([&](server::World& world) { server::ResponseCache(world).ForgetOldOf(uid); });
    Pass(40);
    EXPECT_EQ(code, server::Refusal("ErrorCode_WasLongAgo").code);
    EXPECT_EQ(Money(), 70);
}

// The device stores a key from RepeatedRequest::NewOrder until the response arrives, so it may send the order again
// days later. The server still knows the key and doesn't carry the order out twice.
TEST_F(ConnectionTest, AnOrderIsDoneOnceAlsoWhenItComesAgainDaysLater) {
    LogIn<PurseModel>();
    const uint64_t order = RepeatedRequest::NewOrder();
    const auto buy = [&] {
        bool isAnswered = false;
        OvrenNetworkManager::Instance()->SendMessageByWebSocket(
            kBuy, Msg::BuyItem{.count = 30}, [&](const Msg::Result&) { isAnswered = true; }, false, false, order);
        EXPECT_TRUE(Wait([&] { return isAnswered; }));
    };
    buy();
    Pass(3 * 24 * 3600, 3600);
    KillServer();
    StartServer();
    Pass(40);
    buy();
    EXPECT_EQ(Money(), 70);
}

TEST_F(ConnectionTest, WhoeverLosesHisLineKeepsHisSeatForAWhile) {
    LogIn<PurseModel>();
    server->queue.seats = 0;
    server->CutAll();
    EXPECT_TRUE(Wait([&] { return IsInGame(); }));
    server->limits.seatIsKept = 0;
    server->CutAll();
    EXPECT_FALSE(Wait([&] { return IsInGame(); }, 2000));
    server->queue.seats = 1;
    EXPECT_TRUE(Wait([&] { return IsInGame(); }));
}

TEST_F(ConnectionTest, WhoeverIsKickedStaysAway) {
    LogIn<PurseModel>();
    bool isTold = false;
    OvrenNetworkManager::Instance()->SendMessageByWebSocket(
        kBuy, Msg::BuyItem{}, [&](const Msg::Result& answer) { isTold = answer.errorCode > 0; });
    server->Kick(uid, 2);
    Pass(60);
    EXPECT_TRUE(OvrenNetworkManager::Instance()->IsKick);
    EXPECT_FALSE(IsInGame());
    EXPECT_TRUE(isTold);
    OvrenNetworkManager::Instance()->StartConnectWebSocket();
    EXPECT_TRUE(Wait([&] { return IsInGame(); }));
}

TEST_F(ConnectionTest, AnAccountBelongsToItsFirstToken) {
    const auto logIn = [&](const char* account, const char* token) {
        Msg::Login login;
        login.quickGameSdkInfo =
            MakeRef<Msg::QuickGameLoginInfo>(Msg::QuickGameLoginInfo{.uid = account, .token = token});
        return Ask<Msg::LoginResult>(RouteName::Login, login);
    };
    std::string log;
    const auto before = SetLogSink([&](LogLevel, std::string_view line) { log += line; });
    LogIn();
    PlayerInfoModel::SetLoginResultForAreaId(-1);  // as before a login, so that requests go to the login service
    const int64_t player = logIn("a", "secret").playerUid;
    EXPECT_EQ(logIn("a", "guess").errorCode, 406);
    EXPECT_EQ(logIn("a", "").errorCode, 406);
    EXPECT_EQ(logIn("a", "secret").playerUid, player);
    EXPECT_NE(logIn("b", "secret").playerUid, player);
    server->GetAccounts().SetSuspended("a", true);
    EXPECT_EQ(logIn("a", "secret").errorCode, 101);
    SetLogSink(before);
    EXPECT_THAT(log, testing::Not(testing::HasSubstr("secret")));
}

}  // namespace
