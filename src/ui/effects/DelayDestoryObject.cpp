#include "ui/effects/DelayDestoryObject.h"

BIND(DelayDestoryObject, delayDestoryTime, IsIgnoreTimeScale)

Routine DelayDestoryObject::DestroyLater() {
    if (IsIgnoreTimeScale)
        co_await RealSeconds(delayDestoryTime);
    else
        co_await Seconds(delayDestoryTime);
    Owner().DestroyNow();
}
