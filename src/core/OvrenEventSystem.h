#pragma once

using OvrenEvent = Signal<const std::string&>;

// Passes on texts: Invoke sends a text to the calls from this object's XML file, then to the listeners in OvrenEvents.
class OvrenEventSystem : public Component {
public:
    OvrenEvent OvrenEvents;

    void Invoke(const std::string& text);

private:
    BOUND(OvrenEventSystem)
    BoundCalls textEvent;  // calls from the XML file
};
