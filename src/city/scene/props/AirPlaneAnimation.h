#pragma once

namespace engine {
class Animator;
}

// The transport that carries new soldiers to the fleet.
class AirPlaneAnimation : public Component {
public:
    void PlayDownAnimator();  // lets the transport land, and removes it soon after
    void DestoryAirplaneModel() { Owner().Destroy(); }

private:
    BOUND(AirPlaneAnimation)
    Handle<Animator> animator;
};
