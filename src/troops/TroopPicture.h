#pragma once
#include "gds/Army.h"

namespace engine {
class Sprite;
}

// A soldier of this kind from head to belt, for cells and windows. He is drawn when he is first asked for.
Ref<Sprite> TroopPicture(const Ovren::GDS::Army& unit);
