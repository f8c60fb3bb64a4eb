/*
 * Static initialization ties World_King to this entity and to "KingHUD".
 */
#include "alliance/kingdom/castles/KingCityEntity.h"

#include "world/map/entities/EntityKind.h"

static const EntityKind kKingsCities = EntityKind::For<KingCityEntity>({GameDataType::World_King}, "KingHUD");
