/*
 * Turns seconds into diamonds, by the price table or by fixed rates, after taking off the free
 * time on request.
 */
#include "city/buildings/ConfigModel.h"

#include "city/buildings/BuildingInfoModel.h"
#include "net/ModelManager.h"
#include "rules/Prices.h"

static int32_t WithoutFreeTime(int32_t time, bool useFreeTime) {
    // Negative if the job is shorter than the free time.
    return useFreeTime ? time - Model<BuildingInfoModel>()->GetFreeSpeedUpTime() : time;
}

int32_t ConfigModel::TransformMoneyForTime(int32_t time, bool useFreeTime) {
    return PriceOfTime(WithoutFreeTime(time, useFreeTime));
}

int32_t ConfigModel::TransformMoneyForTime1(int32_t time, bool useFreeTime) {
    static constexpr std::pair<int32_t, int32_t> prices[] = {{86400, 5000}, {28800, 2400}, {3600, 360}, {300, 40}};
    static constexpr int32_t minute = 60, priceOfMinute = 10;
    // A time within the free time costs 0.
    time = std::max(0, WithoutFreeTime(time, useFreeTime));
    int32_t price = 0;
    for (const auto& [span, diamonds] : prices) {
        price += time / span * diamonds;
        time %= span;
    }
    // Begun minutes count as whole ones. 4000 s cost 360 for an hour, 40 for five minutes and 20
    // for the last 100 s: 420.
    return price + (time + minute - 1) / minute * priceOfMinute;
}
