/*
 * Keeps one signal for each event name in a shared table, which registering, removing and sending
 * all reach through HandlersOf.
 */
#include "core/OvrenEventManager.h"

namespace {
Signal<const Value&>& HandlersOf(EventName name) {
    static std::array<Signal<const Value&>, kEventNameCount> handlers;
    // The enum value is the index; at() throws if it lies outside the table.
    return handlers.at(static_cast<size_t>(name));
}
}  // namespace

void OvrenEventManager::RegisterMessage(EventName name, OvrenEventHandle handler) {
    HandlersOf(name).Add(std::move(handler));
}

void OvrenEventManager::UnRegisterMessage(EventName name, const OvrenEventHandle& handler) {
    HandlersOf(name).Remove(handler);
}

void OvrenEventManager::SendMessage(EventName name, const Value& argument) { HandlersOf(name)(argument); }
