#pragma once
#include "core/LocalizedString.h"
#include "engine/data/Json.h"

namespace engine {
class HttpRequest;
}

constexpr int kAndroid = 1;  // the number that stands for Android in requests to the configuration service

// Asks the configuration service on which game server an account plays, and keeps the response.
class AccountData : public Object {
public:
    // Asks the service on which game server this account plays. Replaces the previous request.
    Ref<HttpRequest> Request(const std::string& accountId);
    // Reads the response to the last request. Returns whether it has arrived and names the account's game server. If
    // the service refuses, the player is told the reason and can restart.
    bool RequestIsDone();
    // Makes this account's game server the one to which the game connects next.
    void Enter() const;

    void SetAccountInfo(const Ref<AccountData>& data);  // copies the server and the ship's level from `data`

    LocalizedString::ServerURL ServerAddr;
    std::string ServerId, ServerPort, ServerName, Account;
    std::string ShipLev;     // the level of the account's main ship
    bool NewPlayer = false;  // whether the account has never been played
    Json GDSJsonData;        // the server's tables, with the address and checksum of each

    // The notice that is shown before the game: title, text, web page, and label of the button for that page. If the
    // title is empty, there is no notice.
    std::string Title, Content, OpenUrl, UrlButtonName;
    bool CloseType = false;  // whether the player may close the notice and go on

private:
    void Read(const Json& answer);

    Ref<HttpRequest> request_;
    int mapSize_ = 0;  // tiles along each side of the world map; 0: not sent by the service
};
