#pragma once
#include <deque>
#include <string>
#include <string_view>

namespace server {

class GameServer;

// Directs the server by commands, one a line. PLAYER is the name of an account, or the player's id as in the log.
//
//     push PLAYER MESSAGE JSON   sends the player any message: push ann ShowTip {"type": 3}
//     set PLAYER MESSAGE JSON    changes a record of the player: set ann ResourceInfo {"money": 5000}
//     kick PLAYER TYPE           suspend PLAYER            release PLAYER
//     drop | garble | reorder | cut SHARE                  delay SECONDS
//     break                      all connections at once   refuse CODE   every login; 0: none
//     queue NUMBER               imaginary players wait    seats NUMBER  players at a time
//     answer ENDPOINT JSON       sets members in the responses of a configuration endpoint
//     wait SECONDS
//
// `refuse` and `answer` stay in force when the server is restarted, so that this doesn't end a maintenance.
class Script {
public:
    explicit Script(GameServer& server);

    void Add(std::string_view text);  // the last line may be incomplete; the next call then completes it
    void Work();                      // runs the commands that are due, and logs those that fail

private:
    void Do(const std::string& line);
    // Stores the command in the world, so that it is carried out again whenever the server starts. Replaces a stored
    // command with the same name.
    void Keep(const std::string& command, const std::string& argument);
    std::string AccountOf(const std::string& player) const;
    int64_t Player(const std::string& player) const;

    GameServer& server_;
    std::string rest_;  // a line that is not complete yet
    std::deque<std::string> lines_;
    double waitsUntil_ = 0;
};

}  // namespace server
