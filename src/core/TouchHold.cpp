#include "core/TouchHold.h"

#include "engine/input/TouchRouter.h"

TouchHold::TouchHold(Of what) : what_(what) {
    ++holds_;
    if (what_ == Of::Everything) ++TouchRouter::holds;
}

TouchHold::~TouchHold() {
    --holds_;
    if (what_ == Of::Everything) --TouchRouter::holds;
}
