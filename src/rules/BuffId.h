#pragma once
#include <cstdint>

// What works on a city for a while, by the rows of BuffState.
namespace BuffId {
enum Id : int32_t {
    Shield = 1,
    Veil = 2,  // nobody can scout it
    Subscription = 20,
    BeginnersPeace = 99,
};
}
