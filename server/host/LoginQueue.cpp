#include "server/host/LoginQueue.h"

#include "server/host/Session.h"

namespace server {

static constexpr double kSecondsForAStranger = 1;

void LoginQueue::SetCrowd(int strangers) { crowdEnd_ = Clock::RealTime() + strangers * kSecondsForAStranger; }

int LoginQueue::Crowd() const {
    return static_cast<int>(std::ceil(std::max(crowdEnd_ - Clock::RealTime(), 0.0) / kSecondsForAStranger));
}

void LoginQueue::Add(Session& session, ServerMessage login) {
    const auto known = std::ranges::find(waiters_, &session, &Waiter::session);
    if (known != waiters_.end())
        known->login = std::move(login);
    else
        waiters_.push_back({&session, std::move(login)});
}

std::optional<LoginQueue::Waiter> LoginQueue::Next(size_t takenSeats) {
    ForgetEnded();
    if (waiters_.empty() || Crowd() > 0 || takenSeats >= seats) return std::nullopt;
    Waiter first = std::move(waiters_.front());
    waiters_.pop_front();
    return first;
}

void LoginQueue::TellPlaces() {
    int place = Crowd();
    for (Waiter& waiter : waiters_) {
        ++place;
        if (std::exchange(waiter.toldPlace, place) == place) continue;
        std::string body;
        Msg::WriteTo(body, Msg::LoginWaitInfo{.pos = place});
        waiter.session->Push("onLoginWaitInfo", std::move(body));
    }
}

void LoginQueue::ForgetEnded() {
    std::erase_if(waiters_, [](const Waiter& waiter) { return waiter.session->IsOver(); });
}

}  // namespace server
