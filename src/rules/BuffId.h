#pragma once

// Temporary effects on a city, as ids in the table BuffState.
namespace BuffId {
enum Id : int32_t {
    Shield = 1,
    Veil = 2,  // the city can't be scouted
    Subscription = 20,
    BeginnersPeace = 99,
    // Plus an event's id: the buff that all players have while the event runs. Only some events have one.
    OfEvent = 100,
};
}
