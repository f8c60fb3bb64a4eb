#include "ui/effects/DelayDestoryObject.h"

BIND(DelayDestoryObject, delayDestoryTime, IsIgnoreTimeScale)

// Game time counts while the object is hidden, too: what it stands on may be put away, and shown again later.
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
