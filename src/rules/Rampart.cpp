#include "rules/Rampart.h"

#include "gds/ServerConfig.h"

namespace {

// Moves its points towards `aim` by so many per cent of the whole in an hour.
void Move(Msg::BridgeInfo& rampart, int64_t until, int64_t percentInHour, int32_t aim) {
    constexpr int64_t kWhole = 100 * 3600;
    const int64_t speed = percentInHour * rampart.MaxDefence;
    const int64_t points = std::max<int64_t>(0, until - rampart.UpdateTime) * speed / kWhole;
    if (points == 0) return;
    const int64_t missing = aim - rampart.CurDefence;
    rampart.CurDefence += static_cast<int32_t>(std::clamp(missing, -points, points));
    // What is left of the time counts for the next point.
    rampart.UpdateTime += static_cast<int32_t>((points * kWhole + speed - 1) / speed);
}

}  // namespace

void LetTimePass(Msg::BridgeInfo& rampart, int64_t now) {
    const auto config = ServerConfigManager::Instance();
    if (rampart.IsBurn) {
        Move(rampart, std::min<int64_t>(now, rampart.EndBurnTime), config->GetReduceDefense(),
             std::min(rampart.CurDefence, rampart.MaxDefence / 10));
        rampart.IsBurn = now < rampart.EndBurnTime;
    }
    if (!rampart.IsBurn) Move(rampart, now, config->GetRecoverDefense(), rampart.MaxDefence);
}
