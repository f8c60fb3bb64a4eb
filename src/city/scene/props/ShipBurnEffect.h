#pragma once

// Shows and plays a fire on the main ship while the wall burns.
class ShipBurnEffect : public Component {
public:
    void OnStart() override;
    void OnDestroy() override;

private:
    BOUND(ShipBurnEffect)
    void CityBurn();

    Handle<SceneObject> Fire;
};
