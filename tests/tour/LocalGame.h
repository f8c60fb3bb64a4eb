#pragma once
#include <string>

namespace server {
class GameServer;
}

// The server that the tour plays on, inside its own process.
class LocalGame {
public:
    static server::GameServer& Server();
    // Logs in, as a new player the first time, and fills the models of the city.
    static void Enter(const std::string& account);
    static int64_t Player();  // his number
};
