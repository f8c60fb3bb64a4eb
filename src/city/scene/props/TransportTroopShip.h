#pragma once

class TroopShipAnimator;

// A place in the fleet behind the city, with or without a ship.
class TransportTroopShip : public Component {
public:
    void InitTroopShipModel();  // a ship comes, unless there is one
    void DestoryShip();
    bool HasShip() const { return bool(shipAnimator); }
    Handle<SceneObject> airplanePosition;  // where new soldiers are flown

private:
    BOUND(TransportTroopShip)
    Handle<TroopShipAnimator> shipAnimator;
};
