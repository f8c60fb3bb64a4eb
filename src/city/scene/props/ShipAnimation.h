#pragma once

// Puts the main ship where the tutorial lets it come down.
class ShipAnimation : public Component {
public:
    void OnCreate() override;

private:
    BOUND(ShipAnimation)
};
