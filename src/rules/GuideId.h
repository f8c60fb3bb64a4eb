#pragma once
#include <cstdint>

// The guides of the first minutes, by the rows of GuideType.
namespace GuideId {
enum Id : int32_t { Tutorial = 1, Opening = 2 };
}
