#include "server/host/Timekeeper.h"

#include "engine/DeviceClock.h"
#include "server/host/Handler.h"

namespace server {

using engine::DeviceClock;

namespace {

constexpr double kSmall = 30, kComesRight = 600, kBetweenNotes = 600;  // seconds

// What outlasts the server.
struct Calendar {
    int64_t ahead = 0;   // of the machine's clock, before the world's time
    int64_t latest = 0;  // time of the world that has been noted
    BOUND_RECORD(Calendar)
};
BIND(Calendar, ahead, latest)

}  // namespace

Timekeeper::Timekeeper(World& world) : world_(world), start_(Clock::RealTime()) {
    const auto* known = world.Peek<Calendar>(0);
    if (!known) return;
    const auto latest = static_cast<double>(known->latest);
    // Somebody may have put it right meanwhile. The earlier of both times is it, unless that has been before.
    const auto [behind, ahead] = std::minmax({known->ahead, int64_t{0}});
    for (const int64_t possible : {ahead, behind}) {
        ahead_ = static_cast<double>(possible);
        DeviceClock::Follow(ahead_);
        if (Clock::UnixTime() >= latest) return;
    }
    wasSetBack_ = true;
    DeviceClock::Follow(ahead_ + Clock::UnixTime() - latest);
}

void Timekeeper::Look() {
    const double ahead = DeviceClock::Ahead(), set = ahead - ahead_;
    // Some machines know the time only after a while. Then the world catches up on what it has missed.
    if (wasSetBack_ && set > -kSmall) {
        wasSetBack_ = false;
        return DeviceClock::Follow(ahead_);
    }
    const bool isSet = std::abs(set) >= kSmall && (!wasSetBack_ || Clock::RealTime() > start_ + kComesRight);
    if (isSet) {
        LogWarning("the machine's clock has been set by {:.0f} s; the world's time goes on as before", set);
        ahead_ = ahead;
        wasSetBack_ = false;
    }
    if (isSet || Clock::RealTime() >= nextNote_) Remember();
}

void Timekeeper::Remember() {
    nextNote_ = Clock::RealTime() + kBetweenNotes;
    Guarded("the world's calendar", [this] {
        world_.Together([this] { world_.Get<Calendar>(0) = {std::llrint(ahead_), world_.Now()}; });
    });
}

}  // namespace server
