// What players see of marches, and what they can request about them.
#include "server/alliance/Alliance.h"
#include "server/city/City.h"
#include "server/world/map/Homes.h"
#include "server/world/map/NodeKind.h"
#include "server/world/map/Views.h"
#include "server/world/marches/MarchKind.h"
#include "server/world/marches/MarchNews.h"
#include "server/world/marches/Rally.h"

namespace server {

namespace {

int32_t Stamp(int64_t time) { return static_cast<int32_t>(time); }

// Describes a march for its owner. If the player leads a rally, `cid` has the player's uid in place of the target's
// table row, because the client expects it there.
Ref<Msg::MarchRecord> RecordOf(Player& owner, const March& march) {
    const bool leads = march.isRally && march.type == Msg::MarchType::Battle;
    return MakeRef(Msg::MarchRecord{.id = march.Name(),
                                    .march_type = march.type,
                                    .march_state = march.state,
                                    .fromPoint = march.from.For(owner),
                                    .toPoint = march.to.For(owner),
                                    .startTime = Stamp(march.start),
                                    .endTime = Stamp(march.end),
                                    .cid = leads ? static_cast<int32_t>(march.owner) : march.target.cid,
                                    .isRally = march.isRally,
                                    .captainMarchId = march.IsFollowing() ? std::to_string(march.captain) : "",
                                    .originalEndTime = Stamp(march.plannedEnd),
                                    .titanType = march.hasTitan ? 1 : 0});
}

Msg::S2CWorldMarchRecords RecordsOf(Player& player) {
    Msg::S2CWorldMarchRecords list;
    for (const March* march : March::AllOf(player)) list.records.push_back(RecordOf(player, *march));
    return list;
}

// ---- Roads

Msg::MarchRoadType RelationTo(Player& viewer, const March& march) {
    using enum Msg::MarchRoadType;
    World& world = viewer.world;
    if (march.owner == viewer.uid) return MarchSelf;
    if (AreAllies(world, march.owner, viewer.uid)) return MarchAlliance;
    if (AreAllies(world, march.warned, viewer.uid)) return MarchEnemy;
    const int64_t ours = AllianceIdOf(world, viewer.uid), theirs = AllianceIdOf(world, march.owner);
    const int relation =
        ours != 0 && theirs != 0 ? Alliance(world, ours).RelationTo(theirs) : AllianceRelationType::NeutralCoord;
    return relation == AllianceRelationType::EnemyCoord      ? MarchEnemy
           : relation == AllianceRelationType::FriendlyCoord ? MarchFriend
                                                             : MarchDefault;
}

bool HasRoad(const March& march) { return march.IsMoving() || march.state == Msg::MarchState::Battlle; }

// Returns whether the player gets the road of a march: it crosses the player's view of the map, or is aimed at the
// player, or the player follows the march. Players always get the roads of their own marches, so that they can move the
// view to them.
bool SeesRoad(Player& viewer, const MapView& view, const March& march) {
    return march.owner == viewer.uid || march.warned == viewer.uid || march.id == view.followed ||
           view.far.Holds(march.from.x, march.from.y) || view.far.Holds(march.to.x, march.to.y) ||
           MapRules::LengthIn(view.far, march.from.Point(), march.to.Point()) > 0;
}

// Returns whether the march belongs to the player or an ally, is on its way to one of them, or is on the player's map.
bool MaySee(Player& viewer, const March& march) {
    const MapView* view = MapView::Of(viewer);
    return AreAllies(viewer.world, viewer.uid, march.owner) || AreAllies(viewer.world, viewer.uid, march.warned) ||
           (view && SeesRoad(viewer, *view, march));
}

Ref<Msg::MarchRoad> RoadOf(Player& viewer, const March& march) {
    // A march that fights has already covered its road: it arrived at `march.start`, when the fight began. The road is
    // sent with the times of this journey, so that players who open the map see the march at the end of the road.
    const int64_t back = march.IsMoving() ? 0 : march.way, end = march.IsMoving() ? march.end : march.start;
    return MakeRef(Msg::MarchRoad{.marchId = march.Name(),
                                  .fromPoint = march.from.For(viewer),
                                  .toPoint = march.to.For(viewer),
                                  .startTime = Stamp(march.start - back),
                                  .endTime = Stamp(end),
                                  .roadType = RelationTo(viewer, march),
                                  .fromType = march.fromType,
                                  .toType = march.toType,
                                  .passViewBlockIds = MapRules::BlocksAlong(march.from.Point(), march.to.Point()),
                                  .marchType = march.type,
                                  .marchState = march.state,
                                  .originalEndTime = Stamp(march.IsMoving() ? march.plannedEnd : end)});
}

void TellOnlookers(World& world, const March& march, Msg::MessageView message) {
    MapView::ForEach(world, [&](Player& viewer, const MapView& view) {
        if (SeesRoad(viewer, view, march)) viewer.Push(message);
    });
}

// Removes the march's road from the player's map. Call it even if the march is now outside the player's view, because
// the client may still show a road that the march had before.
void DropRoad(Player& viewer, const March& march) { viewer.Push(Msg::PushWorldMarchDel{.marchids = march.Name()}); }

Ref<Msg::MarchExterior> LooksOf(World& world, const March& march) {
    const auto together = WithMembers(world, march);
    return MakeRef(
        Msg::MarchExterior{.marchId = march.Name(),
                           .userid = march.owner,
                           .userName = NameOf(world, march.owner),
                           .allianceShortName = TagOf(world, march.owner),
                           .marchType = march.type,
                           .rallyPlayerCount = march.isRally ? static_cast<int32_t>(together.size()) : 0,
                           .soldierCount = CountSoldiers(together),
                           .heros = march.heroes,
                           .isBattleFail = march.hasLost,
                           .fire = world.Get<Msg::PlayerInfo>(march.owner).marchFire,
                           .titanType = march.hasTitan ? 1 : 0,
                           .titanSkin = march.hasTitan ? world.Get<Msg::TitanInfo>(march.owner).curSkin : 0});
}

// ---- Radar

Ref<Msg::RaderInfo> WarningOf(World& world, const March& march) {
    static constexpr std::string_view kTexts[] = {"", "Attack", "Scouting", "Transport", "Support", "Rally"};
    const auto& owner = world.Get<Msg::PlayerInfo>(march.owner);
    const MarchKind::Warning warning = march.Kind().warning;
    // If a rally is on its way, its warning begins at the time when its leader called the rally. So the radar shows a
    // single countdown, from then until the rally arrives.
    const int64_t start = march.start - (march.IsOutbound() ? march.wait : 0);
    return MakeRef(Msg::RaderInfo{.playerId = march.owner,
                                  .photo = owner.HeadId,
                                  .allianceName = TagOf(world, march.owner),
                                  .userName = owner.name,
                                  .x = march.from.x,
                                  .y = march.from.y,
                                  .mapType = march.target.type,
                                  .targetId = march.target.cid,
                                  .playLevel = owner.level,
                                  .raderType = warning,
                                  .raderDesc = fmt::format("Radar.Coming.{}", kTexts[warning]),
                                  .starTime = start,
                                  .needTime = Stamp(march.Arrival() - start),
                                  .marchId = march.Name()});
}

// Adds the members of a rally. Viewers who can't see the number of the leader's soldiers don't see the total either.
void AddMembers(Player& viewer, const March& rally, Msg::MarchDetail& detail) {
    const auto together = WithMembers(viewer.world, rally);
    const NodeKind::Garrison most = RoomInRally(viewer.world, rally);
    detail.rallyMaxSoldierCount = most.soldiers;
    detail.rallyCurSoldierCount = detail.SoldierCount.empty() ? "" : std::to_string(CountSoldiers(together));
    detail.rallyPlayerCount = static_cast<int32_t>(together.size());
    detail.rallyPlayerMax = most.marches;
    for (const March* member : together | std::views::drop(1)) detail.rallyMarchs.push_back(DetailOf(viewer, *member));
}

}  // namespace

void ShowRecord(World& world, const March& march) {
    if (Player owner(world, march.owner); owner.IsOnline()) owner.Push(*RecordOf(owner, march));
}

void ShowRecords(Player& owner) { owner.Push(RecordsOf(owner)); }

void ShowMarch(World& world, const March& march) {
    ShowRecord(world, march);
    MapView::ForEach(world, [&](Player& viewer, const MapView& view) {
        if (HasRoad(march) && SeesRoad(viewer, view, march))
            viewer.Push(Msg::PushWorldMarch{.road = RoadOf(viewer, march)});
        else
            DropRoad(viewer, march);
    });
    if (march.warned != 0) world.Push(march.warned, *WarningOf(world, march));
}

void ShowLooks(World& world, const March& march) { TellOnlookers(world, march, *LooksOf(world, march)); }

void ShowFight(World& world, const March& march) {
    TellOnlookers(world, march, Msg::PushWorldMarchBattleStart{.marchid = march.Name()});
}

void EndWarning(World& world, March& march) {
    if (march.warned != 0) world.Push(std::exchange(march.warned, 0), Msg::RebarDel{.marchid = march.Name()});
}

void Warn(World& world, March& march, int64_t player) {
    if (march.warned == player) return;
    EndWarning(world, march);
    march.warned = player;
    ShowMarch(world, march);
}

void HideMarch(World& world, const March& march) {
    world.Push(march.owner, Msg::DelMarchRecord{.id = march.Name()});
    MapView::ForEach(world, [&](Player& viewer, const MapView&) { DropRoad(viewer, march); });
}

Ref<Msg::MarchDetail> DetailOf(Player& viewer, const March& march) {
    World& world = viewer.world;
    const bool isFriend = AreAllies(world, viewer.uid, march.owner);
    const auto army = Army::Of(world, march).SeenAt(world, isFriend ? Army::kSeesAll : SpyLevelOf(viewer));
    const auto& owner = world.Get<Msg::PlayerInfo>(march.owner);
    const auto target = DescribeNode(viewer, Atlas(world).Now(march.target).value_or(march.target));
    auto detail = MakeRef(Msg::MarchDetail{
        .id = march.Name(),
        .userInfo = MakeRef(
            Msg::MarchDetailPlayerInfo{owner.HeadId, owner.level, march.owner, owner.name, TagOf(world, march.owner)}),
        .desInfo = MakeRef(Msg::MarchDesInfo{target->point, target->type, target->cid, target->userId,
                                             target->allianceId, target->name, target->allianceShortName}),
        .marchType = march.type,
        .marchState = march.state,
        .pow = army->SoldierScoreTotal,
        .SoldierCount = army->SoldierTotal,
        .Heros = army->heros,
        .Soldiers = army->Soldiers,
        .effectTotal = army->totalEffectAdd,
        .effects = army->effects,
        .titan = army->titan});
    if (Player sender(world, march.owner); isFriend)
        for (const int64_t amount : march.Kind().Delivers(sender, march))
            detail->rss.push_back(Stamp(std::min<int64_t>(amount, INT32_MAX)));
    if (IsRallyUnderWay(march)) AddMembers(viewer, march, *detail);
    return detail;
}

Ref<Msg::MarchBaseInfo> MemberInfoOf(World& world, const March& march) {
    const auto& owner = world.Get<Msg::PlayerInfo>(march.owner);
    return MakeRef(Msg::MarchBaseInfo{.headId = owner.HeadId,
                                      .name = owner.name,
                                      .fightPower = Army::Of(world, march).Power(),
                                      .startTime = march.start,
                                      .endTime = march.IsOutbound() ? march.end : march.start,
                                      .uid = march.owner,
                                      .marchId = march.Name(),
                                      .state = march.IsOutbound() ? 1 : 0});
}

static const ViewPart roads([](Player& viewer, const MapView& view, Msg::S2CWorldGet& seen) {
    for (const March* march : March::All(viewer.world))
        if (HasRoad(*march) && SeesRoad(viewer, view, *march)) seen.roads.push_back(RoadOf(viewer, *march));
});

static const OnEnter marchesOnEnter([](Player& player) {
    ShowRecords(player);
    Msg::RaderData radar;
    for (const March* march : March::All(player.world))
        if (march->warned == player.uid)
            player.world.Attempt(march->owner, [&] { radar.raderList.push_back(WarningOf(player.world, *march)); });
    player.Push(radar);
});

// Marches against the city's old place will find nobody, so their warnings end.
static const OnCityMoved warningsEnd([](Player& player) {
    for (const March* march : March::All(player.world))
        if (march->warned == player.uid) EndWarning(player.world, player.world.Get<March>(march->id));
});

// Updates the radar after a player has changed alliance, because only attacks from outside the target's alliance are
// shown there. Called when a player's bonuses (effects) change, which also happens with a change of alliance.
static const OnEffects warningsFollowAlliances([](Player& player) {
    World& world = player.world;
    for (const March* march : March::All(world)) {
        const auto place = march->IsThreat() ? Atlas(world).Now(march->target) : std::nullopt;
        if (!place) continue;
        const int64_t holder = NodeKind::Of(*place).HolderOf(world, *place);
        if (std::ranges::count(std::array{march->owner, march->warned, holder}, player.uid) == 0) continue;
        const int64_t foe = AreAllies(world, march->owner, holder) ? 0 : holder;
        if (march->warned != foe) Warn(world, world.Get<March>(march->id), foe);
    }
});

static const Handler onWorldMarchRecords(RouteName::WorldMarchRecords,
                                         [](Player& player, const Msg::C2SWorldMarchRecords&) {
    return RecordsOf(player);
});

static const Handler onWorldGetMarch(RouteName::WorldGetMarch,
                                     [](Player& player, const Msg::C2SWorldGetMarch& request) {
    const March* march = March::Find(player.world, request.marchId);
    return Msg::S2CWorldGetMarch{.detail = march && MaySee(player, *march) ? DetailOf(player, *march) : nullptr};
});

static const Handler onLookRebarArmyInfo([](Player& player, const Msg::LookRebarArmyInfo& request) {
    const March* march = March::Find(player.world, request.id);
    Require(march && march->warned == player.uid, "ErrorCode_NoMarch");
    return Msg::RebarArmyInfo{.army = DetailOf(player, *march)};
});

static const Handler onMarchExteriorC2S([](Player& player, const Msg::MarchExteriorC2S& request) {
    Msg::MarchExteriorS2C answer;
    for (const March* march : March::All(player.world))
        if (std::ranges::count(request.marchids, march->Name()) > 0 && MaySee(player, *march))
            answer.marchs.push_back(LooksOf(player.world, *march));
    return answer;
});

static const Handler onMarchFollowStart([](Player& player, const Msg::MarchFollowStart& request) {
    const March* march = March::Find(player.world, request.marchid);
    if (MapView* view = MapView::Of(player)) view->followed = march && MaySee(player, *march) ? march->id : 0;
});

static const Handler onMarchFollowEnd([](Player& player, const Msg::MarchFollowEnd&) {
    if (MapView* view = MapView::Of(player)) view->followed = 0;
});

}  // namespace server
