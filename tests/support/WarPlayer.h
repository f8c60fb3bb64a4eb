#pragma once
#include "core/OvrenUtils.h"
#include "rules/BuildType.h"
#include "server/alliance/Alliance.h"
#include "server/alliance/Neighbours.h"
#include "server/city/City.h"
#include "server/world/NeighbourLife.h"
#include "server/world/map/Wilds.h"
#include "tests/support/MarchPlayer.h"

// What tests and the tour need for rallies and garrisons: a player with an army in the neighbours' largest alliance.
class WarPlayer : public MarchPlayer {
public:
    explicit WarPlayer(Playthrough& game) : MarchPlayer(game), game_(game) {}

    void Enlist(int position = 0) {
        GiveArmy(1500);
        for (const int building : {6, 7, 10}) game_.GiveBuilding(/*block=*/building, building, /*level=*/10);
        game_.Change([position](server::Player& player) {
            player.Get<Msg::PlayerInfo>().monsterLv = 10;
            server::SettleNeighbours(player.world);
            server::Alliance::All(player.world).front().Admit(player.uid, position);
        });
    }

    Msg::WPoint PutSwarm() {
        Msg::WPoint tile;
        game_.Change(
            [&](server::Player& player) { tile = MapSetup::PutWild(player, server::Wilds::GroupBoss, 1).Point(); });
        return tile;
    }

    void LetNeighbourRally() {
        game_.Change([](server::Player& player) {
            if (server::LetNeighbourRally(player) == 0) throw PlayError("no neighbour has called a rally");
        });
        game_.Pass(60);
    }

    // Creates an ally next door, and a stranger's march that reaches the ally in half an hour. Returns the ally's
    // place.
    Msg::WPoint ThreatenAlly() {
        server::MapTile home;
        game_.Change([&](server::Player& player) {
            server::Player ally(player.world, MapSetup::PutAlly(player, 10));
            for (const auto& building : ally.Get<Msg::BuildingList>().buildings)
                if (building->buildLevelId / 100 == BuildType::Bridge)
                    building->buildLevelId = BuildType::Bridge * 100 + 8;
            server::City(ally).SumEffects();
            home = server::HomeOf(player.world, ally.uid);
            server::Player raider(player.world, MapSetup::PutStranger(player, 200));
            server::MoveCity(raider, server::Atlas(player.world).FreeNear({home.x, home.y + 200}, 2));
            MapSetup::Send(raider, Msg::MarchType::Battle, home, 200);
        });
        game_.Settle();
        return home.Point();
    }

    // Starts a rally from the window with the choice of its gathering time.
    void CallRally() {
        game_.WaitForWindow(UIName::UI_RallyTimeChoose_win);
        game_.Tap("callRally");
        SendTroops();
    }

    void SendTroops() {
        game_.WaitForWindow(UIName::UI_March);
        Send();
    }

    // Opens the player's rally by its row in the list of marches.
    void OpenOwnGroup() {
        game_.Tap("marchAction0");
        game_.WaitForWindow(UIName::UI_RallyDetail);
    }

    void OpenWars() {
        game_.Tap("Alliance");
        game_.WaitForWindow(UIName::UI_Alliance);
        game_.Tap("Wars");
        game_.Settle();
        game_.Wait(0.5);
    }

    void OpenSwarmEvent() {
        game_.Tap("activity");
        game_.Wait(1);
        game_.ScrollTo("loopScrollRect/Swarm!", "loopScrollRect");
        game_.Tap("loopScrollRect/Swarm!");
        game_.Wait(1);
    }

private:
    Playthrough& game_;
};
