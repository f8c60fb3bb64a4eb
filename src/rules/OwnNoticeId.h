#pragma once

// The notices that the game itself writes. Those of the game's makers have other ids.
namespace OwnNoticeId {
enum Id : int32_t {
    Welcome = 1,
    Neighbours = 2,
    WhileAway = 3,  // greets a player who was away for some hours
    // Plus the number of the world's week: what this week brings. So it is unread again each week.
    ThisWeek = 1000,
};
}
