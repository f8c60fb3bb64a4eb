#pragma once
#include <cstdint>

// What takes time on a block of the city.
namespace JobType {
enum Id : int32_t {
    Idle = 0,
    Create_Build = 1,
    Upgrading_Build = 2,
    Training_Troop = 3,
    Upgrading_Tech = 4,
    Destory_Build = 5,
    Treatment = 6,
    AidEvent = 7,   // no job: what allies are asked to help with besides
    Promotion = 7,  // among what the barracks do
};
}

// What barracks are asked to do.
namespace TrainType {
enum : int32_t { Train = 0, Promote = 1 };
}
