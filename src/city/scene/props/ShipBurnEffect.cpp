/*
 * Keeps the fire object and one looped sound in step with the IsBurn flag of the wall's data.
 * CityBurn runs once at the start, because a fire may already be burning, and again at each
 * BuildingDefenseUpdate message.
 */
#include "city/scene/props/ShipBurnEffect.h"

#include "city/buildings/BuildingInfoModel.h"
#include "core/AudioManager.h"
#include "core/OvrenEventManager.h"
#include "net/ModelManager.h"

BIND(ShipBurnEffect, Fire)

static void SetSound(bool isBurning) {
    // The sound is looked up by name first, so repeated updates during one fire don't start a
    // second loop.
    const auto playing = AudioManager::GetSoundPlayLogicByName(AudioManager::BASE_FIRE);
    if (isBurning && !playing) AudioManager::PlaySfx(AudioManager::BASE_FIRE, /*isLoop=*/true);
    if (!isBurning && playing) playing->RecycleSound();
}

void ShipBurnEffect::OnStart() {
    OvrenEventManager::RegisterMessage(EventName::BuildingDefenseUpdate, this, &ShipBurnEffect::CityBurn);
    CityBurn();
}

// AudioManager plays the loop, not this component, so it has to be stopped here.
void ShipBurnEffect::OnDestroy() { SetSound(/*isBurning=*/false); }

void ShipBurnEffect::CityBurn() {
    const auto city = Model<BuildingInfoModel>();
    const auto wall = city ? city->GetBridgeInfo() : nullptr;
    const bool isBurning = wall && wall->IsBurn;
    Fire->SetActive(isBurning);
    SetSound(isBurning);
}
