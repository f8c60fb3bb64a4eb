#pragma once
#include "alliance/members/AllianceModel.h"
#include "engine/device/Screen.h"
#include "rules/BuildType.h"
#include "rules/TerritoryRules.h"
#include "server/alliance/Alliance.h"
#include "server/alliance/territory/Territory.h"
#include "server/world/NeighbourLife.h"
#include "server/world/map/Wilds.h"
#include "tests/support/MarchPlayer.h"
#include "world/map/MapGridManager.h"

// What tests and the tour need about alliances' land: a player who leads an alliance, and room beside the city.
class LandPlayer {
public:
    using MapTile = server::MapTile;
    static constexpr int kHallPlot = 10;

    explicit LandPlayer(Playthrough& game) : game_(game) {}

    // Call this before the game starts. Gives the player an army and a hall, and a city far from all neighbours.
    void Prepare() {
        MarchPlayer(game_).GiveArmy();
        game_.GiveBuilding(kHallPlot, BuildType::WarShip);
        game_.Change([this](server::Player& player) {
            server::QuietenNeighbours(player.world);
            server::MoveCity(player, server::Atlas(player.world).FreeNear({70, 610}, 2));
            const MapTile home = server::HomeOf(player.world, player.uid);
            seat_ = {home.x + 9, home.y};
        });
    }

    void GiveAlliance() {
        game_.Change([](server::Player& player) {
            server::Alliance::Found(player.world, {.name = "Ashen Gate", .tag = "ASH", .flag = "103_3_5_104"},
                                    player.uid);
        });
    }

    void FoundAllianceByTaps() {
        game_.Tap("Alliance");
        game_.Wait(1);
        if (game_.Sees("Show alliances")) game_.Tap("Show alliances");
        game_.Tap("Start an alliance");
        game_.Type("NameField", "Ashengate");
        game_.Type("InputShortField", "AGA");
        game_.Tap("create");
        game_.Wait(1);
        if (game_.Sees("Confirm")) game_.Tap("Confirm");
        game_.WaitUntil([] { return Model<AllianceModel>()->IsInAlliance(); }, "the alliance");
        game_.Wait(1);
        game_.BackToMainScreen();
    }

    // Tiles are counted from the seat, which lies east of the city.
    MapTile At(int dx = 0, int dy = 0) const { return {seat_.x + dx, seat_.y + dy}; }
    int KeyAt(int dx = 0, int dy = 0) const { return MapGridManager::GridPoint2Key(At(dx, dy).Point()); }

    void ClearGround(int reach = 7) {
        game_.Change([=, this](server::Player& player) {
            server::Atlas atlas(player.world);
            for (const auto& node : atlas.In(At().Around(reach)))
                if (node.isWild) atlas.Remove(node);
        });
    }

    // Puts up a building for the player's alliance, or for the alliance with this id.
    void Raise(int building, int dx = 0, int dy = 0, int64_t alliance = 0) {
        game_.Change([=, this](server::Player& player) {
            server::Estate(player.world, alliance != 0 ? alliance : server::Alliance::Of(player).Id())
                .Raise(building, At(dx, dy), player.uid);
        });
    }

    int64_t RaiseForStranger(int dx, int dy) {  // the fortress of a new alliance, whose id it tells
        int64_t alliance = 0;
        game_.Change([&](server::Player& player) {
            const server::AllianceRecord record{.name = "Others", .tag = "OTH", .flag = "105_2_2_101"};
            alliance = server::Alliance::Found(player.world, record, MapSetup::PutStranger(player, 10)).Id();
        });
        Raise(TerritoryRules::kHeadquarters, dx, dy, alliance);
        return alliance;
    }

    void PutGreatDeposit(int dx, int dy, int64_t stock = 2'000'000) {
        game_.Change([=, this](server::Player& player) {
            auto deposit = player.world.Unsaved<server::Wilds>().Make(server::Wilds::GreatDeposit, 1).value();
            deposit.tile = At(dx, dy);
            deposit.stock = stock;
            server::Atlas(player.world).Put(deposit);
        });
    }

    void Damage(int dx, int dy, int amount) {
        game_.Change([=, this](server::Player& player) {
            const auto building = server::Structures::At(player.world, At(dx, dy)).value();
            server::Estate(player.world, building.alliance).Damage(building, amount);
        });
    }

    void OpenPage() {
        game_.Tap("Alliance");
        game_.WaitForWindow(UIName::UI_Alliance);
        game_.Tap("Territory");
        game_.WaitFor("Fortress");
        game_.Wait(0.5);
    }

    // Drags the map until the tile lies in the middle.
    void DragTo(int dx, int dy) {
        const Msg::WPoint tile = At(dx, dy).Point();
        for (int drag = 0; drag < 30 && (OnTheMap::Center().x != tile.x || OnTheMap::Center().y != tile.y); ++drag) {
            const Msg::WPoint here = OnTheMap::Center();
            const Msg::WPoint next{.x = here.x + std::clamp(tile.x - here.x, -1, 1),
                                   .y = here.y + std::clamp(tile.y - here.y, -1, 1)};
            game_.Drag(OnTheMap::ScreenPointOf(next), Screen::Size() / 2.f);
            game_.Wait(0.7);
        }
        game_.Wait(1);
    }

    void TapTile(int dx, int dy) {
        DragTo(dx, dy);
        game_.Tap(OnTheMap::ScreenPointOf(At(dx, dy).Point()));
    }

private:
    Playthrough& game_;
    MapTile seat_;
};
