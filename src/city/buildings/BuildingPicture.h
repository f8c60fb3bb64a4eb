#pragma once
#include "gds/BuildingType.h"

// Returns a picture of the building as it looks in the city at this level, for menus and windows. It is drawn on first
// use.
Ref<Sprite> BuildingPicture(const Ovren::GDS::BuildingType& type, int level, int pixels = 320);
Ref<Sprite> ShipPicture(int level, int pixels = 512);  // returns a picture of the main ship at this level
