#include "core/OvrenUpdateManager.h"

#include "core/OvrenEventManager.h"

BIND(OvrenUpdateManager)

namespace {
constexpr double kStall = 1.0;  // seconds between two frames after which Time_Redress is sent
}

void OvrenUpdateManager::Add(Delegate<void()> listener) {
    if (!listener || std::find(listeners_.begin(), listeners_.end(), listener) != listeners_.end()) return;
    listeners_.push_back(listener);
    listener();
}

bool OvrenUpdateManager::OnUpdate(float) {
    // Listeners may be added or removed during the pass, so the list is read by index.
    for (size_t i = 0; i < listeners_.size(); ++i) {
        const auto listener = listeners_[i];
        Guarded(*this, "a listener", listener);
    }
    std::erase_if(listeners_, [](const auto& listener) { return !listener; });

    const double now = Clock::RealTime();
    if (lastFrame_ != 0 && now - lastFrame_ > kStall) OvrenEventManager::SendMessage(EventName::Time_Redress);
    lastFrame_ = Clock::RealTime();
    return true;
}
