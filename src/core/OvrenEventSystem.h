#pragma once
#include <string>

#include "engine/content/BoundCall.h"

using OvrenEvent = Signal<const std::string&>;

// Lets any object tell others a text.
class OvrenEventSystem : public Component {
public:
    OvrenEvent OvrenEvents;

    void Invoke(const std::string& text);

private:
    BOUND(OvrenEventSystem)
    BoundCalls textEvent;  // what its template says; comes first
};
