#pragma once
#include <string>

#include "engine/Engine.h"

namespace engine {
class Json;
}

// What the platform says of the player who is logged in to it. Without a token, nobody is.
struct CheckQKInfo {
    std::string qkUid, qkToken, qkDisplayId, qkLoginType;
    bool qkIsGuest = false;

    bool IsLoggedIn() const { return !qkToken.empty(); }
    void Clear() { *this = {}; }
    void Msg(const engine::Json& login);
};

// The player's login to the platform. It stays when the game begins anew.
class SDKManager : public Module {
public:
    static SDKManager& Instance() { return Engine::Get<SDKManager>(); }

    CheckQKInfo GetCheckQkInfo;

    void Logout();
    void ClearToken() { ServerLoginError(kTokenError); }

    // The game server has refused the login: because the platform's token is no longer good, which is then asked for
    // anew, or because it is being looked after.
    static constexpr int kTokenError = -500, kWrongToken = 406, kMaintenance = 404;
    static bool IsTokenRefused(int errorCode) { return errorCode == kTokenError || errorCode == kWrongToken; }
    void ServerLoginError(int errorCode);
};
