/*
 * Binds RewardPopup without listing any fields or methods for it.
 */
#include "ui/RewardPopup.h"

BIND(RewardPopup)
