#pragma once
#include "core/Singleton.h"

// A timer on the server's clock.
struct SubTimer {
    std::function<void()> callback;      // called once, when the timer is due
    double callbackTime = 0;             // server time at which the timer is due, in seconds
    std::function<void()> tickCallback;  // called at each check by OvrenTimer until the timer is due
};

// Checks its sub-timers every half second. It is stopped while the game is in the background. After a long pause it
// goes on once the server's time is known again.
class OvrenTimer : public Singleton<OvrenTimer> {
public:
    void AddSubTimer(Ref<SubTimer> sub);
    void ExecuteTimer();
    void ContinuteTimer(const Value& unused = {});

    void OnStart() override;
    void OnApplicationPause(bool paused) override;

private:
    BOUND(OvrenTimer)
    std::vector<Ref<SubTimer>> timerList;
    bool isStop = false;
    int64_t pausedAt_ = 0;
};
