#pragma once

class TroopShipAnimator;

// A place in the fleet behind the city, with or without a ship.
class TransportTroopShip : public Component {
public:
    void InitTroopShipModel();  // brings a ship if the place is empty
    void DestoryShip();
    bool HasShip() const { return bool(shipAnimator); }
    Handle<SceneObject> airplanePosition;  // place to which transports bring new soldiers

private:
    BOUND(TransportTroopShip)
    Handle<TroopShipAnimator> shipAnimator;
};
