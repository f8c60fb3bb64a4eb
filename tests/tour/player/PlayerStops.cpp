#include "gds/PlayerLevel.h"
#include "gds/ServerConfig.h"
#include "net/ModelManager.h"
#include "player/PlayerInfoModel.h"
#include "server/alliance/Neighbours.h"
#include "server/city/Bag.h"
#include "server/player/Level.h"
#include "server/player/Strength.h"
#include "tests/support/ServerBeside.h"
#include "tests/tour/Tour.h"
#include "ui/windows/UIManager.h"

// The player looks at himself and at his neighbours. The tour has brought him into his city.

static void Close(Tour& tour) {
    tour.Tap("close");
    tour.Wait(0.8);
}

static void Press(Tour& tour, const char* button, const char* picture) {
    tour.Tap(button);
    tour.Wait(1);
    tour.TakePicture(picture);
}

static void Change(const std::function<void(server::Player& player)>& change) {
    Engine::Get<ServerBeside>().server->Change(Model<PlayerInfoModel>()->GetPlayerInfo()->uid, change);
}

TOUR_STOP(Profile) {
    tour.Start();
    UIManager::CloseAllUi();
    Change([](server::Player& player) {  // a new name costs crystals, and he has them
        const int item = ServerConfigManager::Instance()->GetChangeNameItemID();
        server::Bag(player).Take(item, server::Bag(player).Count(item));
        player.Get<Msg::ResourceInfo>().money += 300;
    });
    tour.Wait(1);
    UIManager::OpenMenuUI(UIName::UI_PlayerInfo_win);
    tour.Wait(1);
    tour.TakePicture("the player's profile");

    Press(tour, "Change picture", "portraits");
    tour.Tap("ChangeHead_cell(Clone)#3");
    tour.Tap("TrueButton");
    tour.WaitUntilGone("TrueButton");
    tour.Wait(0.8);

    Press(tour, "New name", "a new name");
    tour.Type("FieldText", "AdaOfPolaris");
    tour.Wait(0.3);
    tour.TakePicture("a good name");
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
    Change([](server::Player& player) {
        server::Strength(player, server::Strength::Marches).Spend(30);
        server::Bag(player).Give(5003041, 2);
        server::Bag(player).Give(5003060, 5);
    });
    tour.Wait(0.5);
    Press(tour, "AddExecution", "strength for marches");
    Close(tour);
    Press(tour, "AddExp", "experience");
    Close(tour);
}

TOUR_STOP(Statistics) {
    tour.Start();
    Press(tour, "Statistics", "bonuses");
    Press(tour, "Power and battles", "statistics");
    Close(tour);
    Press(tour, "Settings", "settings menu");
    Press(tour, "Notices", "which messages");
    Close(tour);
    Close(tour);
}

TOUR_STOP(BlockedPlayers) {
    tour.Start();
    UIManager::CloseAllUi(true);
    int64_t neighbour = 0;
    Engine::Get<ServerBeside>().server->Change([&](server::World& world) {
        server::SettleNeighbours(world);
        neighbour = world.Ids<Msg::PlayerInfo>().back();
    });
    UIManager::OpenMenuUI(UIName::UI_OtherPlayerInfo_win, {neighbour});
    tour.Wait(1);
    tour.Tap("Block");
    tour.Wait(1.5);
    Close(tour);
    UIManager::OpenMenuUI(UIName::UI_BlackList_win);
    tour.Wait(1);
    tour.TakePicture("blocked players");
    Close(tour);
    UIManager::OpenMenuUI("OtherPlayerInfoView_win",
                          {MakeRef<Msg::PlayerBaseInfo>(Msg::PlayerBaseInfo{.uid = neighbour,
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
    Press(tour, "Rankings", "rankings");
    Press(tour, "Power", "the hundred best");
    Press(tour, "RankListInfo_cell(Clone)#2", "another player's profile");
    Press(tour, "Statistics", "another player's statistics");
    for (int window = 0; window < 5; ++window) Close(tour);
}

TOUR_STOP(NoticeBoard) {
    tour.Start();
    UIManager::OpenMenuUI(UIName::UI_NoticeInGame_win);
    tour.Wait(1);
    tour.TakePicture("notices in the game");
    Close(tour);
}

TOUR_STOP(LevelUp) {
    tour.Start();
    Change([](server::Player& player) {
        const auto next = PlayerLevelManager::Instance()->GetDataByID(player.Get<Msg::PlayerInfo>().level + 1);
        server::GainExperience(player, std::max(next->GetNeedExp(), 4000));
    });
    tour.WaitFor("You have reached");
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
    tour.Start();
    Model<PlayerInfoModel>()->CheckRateNotice();
    UIManager::OpenMenuUI(UIName::UI_PlayerInfo_win);
    tour.Wait(1);
    Close(tour);
    tour.WaitFor("Do you like Karnvelde?");
    tour.Wait(1);
    tour.TakePicture("the player's opinion");
    Close(tour);
}
