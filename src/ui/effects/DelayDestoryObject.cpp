#include "ui/effects/DelayDestoryObject.h"

BIND(DelayDestoryObject, delayDestoryTime, IsIgnoreTimeScale)

// Game time also counts while the object is hidden: its parent may be hidden for a while and shown again later.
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
