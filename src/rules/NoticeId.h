#pragma once
#include <cstdint>

// The texts that run across the top of the screen, as ids in the table NoticeInfo.
namespace NoticeId {
enum Id : int32_t {
    NewKing = 203,
    ActivityEnds = 204,
    AllianceBuilding = 301,
    FirstFreeText = 10000,  // from this number on, a notice isn't in the table, and the server sends its text
};
}
