#pragma once
#include <deque>
#include <random>

#include "protocol/Package.h"
#include "protocol/VekCipher.h"

namespace server {

class Socket;

// Faults of the network that the server imitates, to test clients. Shares are between 0 and 1.
struct Faults {
    double drop = 0;          // share of packages that never arrive
    double garble = 0;        // share of packages that arrive with wrong bytes
    double reorder = 0;       // share of packages that are overtaken by later ones
    double cut = 0;           // share of packages that break the connection instead of arriving
    double delay = 0;         // seconds that each package takes
    double pushDelay = 0;     // additional seconds for pushes, so that responses overtake them
    int packagesLeft = -1;    // number of packages after which the connection breaks; below 0 means never
    bool isNameless = false;  // whether clients aren't told the connection's number, and so can't repeat a request
};

// One client's connection. It agrees on a key with the client, keeps the connection alive, and carries requests,
// responses and pushes.
class Session {
public:
    // `number` must be unique for this connection, even after a restart of the server.
    Session(std::shared_ptr<Socket> socket, int64_t number, Faults& faults);
    ~Session();

    std::function<void(ServerMessage request)> onRequest;  // called for each request, with its body decrypted

    void Answer(uint32_t id, std::string body);
    void Push(const std::string& route, std::string body);
    void Kick();  // closes the connection so that the client doesn't reconnect by itself
    void Cut();

    // Called in each round of the server's loop: serves the requests for which there was no time when they arrived,
    // sends what is due, and cuts a client whose handshake takes too long.
    void Work();
    bool IsOver() const { return isOver_; }

    const int64_t number;
    bool hasOldTables = false;  // whether the client has old tables; it then has to restart before it can log in
    int64_t uid = 0;            // uid of the player who has logged in, in the game or not yet; 0 means none
    double loginTime = 0;       // real time of the login
    int refusedLogins = 0;

private:
    enum class State { New, KeySent, Ready };

    void ReceiveFrame(std::span<const uint8_t> frame);
    void HandlePackage(const Package& package);
    void ServeRequests();
    void SendKey();
    void SendHeartbeat();
    void SendMessage(ServerMessage message);
    void Send(std::string package, double delay = 0);
    void Flush();
    bool Happens(double share) { return std::bernoulli_distribution(share)(dice_); }

    std::shared_ptr<Socket> socket_;
    Faults& faults_;
    std::mt19937 dice_;
    VekCipher cipher_;
    State state_ = State::New;
    bool isOver_ = false;
    std::deque<ServerMessage> inbox_;
    size_t waitingBytes_ = 0;
    int served_ = 0;          // number of requests that were served in this round of the server's loop
    double spent_ = 0;        // seconds spent on requests in this round of the server's loop
    bool isServing_ = false;  // whether a request is being handled right now
    double since_ = Clock::RealTime(), nextHeartbeat_ = 0;
    int unanswered_ = 0;                         // heartbeats that the client hasn't answered
    std::multimap<double, std::string> outbox_;  // packages that wait to be sent, by the time at which they are sent
};

}  // namespace server
