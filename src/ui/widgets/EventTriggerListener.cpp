/*
 * Registers the listener, whose methods are all inline in its header.
 */
#include "ui/widgets/EventTriggerListener.h"

BIND(EventTriggerListener)
