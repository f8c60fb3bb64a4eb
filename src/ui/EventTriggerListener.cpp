/*
 * Binds EventTriggerListener without listing any fields or methods for it.
 */
#include "ui/EventTriggerListener.h"

BIND(EventTriggerListener)
