/*
 * Interprets names from the battle's tables and creates the objects they stand for; Create treats
 * a name that isn't given like a prefab that can't be loaded.
 */
#include "battle/field/BattleNames.h"

#include "content/AssetManager.h"

// The comparison ignores case, so "NA" counts as no name too.
bool BattleNames::IsGiven(std::string_view name) { return !name.empty() && !IsSame(name, "na"); }

bool BattleNames::IsSame(std::string_view one, std::string_view other) { return EqualsIgnoringCase(one, other); }

Handle<SceneObject> BattleNames::Create(std::string_view name, std::string_view folder,
                                        const Handle<SceneObject>& parent) {
    if (!IsGiven(name)) return nullptr;
    const auto effect = AssetManager::Instance()->LoadPrefab(name, folder, AssetManager::PveResourceTag);
    return effect ? effect->Instantiate(parent) : nullptr;
}
