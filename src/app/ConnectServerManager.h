#pragma once
#include "core/OvrenTimeManager.h"
#include "core/Singleton.h"

// How a lost connection is being restored. ReconnectUI is the window with a button to connect again.
enum class ConnectState : int32_t {
    ConnectState_None = 0,
    ConnectState_Auto = 1,    // is trying to reconnect, with growing pauses
    ConnectState_Manual = 2,  // is trying again, because the player has tapped the button of ReconnectUI
    ConnectState_Wait = 3,    // is waiting for a network, while ReconnectUI is shown
};

// Brings the player back into the game after a lost connection. While the game is still being loaded, the loading
// screen does that. If BlockLoading covers the screen when the connection is lost, it stays at least until there is a
// new connection.
class ConnectServerManager : public Single<ConnectServerManager>, public IOvrenTimeListener {
public:
    ConnectServerManager();
    void InitRegister() {}  // creates the instance, whose constructor registers for the connection's events
    void Init() override;   // stops reconnecting; called when the session ends

    ConnectState CurConnectState() const { return curConnectState; }
    bool NetWorkErrorInLoading() const { return netWorkErrorInLoading; }
    static bool IsNetWorkablity();

    void StartManulConnect();  // tries to connect again; called after a tap on the button of ReconnectUI
    void OvrenUpdate(float delta) override;

    // Stores and applies the data of an accepted login. The loading screen calls this, too.
    static void AcceptLogin(const Msg::LoginResult& login);
    // Tells the player why the login was refused, with a button to go on. If `canRenewToken` is set and the login
    // platform's token was refused, asks for a new token instead, because the old one may just have expired.
    static void ShowRefusal(int code, bool canRenewToken = true);
    // Shows `reason` with two buttons: one calls `restart`, the other opens the support.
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
    // Number of the last attempt to reconnect; the pause after it grows with this number. Counted anew after a tap on
    // the button of ReconnectUI, or when the network returns.
    int connectTimes = 0;
    int curNetWorkState = 0;  // Reachability when it was last checked; 0: no network
    int requestDelay = 0;     // seconds until the next attempt to reconnect
    bool netWorkErrorInLoading = false;
    // Whether the server has let the player in, or refused the login, since the last lost connection.
    bool isAnswered_ = true;
};
