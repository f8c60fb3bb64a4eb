/*
 * Creates and removes the ship of one place; the handle shipAnimator also serves as the mark that
 * the place is taken.
 */
#include "city/scene/props/TransportTroopShip.h"

#include "city/scene/props/TroopShipAnimator.h"
#include "content/AssetManager.h"

BIND(TransportTroopShip, airplanePosition)

void TransportTroopShip::InitTroopShipModel() {
    if (HasShip()) return;
    const auto model = AssetManager::Instance()->LoadPrefab("MainMap_Solders_01", AssetManager::Art_ShipModel_Path);
    if (model) shipAnimator = model->Instantiate(&Owner())->GetComponent<TroopShipAnimator>();
}

void TransportTroopShip::DestoryShip() {
    // The handle is emptied before the ship is destroyed, so a second call does nothing.
    if (const auto ship = std::exchange(shipAnimator, nullptr)) ship->Owner().Destroy();
}
