/*
 * Switches touches off again in every frame while the routine runs.
 */
#include "core/KeepTouchesOff.h"

#include "core/OvrenUtils.h"

Routine KeepTouchesOff() {
    while (true) {
        OvrenUtils::SetTouchAnything(false);
        co_await EndOfFrame();
    }
}
