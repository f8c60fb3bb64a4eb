#pragma once
#include <string>

#include "engine/content/BoundCall.h"

using OvrenEvent = Signal<const std::string&>;

// Sends a text to the listeners of its object.
class OvrenEventSystem : public Component {
public:
    OvrenEvent OvrenEvents;

    void Invoke(const std::string& text);

private:
    BOUND(OvrenEventSystem)
    BoundCalls textEvent;  // calls that the template names; they run before the listeners of OvrenEvents
};
