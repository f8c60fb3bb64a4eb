/*
 * Binds the calls from the template that a tap runs.
 */
#include "ui/widgets/RaycastEvent.h"

BIND(RaycastEvent, onClickEvent)
