#include "server/host/RefusalLog.h"

namespace server {

void RefusalLog::Add(int64_t uid, std::string_view route, std::string_view reason) {
    static constexpr double kMinute = 60;
    const auto [known, isNew] = series_.try_emplace(uid, Series{.end = Clock::RealTime() + kMinute});
    if (isNew) return LogInfo("{} is refused to player {}: {}", route, uid, reason);
    if (known->second.more++ == 0) known->second.one = fmt::format("{}: {}", route, reason);
}

void RefusalLog::Work() {
    std::erase_if(series_, [](const auto& entry) {
        const auto& [uid, series] = entry;
        if (series.end > Clock::RealTime()) return false;
        if (series.more > 0) LogInfo("{} more are refused to player {}, such as {}", series.more, uid, series.one);
        return true;
    });
}

}  // namespace server
