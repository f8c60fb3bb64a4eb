/*
 * Binds DestoryMySelf, so that it can be referred to by name.
 */
#include "ui/widgets/BlackAnimationTips.h"

BIND(BlackAnimationTips, DestoryMySelf)
