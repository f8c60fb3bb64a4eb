#include "city/screen/FeastUI.h"
#include "engine/device/Screen.h"
#include "rules/ItemId.h"
#include "tests/support/MarchPlayer.h"
#include "tests/tour/Tour.h"

TOUR_STOP(Dispatch) {
    MarchPlayer marches(tour);
    marches.GiveArmy(1200);
    tour.GiveItem(ItemId::SpeedUpMarch25, 3);
    marches.GoToMap();
    marches.FitOutHunt();
    tour.TakePicture("a march is fitted out");
    tour.Tap("bonuses");
    tour.WaitForWindow(UIName::UI_TroopStatisticalInfo);
    tour.TakePicture("its bonuses");
    tour.Back();
    tour.Tap("savePlan");
    tour.Tap("saveAs1");
    tour.Tap("savePlan");
    tour.TakePicture("plans");
    tour.Tap("cancelSave");
    tour.Tap("removeHero2");
    tour.Tap("Add a hero#3");
    tour.WaitForWindow(UIName::UI_MarchHeroChoose);
    tour.TakePicture("a hero for the march");
    tour.Tap("explain");
    tour.TakePicture("what his attributes are good for");
    tour.Tap("chooseHero");
    tour.WaitForWindow(UIName::UI_March);
    marches.Send();

    tour.Tap("marchAction0");
    tour.WaitForWindow(UIName::UI_MarchSpeedUp);
    tour.Wait(1);
    tour.TakePicture("the march is sped up");
    tour.Back();
    marches.Choose("Troops", UIName::UI_WorldGetMarch);
    tour.TakePicture("its troops");
    tour.Back();
    tour.Drag(Screen::Size() / 2.f, Screen::Size() / 2.5f);  // ends the following, during which the tools are away
    marches.Search(QuickFindType_Monster);
    marches.Choose("Attack", UIName::UI_QueueNotEnoughConfirm_Win);
    tour.TakePicture("no second march yet");
}

TOUR_STOP(ScoutsAndRaid) {
    MarchPlayer marches(tour);
    marches.GiveArmy();
    marches.GoToMap();
    const Msg::WPoint city = marches.PutCity(9);
    marches.Visit(city);
    marches.Choose("Scout", UIName::UI_WorldScout);
    tour.TakePicture("a scout is sent");
    tour.Tap("send scout");
    tour.Wait(1);
    marches.FinishLeg();
    tour.Wait(1);
    tour.TakePicture("he has seen enough");

    marches.Visit(city);
    marches.Choose("Attack");
    tour.Tap("savePlan");
    tour.Tap("saveAs5");
    tour.Settle();
    tour.Change([](server::Player& player) { player.Get<Msg::SoldierList>().soldiers.Set(MarchPlayer::kRecruit, 60); });
    tour.Tap("plan5");
    tour.TakePicture("a plan that lacks troops");
    marches.Send();
    tour.Pass(static_cast<double>(Model<WorldItemModel>()->GetRecords().back()->endTime -
                                  OvrenUtils::GetCurrentSeverTime() - 2));
    tour.Wait(5);
    tour.TakePicture("the attack");
    tour.WaitForWindow(FeastUI::kName);
    tour.Wait(2);
    tour.TakePicture("the first raid");
}

TOUR_STOP(Transport) {
    MarchPlayer marches(tour);
    marches.GiveArmy();
    marches.GoToMap();
    marches.Visit(marches.PutCity(9, /*isAlly=*/true));
    marches.Choose("Transport", UIName::UI_Transport);
    tour.Type("numInput#1", "25000\n");
    tour.TakePicture("a transport");
}

TOUR_STOP(Trails) {
    tour.Start();
    tour.TapPlot(1);
    tour.Tap("Looks");
    tour.WaitForWindow(UIName::UI_PaitingUI);
    for (const int trail : {1, 2, 3}) {
        tour.Tap(fmt::format("skinScroll/icon#{}", trail));
        tour.Wait(2);
        tour.TakePicture("trails");
    }
}

TOUR_STOP(IncomingMarches) {
    using enum Msg::MarchType;
    MarchPlayer marches(tour);
    tour.GiveFullCity();
    tour.Start();
    const std::tuple<Msg::MarchType, int, std::string_view, const char*> visits[] = {
        {Transport, 0, UIName::UI_TroopDetail3_win, "a transport comes"},
        {YuanSolider, 0, UIName::UI_SupportTroopDetail_win, "help comes"},
        {Battle, 0, UIName::UI_TroopDetail2_win, "an attack comes"},
        {Battle, 1, UIName::UI_TroopRallyDetail_win, "a rally gathers"}};
    for (const auto& [type, rallyTime, window, picture] : visits) {
        tour.Pass(300);
        marches.LetCome(type, rallyTime);
        marches.WatchIncoming(window);
        tour.TakePicture(picture);
        tour.BackToMainScreen();
    }
    for (const auto type : {Scout, Battle, Transport}) marches.LetCome(type);
    tour.Tap("AttackWarnButton");
    tour.WaitForWindow(UIName::UI_Radar);
    tour.TakePicture("the radar");
    tour.Tap("neighbours");
    tour.WaitForWindow(UIName::UI_SkyScan);
    tour.TakePicture("players nearby");
}

// Nothing in the game opens it.
TOUR_STOP(SenderOfAMarch) {
    tour.Start();
    MarchPlayer(tour).LetCome(Msg::MarchType::Scout);
    UIManager::OpenMenuUI("TroopDetailSender_win", {Model<RaderModel>()->GetRadarModelData().begin()->second});
    tour.WaitForWindow("TroopDetailSender_win");
    tour.TakePicture("who sends a march");
}
