#include "tests/support/ServerBeside.h"
#include "tests/tour/Tour.h"

// A new player's way into the game. There is something to download, and some news.
TOUR_STOP(Launch) {
    auto& configuration = tour.Server().Configuration();
    configuration.Replace("1002", Json::Members{{"title", "Season of Storms"},
                                                {"content",
                                                 "Three new titans have been seen beyond the northern ridge."
                                                 "\n\nThe servers rest on Tuesday from 4:00 to 5:00."},
                                                {"customer", "https://karnvelde.example/news"},
                                                {"button", "Read more"},
                                                {"close", true}});
    Files::Write(ServerBeside::ContentFolder() + "/videos/Opening.mp4", std::string(60 << 20, 'x'));
    Network::SetReach(Reachability::Mobile);
    tour.Launch();
    tour.Wait(0.5);
    tour.TakePicture("the first moment");
    tour.Wait(0.9);
    tour.TakePicture("the name of the game");
    tour.WaitUntilGone("logo film");
    tour.WaitFor("There is an update (60MB). Download it now?");
    tour.TakePicture("question before a download");
    tour.Tap("client_version_label");
    tour.Tap("Download");
    tour.WaitFor("Downloading updates …");
    tour.Wait(0.3);
    tour.TakePicture("download");
    tour.WaitFor("Season of Storms");
    tour.TakePicture("notice before the game");
    tour.Tap("Confirm");
    tour.WaitFor("loginProgress");
    tour.Wait(1.5);
    tour.TakePicture("into the city");
    Network::SetReach(Reachability::Local);

    tour.ReachCity();
    tour.Wait(2);
    tour.TakePicture("city");
}

TOUR_STOP(LoginQueue) {
    tour.Server().queue.SetCrowd(40);
    tour.Launch();
    tour.WaitFor("Leave queue");
    tour.Wait(2);
    tour.TakePicture("waiting to be let in");
    tour.Tap("Leave queue");
    tour.TakePicture("asked before giving up");
}
