#include "server/host/Timekeeper.h"

#include "engine/DeviceClock.h"

namespace server {

void Timekeeper::Look() {
    const double ahead = engine::DeviceClock::Ahead(), now = Clock::RealTime();
    if (std::abs(ahead) < kSmall) return since_.reset();
    if (!since_ || std::abs(ahead - ahead_) >= kSmall) {
        LogWarning("the machine's clock has been set by {:.0f} s; the world's time does not follow yet", ahead);
        since_ = now;
        ahead_ = ahead;
    }
    if (now - *since_ < kLasts) return;
    LogWarning("the world's time follows the machine's clock by {:.0f} s", ahead);
    engine::DeviceClock::Follow();
    since_.reset();
}

}  // namespace server
