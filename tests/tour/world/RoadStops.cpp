#include "core/OvrenUtils.h"
#include "tests/support/MarchPlayer.h"
#include "tests/tour/Tour.h"

TOUR_STOP(MarchIsFollowed) {
    MarchPlayer marches(tour);
    marches.GiveArmy(1200);
    marches.GoToMap();
    marches.Visit(marches.PutCity(7));
    marches.Choose("Attack");
    marches.Send();
    const auto march = Model<WorldItemModel>()->GetRecords().at(0);
    tour.Tap("Marching to attack");
    tour.Wait(30);
    tour.TakePicture("a march is followed");
    tour.Wait(static_cast<double>(march->endTime - OvrenUtils::GetCurrentSeverTime() + 2));
    tour.TakePicture("a march fights");
    tour.Wait(5);
    tour.TakePicture("it has won");
}

TOUR_STOP(Hunt) {
    MarchPlayer marches(tour);
    marches.GiveArmy(1200);
    marches.GoToMap();
    marches.FitOutHunt();
    marches.Send();
    const auto march = Model<WorldItemModel>()->GetRecords().at(0);
    tour.Tap("Marching to attack");
    tour.Pass(static_cast<double>(march->endTime - OvrenUtils::GetCurrentSeverTime() - 2));
    tour.Wait(6);
    tour.TakePicture("soldiers fight a husk");
}
