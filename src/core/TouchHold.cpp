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

TapHold::TapHold(Vector2 place) : place_(place) { TouchRouter::heldPlaces.push_back(place); }

TapHold::~TapHold() {
    auto& places = TouchRouter::heldPlaces;
    places.erase(std::ranges::find(places, place_));
}
