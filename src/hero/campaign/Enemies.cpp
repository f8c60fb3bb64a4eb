#include "hero/campaign/Enemies.h"

#include "content/AssetManager.h"
#include "engine/content/ModelPicture.h"
#include "gds/Army.h"
#include "gds/HeroNew.h"
#include "gds/ModelShowParameter.h"
#include "hero/roster/HeroModel.h"
#include "ui/text/LocalizationMgr.h"

namespace {

// Angles by which an enemy is turned in its picture, in degrees, so that it looks at the player.
constexpr Vector3 kFacing{10, 155, 0};
constexpr float kShown = 0.62f;  // the part of the enemy's height that is visible, from the top

int LookOf(int id) {
    if (const auto troops = ArmyManager::Instance()->GetDataByID(id)) return troops->GetModelID();
    const auto boss = HeroNewManager::Instance()->GetDataByID(id);
    return boss ? boss->GetModelID() : 0;
}

}  // namespace

std::vector<UnitCellData> Enemies::Of(const Ovren::GDS::ExpeditionMission& mission) {
    const auto &ids = mission.GetEnemySoldierShowId(), &counts = mission.GetEnemySoldierShowNum();
    std::vector<UnitCellData> enemies;
    for (size_t i = 0; i < std::min(ids.size(), counts.size()); ++i) enemies.push_back({ids[i], counts[i]});
    return enemies;
}

Ref<Template> Enemies::ModelOf(int id) {
    const auto look = ModelShowParameterManager::Instance()->GetDataByID(LookOf(id));
    return look ? AssetManager::Instance()->LoadPrefab(look->GetModel(), AssetManager::Chaos_Model_Path) : nullptr;
}

Ref<Sprite> Enemies::PictureOf(int id) {
    const auto model = ModelOf(id);
    return model ? PictureOfModel(*model, {.angles = kFacing, .shown = kShown}) : nullptr;
}

Ref<Sprite> Enemies::IconOf(int id) {
    const auto assets = AssetManager::Instance();
    if (const auto troops = ArmyManager::Instance()->GetDataByID(id))
        return assets->LoadSpriteFromAtlas(troops->GetIcon(), AssetManager::Atlas_Unit);
    const auto boss = HeroNewManager::Instance()->GetDataByID(id);
    return boss ? HeroModel::GetIcon(boss->GetIcon()) : nullptr;
}

std::string Enemies::NameOf(int id) {
    if (const auto troops = ArmyManager::Instance()->GetDataByID(id))
        return LocalizationMgr::GetTextForKey(troops->GetUnitName());
    const auto boss = HeroNewManager::Instance()->GetDataByID(id);
    return boss ? LocalizationMgr::GetTextForKey(boss->GetHeroName()) : "";
}
