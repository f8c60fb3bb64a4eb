#pragma once

// Shows a fire on the main ship, with its sound, while the wall burns.
class ShipBurnEffect : public Component {
public:
    void OnStart() override;
    void OnDestroy() override;

private:
    BOUND(ShipBurnEffect)
    void CityBurn();

    Handle<SceneObject> Fire;
};
