#pragma once
#include "world/map/entities/OvrenEntity.h"

// Defines which class shows a kind of map node, and which template the node's HUD uses. Each such class registers
// itself in its own source file:
//
//     static const EntityKind kDeposits = EntityKind::For<ResourceEntity>({GameDataType::Resource}, "ResourceHUD");
struct EntityKind {
    Ref<OvrenEntity> (*Make)(Handle<OvrenComponent> view);
    const char* hud;

    template <std::derived_from<OvrenEntity> Entity>
    static EntityKind For(std::initializer_list<GameDataType> types, const char* hud) {
        const EntityKind kind{[](Handle<OvrenComponent> view) -> Ref<OvrenEntity> { return MakeRef<Entity>(view); },
                              hud};
        for (const GameDataType type : types) All().emplace(type, kind);
        return kind;
    }

    static const EntityKind* Of(GameDataType type);  // returns nothing if no class shows this type

private:
    static std::map<GameDataType, EntityKind>& All();
};
