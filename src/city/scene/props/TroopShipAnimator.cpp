/*
 * Sets the flag "out" on each animator that the ship has and skips missing ones.
 */
#include "city/scene/props/TroopShipAnimator.h"

#include "engine/motion/Animator.h"

BIND(TroopShipAnimator, animator, animator2, animator3)

void TroopShipAnimator::PlayOut() {
    for (const auto& part : {animator, animator2, animator3})
        if (part) part->SetBool("out", true);
}
