#pragma once
#include "engine/data/Json.h"
#include "server/host/WebServer.h"

namespace server {

class Accounts;
class Downloads;
class World;

// Answers the clients' configuration requests: the addresses of the services (1000), the settings of the game and its
// content (1001), the server of an account (1002) and all servers (1003).
class ConfigService {
public:
    ConfigService(World& world, Accounts& accounts, Downloads& downloads, const WebServer& web)
        : world_(world), accounts_(accounts), downloads_(downloads), web_(web) {}

    std::optional<Json> Answer(const WebRequest& request);  // returns nothing if the path is no configuration request

    // Changes all further responses of one endpoint, such as "1001": adds these JSON members, or replaces those of the
    // same name. For example, an operator can show a notice in this way.
    void Replace(const std::string& endpoint, Json members) { replaced_[endpoint] = std::move(members); }

private:
    Json Services() const;
    Json Settings();
    Json ServerOf(std::string account);
    Json Servers() const;

    World& world_;
    Accounts& accounts_;
    Downloads& downloads_;
    const WebServer& web_;
    std::map<std::string, Json> replaced_;
};

}  // namespace server
