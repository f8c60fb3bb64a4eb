#pragma once

class TransportTroopShip;

// The fleet behind the city. The more soldiers are at home, the more ships wait for them.
class TroopHarbour : public Component {
public:
    static const Handle<TroopHarbour>& Instance() { return instance_; }

    void CalTroopShipCount();  // ships come or leave until their number is right
    Handle<TransportTroopShip> GetLastTransportTroopShip() const;

    void OnCreate() override { instance_ = this; }
    void OnStart() override;
    void OnDestroy() override;

private:
    BOUND(TroopHarbour)
    static inline Handle<TroopHarbour> instance_;
    std::vector<Handle<TransportTroopShip>> troopShips;  // filled from the first one on
};
