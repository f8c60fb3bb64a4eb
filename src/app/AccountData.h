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
    // Takes the place of a request before it.
    Ref<HttpRequest> Request(const std::string& accountId);
    // The last request has succeeded. What the service refuses is told to the player, with a way out.
    bool RequestIsDone();
    // From now on the game is played there.
    void Enter() const;

    void SetAccountInfo(const Ref<AccountData>& data);  // takes over its server and its ship

    LocalizedString::ServerURL ServerAddr;
    std::string ServerId, ServerPort, ServerName, Account;
    std::string ShipLev;     // the level of the account's main ship
    bool NewPlayer = false;  // nobody has played this account yet
    Json GDSJsonData;        // the tables that are newer than those in the game

    // A notice that comes before the game; without a title there is none.
    std::string Title, Content, OpenUrl, UrlButtonName;
    bool CloseType = false;  // the player may go on

private:
    void Read(const Json& answer);

    Ref<HttpRequest> request_;
    int mapSize_ = 0;  // 0: not told
};
