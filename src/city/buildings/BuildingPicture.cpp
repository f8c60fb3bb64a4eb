/*
 * Makes a sprite of a building at a given level and size by drawing its model. If the model can't
 * be loaded, the type's icon from the atlas is returned instead, which doesn't depend on level or
 * size.
 */
#include "city/buildings/BuildingPicture.h"

#include "city/buildings/BuildingInfoModel.h"
#include "city/scene/BaseBuilding.h"
#include "content/AssetManager.h"
#include "engine/content/ModelPicture.h"

static constexpr Vector3 kView{30, 45, 0};  // angles of the camera that draws the picture, in degrees
static constexpr float kMargin = 1.1f;      // how much larger the picture is than the building

// Passed to PictureOfModel as a callback. The model must carry a BaseBuilding, because it is used
// without a test.
static void ShowLevel(SceneObject& model, int level) { model.GetComponent<BaseBuilding>()->ShowPartsOf(level); }

Ref<Sprite> BuildingPicture(const Ovren::GDS::BuildingType& type, int level, int pixels) {
    const auto model = AssetManager::Instance()->LoadPrefab(type.GetModel(), AssetManager::BuildingModle_path);
    return model ? PictureOfModel(
                       *model,
                       {.angles = kView, .shown = kMargin, .pixels = pixels, .arrange = &ShowLevel, .look = level})
                 : AssetManager::Instance()->LoadSpriteFromAtlas(type.GetIcon(), AssetManager::Atlas_Building);
}

Ref<Sprite> ShipPicture(int level, int pixels) {
    return BuildingPicture(*BuildingInfoModel::GetBuildingTypeForId(BuildType::Ship), level, pixels);
}
