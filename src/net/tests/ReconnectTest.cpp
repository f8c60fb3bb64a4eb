#include <gmock/gmock.h>

#include "content/LoadingErrorPanel.h"
#include "engine/content/Assets.h"
#include "engine/device/Screen.h"
#include "protocol/RouteName.h"
#include "tests/support/OnlineTest.h"
#include "ui/windows/UIManager.h"

namespace {

// Tests what the player sees while the connection is lost. Creates the game's user interface, then logs in.
class ReconnectTest : public OnlineTest {
protected:
    ReconnectTest() {
        Screen::SetSize(1920, 1080);
        Assets::Current().Get<Template>("Prefab2/UIManager")->Instantiate();
        LogIn();
        Pass(2);
    }
    static bool IsSeen(const char* name) {
        const auto object = SceneObject::Find(name);
        return object && object->IsActiveInScene();
    }
    // Waits until the client has noticed that the connection is lost. This takes real time, however fast the test's
    // clock goes. The attempts to reconnect are counted from then.
    void WaitForLoss() {
        EXPECT_TRUE(Wait(
            [] { return ConnectServerManager::Instance()->CurConnectState() != ConnectState::ConnectState_None; }));
    }
    void AskForTime(bool isBlock) {
        OvrenNetworkManager::Instance()->SendMessageByWebSocket(
            RouteName::GetServerTime, Msg::ServerTimeInfo{}, [this](const Msg::ServerTimeInfo&) { ++answers; },
            isBlock);
    }
    int answers = 0;
};

TEST_F(ReconnectTest, ThePromptComesAfterFourAttemptsAndItsButtonMakesThreeMore) {
    const auto ticksToPrompt = [&] {
        int ticks = 0;
        for (; ticks < 100 && !IsSeen("Reconnect_pnl(Clone)"); ++ticks) Pass(1);
        return ticks;
    };
    KillServer();
    WaitForLoss();
    EXPECT_EQ(ticksToPrompt(), 30);
    SceneObject::Find("Reconnect_pnl(Clone)")->Call("OnReConnect");
    EXPECT_FALSE(IsSeen("Reconnect_pnl(Clone)"));
    EXPECT_EQ(ticksToPrompt(), 1 + 3 + 6 + 9);
    StartServer();
    Pass(40);
    EXPECT_TRUE(IsInGame());
    EXPECT_FALSE(IsSeen("Reconnect_pnl(Clone)"));
    EXPECT_FALSE(IsSeen("Blocking"));
}

TEST_F(ReconnectTest, WaitingIsSeenOnlyWhenItTakesLong) {
    AskForTime(true);
    Pass(0.6, 0.1);
    EXPECT_EQ(answers, 1);
    Pass(2, 0.1);
    EXPECT_FALSE(IsSeen("Blocking"));

    server->faults.delay = 2;
    AskForTime(true);
    Pass(1, 0.1);
    EXPECT_TRUE(IsSeen("Blocking"));
    Pass(2, 0.1);
    EXPECT_EQ(answers, 2);
    EXPECT_FALSE(IsSeen("Blocking"));
}

TEST_F(ReconnectTest, AnAnswerThatStaysAwayIsAskedForAgain) {
    server->faults.drop = 1;
    AskForTime(true);
    Pass(29);
    server->faults.drop = 0;
    EXPECT_TRUE(IsSeen("Blocking"));
    Pass(10);
    EXPECT_EQ(answers, 1);
    EXPECT_FALSE(IsSeen("Blocking"));
}

// If the server refuses the login after an outage, the message about it replaces the prompt to reconnect and the
// loading overlay, however long the outage was.
TEST_F(ReconnectTest, ARefusedLoginIsExplained) {
    for (const int outage : {0, 40}) {
        KillServer();
        WaitForLoss();
        Pass(outage);
        EXPECT_EQ(IsSeen("Reconnect_pnl(Clone)"), outage > 0);
        StartServer();
        server->loginRefusal = 101;
        for (int second = 0; second < 40 && !LoadingErrorPanel::IsActive(); ++second) Pass(1);
        EXPECT_TRUE(LoadingErrorPanel::IsActive());
        EXPECT_FALSE(IsSeen("Reconnect_pnl(Clone)"));
        EXPECT_FALSE(IsSeen("Blocking"));

        server->loginRefusal = 0;
        server->CutAll();
        Pass(5);
        EXPECT_TRUE(IsInGame());
        EXPECT_FALSE(LoadingErrorPanel::IsActive()) << "what it says is no longer true";
    }
}

TEST_F(ReconnectTest, AServerThatClosesEachConnectionIsNotBesieged) {
    server->faults.cut = 1;
    server->CutAll();
    WaitForLoss();
    int errors = 0;
    const auto before = SetLogSink([&](LogLevel level, std::string_view) { errors += level == LogLevel::Error; });
    Pass(45);
    SetLogSink(before);
    EXPECT_TRUE(IsSeen("Reconnect_pnl(Clone)"));
    EXPECT_LE(errors, 20) << "one for each connection";
    server->faults.cut = 0;
    Pass(40);
    EXPECT_TRUE(IsInGame());
}

TEST_F(ReconnectTest, AFullServerLeavesTheChoiceToThePlayer) {
    server->limits.maxConnections = 0;
    server->CutAll();
    WaitForLoss();
    Pass(30);
    EXPECT_TRUE(IsSeen("Reconnect_pnl(Clone)"));
    server->limits.maxConnections = 1;
    SceneObject::Find("Reconnect_pnl(Clone)")->Call("OnReConnect");
    Pass(3);
    EXPECT_TRUE(IsInGame());
}

TEST_F(ReconnectTest, ALoginThatTakesLongIsNotGivenUpForTheTimeBefore) {
    KillServer();
    WaitForLoss();
    Pass(35);
    StartServer();
    server->faults.delay = 3;
    Pass(30);
    EXPECT_FALSE(IsSeen("Reconnect_pnl(Clone)"));
    Pass(10);
    EXPECT_TRUE(IsInGame());
}

}  // namespace
