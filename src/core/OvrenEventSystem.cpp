/*
 * Forwards a text to two groups of receivers in turn.
 */
#include "core/OvrenEventSystem.h"

BIND(OvrenEventSystem, textEvent)

void OvrenEventSystem::Invoke(const std::string& text) {
    RunCalls(textEvent, *this, text);
    OvrenEvents(text);
}
