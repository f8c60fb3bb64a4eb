// Finding the nearest monster or deposit of a level. If none is within reach, one is created.
#include "gds/CollectPoint.h"
#include "gds/MainTask.h"
#include "gds/Monster.h"
#include "gds/ServerConfig.h"
#include "rules/TaskGoal.h"
#include "server/alliance/war/Swarms.h"
#include "server/world/map/Homes.h"
#include "server/world/map/Views.h"
#include "server/world/map/Wilds.h"

namespace server {

namespace {

// In tiles: kSearchReach is the reach of a search, kGuidedReach its reach in the tutorial, and kCalledAside the
// distance from the city, along each axis, at which a missing target is created.
constexpr int kSearchReach = 30, kGuidedReach = 8, kCalledAside = 4;
// Up to this level, a search for husks reaches only kNearReach tiles, which takes a march about a minute. On the first
// days, players have a single march, and their tasks ask for one hunt after the other.
constexpr int kLastNearHusk = 11, kNearReach = 7;

std::optional<MapNode> FindNearest(Player& player, const MapNode& sample, int reach) {
    const MapTile home = HomeOf(player.world, player.uid);
    auto nodes = Atlas(player.world).In(home.Around(reach));
    std::erase_if(nodes, [&](const MapNode& node) {
        return node.type != sample.type || node.cid != sample.cid || node.owner != sample.owner;
    });
    std::ranges::stable_sort(nodes, {}, [home](const MapNode& node) { return node.tile.DistanceTo(home); });
    // Several marches can attack the same boss, so a boss is also found if marches are on their way to it.
    const bool isShared = sample.type == MapRules::Boss || sample.type == MapRules::GroupBoss;
    for (const MapNode& node : nodes)
        if (isShared || !IsSoughtAfter(player.world, node)) return node;
    return std::nullopt;
}

Ref<Msg::WPoint> FindOrCallUp(Player& player, const MapNode& sample, int reach) {
    if (const auto found = FindNearest(player, sample, reach)) return found->tile.For(player);
    Require(ServerConfigManager::Instance()->GetSearchGenerateNpc() != 0, "ErrorCode_NothingFound");
    const MapTile home = HomeOf(player.world, player.uid);
    return Atlas(player.world).CallUp(sample, {home.x + kCalledAside, home.y - kCalledAside}).tile.For(player);
}

// Returns whether one of the player's present tasks teaches how to gather from deposits of this kind.
bool IsLearningToGather(Player& player, const Ovren::GDS::CollectPoint& deposit) {
    const auto lesson = MainTaskManager::Instance()->GetDataByID(
        ServerConfigManager::Instance()->GetCollectionPointSpecialTreatmentID());
    return lesson && TaskGoal(*lesson).parameters.at(0) == deposit.GetDropId() &&
           std::ranges::any_of(player.Get<Msg::MainTasks>().Tasks, [&](const auto& task) {
               return task->TaskId == lesson->GetID() && task->State == TaskState::Running;
           });
}

// Returns whether a milestone still has to open this level of monsters or bosses. The client's search doesn't offer
// such levels.
bool IsLocked(Player& player, int kind, int level) {
    const auto& open = player.Get<Msg::MonsterLvInfo>();
    return (kind == Wilds::Monster && level > open.monsterMaxLv) || (kind == Wilds::Boss && level > open.bossMaxLv);
}

}  // namespace

static const Handler onQuicklyFind([](Player& player, const Msg::QuicklyFind& request) {
    Require(request.type != Wilds::GreatDeposit, "ErrorCode_NoSuchThing");
    Require(!IsLocked(player, request.type, request.level), "ErrorCode_NothingFound");
    const auto sample = player.world.Unsaved<Wilds>().Make(request.type, request.level);
    Require(sample && (request.type != Wilds::GroupBoss || SwarmSeason::Now(player)), "ErrorCode_NothingFound");
    const bool isNear = request.type == Wilds::Monster && request.level <= kLastNearHusk;
    return Msg::QuicklyFindResult{.point = FindOrCallUp(player, *sample, isNear ? kNearReach : kSearchReach)};
});

// Finds a deposit of the requested kind near the player's city, or creates one. A player who is learning to gather gets
// a small deposit of their own, which troops reach in a few seconds.
static const Handler onGetGuidCollectPoint([](Player& player, const Msg::GetGuidCollectPoint& request) {
    const auto row = CollectPointManager::Instance()->GetDataByID(request.collectId);
    Require(row && row->GetUserNum() == 1, "ErrorCode_NothingFound");
    MapNode sample = MapNode::Make(MapRules::Deposit, request.collectId, row->GetLevel(), row->GetResNum());
    if (IsLearningToGather(player, *row)) {
        sample.owner = player.uid;
        sample.stock = std::min<int64_t>(sample.stock, ServerConfigManager::Instance()->GetGuideResourceReserves());
    }
    return Msg::GuidCollectPointResult{.point = FindOrCallUp(player, sample, kGuidedReach)};
});

static const Handler onGetGuidMonsterPoint([](Player& player, const Msg::GetGuidMonsterPoint&) {
    const int id = ServerConfigManager::Instance()->GetInitialGuideMonsterId();
    const int level = MonsterManager::Instance()->GetDataByID(id)->GetRank();
    return Msg::GuidMonsterPointResult{
        .point = FindOrCallUp(player, MapNode::Make(MapRules::Monster, id, level), kGuidedReach)};
});

}  // namespace server
