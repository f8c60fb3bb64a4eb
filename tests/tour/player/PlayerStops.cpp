#include "gds/PlayerLevel.h"
#include "rules/ItemId.h"
#include "server/city/Bag.h"
#include "server/player/Level.h"
#include "server/player/Strength.h"
#include "tests/tour/Tour.h"
#include "ui/windows/UIManager.h"

// The player looks at the own profile and at those of neighbours.

static void Close(Tour& tour) {
    tour.Tap("close");
    tour.Wait(0.8);
}

static void Press(Tour& tour, const char* button, const char* picture) {
    tour.Tap(button);
    tour.Wait(1);
    tour.TakePicture(picture);
}

static void OpenProfile(Tour& tour) {
    tour.Tap("portrait");
    tour.WaitForWindow(UIName::UI_PlayerInfo_win);
}

TOUR_STOP(Profile) {
    tour.GiveRiches();  // a second new name costs crystals
    tour.Start();
    OpenProfile(tour);
    tour.TakePicture("the player's profile");

    Press(tour, "Change picture", "portraits");
    tour.Tap("ChangeHead_cell(Clone)#3");
    tour.Tap("TrueButton");
    tour.WaitUntilGone("TrueButton");
    tour.Wait(0.8);

    Press(tour, "Change name", "a new name");
    tour.Type("FieldText", "AdaOfPolaris");
    tour.Wait(0.3);
    tour.TakePicture("a good name");
    tour.Tap("button_confirm");
    tour.WaitUntilGone("FieldText");
    tour.Wait(1);
    tour.Tap("Change name");
    tour.Type("FieldText", "AdaOfVega");
    tour.Wait(0.3);
    tour.Tap("button_confirm");
    tour.Wait(1);
    tour.TakePicture("the price of a name");
    tour.Tap("Confirm");
    tour.WaitUntilGone("FieldText");
    tour.Wait(1);
    tour.TakePicture("the profile with both");
}

TOUR_STOP(Strength) {
    tour.Start();
    tour.Change([](server::Player& player) {
        server::Strength(player, server::Strength::Marches).Spend(30);
        server::Bag(player).Give(ItemId::Stamina10, 2);
        server::Bag(player).Give(ItemId::PlayerExp100, 5);
    });
    OpenProfile(tour);
    Press(tour, "AddExecution", "strength for marches");
    Close(tour);
    Press(tour, "AddExp", "experience");
    Close(tour);
}

TOUR_STOP(Statistics) {
    tour.Start();
    OpenProfile(tour);
    Press(tour, "Statistics", "bonuses");
    Press(tour, "Power and battles", "statistics");
    Close(tour);
}

// Nothing in the city opens it.
TOUR_STOP(PlayersCard) {
    tour.Start();
    UIManager::OpenMenuUI("OtherPlayerInfoView_win",
                          {MakeRef<Msg::PlayerBaseInfo>(Msg::PlayerBaseInfo{.uid = 1,
                                                                            .name = "AdaFrost",
                                                                            .allianceId = 1,
                                                                            .allianceName = "NovaGuard",
                                                                            .logo = "101_1_1_101",
                                                                            .alliancePosition = 4})});
    tour.Wait(1);
    tour.TakePicture("a player's card");
    Close(tour);
}

TOUR_STOP(Rankings) {
    tour.Start();
    OpenProfile(tour);
    Press(tour, "Rankings", "rankings");
    Press(tour, "Power", "the hundred best");
    Press(tour, "RankListInfo_cell(Clone)#2", "another player's profile");
    Press(tour, "Statistics", "another player's statistics");
    Close(tour);
    tour.Tap("Block and report");
    tour.Wait(1.5);
    tour.BackToMainScreen();
    OpenProfile(tour);
    tour.Tap("Settings");
    Press(tour, "Blocked players", "blocked players");
}

TOUR_STOP(NoticeBoard) {
    tour.GiveShipLevel(8);
    tour.Start();
    Press(tour, "News", "notices in the game");
}

// The morning on which a season begins.
TOUR_STOP(MorningNews) {
    tour.GiveFullCity();
    tour.Start();
    tour.Quit();
    Clock::Advance(7 * 24 * 3600);
    tour.Launch();
    tour.ReachCity();
    tour.Wait(2);
    tour.TakePicture("the news of the morning");
    tour.Tap(Vector2(tour.Find("What comes next")->Position()));
    tour.Wait(1);
    tour.TakePicture("the news of the week");
}

TOUR_STOP(LevelUp) {
    tour.Start();
    tour.Change([](server::Player& player) {
        const auto next = PlayerLevelManager::Instance()->GetDataByID(player.Get<Msg::PlayerInfo>().level + 1);
        server::GainExperience(player, std::max(next->GetNeedExp(), 2000));
    });
    tour.WaitFor("A new level!");
    tour.Wait(1);
    tour.TakePicture("a new level");
    tour.Tap("NoItemName_cell(Clone)#4");
    tour.Wait(0.5);
    tour.TakePicture("what a reward is good for");
    tour.Tap("ShowItemInfo_tips(Clone)");
    tour.Wait(0.5);
    tour.Tap("CurLevel");
    tour.Wait(0.7);
    tour.TakePicture("its rewards");
    tour.Wait(3);
}

TOUR_STOP(Opinion) {
    constexpr int kSecondChapter = 201;  // the chapter after which the game asks for a rating
    tour.Start();
    tour.Pass(86400);  // not on the first day
    tour.BackToMainScreen();
    OpenProfile(tour);
    tour.Push(Msg::ExpeditionList{.curExpeditionId = kSecondChapter});
    Close(tour);
    tour.WaitFor("Do you like Karnvelde?");
    tour.Wait(1);
    tour.TakePicture("the player's opinion");
    Close(tour);
}

TOUR_STOP(AnotherKingdom) {
    tour.Start();
    tour.Tap("world button");
    tour.Tap("far view");
    Press(tour, "ServerListObj", "the other kingdoms");
    tour.Tap("ServerList_cell(Clone)#2");
    Press(tour, "btnChange", "what a move means");
    Press(tour, "Confirm", "the last question before a move");
}
