/*
 * Gathers frame time into ticks of one second. Each tick calls the listeners first and then the
 * alarms that are due by the server's clock. Listeners and alarms may change the lists while they
 * run, so both passes work on copies of what they call.
 */
#include "core/OvrenTimeManager.h"

#include "core/OvrenUtils.h"

BIND(OvrenTimeManager)

void OvrenTimeManager::Add(Listener listener) {
    if (!listener || std::find(listeners_.begin(), listeners_.end(), listener) != listeners_.end()) return;
    listeners_.push_back(listener);
    // The listener is already in the list here, so adding itself again during this call has no
    // effect.
    listener(1);
}

std::vector<OvrenTimeManager::Alarm>::iterator OvrenTimeManager::FindAlarm(const std::string& id) {
    return std::find_if(alarms_.begin(), alarms_.end(), [&](const Alarm& alarm) { return alarm.id == id; });
}

void OvrenTimeManager::AddAlarm(const std::string& alarmId, int64_t alarmTime, std::function<void()> callback) {
    Alarm alarm{alarmId, alarmTime, std::move(callback)};
    if (const auto found = FindAlarm(alarmId); found != alarms_.end())
        *found = std::move(alarm);
    else
        alarms_.push_back(std::move(alarm));
}

void OvrenTimeManager::RemoveAlarm(const std::string& alarmId) {
    std::erase_if(alarms_, [&](const Alarm& alarm) { return alarm.id == alarmId; });
}

bool OvrenTimeManager::IsAlarmAlready(const std::string& alarmId) const {
    return std::any_of(alarms_.begin(), alarms_.end(), [&](const Alarm& alarm) { return alarm.id == alarmId; });
}

// Calls the listeners once a second. After a frame of several seconds it calls them only once. The calls go on while a
// battle is paused, because otherwise a lost connection would not come back.
void OvrenTimeManager::OnFrame() {
    sinceTick_ += Clock::TimeScale() > 0 ? Clock::DeltaTime() : Clock::RealDeltaTime();
    if (sinceTick_ < 1) return;
    sinceTick_ = 0;
    OnUpdate(1);
}

bool OvrenTimeManager::OnUpdate(float delta) {
    // Read by index because a listener may add others, which would invalidate iterators; those
    // added are called in this pass, too.
    for (size_t i = 0; i < listeners_.size(); ++i) {
        const auto listener = listeners_[i];
        Guarded(*this, "a tick", [&] { listener(delta); });
    }
    std::erase_if(listeners_, [](const Listener& listener) { return !listener; });

    // Collects only the ids, since a callback may add or remove alarms.
    std::vector<std::string> due;
    for (const Alarm& alarm : alarms_)
        if (alarm.timestamp <= OvrenUtils::GetCurrentSeverTime()) due.push_back(alarm.id);
    for (const std::string& id : due) {
        // Looks the alarm up again, because an earlier callback may have removed it.
        const auto found = FindAlarm(id);
        if (found == alarms_.end() || !found->callback) continue;
        // The copy keeps the function alive if the callback removes or replaces its own alarm.
        const auto callback = found->callback;
        Guarded(*this, "an alarm", callback);
        RemoveAlarm(id);
    }
    return true;
}
