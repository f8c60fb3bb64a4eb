#pragma once
#include "gds/Boss.h"
#include "rules/ItemId.h"
#include "server/city/Buffs.h"
#include "server/social/Mail.h"
#include "server/world/NeighbourLife.h"
#include "server/world/fights/Reports.h"
#include "server/world/map/Homes.h"
#include "server/world/map/Wilds.h"
#include "social/mail/MailData.h"
#include "tests/support/MapSetup.h"
#include "tests/support/OnTheMap.h"
#include "tests/support/Playthrough.h"
#include "tests/support/Talk.h"
#include "ui/text/LocalizationMgr.h"

// Fills the mailbox and looks into it, for tests and the tour.
namespace Post {

inline void OpenTab(Playthrough& game, int tab) {
    game.BackToMainScreen();
    game.Tap(Word("UI.MainMail"));
    game.WaitForWindow(UIName::UI_Mail);
    game.Wait(0.5);
    game.Tap(game.Find("Mail(Clone)/" + Word(fmt::format("Mail.Tab{}", tab)))->Rect()->LocalToScreen({0, 0}));
    game.Settle();
    game.Wait(0.5);
}

// Sends the player's lancers, and waits until they are home again.
inline void March(Playthrough& game, Msg::MarchType type,
                  const std::function<server::MapTile(server::Player&)>& target) {
    game.Change([&](server::Player& player) {
        server::QuietenNeighbours(player.world);
        const server::MapTile tile = target(player);
        MapSetup::Send(player, type, tile, type == Msg::MarchType::Scout ? 0 : 100);
    });
    game.Pass(6 * 3600);
    game.Settle();
}

inline auto Wild(int kind) {
    return [kind](server::Player& player) { return MapSetup::PutWild(player, kind, 1); };
}

inline server::MapTile Stranger(server::Player& player) {
    return server::HomeOf(player.world, MapSetup::PutStranger(player, 20));
}

inline void StartWithArmy(Playthrough& game) {
    game.GiveRiches();
    game.GiveShipLevel(12);
    game.GiveTroops(MapSetup::kLancers, 1000);
    JoinAnAlliance(game);  // otherwise the advice to join an alliance would cover the chat
    game.Start();
}

// Chooses that in the menu of a tile, sends the march and waits until it is home again.
inline void MarchByTaps(Playthrough& game, const char* button,
                        const std::function<server::MapTile(server::Player&)>& target) {
    server::MapTile tile;
    game.Change([&](server::Player& player) { tile = target(player); });
    OnTheMap::TapTile(game, {.x = tile.x, .y = tile.y});
    game.Tap(button);
    game.Wait(1);
    if (game.Sees("normalGroup")) game.Tap("normalGroup");  // confirms that the attack ends the shield
    game.Tap(button == std::string_view("MapButton.Scout") ? "send scout" : "march");
    game.Settle();
    game.Pass(12 * 3600);
    game.Settle();
    game.BackToMainScreen();
}

// Loses a battle: sends one lancer against a whole army.
inline void AttackInVain(Playthrough& game) {
    game.Change([](server::Player& player) {
        const server::MapTile city = server::HomeOf(player.world, MapSetup::PutStranger(player, 5000));
        MapSetup::Send(player, Msg::MarchType::Battle, city, 1);
    });
    game.Pass(3600);
    game.Settle();
}

// A report that no march has brought.
inline void Report(Playthrough& game, MailSubType kind, decltype(server::Report::content) content, int type, int cid) {
    game.Change([&](server::Player& player) {
        server::Report report{.kind = kind, .id = server::NewReportId(player.world), .content = content};
        report.place.type = type;
        report.place.cid = cid;
        report.place.tile = {90, 400};
        // The mail names the other player.
        if (type == MapRules::City) report.opponent = MapSetup::PutStranger(player, 0);
        server::OnReport::Send(player.world, player.uid, report);
    });
    game.Settle();
}

inline Msg::BattleReportInfo RallyOfThree() {
    const auto side = [](std::vector<std::string> names) {
        const auto army =
            MakeRef<Msg::BattleReportArmy>(Msg::BattleReportArmy{.OwnerId = 1, .OwnerName = names[0], .HeadId = 99});
        for (int64_t id = 1; const std::string& name : names)
            army->BattleTroops.push_back(MakeRef<Msg::BattleReportTroop>(Msg::BattleReportTroop{
                .OwnerId = id++,
                .OwnerName = name,
                .heros = {MakeRef<Msg::BattleReportHero>(Msg::BattleReportHero{20001, 7, id == 3, 1, 2, 12, 1})},
                .alive = 101,
                .soldier = {MakeRef<Msg::BattleReportSoldier>(
                    Msg::BattleReportSoldier{MapSetup::kLancers, 111, 30, 4, 6, 101, 2})},
                .soldierTotal = 111,
                .damageRatio = 3333,
                .HeadId = 99,
                .titan = MakeRef<Msg::BattleReportTitan>(Msg::BattleReportTitan{9, false, 4, 23001, 3, 800})}));
        return army;
    };
    return {.type = static_cast<int32_t>(server::Report::MailSubtypeMassedAttackVictory),
            .attackerInfo = side({"Ada", "Bram", "Cleo"}),
            .defencerInfo = side({"Orla"}),
            .pos = MakeRef<Msg::BattleReportPostion>(Msg::BattleReportPostion{.X = 90, .Y = 400, .MapType = 9})};
}

inline void KillBoss(Playthrough& game) {
    const int boss = BossManager::Instance()->GetAllDataDict().begin()->first;
    Report(game, server::Report::KillBoss,
           Msg::MonsterReport{.MonsterId = boss,
                              .items = {{ItemId::Diamonds, 20}},
                              .extraitems = {{ItemId::Diamonds, 50}},
                              .total = 100,
                              .alive = 100,
                              .leftHp = 1250},
           11, boss);
}

inline Msg::SpyReport GuardedCity(int level) {
    const auto army = MakeRef<Msg::SpyFriendArmy>(
        Msg::SpyFriendArmy{.Name = "Bram",
                           .Soldiers = {MakeRef<Msg::SpySoldier>(Msg::SpySoldier{MapSetup::kLancers, "1200", "2400"})},
                           .SoldierTotal = "1200",
                           .heros = {MakeRef<Msg::SpyHero>(Msg::SpyHero{20001, 12, 2, 900, 1})}});
    return {.Target = MakeRef<Msg::BattleReportPostion>(Msg::BattleReportPostion{.MapType = 9, .OwnerName = "Orla"}),
            .Time = Playthrough::kFirstMorning * MailData::kSecond,
            .ShipDefence = 4321,
            .cityArmy = army,
            .HaveFriendArmy = true,
            .FriendArmys = {army},
            .SpyLevel = level,
            .HeadId = 99};
}

}  // namespace Post
