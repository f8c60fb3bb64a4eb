/*
 * Registers a pure marker component, which binds no fields.
 */
#include "events/tutorial/pointer/GuideButton.h"

BIND(GuideButton)
