/*
 * Clears the animator's "create" and "instant" flags whenever a state with this behaviour ends.
 */
#include "city/scene/props/BuildingState.h"

#include "engine/motion/Animator.h"

BIND(BuildingState)

void BuildingState::OnStateExit(Animator& animator, const AnimatorStateInfo&) {
    animator.SetBool("create", false);
    animator.SetBool("instant", false);
}
