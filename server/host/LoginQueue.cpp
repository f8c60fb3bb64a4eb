#include "server/host/LoginQueue.h"

#include "server/host/Session.h"

namespace server {

static constexpr double kSecondsForAStranger = 1;

void LoginQueue::SetCrowd(int strangers) { crowdEnd_ = Clock::RealTime() + strangers * kSecondsForAStranger; }

int LoginQueue::Crowd() const {
    return static_cast<int>(std::ceil(std::max(crowdEnd_ - Clock::RealTime(), 0.0) / kSecondsForAStranger));
}

void LoginQueue::Add(Session& session, ServerMessage login, int64_t uid) {
    Waiter waiter{&session, std::move(login), uid};
    const auto known = std::ranges::find(waiters_, &session, &Waiter::session);
    if (known == waiters_.end()) return waiters_.push_back(std::move(waiter));
    waiter.toldPlace = known->toldPlace;
    *known = std::move(waiter);
}

std::optional<LoginQueue::Waiter> LoginQueue::Next(const std::set<int64_t>& seated) {
    ForgetEnded();
    auto next = std::ranges::find_if(waiters_, [&](const Waiter& waiter) { return seated.contains(waiter.uid); });
    if (next == waiters_.end() && Crowd() == 0 && seated.size() < seats) next = waiters_.begin();
    if (next == waiters_.end()) return std::nullopt;
    Waiter waiter = std::move(*next);
    waiters_.erase(next);
    return waiter;
}

bool LoginQueue::IsWaiting(const Session& session) const {
    return std::ranges::find(waiters_, &session, &Waiter::session) != waiters_.end();
}

void LoginQueue::TellPlaces() {
    int place = Crowd();
    for (Waiter& waiter : waiters_) {
        ++place;
        if (std::exchange(waiter.toldPlace, place) == place) continue;
        waiter.session->Push("onLoginWaitInfo", Msg::ToBytes(Msg::LoginWaitInfo{.pos = place}));
    }
}

void LoginQueue::ForgetEnded() {
    std::erase_if(waiters_, [](const Waiter& waiter) { return waiter.session->IsOver(); });
}

}  // namespace server
