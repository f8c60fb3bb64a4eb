#include "msg/troop.h"
#include "tests/support/MarchPlayer.h"
#include "tests/tour/Tour.h"
#include "ui/windows/UIManager.h"
#include "world/map/WorldDataManager.h"

TOUR_STOP(Dispatch) {
    MarchPlayer marches(tour);
    marches.GiveArmy(1200);
    tour.GiveItem(MarchPlayer::kHaste, 3);
    marches.GoToMap();
    marches.Open({Msg::MarchType::Battle, marches.Find(MarchPlayer::kFindMonster)});
    tour.TakePicture("a march is fitted out");
    tour.Tap("savePlan");
    tour.Tap("saveAs1");
    tour.Tap("savePlan");
    tour.TakePicture("plans");
    tour.Tap("cancelSave");
    tour.Tap("removeHero2");
    tour.Tap("Add a hero#3");
    tour.WaitForWindow(UIName::UI_MarchHeroChoose);
    tour.TakePicture("a hero for the march");
    tour.Tap("chooseHero");
    tour.WaitForWindow(UIName::UI_March);
    marches.Send();

    const std::string march = Model<WorldItemModel>()->GetRecords().at(0)->id;
    WorldDataManager::Instance()->InitMarchSpeedUp(march, MarchSpeed_Item_Marching);
    tour.WaitForWindow(UIName::UI_MarchSpeedUp);
    tour.Push(Msg::PushWorldMarchBattle{.result = 1,
                                        .desName = "Orla",
                                        .desType = MapRules::City,
                                        .point = MarchPlayer::EastOfHome(30),
                                        .attackType = 1});
    tour.Wait(1);
    tour.TakePicture("the march is sped up");
    tour.Back();
    Model<WorldItemModel>()->OnGetTroopDetail(march, true);
    tour.WaitForWindow(UIName::UI_WorldGetMarch);
    tour.TakePicture("its troops");
}

TOUR_STOP(RallyAndTransport) {
    MarchPlayer marches(tour);
    marches.GiveArmy();
    tour.Start();
    marches.Open({Msg::MarchType::Battle, MarchPlayer::CityAt(30), 1});
    tour.Tap("savePlan");
    tour.Tap("saveAs5");
    tour.Settle();
    tour.Push(Msg::SoldierList{.soldiers = {{MarchPlayer::kLineLancer, 30}, {MarchPlayer::kRecruit, 60}}});
    tour.Tap("plan5");
    tour.TakePicture("a rally, with a plan that lacks troops");
    tour.Back();
    UIManager::OpenMenuUI(UIName::UI_Transport, {MarchPlayer::CityAt(30)});
    tour.WaitForWindow(UIName::UI_Transport);
    tour.Type("numInput#1", "25000\n");
    tour.TakePicture("a transport");
}

TOUR_STOP(Trails) {
    tour.Start();
    tour.TapPlot(1);
    tour.Tap("Looks");
    tour.WaitForWindow(UIName::UI_PaitingUI);
    tour.Tap("skinScroll/icon#3");
    tour.Wait(2);
    tour.TakePicture("trails");
}

TOUR_STOP(IncomingMarches) {
    MarchPlayer marches(tour);
    tour.GiveFullCity();
    tour.Start();
    marches.WatchIncoming(Msg::MarchType::Battle, UIName::UI_TroopDetail2_win);
    tour.TakePicture("an attack comes");
    tour.Back();
    marches.WatchIncoming(Msg::MarchType::Transport, UIName::UI_TroopDetail3_win);
    tour.TakePicture("a transport comes");
}
