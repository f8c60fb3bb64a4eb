#pragma once
#include "gds/BuildingType.h"

// Returns a picture of the building as it looks in the city, for menus and windows. It is drawn on first use.
Ref<Sprite> BuildingPicture(const Ovren::GDS::BuildingType& type);
