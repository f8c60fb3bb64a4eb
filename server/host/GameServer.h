#pragma once
#include "server/host/Accounts.h"
#include "server/host/ConfigService.h"
#include "server/host/Downloads.h"
#include "server/host/LoginQueue.h"
#include "server/host/RefusalLog.h"
#include "server/host/ResponseCache.h"
#include "server/host/Session.h"
#include "server/host/Timekeeper.h"
#include "server/host/WebServer.h"
#include "server/host/World.h"

namespace server {

// The game server, for one machine. It works only inside Poll, so a test can run it in one thread with the game. The
// test can then set the clock of both forward, and needn't wait for a building that takes a day. The parts of the game
// are in the files that end in Handlers.cpp.
class GameServer {
public:
    struct Settings {
        std::string folder;   // folder with the world and the server's certificate
        std::string content;  // files that clients load; if empty, the folder "content" inside `folder`
        int port = 0;         // 0 means any free port
    };
    explicit GameServer(const Settings& settings);
    ~GameServer();

    // Serves the clients and runs the timers that are due. If there is nothing to do, waits up to `patience` seconds
    // for a client.
    void Poll(double patience = 0);
    int Port() const { return web_.Port(); }
    std::string Address() const { return web_.Address("https"); }
    const std::string& Certificate() const { return web_.Certificate(); }

    // Runs `step`, which changes the world, in a transaction. Tests and scripts use it to change the world without a
    // player's request.
    void Change(const std::function<void(World& world)>& step);
    void Change(int64_t uid, const std::function<void(Player& player)>& step);
    bool IsInGame(int64_t uid) { return SessionOf(uid) != nullptr; }
    bool IsDamaged() const { return world_.IsDamaged(); }  // see World::IsDamaged
    // Disconnects a player. The player's client then doesn't reconnect by itself. `type` is the reason that the client
    // gets; 1 means that the account is played on another device.
    void Kick(int64_t uid, int type);
    void Cut(int64_t uid);  // breaks the player's connection; the client then tries to log in again
    void CutAll();          // breaks the connections of all clients, as if the network had failed
    // Changes the named fields of one of the player's records. Works only with records of which the client holds a copy
    // (Mirror).
    void Set(int64_t uid, const Msg::MessageType& type, const Json& fields);

    // Limits for what clients can cost the server, however many requests they send.
    struct Limits {
        size_t largestRecord = 4 << 20;  // bytes; a request that lets a record grow beyond this is refused
        size_t maxConnections = 1000;
        int64_t maxAccounts = 2000;
        double seatIsKept = 60;  // seconds for which a disconnected player's place on the server stays reserved
    } limits;
    Faults faults;
    LoginQueue queue;
    // Tests set this function to refuse requests. The server calls it before it handles a player's request. If the
    // function returns an error code other than 0, the request is refused with that code.
    std::function<int(std::string_view route, std::string_view body)> refuseForTest;
    int loginRefusal = 0;  // if above 0, all logins are refused with this code
    Accounts& GetAccounts() { return accounts_; }
    ConfigService& Configuration() { return configuration_; }

private:
    WebAnswer AnswerWeb(const WebRequest& request);
    std::optional<std::string> FindFile(std::string_view path);
    bool MakeRoom();  // returns whether there is room for one more connection; may close an idle one for it
    void Welcome(std::shared_ptr<Socket> socket, std::string_view path);
    void HandleRequest(Session& session, ServerMessage request);
    void LetIn();  // answers the waiting logins for which the server has room
    void FreeSeat();
    std::set<int64_t> SeatedPlayers();          // returns those who are logged in or have just lost their connection
    int64_t WhoLogsIn(std::string_view login);  // returns the player of the account that logs in; 0 for a new account
    void ForgetEnded();
    Session* SessionOf(int64_t uid);  // returns the player's connection, or nothing if the player isn't in the game
    bool IsInGame(const Session& session) { return SessionOf(session.uid) == &session; }
    void PutInGame(Session& session);

    std::string AnswerTo(Session& session, const ServerMessage& request);
    const Msg::PlayerInfo& BeginOrLoad(int64_t uid);
    std::string LogIn(Session& session, std::string_view body);
    std::string Enter(Session& session, std::string_view body);
    std::string CarryOut(Session& session, std::string_view route, const ServerMessage& request);

    World world_;
    WebServer web_;  // opens its port once the world can be played
    Timekeeper timekeeper_;
    Accounts accounts_;
    ResponseCache responseCache_;
    Downloads downloads_;
    ConfigService configuration_;
    RefusalLog refusals_;
    std::vector<std::unique_ptr<Session>> sessions_;  // the open connections of clients, the oldest first
    // The connection on which each player plays, by the player's uid. This decides who is in the game. A client is
    // first connected (`sessions_`), may wait (`LoginQueue`), logs in (`Session::uid`), and then enters the game
    // (`playing_`, World::online). After a disconnection its place is reserved for a while (`keptSeats_`). Connections
    // that have ended are removed a little later.
    std::unordered_map<int64_t, Session*> playing_;
    // Real time until which a disconnected player's place on the server stays reserved, by the player's uid.
    std::map<int64_t, double> keptSeats_;
    bool waitsForDisk_ = false;  // whether the file waits for the disk, since the last request was a purchase
};

}  // namespace server
