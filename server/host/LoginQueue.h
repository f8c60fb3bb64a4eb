#pragma once
#include <deque>

#include "protocol/Package.h"

namespace server {

class Session;

// The logins that wait because the server is full. Each client is told its place in the queue whenever that changes.
class LoginQueue {
public:
    size_t seats = 500;  // maximum number of players who are logged in
    // Puts imaginary players in front of the queue, to show a busy day on a quiet machine. They get in one by one.
    void SetCrowd(int strangers);

    struct Waiter {
        Session* session;
        ServerMessage login;
        int64_t uid;  // uid of the player who wants to log in; 0 for a new account
        int toldPlace = 0;
    };
    void Add(Session& session, ServerMessage login, int64_t uid);  // a connection's second login replaces its first
    // Removes the next login that can be let in from the queue and returns it; nothing if the server has no room.
    // `seated`: the players who already take up a place on the server, for example because their connection has just
    // broken. Their logins come first, even if the server is full.
    std::optional<Waiter> Next(const std::set<int64_t>& seated);
    bool IsEmpty() const { return waiters_.empty(); }
    bool IsWaiting(const Session& session) const;
    void TellPlaces();
    void ForgetEnded();  // removes closed sessions from the queue; call it before they are deleted

private:
    int Crowd() const;

    std::deque<Waiter> waiters_;
    double crowdEnd_ = 0;  // real time at which the last imaginary player gets in
};

}  // namespace server
