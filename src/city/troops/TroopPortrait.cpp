#include "city/troops/TroopPortrait.h"

#include "content/AssetManager.h"
#include "engine/content/ModelPicture.h"
#include "gds/ModelShowParameter.h"
#include "ui/windows/UIManager.h"

BIND(TroopPortrait, back, picture)

namespace {

// Angles of the camera that draws the portrait, in degrees; soldiers are seen from the front.
constexpr Vector3 kView{10, 155, 0};
constexpr float kShown = 0.6f;  // share of the soldier's height that the portrait shows, from the top

}  // namespace

Ref<Sprite> TroopPortrait::PictureOf(const Ovren::GDS::Army& unit) {
    const auto look = ModelShowParameterManager::Instance()->GetDataByID(unit.GetModelID());
    const auto assets = AssetManager::Instance();
    // The enemies in battle reports are husks.
    const auto folder = unit.GetIsPlayer() ? AssetManager::Lanceguard_Model_Path : AssetManager::Chaos_Model_Path;
    const auto model = look ? assets->LoadPrefab(look->GetModel(), folder) : nullptr;
    return model ? PictureOfModel(*model, {.angles = kView, .shown = kShown})
                 : assets->LoadSpriteFromAtlas(unit.GetIcon(), AssetManager::Atlas_Unit);
}

void TroopPortrait::Show(const Ref<Ovren::GDS::Army>& unit, bool isGray) {
    const std::string colour = unit && !isGray ? std::to_string(unit->GetUnitRank()) : "_Unable";
    back->SetSprite(AssetManager::Instance()->LoadSpriteFromAtlas("Item_bg_Q" + colour, AssetManager::Atlas_Item));
    picture->SetSprite(unit ? PictureOf(*unit) : nullptr);
    UIManager::SetImageGray(picture, isGray);
}
