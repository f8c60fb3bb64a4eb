#pragma once

// Jobs that take time on a block of the city.
namespace JobType {
enum Id : int32_t {
    Idle = 0,
    Create_Build = 1,
    Upgrading_Build = 2,
    Training_Troop = 3,
    Upgrading_Tech = 4,
    Destory_Build = 5,
    Treatment = 6,
    AidEvent = 7,   // not a job: an event for which allies can help
    Promotion = 7,  // a promotion of soldiers; has the same number as AidEvent, which never occurs as a job of barracks
};
}

// The kinds of orders for barracks.
namespace TrainType {
enum : int32_t { Train = 0, Promote = 1 };
}
