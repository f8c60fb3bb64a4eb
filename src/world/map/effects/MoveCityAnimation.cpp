/*
 * Plays the take-off or landing of a city. PlayAnimationByLev finds the model for a level and
 * hands it to PlayAnimation, which borrows the ship from MapEffectManager, starts the clip and
 * schedules End. End returns the ship and destroys the object, so each instance serves for one
 * animation.
 */
#include "world/map/effects/MoveCityAnimation.h"

#include "content/AssetManager.h"
#include "engine/motion/ClipPlayer.h"
#include "gds/MapModelConfig.h"
#include "gds/MotherShip.h"
#include "world/map/MapGridManager.h"
#include "world/map/WorldMapManager.h"
#include "world/map/effects/MapEffectManager.h"
#include "world/map/entities/MainShipEntity.h"

BIND(MoveCityAnimation, animationName, offset, cityParent, cityAnimation, inEffGos, outEffGos, animationTime)

void MoveCityAnimation::SetPosition(const Msg::WPoint& point, bool isFlyIn) {
    Owner().SetLocalPosition(MapGridManager::Grid2Point(point) + offset.at(isFlyIn));
}

void MoveCityAnimation::PlayAnimationByLev(int level, bool isFlyIn, AllianceRelationState relation) {
    const auto row = MotherShipManager::Instance()->GetDataByID(level);
    // An unknown level ends the animation at once, which destroys this object.
    if (!row) return End();
    PlayAnimation(row->GetMapModel(), isFlyIn, relation);
    // The ship is empty if the model has no row or no template; the clip and the effects run all
    // the same.
    if (!ship) return;
    MainShipEntity::ShowLevel(*ship, level);
    if (const auto town = ship->FindChild("town")) town->SetActive(false);  // only the ship can fly
}

void MoveCityAnimation::PlayAnimation(int modelId, bool isFlyIn, AllianceRelationState relation) {
    if (const auto look = MapModelConfigManager::Instance()->GetDataByID(modelId)) {
        // Ships of all other relations use the template with the suffix "_Holo".
        const bool isKnown = relation == AllianceRelationState::Self || relation == AllianceRelationState::Ally;
        ship = MapEffectManager::Instance()->LoadUnder(cityParent, look->GetModel() + (isKnown ? "" : "_Holo"),
                                                       AssetManager::Art_ShipModel_Path);
    }
    cityAnimation->Play(animationName.at(isFlyIn));
    for (const auto& effect : inEffGos) effect->SetActive(!isFlyIn);
    for (const auto& effect : outEffGos) effect->SetActive(isFlyIn);
    if (WorldMapManager::Instance())
        WorldMapManager::PlayWorldMapMusic(isFlyIn ? "Karnvelde_World_00010" : "Karnvelde_World_00009");
    CallAfter(animationTime, &MoveCityAnimation::End);
}

void MoveCityAnimation::End() {
    // The ship goes back to the pool first, so that it isn't destroyed along with this object's
    // children.
    MapEffectManager::Instance()->UnLoadMapGameObject(std::exchange(ship, nullptr));
    Owner().Destroy();
}
