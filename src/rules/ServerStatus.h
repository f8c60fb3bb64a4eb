#pragma once
#include <cstdint>

// How a game server stands in the list of all.
namespace ServerStatus {
enum : int32_t { Quiet = 1, Busy = 2, New = 4, Maintenance = 5 };
}

// Why one refuses a login.
namespace LoginRefusal {
enum : int32_t { Suspended = 101, Maintenance = 404, WrongToken = 406 };
}
