#include "city/buildings/BuildingPicture.h"

#include "content/AssetManager.h"
#include "engine/content/ModelPicture.h"

static constexpr Vector3 kView{30, 45, 0};  // degrees

Ref<Sprite> BuildingPicture(const Ovren::GDS::BuildingType& type) {
    static std::map<int, Ref<Sprite>> drawn;
    Ref<Sprite>& picture = drawn[type.GetID()];
    if (picture) return picture;
    const auto model = AssetManager::Instance()->LoadPrefab(type.GetModel(), AssetManager::BuildingModle_path);
    picture = model ? DrawModel(*model, {.angles = kView})
                    : AssetManager::Instance()->LoadSpriteFromAtlas(type.GetIcon(), AssetManager::Atlas_Building);
    return picture;
}
