/*
 * Keeps a button registered with VisibleButtonManager from its creation until its destruction.
 */
#include "events/activities/centre/BaseActivityButton.h"

BIND(BaseActivityButton, buttonType)

void BaseActivityButton::OnCreate() { VisibleButtonManager::Instance()->Register(Handle(this)); }
void BaseActivityButton::OnDestroy() { VisibleButtonManager::Instance()->UnRegister(Handle(this)); }
