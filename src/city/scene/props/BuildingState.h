#pragma once
#include "engine/motion/StateBehaviour.h"

// In a building's animator: what shows that it is begun or finished plays once.
class BuildingState : public StateBehaviour {
public:
    void OnStateExit(Animator& animator, const AnimatorStateInfo& state) override;

private:
    BOUND(BuildingState)
};
