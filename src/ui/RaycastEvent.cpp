/*
 * Binds RaycastEvent and its member onClickEvent, so layouts can name it.
 */
#include "ui/RaycastEvent.h"

BIND(RaycastEvent, onClickEvent)
