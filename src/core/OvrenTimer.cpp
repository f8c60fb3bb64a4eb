#include "core/OvrenTimer.h"

#include "core/AppState.h"
#include "core/OvrenEventManager.h"
#include "core/OvrenUtils.h"

BIND(OvrenTimer)

void OvrenTimer::OnStart() {
    OvrenEventManager::RegisterMessage(EventName::SyncServerTime, this, &OvrenTimer::ContinuteTimer);
    // A login also continues the timers: if the connection was lost during a pause, the server's time arrives with the
    // new login.
    OvrenEventManager::RegisterMessage(EventName::ReConnect_Login, this, &OvrenTimer::ContinuteTimer);
}

void OvrenTimer::AddSubTimer(Ref<SubTimer> sub) {
    timerList.push_back(std::move(sub));
    if (timerList.size() == 1) CallAfter(1, &OvrenTimer::ExecuteTimer);
}

void OvrenTimer::ExecuteTimer() {
    if (!isStop) {
        std::vector<Ref<SubTimer>> fired;
        for (size_t i = 0; i < timerList.size(); ++i) {
            const Ref<SubTimer> sub = timerList[i];
            const bool isDue = sub->callbackTime <= static_cast<double>(OvrenUtils::GetCurrentSeverTime());
            if (isDue) fired.push_back(sub);
            const auto& callback = isDue ? sub->callback : sub->tickCallback;
            if (callback) Guarded(*this, "a timer", callback);
        }
        std::erase_if(timerList,
                      [&](const auto& sub) { return std::find(fired.begin(), fired.end(), sub) != fired.end(); });
    }
    if (!timerList.empty()) CallAfter(0.5, &OvrenTimer::ExecuteTimer);
}

void OvrenTimer::ContinuteTimer(const Value&) { isStop = false; }

void OvrenTimer::OnApplicationPause(bool paused) {
    if (AppState::GetGameMode() == GameMode::StartLoading) return;
    if (paused) {
        isStop = true;
        pausedAt_ = OvrenUtils::GetCurrentSeverTime();
    } else if (OvrenUtils::GetCurrentSeverTime() - pausedAt_ <= AppState::kLongPause) {
        // After a long pause the game requests the server's time, and the timers wait for it. After a short pause it
        // doesn't, so they continue at once.
        isStop = false;
    }
}
