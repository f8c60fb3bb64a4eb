#pragma once
#include "core/OvrenEntityRep.h"

// Lets the player tap a person or object in the city to open its event.
class RandomEventEntityRep : public OvrenEntityRep {
public:
    bool OnTouch(const ZNGestureEvent& gesture) override;

private:
    BOUND(RandomEventEntityRep)
};
