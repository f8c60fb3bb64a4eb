#pragma once

// The state of a game server in the list of servers.
namespace ServerStatus {
enum : int32_t { Quiet = 1, Busy = 2, New = 4, Maintenance = 5 };
}

// The reasons for which a server refuses a login.
namespace LoginRefusal {
enum : int32_t { Suspended = 101, Maintenance = 404, WrongToken = 406 };
}
