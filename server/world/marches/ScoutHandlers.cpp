// Scouts, and what they find out.
#include "gds/ServerConfig.h"
#include "rules/ReportRules.h"
#include "server/alliance/Alliance.h"
#include "server/city/Buffs.h"
#include "server/events/Tasks.h"
#include "server/world/fights/Reports.h"
#include "server/world/map/NodeKind.h"
#include "server/world/marches/MarchKind.h"
#include "server/world/marches/MarchMails.h"

namespace server {

namespace {

// Sends scouts to a place and reports what they find to both sides. On arrival the permission is
// checked again, and `Spy` fills the report as far as the scout's `SpyLevel` allows, which
// therefore has to be set first. The guests of the place appear in steps: first that they exist,
// with blank entries, and at higher levels their totals and the details of each. The holder,
// unless an ally, learns of the visit from a report without the findings. A separate handler
// previews the trip before it starts.
void SpyOnGuests(World& world, std::span<const Army> guests, Msg::SpyReport& report) {
    if (guests.empty() || report.SpyLevel < ScoutInsight::Guards) return;
    report.HaveFriendArmy = true;
    int64_t soldiers = 0, power = 0;
    for (const Army& guest : guests) {
        report.FriendArmys.push_back(report.SpyLevel >= ScoutInsight::EachGuard ? guest.SeenAt(world, report.SpyLevel)
                                                                                : MakeRef<Msg::SpyFriendArmy>());
        soldiers += guest.Count();
        power += guest.Power();
    }
    if (report.SpyLevel < ScoutInsight::CountOfGuards) return;
    report.FriendSoldierTotal = std::to_string(soldiers);
    report.FriendSoldierScoreTotal = std::to_string(power);
}

void Spy(World& world, const MapNode& target, Msg::SpyReport& report) {
    const NodeKind& kind = NodeKind::Of(target);
    std::vector<Army> armies = kind.Defenders(world, target);
    if (armies.empty()) armies.emplace_back();
    report.cityArmy = armies.front().SeenAt(world, report.SpyLevel);
    SpyOnGuests(world, std::span(armies).subspan(1), report);
    kind.Scouted(world, target, report);
    // Comes after `Scouted`, so that a value written there is hidden from scouts of a low level
    // too.
    if (report.SpyLevel < ScoutInsight::Durability) report.ShipDefence = 0;
}

const ActionCounter scouting(TaskKindId::Scout);

// Turns a refusal into false, because `Arrive` still has reports to send then. `Prepare` calls the
// check directly and lets the refusal through. Other exceptions pass in both cases.
bool CanScout(Player& scout, const MapNode& target) {
    try {
        NodeKind::Of(target).CheckScouting(scout, target);
        return true;
    } catch (const Refusal&) {
        return false;
    }
}

class ScoutMarch : public MarchKind {
public:
    ScoutMarch() : MarchKind("Scout", Msg::MarchType::Scout, Scouting) {}

    int SpeedWithoutTroops() const override { return ServerConfigManager::Instance()->GetIntiSpySpeed(); }

    void Prepare(Player& player, const Msg::C2SWorldMarch&, March& march) const override {
        const MapNode target = Atlas(player.world).At(march.to).value();
        NodeKind::Of(target).CheckScouting(player, target);
        // Comes after the check, so that a refused scouting doesn't cost the player the jammer.
        DropJammer(player);
    }

    void Arrive(Player& owner, March& march, MapNode target) const override {
        World& world = owner.world;
        const int64_t holder = NodeKind::Of(target).HolderOf(world, target);
        // Holds only what both sides may know. `found` starts as a copy, and `Spy` gives it a new
        // `cityArmy` instead of writing into the shared one, so the holder's report keeps its
        // blank army.
        const Msg::SpyReport place{.Target = ReportPlace(world, target),
                                   .RobotRSS = std::vector<std::string>(March::kCargoKinds),
                                   .Time = ReportTime(world),
                                   .cityArmy = MakeRef<Msg::SpyFriendArmy>(),
                                   .HeadId = holder != 0 ? world.Get<Msg::PlayerInfo>(holder).HeadId : 0};
        // The place may have changed hands or state since the scouts left, so the answer from
        // `Prepare` no longer counts.
        const bool succeeds = CanScout(owner, target);
        Msg::SpyReport found = place;
        if (succeeds) {
            found.SpyLevel = SpyLevelOf(owner);
            Spy(world, target, found);
        } else {
            MailScoutsTurnedAway(world, march);
        }
        TellOutcome(world, owner.uid, march, target, /*isAttacker=*/true, succeeds);
        OnReport::Send(world, owner.uid,
                       {succeeds ? Report::MailSubtypeBattleScoutWin : Report::MailSubtypeBattleScoutFail,
                        NewReportId(world), target, holder, found});
        if (succeeds) scouting.Count(owner);
        // A holder of 0 means that nobody holds the place, so there is no one to tell.
        if (holder == 0 || AreAllies(world, holder, owner.uid)) return;
        // The outcome is reversed for the holder, who succeeds when the scouts fail.
        TellOutcome(world, holder, march, target, /*isAttacker=*/false, !succeeds);
        OnReport::Send(world, holder, {Report::MailSubtypeBattleScouted, NewReportId(world), target, owner.uid, place});
    }
};

const ScoutMarch scoutMarch;

}  // namespace

static const Handler onWorldMarchScout(RouteName::WorldMarchScout,
                                       [](Player& player, const Msg::C2SWorldScoutDetail& request) {
    const MapTile tile = MapTile::Of(request.point);
    Msg::S2CWorldScoutDetail preview{
        .point = tile.For(player),
        .scoutTime = player.Now() + SecondsWithoutTroops(player, tile, scoutMarch.SpeedWithoutTroops())};
    const auto node = Atlas(player.world).At(tile);
    // An empty tile counts as having no holder, and then the power and the head keep their
    // defaults.
    if (const int64_t holder = node ? NodeKind::Of(*node).HolderOf(player.world, *node) : 0) {
        preview.power = player.world.Get<Msg::PlayerInfo>(holder).FightPower;
        preview.headId = player.world.Get<Msg::PlayerInfo>(holder).HeadId;
    }
    return preview;
});

}  // namespace server
