#pragma once

namespace engine {
class Animator;
}

// A ship that carries troops. It plays its arrival as soon as it is created.
class TroopShipAnimator : public Component {
public:
    void PlayOut();  // plays the ship's departure

private:
    BOUND(TroopShipAnimator)
    Handle<Animator> animator, animator2, animator3;  // animators of the ship's parts; each may be missing
};
