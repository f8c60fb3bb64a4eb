#pragma once
#include "gds/ActivityCenter.h"

// The place behind an event's page: a picture of the game's own scenery that fits the event. The build
// makes it from a scene whose name begins with "Event".
class EventScene : public Component {
public:
    struct Place {
        std::string picture;              // name of the scene, without "Event"
        std::vector<std::string> events;  // names of the events that take place there
        BOUND_RECORD(Place)
    };

    void Show(const Ovren::GDS::ActivityCenter& activity);
    // Returns the name of the scene where the event takes place, without "Event".
    const std::string& PlaceOf(const Ovren::GDS::ActivityCenter& activity) const;

private:
    BOUND(EventScene)
    std::vector<Place> place;
};
