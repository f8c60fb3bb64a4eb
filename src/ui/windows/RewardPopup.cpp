/*
 * Registers the base class of the reward pop-ups without binding any fields.
 */
#include "ui/windows/RewardPopup.h"

BIND(RewardPopup)
