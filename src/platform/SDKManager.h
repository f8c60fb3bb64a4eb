#pragma once
#include "engine/Engine.h"
#include "platform/MsgSend.h"
#include "rules/ServerStatus.h"

namespace engine {
class Json;
}

// The player's data at the aggregator, the service through which players log in. Without a token, no player is logged
// in.
struct CheckQKInfo {
    std::string qkUid, qkToken, qkDisplayId, qkLoginType;
    bool qkIsGuest = false;
    std::string channelId;

    bool IsLoggedIn() const { return !qkToken.empty(); }
    void Clear();
    void Msg(const engine::Json& login);
};

// The player's data at the game's publisher, which has a login of its own. The game server doesn't check that login.
struct CheckInfo {
    std::string cid, token, device, channelId, gamechannel;

    void Clear();
    void Msg(const engine::Json& login);
};

// The accounts at other services to which the player's account is linked. A name is empty if there is no link to that
// service.
struct AccountInfo {
    std::string google, googleId, faceBook, faceBookId, email;
    bool bBlindCount = false;  // whether at least one account is linked

    void Clear();
    void Msg(const engine::Json& links);
};

// The native part's data about the player and the device. It is kept when the game returns to the loading screen.
class SDKManager : public Module {
public:
    static SDKManager& Instance() { return Engine::Get<SDKManager>(); }
    static MsgSend& SDKSender() { return Instance().mSend; }

    CheckQKInfo GetCheckQkInfo;
    CheckInfo GetCheckInfo;
    AccountInfo GetAccountInfo;
    std::string FireBaseToken, DeviceId, Version;

    void Logout();
    void LeaveAccount();  // forgets the login data on this device and starts a new login; called after a logout
    void ClearToken();
    void RegisterFireBaseToken();  // sends the game server the token by which push messages reach this device

    // One of the two error codes for a refused login token; the other is LoginRefusal::WrongToken.
    static constexpr int kTokenError = -500;
    static bool IsTokenRefused(int errorCode) {
        return errorCode == kTokenError || errorCode == LoginRefusal::WrongToken;
    }
    // Handles a refused login. If the platform's token is no longer valid, starts a new login. If the server is under
    // maintenance, tells the player so. Ignores all other codes.
    void ServerLoginError(int errorCode);

    // ---- Functions that OvrenSDKListiner calls

    void QKLoginSuccess(const engine::Json& message);
    void LoginResult(const engine::Json& message);
    void AccountMsg(const engine::Json& message);

    // ---- Messages to the native part

    static constexpr const char* FunctionTypeName = "funcType";
    static constexpr const char *kPublisherChannel = "GameMsg", *kAggregatorChannel = "GameMsgQuick";
    void SendMsgToPellith(const engine::Json& message);
    void SendMsgToQK(const engine::Json& message);

private:
    static void AskWhoPlays();
    void SendMsgToAndroidPellith(const std::string& text);
    void SendMsgToAndroidQK(const std::string& text);

    MsgSendToIOS mSend;
    bool hasAskedForPushes_ = false;
};
