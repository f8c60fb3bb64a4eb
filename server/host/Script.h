#pragma once
#include <deque>
#include <string>
#include <string_view>

namespace server {

class GameServer;

// Directs the server from a text, a command a line. PLAYER is the name of an account, or the player's number as
// the log has it.
//
//     push PLAYER MESSAGE JSON   sends him any message: push ann ShowTip {"type": 3}
//     set PLAYER MESSAGE JSON    changes what the server keeps of him: set ann ResourceInfo {"money": 5000}
//     kick PLAYER TYPE           suspend PLAYER            release PLAYER
//     drop | garble | reorder | cut SHARE                  delay SECONDS
//     break                      all connections at once   refuse CODE   every login; 0: none
//     queue NUMBER               strangers wait to log in  seats NUMBER  players at a time
//     answer ENDPOINT JSON       other members for the answers of a configuration endpoint
//     wait SECONDS
//
// What is refused and answered outlasts the server, so that no restart ends a maintenance.
class Script {
public:
    explicit Script(GameServer& server);

    void Add(std::string_view text);  // also in pieces
    void Work();                      // as far as it may go by now; what makes no sense is logged

private:
    void Do(const std::string& line);
    void Keep(const std::string& command, const std::string& argument);  // in place of an earlier one
    std::string AccountOf(const std::string& player) const;
    int64_t Player(const std::string& player) const;

    GameServer& server_;
    std::string rest_;  // a line that is not complete yet
    std::deque<std::string> lines_;
    double waitsUntil_ = 0;
};

}  // namespace server
