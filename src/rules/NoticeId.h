#pragma once
#include <cstdint>

// What runs over the top of the screen, by the rows of NoticeInfo.
namespace NoticeId {
enum Id : int32_t {
    NewKing = 203,
    ActivityEnds = 204,
    AllianceBuilding = 301,
    FirstFreeText = 10000,  // from here on, no row: the text comes along
};
}
