/*
 * Starts the landing through the animator's "down" flag and destroys the transport's object 1.5
 * seconds later.
 */
#include "city/scene/props/AirPlaneAnimation.h"

#include "engine/motion/Animator.h"

BIND(AirPlaneAnimation, animator)

static constexpr double kLandingTime = 1.5;

void AirPlaneAnimation::PlayDownAnimator() {
    animator->SetBool("down", true);
    CallAfter(kLandingTime, &AirPlaneAnimation::DestoryAirplaneModel);
}
