/*
 * Raises a fortress and a beacon on cleared ground and shows how the land of an alliance looks
 * from near and far. LandPlayer prepares the world before the game starts and then acts on the
 * map. Tiles are counted from the fortress, which stands at (0, 0), so the same numbers must be
 * used when something is placed and when it is tapped later.
 */
#include "rules/ItemId.h"
#include "tests/support/LandPlayer.h"
#include "tests/tour/Tour.h"

TOUR_STOP(Territory) {
    LandPlayer land(tour);
    land.Prepare();
    land.GiveAlliance();
    tour.GiveItem(ItemId::Beacon);
    land.ClearGround(6);
    land.PutGreatDeposit(-3, -3);
    tour.Start();
    land.OpenPage();
    tour.TakePicture("what an alliance can build");
    tour.Tap("BuildBtn");
    tour.WaitForWindow(UIName::UI_CityMove);
    land.DragTo(1, -1);
    tour.TakePicture("a place for the fortress");
    tour.Tap("btnSureFree");
    tour.Wait(3);
    land.TapTile(5, 3);
    tour.Tap("MapButton.PlaceBeacon");
    tour.WaitForWindow(UIName::UI_AlliancePlacingBulding_win);
    tour.TakePicture("paying for a beacon");
    tour.Tap("pay yourself");
    tour.WaitForWindow(UIName::UI_CityMove);
    tour.TakePicture("the land that a beacon would bring");
    tour.Tap("btnSure");
    tour.Wait(3);
    // Hits the fortress from the server's side, so that it burns without a battle being played.
    land.Damage(0, 0, 4000);
    land.DragTo(-1, 0);
    tour.Wait(2);
    tour.TakePicture("the border, and a fortress on fire");
    land.TapTile(0, 0);
    tour.Tap("MapButton.Details");
    tour.WaitForWindow(UIName::UI_AllianceBuildingDetail_win);
    tour.TakePicture("the fortress burns");
    tour.Back();
    // The deposit put here before the start.
    land.TapTile(-3, -3);
    tour.Tap("MapButton.Details");
    tour.WaitForWindow(UIName::UI_SuperGatherDetail);
    tour.TakePicture("a great deposit on the alliance's land");
    tour.Back();
    land.OpenPage();
    tour.TakePicture("the alliance's buildings");
    tour.Tap("Beacons");
    tour.Wait(0.5);
    tour.TakePicture("its beacons");
    tour.Tap("Deposits");
    tour.Wait(0.5);
    tour.TakePicture("its deposits");
    tour.Back();
    // RaiseForStranger returns the id of the alliance it builds for, which the pushed message
    // needs to set the relation. The two strangers get different relations, so their borders can
    // be told apart in the pictures below.
    tour.Push(Msg::AllianceRelationship{.allianceId = land.RaiseForStranger(-3, 8), .relation = 2});
    tour.Push(Msg::AllianceRelationship{.allianceId = land.RaiseForStranger(13, -3), .relation = 1});
    land.DragTo(0, 4);
    tour.TakePicture("the border with an enemy");
    OnTheMap::PinchToHeight(tour, 330);
    tour.TakePicture("the alliance's land from above");
    OnTheMap::PinchToHeight(tour, 760);
    tour.TakePicture("the lands of alliances from afar");
}
