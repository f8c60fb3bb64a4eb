#include "ui/effects/DelayDestoryObject.h"

BIND(DelayDestoryObject, delayDestoryTime, IsIgnoreTimeScale)

// Destroys the object after the delay. With IsIgnoreTimeScale, the delay is in real time, and hiding the object stops
// it. Otherwise the object is destroyed even if it is hidden by then.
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
