#include "gds/WarshipGrowthReward.h"
#include "server/city/Bag.h"
#include "server/city/City.h"

namespace server {

static const Mirror<Msg::GrowthRoadInfo> roads;

static const Handler onGetGrowthRoadReward([](Player& player, const Msg::GetGrowthRoadReward& request) {
    const auto step = WarshipGrowthRewardManager::Instance()->GetDataByID(request.Id);
    auto& taken = player.Get<Msg::GrowthRoadInfo>().gotIds;
    Require(step && City(player).ShipLevel() >= step->GetLevel(), "ErrorCode_TooEarly");
    Require(std::find(taken.begin(), taken.end(), request.Id) == taken.end(), "ErrorCode_AlreadyDone");
    taken.push_back(request.Id);
    Bag(player).Give(step->GetWarshipGrowthContentReward());
});

}  // namespace server
