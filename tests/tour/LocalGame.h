#pragma once
#include <string>

namespace server {
class GameServer;
}

// The server that the tour plays on, inside its own process.
class LocalGame {
public:
    static server::GameServer& Server();
    // Logs in, as a new player the first time, and fills the models of the city. Returns the player's number.
    static int64_t Enter(const std::string& account);
};
