#pragma once

// Sets the main ship on fire, to be seen and heard, while the rampart burns.
class ShipBurnEffect : public Component {
public:
    void OnStart() override;
    void OnDestroy() override;

private:
    BOUND(ShipBurnEffect)
    void CityBurn();

    Handle<SceneObject> Fire;
};
