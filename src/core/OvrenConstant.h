#pragma once
#include "core/LocalizedString.h"

// Constants that the launch, the city and the battle share, and the addresses of the game server.
namespace OvrenConstant {
// Largest number of a block inside the city. The blocks of the mines outside have higher numbers.
inline constexpr int INSIDE_CITY_MAX_BlOCKID = 100;
inline constexpr int MAX_ENERGY = 10;
inline constexpr int TCP_PORT = 8000;
inline constexpr int TargetFrame = 30;
// Number of times that the loading screen repeats a failed request before the error panel opens.
inline constexpr int TimeOutRetryTimes = 2;
// In seconds: the time limit for connecting, and the pause before another attempt.
inline constexpr int TimeOutTime = 10;

// Publishers whose SDK a release of the game can contain.
enum class SDKType : int32_t { Pellith = 1, Ostrel = 5 };

// Addresses of the game server. Empty until the account has been looked up.
inline LocalizedString::ServerURL SERVER_URL;
}  // namespace OvrenConstant
