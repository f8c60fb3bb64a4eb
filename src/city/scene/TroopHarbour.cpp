/*
 * Keeps the number of ships in step with the number of soldiers. Between OnStart and OnDestroy, a
 * data notice from the TroopModel triggers a recount, which fills the list from the front and
 * empties the rest.
 */
#include "city/scene/TroopHarbour.h"

#include "city/scene/TransportTroopShip.h"
#include "city/troops/TroopModel.h"
#include "gds/Displayarea.h"
#include "net/ModelManager.h"

BIND(TroopHarbour, troopShips)

namespace {

// Takes the first row whose soldier maximum lies above `soldiers`. If the rows for 1 and 2 ships
// have the maxima 100 and 200, 100 soldiers get 2 ships. Beyond the last row, its count stays.
size_t ShipsFor(int soldiers) {
    size_t ships = 0;
    if (soldiers < 1) return ships;
    for (const auto& [count, row] : DisplayareaManager::Instance()->GetAllDataDict()) {
        ships = static_cast<size_t>(count);
        if (row->GetSoldierMax() > soldiers) break;
    }
    return ships;
}

}  // namespace

void TroopHarbour::OnStart() {
    if (const auto troops = Model<TroopModel>()) troops->RegisterDataNotify({this, &TroopHarbour::CalTroopShipCount});
    CalTroopShipCount();
}

void TroopHarbour::OnDestroy() {
    if (const auto troops = Model<TroopModel>()) troops->UnRegisterDataNotify({this, &TroopHarbour::CalTroopShipCount});
}

void TroopHarbour::CalTroopShipCount() {
    const auto troops = Model<TroopModel>();
    const size_t wanted = troops ? ShipsFor(troops->GetAllTroops()) : 0;
    for (size_t i = 0; i < troopShips.size(); ++i)
        if (i < wanted)
            troopShips[i]->InitTroopShipModel();
        else
            troopShips[i]->DestoryShip();
}

Handle<TransportTroopShip> TroopHarbour::GetLastTransportTroopShip() const {
    const auto last =
        std::find_if(troopShips.rbegin(), troopShips.rend(), [](const auto& ship) { return ship->HasShip(); });
    return last == troopShips.rend() ? nullptr : *last;
}
