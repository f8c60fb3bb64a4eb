#include "ui/effects/DelayDestoryObject.h"

BIND(DelayDestoryObject, delayDestoryTime, IsIgnoreTimeScale)

// Schedules the end of the object. Game time also counts while the object is hidden, for example with its parent.
void DelayDestoryObject::OnStart() {
    if (IsIgnoreTimeScale)
        StartRoutine(DestroyInRealTime());
    else
        Owner().DestroyAfter(delayDestoryTime);
}

Routine DelayDestoryObject::DestroyInRealTime() {
    co_await RealSeconds(delayDestoryTime);
    Owner().DestroyNow();
}
