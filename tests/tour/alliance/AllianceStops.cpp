/*
 * Plays the life of an alliance from joining to leading, with pictures of the windows on the way.
 * Most stops begin with one of the Start helpers, which build on each other: StartWithHall gives
 * the building and the riches, and StartAsMember and StartAsLeader then join or found an alliance
 * by a request to the server and open its page. Where play would take too long, a stop writes the
 * state it needs into the server through tour.Change. Show and Close hold the pauses that windows
 * need to open and to go away.
 */
#include "rules/BuildType.h"
#include "rules/ItemId.h"
#include "rules/ResourcesType.h"
#include "server/alliance/Alliance.h"
#include "server/alliance/Depot.h"
#include "server/alliance/Neighbours.h"
#include "server/city/City.h"
#include "tests/support/Bubbles.h"
#include "tests/tour/Tour.h"
#include "ui/text/LocalizationMgr.h"
#include "ui/windows/UIManager.h"

// The player finds an alliance, founds another one, and leads it.

static void Show(Tour& tour, const char* picture) {
    // Gives the window time to open; a picture taken at once could catch it on its way.
    tour.Wait(1);
    tour.TakePicture(picture);
}

static void Close(Tour& tour) {
    tour.Tap("close");
    tour.Wait(0.8);
}

// The gifts come before Start, so the game already begins with them. For an old player they are
// therefore multiplied along with the rest.
static void StartWithHall(Tour& tour) {
    constexpr int kHallBlock = 10;
    tour.GiveBuilding(kHallBlock, BuildType::WarShip);
    tour.GiveRiches(500'000, 2000);
    tour.Start();
}

// Goes back to the main screen first, because the button is there and other windows may have
// opened meanwhile.
static void OpenAlliance(Tour& tour) {
    tour.BackToMainScreen();
    tour.Tap("Alliance");
    tour.WaitForWindow(UIName::UI_Alliance);
}

// Joins by requests instead of taps, which keeps these stops independent of the windows for
// joining. The search has to return at least one open alliance, since the first match is used
// right away.
static void StartAsMember(Tour& tour) {
    StartWithHall(tour);
    const auto found = tour.Ask<Msg::SearchAllianceResult>(RouteName::SearchAlliance, Msg::SearchAlliance{}).alliances;
    const auto open = std::ranges::find_if(found, [](const auto& alliance) { return alliance->isOpen; });
    tour.Ask(RouteName::JoinAlliance, Msg::JoinAlliance{.allianceId = (*open)->allianceId});
    // Leaves the client time to learn of the membership before the page is opened.
    tour.Wait(3);
    OpenAlliance(tour);
}

// Founds the alliance by a request. The windows for founding one are played through in
// OwnAlliance.
static void StartAsLeader(Tour& tour) {
    StartWithHall(tour);
    tour.Ask<Msg::CreateAllianceResult>(RouteName::CreateAlliance,
                                        Msg::CreateAlliance{.name = "AdasCircle", .shortName = "ADA"});
    tour.Wait(3);
    OpenAlliance(tour);
}

TOUR_STOP(Alliances) {
    StartWithHall(tour);
    // The neighbours are settled first, because the invitation needs the id of the second alliance
    // in the world. The list is replaced, so the player has exactly this one invitation.
    tour.Change([](server::Player& player) {
        server::SettleNeighbours(player.world);
        player.Get<server::Membership>().invitations = {server::Alliance::All(player.world)[1].Id()};
    });
    tour.Tap("Alliance");
    Show(tour, "what the first alliance brings");
    tour.Tap("Show alliances");
    Show(tour, "alliances");
    tour.Tap("Invitations");
    Show(tour, "invitations");
    tour.Tap("All alliances");
    tour.Wait(0.5);
    tour.Tap("AllianceUiJoin_cell(Clone)#2");
    Show(tour, "an alliance");
    Close(tour);
    tour.Tap("ApplyNow");
    Show(tour, "the player's alliance");
    tour.Tap("What's new");
    Show(tour, "its news");
    tour.Tap("members");
    Show(tour, "its members");
    tour.Tap("AllianceCheckMember_cell(Clone)#2");
    Show(tour, "what a recruit can do about a member");
    Close(tour);
}

TOUR_STOP(AllianceServices) {
    StartAsMember(tour);
    tour.Change([](server::Player& player) {
        // The job takes an id one above that of the row on block 1, and starts now, so its full
        // 7200 is left and an ally has something to shorten. It replaces any other jobs.
        const auto ship = server::City(player).RowOn(1);
        player.Get<Msg::UpgradeBuildingList>().jobList = {MakeRef<Msg::Job>(Msg::Job{.id = ship->GetID() + 1,
                                                                                     .jobType = 2,
                                                                                     .starTimeTS = player.Now(),
                                                                                     .blockId = 1,
                                                                                     .needTime = 7200,
                                                                                     .preNeedTime = 7200})};
        // Four gifts, numbered 1 to 4, all from the leader, fill the page of presents that is
        // opened later.
        for (int gift = 1; gift <= 4; ++gift)
            server::Alliance::Of(player).Give(gift, server::Alliance::Of(player).Leader());
    });
    tour.BackToMainScreen();
    Show(tour, "allies could help");
    TapBubble(tour, 1);
    // Longer than the pause in Show, as the picture is of an ally's answer and not of a window.
    tour.Wait(5);
    tour.TakePicture("an ally helps");
    tour.Tap("Alliance");
    Show(tour, "what an alliance offers");
    tour.Tap("Help");
    Show(tour, "who needs help");
    Close(tour);
    tour.Tap("Gifts");
    Show(tour, "presents of allies");
    tour.Tap("GiftLevelObj");
    Show(tour, "what the next level of presents brings");
    tour.Tap("ShowItemInfo_tips(Clone)");
    tour.Wait(0.5);
    tour.Tap("Open all");
    Show(tour, "what was in them");
    tour.Tap("levelGiftButton");
    tour.Wait(1);
    Close(tour);
}

TOUR_STOP(AllianceTechnology) {
    StartAsMember(tour);
    // Set after the start, so these amounts stay as written even for an old player: each of the
    // five resources is 500'000 whatever was there before. The score is what the purchase in the
    // alliance's shop is paid with.
    tour.Change([](server::Player& player) {
        player.Get<Msg::ResourceInfo>().resources.assign(5, 500'000);
        player.Get<Msg::PlayerInfo>().allianceScore = 2600;
    });
    tour.Tap("Technology");
    Show(tour, "technologies of an alliance");
    tour.Tap("AllianceTech_cell(Clone)#2");
    Show(tour, "what a member can give");
    tour.Tap("CostResourceText");
    Show(tour, "he has given something");
    Close(tour);
    tour.Tap("Land");
    Show(tour, "technologies that need a fortress");
    Close(tour);
    tour.Tap("Shop");
    Show(tour, "the shop of an alliance");
    tour.Tap("AllianceShop_cell(Clone)#2");
    Show(tour, "buying with honour");
    Close(tour);
    tour.Tap("Tasks");
    Show(tour, "tasks of an alliance");
    tour.Tap("btnOneKey");
    Show(tour, "rewards for everybody");
    tour.Wait(2);
    tour.TakePicture("what has been reached");
    tour.Tap("Home");
    tour.Wait(0.5);
}

TOUR_STOP(TooPoorToGive) {
    StartAsMember(tour);
    // This has to bring the resources down from the 500'000 of StartWithHall. If the player could
    // pay, the tap on the cost would give to the technology and the window awaited below would not
    // open.
    tour.GiveRiches(200, 2000);
    tour.GiveItem(ItemId::Energy10K, 2);
    tour.Tap("Technology");
    tour.Tap("AllianceTech_cell(Clone)");
    tour.Tap("CostResourceText");
    tour.WaitForWindow(UIName::UI_QuickPuchaseResource);
    Show(tour, "buying what is missing");
    tour.Tap(Word("Btn.UseResourcesItem"));
    Show(tour, "items for what is missing");
}

TOUR_STOP(AllianceSupplies) {
    StartAsMember(tour);
    tour.Tap("Supplies");
    Show(tour, "supplies");
    tour.Tap("btnOpen");
    // Another member has to come and help, which takes far longer than opening a window.
    tour.Wait(22);
    tour.TakePicture("somebody helps to open one");
    tour.Tap("My allies'");
    Show(tour, "supplies of allies");
    tour.Tap("Help");
    Show(tour, "he helps to open one");
    Close(tour);
    tour.Tap("Manage");
    tour.Wait(1);
    tour.Tap("Donations");
    Show(tour, "who gives most");
    Close(tour);
}

TOUR_STOP(LeavingAnAlliance) {
    StartAsMember(tour);
    tour.Tap("Manage");
    Show(tour, "what a recruit may do");
    tour.Tap("Leave");
    Show(tour, "leaving");
    tour.Tap("normalGroup");
    tour.Wait(2);
    tour.Tap("Alliance");
    // The same button now leads to the choice of alliances instead of the page of one, so the stop
    // waits for a word from there.
    tour.WaitFor("Join");
    Show(tour, "only the old allies are open at once");
}

// Founds the alliance through the windows, typing both names. It comes into being after the names
// of the world were marked, so its own name has no markup and can be awaited as it was typed.
TOUR_STOP(OwnAlliance) {
    StartWithHall(tour);
    tour.Tap("Alliance");
    tour.Tap("Show alliances");
    tour.Tap(Word("Btn.FoundAlliance"));
    tour.Wait(1);
    tour.Type("NameField", "AdasCircle");
    tour.Type("InputShortField", "ADA");
    Show(tour, "a new alliance");
    tour.Tap("create");
    tour.Wait(1);
    tour.Tap("Confirm");
    tour.WaitFor("[ADA]AdasCircle");
    Show(tour, "the player's own alliance");
    // The entries must match the labels in the window word for word. "Other alliances" has to stay
    // last, because its window is left open for the taps after the loop.
    for (const char* right :
         {"Invite", "Who may join", "Notice", "Relations", "Flag", "Language", "Ranks and rights", "Other alliances"}) {
        tour.Tap("Manage");
        tour.Wait(1);
        // The menu looks the same each time, so one picture in the first round is enough. The
        // conversion to std::string compares the letters; two plain pointers would compare
        // addresses.
        if (right == std::string("Invite")) tour.TakePicture("what a leader may do");
        // The path keeps the tap inside this window, as in "AllianceManage_win(Clone)/Flag", in
        // case the same word is shown elsewhere too.
        tour.Tap(fmt::format("AllianceManage_win(Clone)/{}", right));
        Show(tour, fmt::format("alliance - {}", right).c_str());
        if (right != std::string("Other alliances")) Close(tour);
    }
    tour.Tap("AllianceOther_cell(Clone)#2");
    tour.Wait(1);
    tour.Tap("SetRelationsButton");
    tour.Wait(1);
    tour.Tap("Friend");
    Show(tour, "a friend");
    tour.Tap("Save");
    tour.Wait(1);
    tour.Tap("RelationsButton");
    Show(tour, "friends and enemies");
}

TOUR_STOP(RunningAnAlliance) {
    StartAsLeader(tour);
    // A new alliance has had no time to earn anything, so the funds for the order below are set
    // directly.
    tour.Change([](server::Player& player) { server::Alliance::Of(player).Get().funds = 5000; });
    tour.Tap("Technology");
    tour.Wait(1);
    tour.Tap("Recommend");
    Show(tour, "recommending a technology");
    tour.Tap("RecommenBtn#2");
    tour.Wait(1);
    tour.Tap("Done");
    Show(tour, "a recommended technology");
    Close(tour);
    tour.Tap("Shop");
    Show(tour, "an empty shop");
    tour.Tap("orderButton");
    Show(tour, "what the shop could sell");
    tour.Tap("AllianceShopSupplement_cell(Clone)#3");
    Show(tour, "ordering");
    tour.Tap("confirm");
    tour.Wait(1);
    tour.Tap("Orders so far");
    Show(tour, "orders");
    // Two windows lie over the shop by now, the orders and the list of goods, so it takes two
    // closes to see it again.
    Close(tour);
    Close(tour);
    Show(tour, "a new shop");
    tour.Tap("Home");
    tour.Wait(0.5);
}

TOUR_STOP(NewMembers) {
    StartAsLeader(tour);
    tour.Change([](server::Player& player) {
        // Lets players without an alliance apply, taken from the last six ids: of 50 players,
        // those at 44 to 49. Members of an alliance are skipped, so there can be fewer than six
        // applicants. With fewer than six players in the world the unsigned subtraction wraps
        // around, and nobody applies.
        auto& record = server::Alliance::Of(player).Get();
        const auto all = player.world.Ids<Msg::PlayerInfo>();
        for (size_t i = all.size() - 6; i < all.size(); ++i)
            if (player.world.Get<server::Membership>(all[i]).alliance == 0) record.applicants.push_back(all[i]);
    });
    tour.Tap("Manage");
    tour.Wait(1);
    tour.Tap("Applications");
    Show(tour, "applications");
    tour.Tap("Accept all");
    tour.Wait(2);
    tour.Tap("members");
    tour.Wait(1);
    tour.Tap("AllianceCheckMember_cell(Clone)#3");
    Show(tour, "what a leader can do about a member");
    tour.Tap("Change rank");
    Show(tour, "another rank");
    tour.Tap("JobToggles#4");
    tour.Tap("Save");
    tour.Wait(1.5);
    tour.TakePicture("a new officer");
    tour.BackToMainScreen();
    tour.Tap("portrait");
    Show(tour, "the profile of a leader");
    tour.Tap("Rankings");
    tour.Wait(1);
    tour.Tap("Power#2");
    Show(tour, "the best alliances");
}

TOUR_STOP(RecommendedAlliance) {
    // The level is given before StartWithHall, because that already starts the game.
    tour.GiveShipLevel(5);
    StartWithHall(tour);
    // The recommendation does not come at once. The player stays without an alliance meanwhile,
    // and returns to the main screen before looking for it.
    tour.Wait(31);
    tour.BackToMainScreen();
    tour.WaitFor("LeagueRecommend(Clone)/Join");
    Show(tour, "a recommended alliance");
}

TOUR_STOP(AllianceDepot) {
    StartAsLeader(tour);
    tour.Change([](server::Player& player) {
        // Each tax is paid by the leader of the alliance at index type + 1. Type 2, for instance,
        // is paid by the one at index 3 and brings 14'000 / 2 = 7'000, while a negative type
        // brings 120. A type of 0 would divide by zero, and one below -1 would have no payer.
        // Metal is listed twice and so is paid twice by the same leader.
        for (const int type : {ResourcesType::Metal, ResourcesType::Energy, ResourcesType::Money, ResourcesType::Metal,
                               ResourcesType::Adamantium}) {
            server::Player payer(player.world, server::Alliance::All(player.world).at(type + 1).Leader());
            server::PayTax(payer, server::Alliance::Of(player).Id(), type, type < 0 ? 120 : 14'000 / type);
        }
    });
    tour.Tap("Manage");
    tour.Tap(Word("Right.Depot"));
    Show(tour, "the taxes of an alliance");
    tour.Tap(Word("Btn.Receivers"));
    Show(tour, "who gets a share");
}

TOUR_STOP(AidEvents) {
    tour.GiveShipLevel(5);
    StartAsMember(tour);
    tour.BackToMainScreen();
    // Lets the time of the game run on by 3800, so that the call for aid can come up. Windows may
    // open meanwhile, hence the second way back to the main screen.
    tour.Pass(3800);
    tour.BackToMainScreen();
    // 10 is the block on which StartWithHall puts the hall.
    TapBubble(tour, 10);
    Show(tour, "a call for aid");
}
