#include "engine/input/TouchHold.h"

#include "engine/input/TouchLimits.h"

namespace engine {

TouchHold::TouchHold(Of what) : what_(what) {
    ++holds_;
    if (what_ == Of::Everything) ++fullHolds_;
}

TouchHold::~TouchHold() {
    --holds_;
    if (what_ == Of::Everything) --fullHolds_;
}

TapHold::TapHold(Vector2 place) : place_(place) { places_.push_back(place); }
TapHold::~TapHold() { places_.erase(std::ranges::find(places_, place_)); }

bool TapHold::IsAt(Vector2 point) {
    return std::ranges::any_of(places_, [&](Vector2 place) { return IsSamePlace(place, point); });
}

}  // namespace engine
