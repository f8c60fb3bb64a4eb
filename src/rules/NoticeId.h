#pragma once

// The texts that run across the top of the screen, as ids in the table NoticeInfo.
namespace NoticeId {
enum Id : int32_t {
    NewKing = 203,
    ActivityEnds = 204,
    AllianceBuilding = 301,
    CallForTroops = 303,
    // Notices with this id or a higher one have no row in the table. The server sends their text with them.
    FirstFreeText = 10000,
};
}
