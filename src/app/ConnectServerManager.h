#pragma once
#include "core/OvrenTimeManager.h"
#include "core/Singleton.h"

// The state of a lost connection.
enum class ConnectState : int32_t {
    ConnectState_None = 0,
    ConnectState_Auto = 1,    // reconnects by itself, with growing pauses
    ConnectState_Manual = 2,  // reconnects after the player has pressed the button of the prompt
    ConnectState_Wait = 3,    // shows the prompt until there is a network
};

// Brings the player back into the game after a lost connection. While the game is still being loaded, the loading
// screen does that. The prompt closes when there is a connection again. The overlay closes when the player is in the
// game, or learns why not.
class ConnectServerManager : public Single<ConnectServerManager>, public IOvrenTimeListener {
public:
    ConnectServerManager();
    void InitRegister() {}  // does nothing: the constructor registers the handlers
    void Init() override;   // stops reconnecting

    ConnectState CurConnectState() const { return curConnectState; }
    bool NetWorkErrorInLoading() const { return netWorkErrorInLoading; }
    static bool IsNetWorkablity();

    void StartManulConnect();  // called when the player has pressed the prompt's button
    void OvrenUpdate(float delta) override;

    // Applies the data of an accepted login, for this class and the loading screen.
    static void AcceptLogin(const Msg::LoginResult& login);
    // Tells the player why the login was refused, and offers a way out. The platform's token may just be too old: with
    // `canRenewToken`, a new one is fetched first.
    static void ShowRefusal(int code, bool canRenewToken = true);
    // Shows the reason, a way to restart, and the support.
    static void KeepOut(const std::string& reason, Delegate<void()> restart);

private:
    void OnWebSocketError();
    void SendLoginGame();
    void ReceiveLogin(const Msg::LoginResult& login);
    void ReceiveEnter(const Msg::Result& result);

    bool IsReConnect();
    void ShowReConnect();
    void StartAgain();
    void StopTrying();

    ConnectState curConnectState = ConnectState::ConnectState_None;
    int connectTimes = 0;     // attempts to reconnect in this state
    int curNetWorkState = 0;  // the network's reach when it was last checked
    int requestDelay = 0;     // ticks until the next attempt
    bool netWorkErrorInLoading = false;
    bool isAnswered_ = true;  // the server has let the player in, or refused the login, since the last lost connection
};
