#include "rules/TaskKindId.h"
#include "server/events/Tasks.h"
#include "server/events/activities/Activities.h"
#include "server/events/activities/Contest.h"
#include "tests/tour/Tour.h"
#include "ui/windows/UIManager.h"

namespace {

void ShowActivity(Tour& tour, const std::string& title) {
    tour.ScrollTo("loopScrollRect/" + title, "loopScrollRect");
    tour.Tap("loopScrollRect/" + title);
    tour.Wait(0.8);
    tour.TakePicture(title);
}

void ShowAndGoBack(Tour& tour, const std::string& button, const std::string& picture) {
    tour.Tap(button);
    tour.Wait(0.8);
    tour.TakePicture(picture);
    tour.Back();
}

}  // namespace

TOUR_STOP(Activities) {
    tour.GiveShipLevel(7);
    // The player has met all enemies who come back.
    tour.Change([](server::Player& player) { player.Get<Msg::ExpeditionList>().curExpeditionId = 1101; });
    tour.Start();
    tour.Pass(4 * 86400);
    tour.Change([](server::Player& player) {
        server::ActionCounter(TaskKindId::SpeedUp).Count(player);
        const auto contest = server::Participation::In(player, /*id=*/1);
        server::Contest(contest.row, contest.info.startTime, contest.info.endTime).AddPoints(player, 1000);
    });
    tour.Wait(2);
    tour.BackToMainScreen();
    tour.Tap("activity");
    ShowActivity(tour, "Calendar");
    ShowAndGoBack(tour, "CumulativeRecharge/Rich harvest", "a tip of the calendar");
    ShowActivity(tour, "Contest of the plain");
    ShowAndGoBack(tour, "ranking", "the ranking of a stage");
    ShowAndGoBack(tour, "rules", "the rules of the contest");
    ShowActivity(tour, "Builders' days");
    ShowActivity(tour, "The first week");
    ShowAndGoBack(tour, "boxGo", "what the boxes hold");
    const auto comeBackLater = [&](int days) {
        tour.BackToMainScreen();
        tour.Pass(days * 86400);
        tour.Wait(2);
        tour.BackToMainScreen();
        tour.Tap("activity");
    };
    comeBackLater(3);
    ShowActivity(tour, "Exchange");
    ShowActivity(tour, "Orders of the hour");
    comeBackLater(2);
    for (const char* title : {"Best alliances", "The Warden's night watch", "Ember traders", "Season of embers"})
        ShowActivity(tour, title);
    comeBackLater(4);
    for (const char* title : {"Husk hunt", "The Chanter's rehearsal", "Days of duels", "Best gatherers"})
        ShowActivity(tour, title);
    comeBackLater(4);
    ShowActivity(tour, "Days of duels");
    comeBackLater(3);
    ShowActivity(tour, "Orders from the kitchen");
    comeBackLater(3);
    ShowActivity(tour, "Best hunters");
    ShowAndGoBack(tour, "ranking", "the best hunters");
    ShowAndGoBack(tour, "rankItem_cell(Clone)", "what the best hunters get");
    for (const char* title : {"The Glasswright's window", "New plating"}) ShowActivity(tour, title);
    tour.Tap("ToDraw");
    ShowAndGoBack(tour, "ActivityButtonInDrawCardCell(Clone)", "the skin that recruiting may bring");
    comeBackLater(3);
    for (const char* title : {"Night of lanterns", "Full granaries", "The Foundry's test run", "Contest of the plain"})
        ShowActivity(tour, title);
    ShowAndGoBack(tour, "historyBtn", "past seasons of the contest");
    comeBackLater(6);
    ShowActivity(tour, "Market days");
    comeBackLater(10);
    for (const char* title : {"Race of the caravans", "The Gatekeeper's new lock"}) ShowActivity(tour, title);
    comeBackLater(32);
    for (const char* title : {"The tournament", "Regatta in the port"}) ShowActivity(tour, title);
    comeBackLater(31);
    for (const char* title : {"Calendar", "Season of the sun", "The Warden's round"}) ShowActivity(tour, title);
}

TOUR_STOP(Welfare) {
    tour.GiveShipLevel(12);
    tour.Start();
    tour.TapOffer("activityWeal");
    tour.WaitForWindow(UIName::UI_Activity);
    for (const char* title : {"Growth fund", "Tell a friend", "Community"}) ShowActivity(tour, title);
    tour.Quit();
    tour.Launch();
    tour.ReachCity();
    tour.WaitForWindow(UIName::UI_SignIn7Days_win);
    tour.TakePicture("the sign-in");
    tour.BackToMainScreen();
    tour.Pass(11 * 86400);
    tour.WaitUntilOnline();
    tour.BackToMainScreen();
    tour.TapOffer("activityWeal");
    tour.WaitForWindow(UIName::UI_Activity);
    for (const char* title : {"Login rewards", "Purchase rewards"}) ShowActivity(tour, title);
}

TOUR_STOP(LaterSignIn) {
    tour.GiveShipLevel(10);
    tour.Change([](server::Player& player) { player.Get<Msg::DailySignInfo>().week = 9; });
    tour.Start();
    tour.Quit();
    tour.Launch();
    tour.ReachCity();
    tour.WaitForWindow(UIName::UI_SignIn7Days_win);
    tour.TakePicture("the sign-in of a later week");
}

TOUR_STOP(Milestones) {
    tour.GiveFullCity();
    tour.Start();
    tour.Pass(10 * 86400);
    tour.Wait(2);
    tour.BackToMainScreen();
    tour.Tap("milestoneGo");
    tour.Wait(2);
    tour.Tap("Milepost_cell(Clone)/button");
    tour.Wait(3);
    tour.TakePicture("the milestones");
    ShowAndGoBack(tour, "lookGo", "the ranking of a milestone");
}
