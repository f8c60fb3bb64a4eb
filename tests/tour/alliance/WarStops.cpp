#include "tests/support/WarPlayer.h"
#include "tests/tour/Tour.h"

TOUR_STOP(Rally) {
    WarPlayer war(tour);
    war.Enlist();
    war.GoToMap();
    OnTheMap::TapTile(tour, war.PutSwarm());
    tour.Tap("MapButton.Details");
    tour.WaitForWindow(UIName::UI_BossGroupDetail);
    tour.TakePicture("a swarm");
    tour.Tap("attack");
    tour.WaitForWindow(UIName::UI_RallyTimeChoose_win);
    tour.TakePicture("how long it gathers");
    tour.Tap("callRally");
    tour.WaitForWindow(UIName::UI_March);
    tour.TakePicture("the power that it needs");
    war.Send();
    tour.Pass(40);
    // Otherwise bots would complete the rally, and it would set out before the pictures are taken.
    tour.Change([](server::Player& player) { server::QuietenNeighbours(player.world); });
    war.OpenOwnGroup();
    tour.Tap("opearteGo#2");
    tour.TakePicture("the rally gathers");
    tour.Back();
    war.FinishLeg();
    tour.Wait(3);
    tour.TakePicture("it marches");
    tour.Tap("desText");
    war.Choose("Troops", UIName::UI_TroopRallyDetail_win);
    tour.TakePicture("its armies");
}

TOUR_STOP(Wars) {
    WarPlayer war(tour);
    war.Enlist();
    tour.Start();
    war.ThreatenAlly();
    war.LetNeighbourRally();
    tour.Tap("Alliance");
    tour.WaitFor("takePart/Join");
    tour.Wait(1);
    tour.TakePicture("a rally to join");
    tour.BackToMainScreen();
    war.OpenWars();
    tour.TakePicture("the wars");
    tour.Tap("Details");
    tour.WaitForWindow(UIName::UI_RallyDetail);
    tour.TakePicture("a neighbour's rally");
    tour.BackToMainScreen();
    war.OpenWars();
    tour.Tap("Reinforce");
    war.SendTroops();
    war.FinishLeg();
    war.OpenOwnGroup();
    tour.Tap("opearteGo");
    tour.TakePicture("a garrison");
    tour.Tap("titleText");
    tour.Back();
    tour.Pass(3600);
    war.OpenWars();
    tour.Tap("history");
    tour.WaitForWindow(UIName::UI_AlianceBattleHistory);
    tour.TakePicture("past wars");
}

TOUR_STOP(Swarms) {
    tour.GiveShipLevel(4);
    WarPlayer war(tour);
    war.Enlist();
    tour.Start();
    tour.Pass(4 * 86400);
    tour.BackToMainScreen();
    war.OpenSwarmEvent();
    tour.TakePicture("the swarms are coming");
    tour.Pass(86400);
    tour.BackToMainScreen();
    war.OpenSwarmEvent();
    tour.TakePicture("the swarms are here");
    tour.Tap("ranking");
    tour.WaitForWindow(UIName::UI_BossGroupRank);
    tour.Wait(0.5);
    tour.TakePicture("who has killed most");
}
