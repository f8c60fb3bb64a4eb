#pragma once
#include "core/OvrenEntityRep.h"

// Lets the player tap somebody in the city who has something to say.
class RandomEventEntityRep : public OvrenEntityRep {
public:
    bool OnTouch(const ZNGestureEvent& gesture) override;

private:
    BOUND(RandomEventEntityRep)
};
