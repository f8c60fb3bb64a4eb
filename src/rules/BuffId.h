#pragma once

// Temporary effects on a city, as ids in the table BuffState.
namespace BuffId {
enum Id : int32_t {
    Shield = 1,
    Veil = 2,  // the city can't be scouted
    Subscription = 20,
    BeginnersPeace = 99,
};
}
