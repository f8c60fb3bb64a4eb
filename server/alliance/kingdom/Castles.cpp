// The king's city, the capitals and the gates on the map, and the fights for them.
#include "server/alliance/Alliance.h"
#include "server/alliance/Neighbours.h"
#include "server/alliance/kingdom/Kingdom.h"
#include "server/world/fights/Battle.h"
#include "server/world/map/NodeKind.h"
#include "server/world/map/Views.h"
#include "server/world/marches/Garrison.h"
#include "server/world/marches/MarchMails.h"
#include "server/world/marches/MarchNews.h"

namespace server {

namespace {

Castle& CastleAt(World& world, const MapNode& node) { return Kingdom::Of(world).Find(node.cid); }

void KeepSurvivingHusks(Castle& castle, const Party& husks) {
    const Troops fallen = husks.Fallen();
    for (SoldierStack& stack : castle.husks) stack.count -= EntryOf(fallen, stack.kind);
    std::erase_if(castle.husks, [](const SoldierStack& stack) { return stack.count < 1; });
}

// Makes the winners the castle's garrison. Marches that have no soldiers left go home.
void MoveIn(World& world, const std::vector<March*>& winners) {
    for (March* march : winners) {
        if (march->soldiers.empty()) continue;
        march->kind = "Guard";
        march->type = Msg::MarchType::YuanSolider;
        march->isRally = false;
        march->captain = 0;
        Stay(world, *march, 0);
        Player owner(world, march->owner);
        // If the march was a rally, `isRally` has just become false. The client would ignore that in the record of a
        // single march, so the owner gets the records of all their marches again.
        ShowRecords(owner);
    }
    for (March* march : winners)
        if (march->soldiers.empty()) GoHome(world, *march);
}

class Castles : public NodeKind {
public:
    Castles() : NodeKind({MapRules::Capital, MapRules::KingsCity, MapRules::Barrack}) {}

    bool IsSeenFromAfar() const override { return true; }

    // Returns the player who holds the castle. If that player has left the alliance, returns the alliance's leader
    // instead. Only the king keeps the city without being a member, until the next war.
    int64_t HolderOf(World& world, const MapNode& node) const override {
        const Castle& castle = CastleAt(world, node);
        const bool isReign = castle.Type() == MapRules::KingsCity && !castle.IsOpen();
        if (isReign || AllianceIdOf(world, castle.lord) == castle.alliance) return castle.lord;
        if (world.Has<AllianceRecord>(castle.alliance)) return Alliance(world, castle.alliance).Leader();
        return castle.IsOpen() ? 0 : castle.lord;
    }

    void Describe(Player& viewer, const MapNode& node, Msg::WorldNodeData& seen) const override {
        const Castle& castle = CastleAt(viewer.world, node);
        seen.state = castle.state;
        seen.timeLeft = static_cast<int32_t>(castle.PhaseEnd(viewer.world));
        const AllianceRecord* holders = viewer.world.Peek<AllianceRecord>(castle.alliance);
        seen.allianceId = holders ? castle.alliance : 0;
        seen.allianceName = holders ? holders->name : "";
        seen.allianceShortName = holders ? holders->tag : "";
        seen.allianceFlag = holders ? holders->flag : "";
    }

    void Detail(Player& viewer, const MapNode& node, Msg::S2CWorldGetDetail& detail) const override {
        detail.canBattle = MayFightFor(CastleAt(viewer.world, node), AllianceIdOf(viewer.world, viewer.uid));
    }

    std::vector<Army> Defenders(World& world, const MapNode& node) const override {
        std::vector<Army> armies;
        for (const int64_t guard : node.marches) armies.push_back(Army::Of(world, *world.Peek<March>(guard)));
        Army husks{.npc = CastleAt(world, node).Row().GetNpcId()};
        for (const SoldierStack& stack : CastleAt(world, node).husks) AddTo(husks.soldiers, stack.kind, stack.count);
        if (!husks.soldiers.empty()) armies.push_back(husks);
        return armies;
    }

