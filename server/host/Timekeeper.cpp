#include "server/host/Timekeeper.h"

#include "engine/DeviceClock.h"
#include "server/host/Handler.h"

namespace server {

using engine::DeviceClock;

namespace {

// In seconds: kSmall is the largest correction of the machine's clock that is ignored, kComesRight the time after the
// machine's start in which its clock may be wrong, and kNoteInterval the interval at which the world's time is stored.
constexpr double kSmall = 30, kComesRight = 600, kNoteInterval = 60;

// The world's time, stored so that it goes on after a restart.
struct Calendar {
    int64_t ahead = 0;   // seconds by which the machine's clock is ahead of the world's time
    int64_t latest = 0;  // the world's time when this was stored
    BOUND_RECORD(Calendar)
};
BIND(Calendar, ahead, latest)

}  // namespace

// Continues the time of a stored world. A new world begins with the machine's time.
Timekeeper::Timekeeper(World& world) : world_(world) {
    const Calendar* known = nullptr;
    // Reads the record without a transaction, which would fail while another program locks the file. The world has
    // restored damaged records already.
    Guarded("the world's calendar", [&] { known = world.Peek<Calendar>(0); });
    if (!known) return;
    const bool isSound = GoOn(known->ahead, static_cast<double>(known->latest));
    // The machine's clock may still be wrong if the machine has just started, or if the clock was set back while the
    // server was off. So if the clock is set forward before `sureFrom_`, the world's time jumps forward with it.
    if (!isSound || DeviceClock::SinceStart() < kComesRight) sureFrom_ = Clock::RealTime() + kComesRight;
}

// Continues the world's time after a restart. `known` is the stored number of seconds by which the machine's clock was
// ahead of the world's time, `latest` the last stored time of the world. Returns false if the clock has been set back
// while the server was off.
bool Timekeeper::GoOn(int64_t known, double latest) {
    // If the clock was wrong before, it may have been corrected while the server was off. So the world's time is now
    // either the clock's time minus `known`, or the clock's time itself. The earlier of the two counts, unless it lies
    // before `latest`.
    for (const int64_t possible : {std::max<int64_t>(known, 0), std::min<int64_t>(known, 0)}) {
        ahead_ = static_cast<double>(possible);
        DeviceClock::Follow(ahead_);
        if (Clock::UnixTime() >= latest) return true;
    }
    DeviceClock::Follow(ahead_ + Clock::UnixTime() - latest);
    return false;
}

void Timekeeper::Look() {
    const double set = DeviceClock::Ahead() - ahead_;
    const bool isSure = Clock::RealTime() >= sureFrom_, isSet = isSure && std::abs(set) >= kSmall;
    if (!isSure && set >= kSmall) {
        LogWarning("the machine has got the time; the world catches up on the {:.0f} s that it has missed", set);
        DeviceClock::Follow(ahead_);
        // The world's time has just jumped forward, so it is stored at once. Otherwise, if the server were killed now,
        // the world could go back to the old time at the next start.
        nextNote_ = 0;
    }
    if (isSet) {
        LogWarning("the machine's clock has been set by {:.0f} s; the world's time goes on as before", set);
        ahead_ += set;
    }
    if (isSet || Clock::RealTime() >= nextNote_) Remember();
}

void Timekeeper::Remember() {
    nextNote_ = Clock::RealTime() + kNoteInterval;
    Guarded("the world's calendar", [this] {
        world_.InTransaction([this] { world_.Get<Calendar>(0) = {std::llrint(ahead_), world_.Now()}; });
    });
}

}  // namespace server
