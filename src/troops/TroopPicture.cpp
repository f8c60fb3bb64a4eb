/*
 * Keeps one picture per model, or per icon when the unit has no model row, in a map that lasts
 * until the program ends.
 */
#include "troops/TroopPicture.h"

#include "content/AssetManager.h"
#include "engine/content/ModelPicture.h"
#include "gds/ModelShowParameter.h"

static constexpr Vector3 kView{10, 155, 0};  // degrees; soldiers look ahead
static constexpr float kShown = 0.6f;        // of a soldier

Ref<Sprite> TroopPicture(const Ovren::GDS::Army& unit) {
    static std::map<std::string, Ref<Sprite>> drawn;  // by the model
    const auto look = ModelShowParameterManager::Instance()->GetDataByID(unit.GetModelID());
    // A reference into the map, so the assignment below also stores the picture. A failed load
    // leaves the entry null, and the next call tries again.
    Ref<Sprite>& picture = drawn[look ? look->GetModel() : unit.GetIcon()];
    if (picture) return picture;
    const auto assets = AssetManager::Instance();
    const auto model = look ? assets->LoadPrefab(look->GetModel(), AssetManager::Lanceguard_Model_Path) : nullptr;
    // The icon from the atlas also serves when the prefab could not be loaded.
    picture = model ? DrawModel(*model, {.angles = kView, .shown = kShown})
                    : assets->LoadSpriteFromAtlas(unit.GetIcon(), AssetManager::Atlas_Unit);
    return picture;
}
