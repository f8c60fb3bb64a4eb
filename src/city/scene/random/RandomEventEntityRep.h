#pragma once
#include "core/OvrenEntityRep.h"

// Makes a person in the city tappable if that person has a question or a story.
class RandomEventEntityRep : public OvrenEntityRep {
public:
    bool OnTouch(const ZNGestureEvent& gesture) override;

private:
    BOUND(RandomEventEntityRep)
};
