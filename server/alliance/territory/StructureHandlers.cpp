// Members place, repair and take back the buildings of their alliance. To place one or take it back, they need the rank
// that the table LeagueBuilding names.
#include "gds/LeagueBuilding.h"
#include "gds/ServerConfig.h"
#include "rules/EffectId.h"
#include "rules/NoticeId.h"
#include "rules/TerritoryRules.h"
#include "server/alliance/Alliance.h"
#include "server/alliance/territory/Territory.h"
#include "server/city/Bag.h"
#include "server/city/City.h"
#include "server/social/Chat.h"

namespace server {

namespace {

using Ovren::GDS::LeagueBuilding;

bool IsBeacon(const LeagueBuilding& row) { return row.GetBuildType() == TerritoryRules::kBeacons; }

void RequireUnlocked(Player& player, const Alliance& alliance, const LeagueBuilding& row) {
    const Estate estate(player.world, alliance.Id());
    Require(std::ssize(alliance.Get().members) >= row.GetMember() && alliance.Power() >= row.GetBattleNum(),
            "ErrorCode_NotOpen");
    Require(row.GetPreBuilding() == 0 || estate.Stands(row.GetPreBuilding()), "ErrorCode_NeedsBuilding");
    const int most =
        IsBeacon(row) ? TerritoryRules::MostBeacons(City(player).Effect(EffectId::BeaconLimit)) : row.GetLimit();
    Require(estate.Count(row.GetID()) < most, "ErrorCode_AlreadyDone");
    Require(std::ranges::count(estate.Recovering(), row.GetID(), &Structure::id) == 0, "ErrorCode_TooEarly");
}

void RequireRoom(World& world, int64_t alliance, const MapNode& node) {
    const MapRules::Square place = node.Footprint();
    Require(Atlas(world).IsFree(place), "ErrorCode_PlaceTaken");
    const Territory land(world, node.tile.Around(TerritoryRules::RangeOf(node.cid) + node.width));
    const auto isOwn = [&](int x, int y) { return land.OwnerOf({x, y}) == alliance; };
    for (int x = place.left; x <= place.right; ++x)
        for (int y = place.bottom; y <= place.top; ++y) {
            Require(isOwn(x, y) || land.OwnerOf({x, y}) == 0, "ErrorCode_ForeignLand");
            if (node.cid == TerritoryRules::kHeadquarters) continue;
            Require(node.cid == TerritoryRules::kBeacon ? TerritoryRules::BeaconJoins(x, y, isOwn) : isOwn(x, y),
                    "ErrorCode_NotOwnLand");
        }
}

// Takes the price of a building from the alliance's funds. For a beacon, which extends the alliance's land, the player
// who places it can pay instead: with an item, or with diamonds if the player lacks the item.
void PayForBuilding(Player& player, const Alliance& alliance, const LeagueBuilding& row, Msg::CostType cost) {
    if (!IsBeacon(row) || cost == Msg::CostType::AllianceContribution) {
        Require(alliance.Get().funds >= row.GetNeedScore(), "ErrorCode_NotEnoughFunds");
        alliance.Get().funds -= row.GetNeedScore();
        return;
    }
    const int item = ServerConfigManager::Instance()->GetAllianceBeaconCostId();
    Bag bag(player);
    const bool isBought = cost == Msg::CostType::Money && bag.Count(item) == 0;
    isBought ? bag.PayFor(item, 1) : bag.Take(item, 1);
}

// Returns the alliance's building of this kind on this tile. Without a tile, returns the alliance's first building of
// this kind.
Structure OwnBuilding(Player& player, int id, std::optional<MapTile> tile) {
    for (const Structure& building : Estate(player.world, Alliance::Of(player).Id()).All())
        if (building.id == id && (!tile || building.tile == tile)) return building;
    throw Refusal("ErrorCode_NoSuchThing");
}

Ref<Msg::AllianceBuilding> DescribeStructure(Player& viewer, const Structure& building) {
    const Estate estate(viewer.world, building.alliance);
    Msg::AllianceBuilding seen{.id = building.id, .point = building.tile.For(viewer)};
    if (building.returns != 0) {
        seen.reTime = viewer.world.Left(building.returns);
    } else {
        seen.durability = estate.DurabilityOf(building);
        seen.fireTime = estate.Burns(building) ? building.fireEnd : 0;
    }
    return MakeRef<Msg::AllianceBuilding>(std::move(seen));
}

// Lists the deposits on the alliance's land. First come the great ones, at which several members can gather at a time.
std::vector<Ref<Msg::AllianceResource>> DepositsOn(Player& viewer, const Estate& estate) {
    std::vector<MapNode> deposits;
    for (const Structure& building : estate.All())
        for (const MapNode& node : Atlas(viewer.world).In(building.Land()))
            if ((node.type == MapRules::Deposit || node.type == MapRules::SuperDeposit) &&
                std::ranges::count(deposits, node.tile, &MapNode::tile) == 0 &&
                std::ranges::count(Territory::OwnersOf(viewer.world, node), building.alliance) > 0)
                deposits.push_back(node);
    std::ranges::stable_sort(deposits, std::greater(), &MapNode::type);
    std::vector<Ref<Msg::AllianceResource>> listed;
    for (const MapNode& node : deposits)
        listed.push_back(
            MakeRef(Msg::AllianceResource{.id = node.cid, .point = node.tile.For(viewer), .LeftCount = node.stock}));
    return listed;
}

Msg::AllianceBuildingInfo ListBuildings(Player& player, const Msg::GetAllianceBuilding&) {
    // If the player has no alliance, the alliance's id is 0, and `estate` has no buildings.
    const Estate estate(player.world, AllianceIdOf(player.world, player.uid));
    Msg::AllianceBuildingInfo info{.flagInfo = MakeRef<Msg::AllianceFlag>(), .resources = DepositsOn(player, estate)};
    for (const Structure& building : estate.Recovering())
        info.buildings.Set(building.id, DescribeStructure(player, building));
    for (const Structure& building : estate.All()) {
        if (!IsBeacon(*building.Row())) {
            info.buildings.Set(building.id, DescribeStructure(player, building));
            continue;
        }
        info.flags.push_back(DescribeStructure(player, building));
        const std::string placer = NameOf(player.world, building.placer);
        info.flagInfo->flags.Set(placer, EntryOf(info.flagInfo->flags, placer) + 1);
        ++info.flagInfo->count;
    }
    return info;
}

}  // namespace

static const Handler onGetAllianceBuilding(RouteName::GetAllianceBuilding, &ListBuildings);

static const Handler onSetBuilding([](Player& player, const Msg::SetBuilding& request) {
    const auto row = Known(LeagueBuildingManager::Instance()->GetDataByID(request.id));
    const Alliance alliance = Alliance::Of(player, row->GetAuthority());
    const MapTile tile = MapTile::Of(request.point);
    RequireUnlocked(player, alliance, *row);
    RequireRoom(player.world, alliance.Id(), Estate::NodeOf(request.id, tile));
    PayForBuilding(player, alliance, *row, request.costType);
    Estate(player.world, alliance.Id()).Raise(request.id, tile, player.uid);
    SayInAlliance(player.world, alliance.Id(), 0,
                  NoticeLine(NoticeId::AllianceBuilding,
                             {std::to_string(request.id), std::to_string(tile.x), std::to_string(tile.y)}));
    alliance.Log(Alliance::Event::Placed, {NameOf(player.world, player.uid)});
});

static const Handler onTakeBackBuilding([](Player& player, const Msg::TakeBackBuilding& request) {
    const Structure building =
        OwnBuilding(player, request.id, request.point ? std::optional(MapTile::Of(request.point)) : std::nullopt);
    const Alliance alliance = Alliance::Of(player, building.Row()->GetAuthority());
    Require(building.Row()->GetCanRecycle(), "ErrorCode_NotOpen");
    Estate(player.world, building.alliance).Remove(building);
    alliance.Log(Alliance::Event::TakenBack, {NameOf(player.world, player.uid)});
});

// Repairs a building of the alliance. Any member may do that, with an item from the member's own bag.
static const Handler onRecoveryBuilding([](Player& player, const Msg::RecoveryBuilding& request) {
    const Structure building = OwnBuilding(player, request.id, MapTile{request.x, request.y});
    Estate estate(player.world, building.alliance);
    Require(estate.Burns(building) || estate.DurabilityOf(building) < estate.MaxDurability(building),
            "ErrorCode_AlreadyDone");
    Bag(player).Take(ServerConfigManager::Instance()->GetAllianceBuildFireRepairItemId(), 1);
    estate.Repair(building);
});

}  // namespace server