    void CheckAttack(Player& attacker, const MapNode& node, bool) const override {
        CheckScouting(attacker, node);
        Require(MayFightFor(CastleAt(attacker.world, node), Alliance::Of(attacker).Id()), "ErrorCode_NotApplied");
    }

    void CheckScouting(Player& scout, const MapNode& node) const override {
        Require(CastleAt(scout.world, node).IsOpen(), "ErrorCode_TargetProtected");
        Require(!Welcomes(scout, node), "ErrorCode_TargetIsFriend");
    }

    void Attacked(World& world, MapNode node, const std::vector<March*>& attackers) const override {
        Castle& castle = CastleAt(world, node);
        const int64_t leader = attackers.front()->owner;
        LogAtCastle(world, castle, CastleNews::Attacked, leader);
        if (!Defenders(world, node).empty() && !Storm(world, castle, node, attackers)) return;
        Conquer(world, castle, leader);
        MoveIn(world, attackers);
    }

    // Has room for the largest rally, because the attackers become the garrison.
    Garrison GarrisonOf(World&, const MapNode&) const override { return {.marches = 20, .soldiers = 200'000}; }

    bool Welcomes(Player& guest, const MapNode& node) const override {
        const Castle& castle = CastleAt(guest.world, node);
        return castle.state == CastleRules::BattleState_Battle_Occupy &&
               castle.alliance == AllianceIdOf(guest.world, guest.uid);
    }

    // Called if the attackers' own alliance has taken the castle while they were on their way. They become its guards.
    // If it has no room for them, they go home and their leader gets a mail. A bot's castle gets no help from other
    // bots: its garrison stays weaker, so that castles change hands among bots.
    bool TakeIn(World& world, const MapNode& node, const std::vector<March*>& friends) const override {
        const int64_t lord = CastleAt(world, node).lord;
        if (IsNeighbour(world, friends.front()->owner) && IsNeighbour(world, lord)) return false;
        auto guards = GuardsOf(world, node);
        guards.insert(guards.end(), friends.begin(), friends.end());
        HasRoomFor(world, node, guards) ? MoveIn(world, friends) : MailGarrisonFull(world, *friends.front());
        return true;
    }

private:
    static bool MayFightFor(const Castle& castle, int64_t alliance) {
        return alliance != 0 && (castle.Type() != MapRules::Capital || castle.HasApplied(alliance));
    }

    // Fights the castle's defenders, and returns whether they are beaten. No soldier dies in such a fight, as long as
    // the hospital has beds for the wounded.
    bool Storm(World& world, Castle& castle, const MapNode& node, const std::vector<March*>& attackers) const {
        const Battle battle(world, node, attackers, {});
        battle.Announce();
        const bool isWon = battle.Outcome().isWon;
        if (!castle.husks.empty()) KeepSurvivingHusks(castle, battle.Outcome().defenders.back());
        if (!isWon && castle.alliance != 0) LogAtCastle(world, castle, CastleNews::Held, HolderOf(world, node));
        battle.SendGuardsHome();
        return isWon;
    }
};

const Castles castles;

const Landmarks castlesOfTheTables([] {
    std::vector<MapNode> nodes;
    for (const auto& row : CastlesOfTheMap()) {
        nodes.push_back(MapNode::Make(NodeTypeOf(*row), row->GetID(), 1));
        nodes.back().tile = {row->GetCoordinate().at(0), row->GetCoordinate().at(1)};
    }
    return nodes;
});

const MiniMapPart holdersOfCastles([](Player& viewer, Msg::S2CSmallMapGet& seen) {
    for (const Castle& castle : Kingdom::Of(viewer.world).castles) {
        const auto node = DescribeNode(viewer, castle.Node(viewer.world));
        seen.city.push_back(
            MakeRef(Msg::CityData{.id = castle.id,
                                  .allianceName = node->allianceName,
                                  .allianceShortName = node->allianceShortName,
                                  .state = castle.IsOpen() ? CastleRules::BattleState_Battle : castle.state}));
    }
});

}  // namespace

}  // namespace server
