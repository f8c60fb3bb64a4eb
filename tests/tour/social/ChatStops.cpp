#include "engine/device/Device.h"
#include "engine/device/Screen.h"
#include "tests/support/Talk.h"
#include "tests/tour/Tour.h"
#include "ui/windows/UIManager.h"

TOUR_STOP(Chat) {
    tour.Start();
    JoinAnAlliance(tour);
    tour.BackToMainScreen();
    const int64_t neighbour = NeighbourSays(
        tour, {{1,
                "Scout before you attack. I learned that the hard way, when half of my army walked into a wall of "
                "turrets and never came home."},
               {.MsgType = 2, .SharePoint = MakeRef<Msg::MsgContentPoint>(Msg::MsgContentPoint{.X = 300, .Y = 200})},
               {8, "2"}});
    tour.Wait(0.5);
    tour.TakePicture("the strip");
    tour.Tap("chat button");
    Device::Current().keyboardHeight = static_cast<float>(Screen::Height()) / 4;
    tour.Type("inputTargetField", "Thank you, I will!");
    tour.Wait(0.3);
    tour.TakePicture("above the keyboard");
    tour.Tap("Send");
    tour.WaitFor("Thank you, I will!");
    tour.Wait(1);
    tour.TakePicture("the world");
    tour.Tap("ChatBox");
    tour.Wait(0.3);
    tour.TakePicture("the menu of a line");
    tour.Tap("Copy");
    tour.Tap("Alliance");
    tour.Type("inputTargetField", "Hello, all\n");
    tour.Wait(1);
    tour.Tap("emoji button");
    tour.Wait(0.3);
    tour.TakePicture("the alliance, and emoji");
    tour.Back();
    // Nothing in the game opens it.
    UIManager::OpenMenuUI(UIName::UI_SocialContact,
                          {MakeRef<Msg::PlayerBaseInfo>(Msg::PlayerBaseInfo{.uid = neighbour}), {}});
    tour.Wait(1);
    tour.TakePicture("the menu of a contact");
}

TOUR_STOP(ChatCards) {
    JoinAnAlliance(tour);
    tour.Start();
    NeighbourSays(tour, {InvitationTo("1"), CallToArms(6, 1), CallToArms(9, 14), {.MsgType = 12, .MsgParamId = 1}});
    tour.Tap("chat button");
    tour.Type("inputTargetField", "On my way 😀");
    tour.Press("Escape");
    tour.Wait(1);
    tour.TakePicture("cards");
    NeighbourSays(tour, {{1, "Buy my crystals"}});
    tour.Tap("Buy my crystals");
    tour.Wait(1);
    tour.TakePicture("the menu of a line");
    tour.Tap("Translate");
    tour.WaitFor("Sorry, there's no translation for this.");
    tour.TakePicture("a line without a translation");
    tour.Tap("Buy my crystals");
    tour.Tap("Block and report");
    OpenBlackList(tour);
    tour.Wait(1);
    tour.TakePicture("somebody is blocked");
    tour.Tap("?");
    tour.WaitForWindow(UIName::UI_Help);
    tour.TakePicture("a page of help");
}
