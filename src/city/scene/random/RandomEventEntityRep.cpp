/*
 * Passes every gesture to the base class, but reports only taps as handled. A tap counts as
 * handled even if there is no event here to open.
 */
#include "city/scene/random/RandomEventEntityRep.h"

#include "city/scene/random/RandomEventFollowTarget.h"
#include "city/scene/random/RandomEventModel.h"
#include "core/ZNGestureEvent.h"
#include "net/ModelManager.h"

BIND(RandomEventEntityRep)

bool RandomEventEntityRep::OnTouch(const ZNGestureEvent& gesture) {
    OvrenEntityRep::OnTouch(gesture);
    if (!gesture.Is<ZNTapEvent>()) return false;
    if (GetComponent<RandomEventFollowTarget>()->eventId > 0) Model<RandomEventModel>()->OpenEvent();
    return true;
}
