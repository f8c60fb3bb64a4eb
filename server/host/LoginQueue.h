#pragma once
#include <deque>
#include <set>

#include "protocol/Package.h"

namespace server {

class Session;

// Those whose login is not answered yet because the server is full. Each hears of his place whenever it changes.
class LoginQueue {
public:
    size_t seats = 500;  // for players who are logged in
    // So many strangers stand before everybody, to show a busy day on a quiet machine. They get in one by one.
    void SetCrowd(int strangers);

    struct Waiter {
        Session* session;
        ServerMessage login;
        int64_t uid;  // who he says he is; 0: nobody knows him
        int toldPlace = 0;
    };
    void Add(Session& session, ServerMessage login, int64_t uid);  // a second login takes the place of his first
    std::optional<Waiter> Next(const std::set<int64_t>& seated);   // whose turn it is; who has a seat needs no other
    bool IsEmpty() const { return waiters_.empty(); }
    bool IsWaiting(const Session& session) const;
    void TellPlaces();
    void ForgetEnded();  // before their sessions go

private:
    int Crowd() const;

    std::deque<Waiter> waiters_;
    double crowdEnd_ = 0;  // when the last stranger gets in
};

}  // namespace server
