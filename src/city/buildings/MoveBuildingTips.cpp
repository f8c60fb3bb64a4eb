/*
 * Binds a window that adds no behaviour of its own to BaseUI.
 */
#include "city/buildings/MoveBuildingTips.h"

BIND(MoveBuildingTips)
