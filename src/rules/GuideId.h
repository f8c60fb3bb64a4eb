#pragma once
#include <cstdint>

// Guides that the game knows by name, of the rows of GuideType.
namespace GuideId {
enum Id : int32_t { Tutorial = 1, Opening = 2, FirstAlliance = 701 };
}
