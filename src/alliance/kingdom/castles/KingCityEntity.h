#pragma once
#include "world/map/entities/WorldStateEntity.h"

// The king's city on the map. Like the other castles, it shines while it can't be attacked.
class KingCityEntity : public WorldStateEntity {
public:
    using WorldStateEntity::WorldStateEntity;
};
