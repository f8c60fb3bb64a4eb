#pragma once
#include "engine/motion/StateBehaviour.h"

// A state of a building's animator that plays only once, such as the start or the end of construction.
class BuildingState : public StateBehaviour {
public:
    void OnStateExit(Animator& animator, const AnimatorStateInfo& state) override;

private:
    BOUND(BuildingState)
};
