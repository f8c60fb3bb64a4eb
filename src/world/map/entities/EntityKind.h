#pragma once
#include "world/map/entities/OvrenEntity.h"

// Says which class shows a kind of node, and which template its HUD has. It stands beside that class:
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

    static const EntityKind* Of(GameDataType type);  // nothing when no class shows it

private:
    static std::map<GameDataType, EntityKind>& All();
};
