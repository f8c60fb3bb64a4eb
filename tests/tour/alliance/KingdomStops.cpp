/*
 * Follows a season's wars for the capitals and the crown, and then shows what a king can do. A
 * Crusader leads the player through the days and battles, while the tour taps and takes the
 * pictures. The days must be passed in order, since time runs forward only: applying comes before
 * storming, and the crown after that. Pictures of moments within a battle are taken in callbacks
 * handed to the Crusader.
 */
#include "city/screen/FeastUI.h"
#include "tests/support/Crusader.h"
#include "tests/tour/Tour.h"

TOUR_STOP(WarForCapitals) {
    Crusader lord(tour);
    lord.Start();
    lord.PassUntilDay(Crusader::kApplyDay);
    lord.OpenActivity("War for the capitals");
    tour.Tap("Duskhold");
    tour.WaitForWindow(UIName::UI_StateCapitalDetail);
    tour.Tap("applyButton");
    tour.Wait(1);
    tour.TakePicture("applying for a capital");
    tour.Back();
    tour.TakePicture("the war for the capitals");

    lord.PassUntilDay(Crusader::kCapitalsDay);
    OnTheMap::FlyOut(tour);
    lord.Open(Crusader::kCapital, "MapButton.Details", UIName::UI_StateCapitalInfo);
    tour.TakePicture("a capital");
    lord.TapCastle(Crusader::kCapital);
    // The first callback takes its picture while the castle is stormed, the second after it has
    // fallen. The second waits for the feast's window, which opens with the victory.
    lord.Attack(
        Crusader::kCapital, [&] { tour.TakePicture("a capital is stormed"); },
        [&] {
            tour.WaitForWindow(FeastUI::kName);
            tour.Wait(2);
            tour.TakePicture("a capital is taken");
        });
    lord.TapCastle(Crusader::kCapital);
    tour.TakePicture("a capital is held");
    tour.Tap("MapButton.Details");
    tour.Tap("Battles");
    tour.WaitForWindow(UIName::UI_PlanetBattleLog);
    tour.TakePicture("the battles at a castle");
    lord.Open(Crusader::kGate, "MapButton.Details", UIName::UI_StarDefenseBase);
    tour.TakePicture("a gate");
    lord.Open(Crusader::kKingsCity, "MapButton.Details", UIName::UI_PlanetFief);
    tour.TakePicture("the king's city under husks");
}

TOUR_STOP(King) {
    Crusader lord(tour);
    lord.Start();
    // Stops one day early, so that the page of the war is seen before the fight.
    lord.PassUntilDay(Crusader::kCrownDay - 1);
    lord.OpenActivity("War for the crown");
    tour.TakePicture("the war for the crown");
    lord.BecomeKing([&] {
        tour.WaitForWindow(UIName::UI_FightingOutpost);
        tour.Wait(2);
        tour.TakePicture("the new king");
    });
    tour.Wait(3);
    tour.BackToMainScreen();  // the season's feast has opened
    OnTheMap::LookAt(tour, Crusader::TileOf(Crusader::kKingsCity));
    tour.TakePicture("the king's city on the map");
    lord.Open(Crusader::kKingsCity, "MapButton.Details", UIName::UI_PlanetFief);
    tour.TakePicture("the king's city");
    // Waits for the window by its name, so a button that opens the wrong one is noticed instead of
    // being pictured. The half second lets the content settle.
    const auto show = [&](const char* button, std::string_view window, const char* picture) {
        tour.Tap(button);
        tour.WaitForWindow(window);
        tour.Wait(0.5);
        tour.TakePicture(picture);
    };
    show("Past kings", UIName::UI_PlanetLordLog, "past kings");

    lord.Open(Crusader::kKingsCity, "MapButton.Offices", UIName::UI_PublicOffice);
    show("King", UIName::UI_KingDetail, "the king");
    tour.Back();
    show("Marshal", UIName::UI_OfficeDetail, "a free office");
    show("Appoint a member", UIName::UI_PublicOfficeAppoint, "members for an office");
    show("appointButton", UIName::UI_OfficeConfirm, "giving an office");
    tour.Tap("confirm");
    // Confirming leads back to the list of members, and from there one step back reaches the
    // offices.
    tour.WaitForWindow(UIName::UI_PublicOfficeAppoint);
    tour.Back();
    tour.Wait(2);
    tour.TakePicture("the offices");
    tour.Tap("Court Jester");
    show("Appoint someone else", UIName::UI_PublicOfficeAppointOther, "strangers for an office");

    lord.Open(Crusader::kKingsCity, "MapButton.Rights", UIName::UI_KingsRight);
    tour.TakePicture("the king's gifts");
    show("grantButton", UIName::UI_KingsGift, "members for a gift");
    tour.Back();
    // The flags belong to the window that is already open, so the wait for it ends at once and the
    // half second alone covers the change.
    show("Flag", UIName::UI_KingsRight, "the flags");
}
