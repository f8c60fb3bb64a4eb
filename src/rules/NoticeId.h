#pragma once

// The texts that run across the top of the screen, as ids in the table NoticeInfo.
namespace NoticeId {
enum Id : int32_t {
    ColossusHasFallen = 202,
    NewKing = 203,
    ActivityEnds = 204,
    SwarmIsBroken = 205,
    AllianceBuilding = 301,
    SwarmsAppear = 302,
    CallForTroops = 303,
    NewMember = 304,
    AllyHasWritten = 305,
    GoalOfWeek = 310,  // plus the group of the alliance's tasks that is the goal
    GoalOfWeekReached = 320,
    // Notices with this id or a higher one have no row in the table. The server sends their text with them.
    FirstFreeText = 10000,
};
}
