#include "core/OvrenUtils.h"
#include "tests/support/MarchPlayer.h"
#include "tests/tour/Tour.h"
#include "world/map/WorldMapManager.h"

TOUR_STOP(MarchIsFollowed) {
    MarchPlayer marches(tour);
    marches.GiveArmy(1200);
    marches.GoToMap();
    marches.Open({Msg::MarchType::Battle, marches.Find(MarchPlayer::kFindMonster)});
    marches.Send();
    const auto march = Model<WorldItemModel>()->GetRecords().at(0);
    WorldMapManager::Instance()->ShowMapButtonByTroop(march);
    tour.Wait(static_cast<double>(march->endTime - OvrenUtils::GetCurrentSeverTime() + 2));
    tour.TakePicture("a march fights");
}
