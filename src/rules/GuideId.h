#pragma once
#include <cstdint>

// Guides that the code uses, by the rows of GuideType.
namespace GuideId {
enum Id : int32_t { Tutorial = 1, Opening = 2, FirstAlliance = 701 };
}
