#pragma once

namespace engine {
class Animator;
}

// The transport that carries new soldiers to the fleet.
class AirPlaneAnimation : public Component {
public:
    void PlayDownAnimator();  // it lands, and is gone soon after
    void DestoryAirplaneModel() { Owner().Destroy(); }

private:
    BOUND(AirPlaneAnimation)
    Handle<Animator> animator;
};
