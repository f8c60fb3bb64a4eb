/*
 * Registers the component, whose whole behaviour is inline in its header.
 */
#include "ui/widgets/DontDestory.h"

BIND(DontDestory)
