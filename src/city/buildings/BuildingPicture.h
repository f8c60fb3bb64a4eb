#pragma once
#include "gds/BuildingType.h"

namespace engine {
class Sprite;
}

// A kind of building as it stands in the city, for menus and windows. It is drawn when it is first asked for.
Ref<Sprite> BuildingPicture(const Ovren::GDS::BuildingType& type);
