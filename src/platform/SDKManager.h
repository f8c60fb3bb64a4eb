#pragma once
#include <string>

#include "engine/Engine.h"
#include "platform/MsgSend.h"
#include "rules/ServerStatus.h"

namespace engine {
class Json;
}

// What the aggregator says of the player who is logged in with it. Without a token, nobody is.
struct CheckQKInfo {
    std::string qkUid, qkToken, qkDisplayId, qkLoginType;
    bool qkIsGuest = false;
    std::string channelId;

    bool IsLoggedIn() const { return !qkToken.empty(); }
    void Clear();
    void Msg(const engine::Json& login);
};

// The same from the publisher, whose login the game server does not ask for.
struct CheckInfo {
    std::string cid, token, device, channelId, gamechannel;

    void Clear();
    void Msg(const engine::Json& login);
};

// The accounts elsewhere to which the player has linked his own; empty where he has not.
struct AccountInfo {
    std::string google, googleId, faceBook, faceBookId, email;
    bool bBlindCount = false;  // there is at least one

    void Clear();
    void Msg(const engine::Json& links);
};

// All that the native part has told about the player and his device. It stays when the game begins anew.
class SDKManager : public Module {
public:
    static SDKManager& Instance() { return Engine::Get<SDKManager>(); }
    static MsgSend& SDKSender() { return Instance().mSend; }

    CheckQKInfo GetCheckQkInfo;
    CheckInfo GetCheckInfo;
    AccountInfo GetAccountInfo;
    std::string FireBaseToken, DeviceId, Version;

    void Logout();
    void LeaveAccount();  // the player has done so, and leaves the game, too
    void ClearToken();
    void RegisterFireBaseToken();  // tells the game server where push messages reach this device

    // The game server has refused the login: because the platform's token is no longer good, which is then asked for
    // anew, or because it is being looked after.
    static constexpr int kTokenError = -500;  // beside those of LoginRefusal
    static bool IsTokenRefused(int errorCode) {
        return errorCode == kTokenError || errorCode == LoginRefusal::WrongToken;
    }
    void ServerLoginError(int errorCode);

    // ---- For the listener

    void QKLoginSuccess(const engine::Json& message);
    void LoginResult(const engine::Json& message);
    void AccountMsg(const engine::Json& message);

    // ---- For the sender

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
