#pragma once
#include "core/OvrenUtils.h"
#include "player/PlayerInfoModel.h"
#include "protocol/RouteName.h"
#include "rules/MapRules.h"
#include "server/city/Buffs.h"
#include "server/city/City.h"
#include "server/world/map/Homes.h"
#include "tests/support/MapSetup.h"
#include "tests/support/OnTheMap.h"
#include "ui/windows/UIManager.h"
#include "world/features/RaderModel.h"
#include "world/map/WorldDataManager.h"
#include "world/map/camera/WorldCameraController.h"
#include "world/marches/dispatch/WorldMarchContainer.h"
#include "world/model/WorldItemModel.h"

// Sends marches, for tests and the tour: a player with an army on the world map, and targets for it.
class MarchPlayer {
public:
    static constexpr int kRecruit = 10101, kLineLancer = 10102, kOtherRecruit = 10301;
    static constexpr int kFirstHero = 20001, kHeroes = 5;

    explicit MarchPlayer(Playthrough& game) : game_(game) {}

    void GiveArmy(int ofEachKind = 100) {
        game_.GiveRiches();
        game_.GiveShipLevel(12);
        for (int hero = 0; hero < kHeroes; ++hero) game_.GiveHero(kFirstHero + hero, 1 + hero);
        game_.Change([ofEachKind](server::Player& player) {
            player.Get<Msg::SoldierList>().soldiers = {
                {kRecruit, ofEachKind}, {kLineLancer, ofEachKind}, {kOtherRecruit, ofEachKind}};
        });
    }

    void GoToMap() {
        game_.Start();
        OnTheMap::FlyOut(game_);
    }

    // ---- Getting somewhere by taps. Each ends with the menu of the place.

    // The nearest one of the level that the search proposes. Returns where it stands.
    Msg::WPoint Search(QuickFindType kind) {
        game_.Tap("search");
        game_.Tap(fmt::format("items#{}", kind + 1));
        game_.Tap("find");
        game_.WaitFor("MapButton.Details");
        game_.Wait(1);
        return *Model<WorldItemModel>()->CurClickGrid;
    }

    // Flies to the tile and taps it. A march that passes by may catch the tap; then all is repeated a little later.
    void Visit(const Msg::WPoint& tile) {
        for (int tries = 0; tries < 4; ++tries) {
            game_.Tap("place");
            game_.Type("xInpt", std::to_string(tile.x));
            game_.Type("yInput", std::to_string(tile.y));
            game_.Tap("go");
            game_.Wait(0.5);
            game_.WaitUntil([] { return !WorldCameraController::Instance()->IsFocusActive(); },
                            "the end of the flight");
            game_.Settle();
            game_.Wait(1);
            game_.Tap(OnTheMap::ScreenPointOf(tile));
            game_.Settle();
            game_.Wait(0.8);
            if (Model<WorldItemModel>()->CurClickGrid) return;
            game_.Pass(10);
        }
    }

    // A button of the open menu, and the window that it leads to.
    void Choose(std::string_view button, std::string_view window = UIName::UI_March) {
        game_.Tap(fmt::format("MapButton.{}", button));
        game_.WaitForWindow(window);
    }

    Msg::WPoint FitOutHunt() {
        const Msg::WPoint monster = Search(QuickFindType_Monster);
        Choose("Attack");
        return monster;
    }

    // ---- Other players' cities and marches

    // Orla comes to live about so many tiles to the east.
    Msg::WPoint PutCity(int tiles, bool isAlly = false) {
        const Msg::WPoint tile = FreeLand(tiles);
        game_.Change([&](server::Player& player) {
            server::Player other(player.world,
                                 isAlly ? MapSetup::PutAlly(player, 0) : MapSetup::PutStranger(player, 10));
            other.Get<Msg::PlayerInfo>().name = "Orla";
            server::City(other).SetLevelId(6, 609);  // the building that takes guests
            server::MoveCity(other, {tile.x, tile.y});
        });
        game_.Settle();
        return tile;
    }

    // Where a city has room, about so many tiles to the east.
    Msg::WPoint FreeLand(int tiles) {
        server::MapTile tile;
        game_.Change([&](server::Player& player) {
            const server::MapTile home = server::HomeOf(player.world, player.uid);
            tile = server::Atlas(player.world).FreeNear({home.x + tiles, home.y}, 2);
        });
        return tile.Point();
    }

    static Ref<Msg::WPoint> EastOfHome(int tiles) {
        const Msg::WPoint home = OnTheMap::Home();
        return MakeRef<Msg::WPoint>(Msg::WPoint{.x = home.x + tiles, .y = home.y});
    }

    // A neighbour sends a march to the player. With a rally time, an attack is a rally of two players.
    void LetCome(Msg::MarchType type, int rallyTime = 0) {
        game_.Change([=](server::Player& player) {
            const bool isGift = type == Msg::MarchType::Transport;
            const bool isAlly = isGift || type == Msg::MarchType::YuanSolider;
            server::Player sender(player.world,
                                  isAlly ? MapSetup::PutAlly(player, 80) : MapSetup::PutStranger(player, 80));
            sender.Get<Msg::ResourceInfo>().resources.assign(5, 10'000);
            server::DropShield(player);
            const server::MapTile home = server::HomeOf(player.world, player.uid);
            if (rallyTime != 0) return MapSetup::SendRally(sender, home, 80, rallyTime);
            MapSetup::Send(sender, type, home, isGift ? 0 : 80,
                           isGift ? std::vector<int64_t>{0, 1000, 500, 0, 0} : std::vector<int64_t>{});
        });
        game_.Settle();
    }

    // From the main screen, opens an incoming march by the warning button and the first row of the radar.
    void WatchIncoming(std::string_view window) {
        const bool isFriend = window == UIName::UI_TroopDetail3_win || window == UIName::UI_SupportTroopDetail_win;
        game_.Tap(isFriend ? "ReinforceButton" : "AttackWarnButton");
        game_.Tap("Check_btn");
        game_.WaitForWindow(window);
        game_.Settle();
    }

    // ---- The player's own march

    static WorldItemModel::Record OwnMarch() { return Model<WorldItemModel>()->GetRecords().at(0); }

    void FinishLeg() {
        game_.Pass(std::max<double>(1, OwnMarch()->endTime - OvrenUtils::GetCurrentSeverTime() + 1));
        game_.Settle();
    }

    void Send() {
        game_.Tap("march");
        game_.Settle();
        game_.Wait(1);
    }

private:
    Playthrough& game_;
};
