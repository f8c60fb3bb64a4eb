/*
 * Keeps the registry that static objects in other files fill; creation on first use makes their
 * order irrelevant.
 */
#include "world/map/entities/EntityKind.h"

std::map<GameDataType, EntityKind>& EntityKind::All() {
    static std::map<GameDataType, EntityKind> kinds;
    return kinds;
}

const EntityKind* EntityKind::Of(GameDataType type) {
    const auto found = All().find(type);
    return found == All().end() ? nullptr : &found->second;
}
