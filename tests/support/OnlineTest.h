#pragma once
#include <gtest/gtest.h>

#include <thread>

#include "app/App.h"
#include "app/ConnectServerManager.h"
#include "core/OvrenConstant.h"
#include "core/OvrenDebug.h"
#include "core/OvrenTimeManager.h"
#include "engine/Engine.h"
#include "engine/device/Files.h"
#include "engine/web/Network.h"
#include "net/ModelManager.h"
#include "player/PlayerInfoModel.h"
#include "server/host/GameServer.h"

// A player who is logged in to a server in this process. The clock is set by hand and both sides follow it, so a day
// of building takes a moment:
//
//     class MineTest : public OnlineTest {};
//
//     TEST_F(MineTest, GivesMoreTheLongerOneWaits) {
//         LogIn<ResourceModel>();
//         server->Change(uid, [](server::Player& player) { player.Get<Msg::BuildingInfo>().… });
//         Pass(3600);
//         EXPECT_EQ(Ask<Msg::Result>(RouteName::GainResource, Msg::GainResource{.blockid = 103}).errorCode, 0);
//         EXPECT_EQ(Model<ResourceModel>()->GetResourceForType(ResourcesType::Metal), 100);
//     }
class OnlineTest : public testing::Test {
protected:
    OnlineTest() {
        Clock::SetManual(1'767'258'000);  // nine in the morning
        OvrenDebug::EnableLog = true;
        StartServer();
        const auto game = SceneObject::Create("game");
        game->AddComponent<OvrenTimeManager>();
        game->AddComponent<OvrenNetworkManager>();
        ConnectServerManager::Instance()->InitRegister();
        App::SetGameMode(GameMode::City);
    }
    ~OnlineTest() override {
        App::SetGameMode(GameMode::StartLoading);
        ConnectServerManager::Instance()->Init();
        ModelManager::GetInstance().UnRegisterModel();
    }

    // Enters the game, with these models besides that of the player.
    template <class... Models>
    void LogIn(const std::string& account = "player") {
        ModelManager& models = ModelManager::GetInstance();
        models.UnRegisterModel();
        models.RegisterModel(MakeRef<PlayerInfoModel>());
        (models.RegisterModel(MakeRef<Models>()), ...);
        models.InitFinish();
        App::accountId = account;
        OvrenNetworkManager::Instance()->StartConnectWebSocket();
        ASSERT_TRUE(Wait([&] { return IsInGame(); })) << "the login does not succeed";
        uid = server->GetAccounts().Find(account)->uid;
        Pass(0);
    }
    bool IsInGame() {
        const auto account = server->GetAccounts().Find(App::accountId);
        return account && server->IsInGame(account->uid);
    }

    // Sends a request and waits for its answer.
    template <Msg::Message Answer, Msg::Message Request>
    Answer Ask(std::string_view route, const Request& request) {
        std::optional<Answer> answer;
        OvrenNetworkManager::Instance()->SendMessageByWebSocket(route, request,
                                                                [&](const Answer& given) { answer = given; });
        EXPECT_TRUE(Wait([&] { return answer.has_value(); })) << route << " gets no answer";
        return answer.value_or(Answer());
    }

    // Lets both sides work, without any time going by, until it is so.
    template <class Condition>
    bool Wait(const Condition& isSo, int patience = 20'000) {
        for (; patience > 0 && !isSo(); --patience) {
            Work(0);
            std::this_thread::sleep_for(std::chrono::microseconds(50));
        }
        return isSo();
    }
    void Pass(double seconds, double frame = 1) {
        for (; seconds > 0; seconds -= frame) {
            Work(std::min(seconds, frame));
            // A connection is made in real time, however fast the clock goes.
            if (server) Wait([&] { return IsInGame(); }, 40);
        }
        for (int i = 0; i < 5; ++i) Work(0);
    }
    void Work(double seconds) {
        if (server) server->Poll();
        engine.Frame(seconds);
    }

    // Starts the server. After a restart it has the same world and the same port.
    void StartServer() {
        server.emplace(server::GameServer::Settings{.folder = Files::PrivateFolder() + "/server",
                                                    .content = Files::PrivateFolder() + "/content",
                                                    .port = port_});
        port_ = server->Port();
        Network::Trust(server->Certificate());
        OvrenConstant::SERVER_URL = LocalizedString::ServerURL({server->Address()});
    }
    void KillServer() { server.reset(); }

    Engine engine;
    std::optional<server::GameServer> server;
    int64_t uid = 0;

private:
    int port_ = 0;
};
