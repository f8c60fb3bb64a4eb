#pragma once
#include <string>

#include "core/LocalizedString.h"
#include "engine/Object.h"
#include "engine/Ref.h"
#include "engine/data/Json.h"

namespace engine {
class HttpRequest;
}

constexpr int kAndroid = 1;  // the platform, as the configuration service numbers it

// Asks the configuration service on which game server an account plays, and keeps the answer.
class AccountData : public Object {
public:
    // Asks for this account's server. Replaces the previous request.
    Ref<HttpRequest> Request(const std::string& accountId);
    // Returns whether the last request has succeeded. If the service refuses, the player is told the reason and can
    // restart.
    bool RequestIsDone();
    // Selects this server for the game.
    void Enter() const;

    void SetAccountInfo(const Ref<AccountData>& data);  // copies the server and the ship's level

    LocalizedString::ServerURL ServerAddr;
    std::string ServerId, ServerPort, ServerName, Account;
    std::string ShipLev;     // the level of the account's main ship
    bool NewPlayer = false;  // the account has never been played
    Json GDSJsonData;        // tables with a newer version than in the game

    // A notice that comes before the game; without a title there is none.
    std::string Title, Content, OpenUrl, UrlButtonName;
    bool CloseType = false;  // the player may close the notice and go on

private:
    void Read(const Json& answer);

    Ref<HttpRequest> request_;
    int mapSize_ = 0;  // 0: not sent by the service
};
