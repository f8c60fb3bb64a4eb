#pragma once

// Places the main ship in the air if its landing is the tutorial's next step, otherwise on its plot.
class ShipAnimation : public Component {
public:
    void OnCreate() override;

private:
    BOUND(ShipAnimation)
};
