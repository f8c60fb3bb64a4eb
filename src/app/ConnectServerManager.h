#pragma once
#include "core/OvrenTimeManager.h"
#include "core/Singleton.h"

// Whether a lost connection is being made again, and by whom.
enum class ConnectState : int32_t {
    ConnectState_None = 0,
    ConnectState_Auto = 1,    // by itself, with growing pauses
    ConnectState_Manual = 2,  // after the player has pressed the button of the prompt
    ConnectState_Wait = 3,    // the prompt is shown until there is a network
};

// Brings the player back into the game when the connection breaks. While the game is still being loaded, that is the
// loading screen's task. The prompt of a lost line goes when there is one again, and all that covers the screen when
// the player is in the game, or learns why not.
class ConnectServerManager : public Single<ConnectServerManager>, public IOvrenTimeListener {
public:
    ConnectServerManager();
    void InitRegister() {}  // asking for the instance is enough
    void Init() override;   // nobody is to be brought back any more

    ConnectState CurConnectState() const { return curConnectState; }
    bool NetWorkErrorInLoading() const { return netWorkErrorInLoading; }
    static bool IsNetWorkablity();

    void StartManulConnect();  // the player asks for it
    void OvrenUpdate(float delta) override;

    // What holds from an accepted login on, for whoever has sent it.
    static void AcceptLogin(const Msg::LoginResult& login);
    // Without a login there is no game. The player learns why, and has a way out. The platform's token may just be too
    // old: with `canRenewToken`, it is asked for a new one first.
    static void ShowRefusal(int code, bool canRenewToken = true);
    static void KeepOut(const std::string& reason, Delegate<void()> restart);  // and offers him the support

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
    int connectTimes = 0;     // attempts that were due in this state
    int curNetWorkState = 0;  // the network as it was when last noted
    int requestDelay = 0;     // ticks until the next attempt
    bool netWorkErrorInLoading = false;
    bool isAnswered_ = true;  // the server has let the player in, or refused the login, since the last lost connection
};
