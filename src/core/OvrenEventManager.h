#pragma once
#include "core/EventName.h"

using OvrenEventHandle = Delegate<void(const Value&)>;

// The one event bus of the game. Sending calls every handler at once, in the order of subscription;
// what a handler throws reaches the sender. Subscriptions live as long as their object.
class OvrenEventManager {
public:
    static void RegisterMessage(EventName name, OvrenEventHandle handler);
    static void UnRegisterMessage(EventName name, const OvrenEventHandle& handler);
    static void SendMessage(EventName name, const Value& argument = {});

    template <class T, class Operation>
    static void RegisterMessage(EventName name, T* object, Operation operation) {
        RegisterMessage(name, OvrenEventHandle(object, operation));
    }
    template <class T, class Operation>
    static void UnRegisterMessage(EventName name, T* object, Operation operation) {
        UnRegisterMessage(name, OvrenEventHandle(object, operation));
    }
};
