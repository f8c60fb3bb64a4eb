/*
 * Binds DestoryMySelf, through which an animation removes its own object after a short delay.
 */
#include "ui/tips/BlackAnimationTips.h"

BIND(BlackAnimationTips, DestoryMySelf)
