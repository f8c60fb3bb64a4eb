#include "city/buildings/BuildingPicture.h"

#include "content/AssetManager.h"
#include "engine/content/ModelPicture.h"

static constexpr Vector3 kView{30, 45, 0};  // angles of the camera that draws the picture, in degrees

Ref<Sprite> BuildingPicture(const Ovren::GDS::BuildingType& type) {
    const auto model = AssetManager::Instance()->LoadPrefab(type.GetModel(), AssetManager::BuildingModle_path);
    return model ? PictureOfModel(*model, {.angles = kView})
                 : AssetManager::Instance()->LoadSpriteFromAtlas(type.GetIcon(), AssetManager::Atlas_Building);
}
