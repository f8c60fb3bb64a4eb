#pragma once

namespace engine {
class Animator;
}

// A ship that carries troops. It comes by itself when it is made.
class TroopShipAnimator : public Component {
public:
    void PlayOut();  // plays the departure

private:
    BOUND(TroopShipAnimator)
    Handle<Animator> animator, animator2, animator3;  // animators of the ship's parts; each may be missing
};
