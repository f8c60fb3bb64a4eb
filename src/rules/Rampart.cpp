#include "rules/Rampart.h"

#include "gds/ServerConfig.h"

// Moves the rampart's defence points towards `aim` until the time `until`, by `percentInHour` per cent of their maximum
// in an hour.
static void Move(Msg::BridgeInfo& rampart, int64_t until, int64_t percentInHour, int32_t aim) {
    constexpr int64_t kWhole = 100 * 3600;
    const int64_t speed = percentInHour * rampart.MaxDefence;
    const int64_t points = std::max<int64_t>(0, until - rampart.UpdateTime) * speed / kWhole;
    if (points == 0) return;
    const int64_t missing = aim - rampart.CurDefence;
    rampart.CurDefence += static_cast<int32_t>(std::clamp(missing, -points, points));
    // Points are whole numbers. UpdateTime moves on only by the seconds that these points took, so that the time left
    // over counts for the next point.
    rampart.UpdateTime += static_cast<int32_t>((points * kWhole + speed - 1) / speed);
}

void UpdateRampart(Msg::BridgeInfo& rampart, int64_t now) {
    const auto config = ServerConfigManager::Instance();
    if (rampart.IsBurn) {
        Move(rampart, std::min<int64_t>(now, rampart.EndBurnTime), config->GetReduceDefense(),
             std::min(rampart.CurDefence, rampart.MaxDefence / 10));
        rampart.IsBurn = now < rampart.EndBurnTime;
    }
    if (!rampart.IsBurn) Move(rampart, now, config->GetRecoverDefense(), rampart.MaxDefence);
}
