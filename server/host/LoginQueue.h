#pragma once
#include <deque>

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
        int toldPlace = 0;
    };
    void Add(Session& session, ServerMessage login);  // a second login takes the place of his first
    std::optional<Waiter> Next(size_t takenSeats);    // whose turn it is
    void TellPlaces();
    void ForgetEnded();  // before their sessions go

private:
    int Crowd() const;

    std::deque<Waiter> waiters_;
    double crowdEnd_ = 0;  // when the last stranger gets in
};

}  // namespace server
