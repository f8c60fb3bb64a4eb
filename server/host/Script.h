#pragma once

namespace server {

class GameServer;

// Directs the server by commands, one a line. PLAYER is the name of an account, or the player's id as in the log.
//
//     push PLAYER MESSAGE JSON   sends the player any message: push ann ShowTip {"type": 3}
//     set PLAYER MESSAGE JSON    changes a record of the player: set ann ResourceInfo {"money": 5000}
//     kick PLAYER TYPE           disconnects the player; for TYPE see GameServer::Kick
//     suspend PLAYER             disconnects the player and refuses further logins, until `release PLAYER`
//     silence PLAYER HOURS       keeps the player from writing in the chats and letters; 0 ends it
//                                `suspend` and `silence` also delete the player's lines in the chats
//     blocked                    logs whom how many players have blocked
//     lines PLAYER               logs what the player has written in the chats, and in letters to players
//                                who have blocked this one
//     refuse CODE                refuses all logins with this error code, until `refuse 0`
//     seats NUMBER               sets how many players can be logged in at a time; further ones wait in a queue
//     queue NUMBER               puts this many imaginary players in front of that queue
//     answer ENDPOINT JSON       sets members in the responses of a configuration endpoint, such as 1001
//     break                      breaks all connections
//     drop SHARE                 loses this share of the packages that the server sends, from 0 to 1
//     garble SHARE               changes a byte in this share of them
//     reorder SHARE              lets later packages overtake this share of them
//     cut SHARE                  breaks the connection instead of sending this share of them
//     delay SECONDS              delays each package
//     wait SECONDS               waits before the next command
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
