/*
 * Sets the flag "out" of the bound animator, which PlayOut never clears.
 */
#include "city/scene/TroopShipAnimator.h"

#include "engine/motion/Animator.h"

BIND(TroopShipAnimator, animator)

void TroopShipAnimator::PlayOut() { animator->SetBool("out", true); }
