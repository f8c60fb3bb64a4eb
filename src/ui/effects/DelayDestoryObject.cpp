#include "ui/effects/DelayDestoryObject.h"

BIND(DelayDestoryObject, delayDestoryTime, IsIgnoreTimeScale)

// Destroys the object after the delay. In game time this happens even if the object is hidden by then, for example with
// its parent.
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
