#include "gds/ServerConfig.h"
#include "gds/Shop.h"
#include "rules/EffectId.h"
#include "rules/HeroStatus.h"
#include "server/city/Bag.h"
#include "server/city/City.h"
#include "server/city/Wall.h"
#include "server/hero/Heroes.h"
#include "server/hero/Titan.h"

namespace server {

namespace {

constexpr size_t kDefenders = 3;
// Defence points that a burning rampart loses in an hour, and that it gets back in an hour after the fire. In per cent
// of its maximum.
constexpr int kBurnt = 20, kMended = 5;
constexpr int kPushInterval = 60;  // seconds between two pushes of the rampart's points

auto Config() { return ServerConfigManager::Instance(); }

// Moves the rampart's defence points towards `aim` until the time `until`, by `percentInHour` per cent of their maximum
// in an hour.
void Move(Msg::BridgeInfo& rampart, int64_t until, int64_t percentInHour, int32_t aim) {
    constexpr int64_t kWhole = 100 * 3600;
    const int64_t speed = percentInHour * rampart.MaxDefence;
    const int64_t points = std::max<int64_t>(0, until - rampart.UpdateTime) * speed / kWhole;
    if (points == 0) return;
    const int64_t missing = aim - rampart.CurDefence;
    rampart.CurDefence += static_cast<int32_t>(std::clamp(missing, -points, points));
    // Points are whole numbers. UpdateTime moves on only by the seconds that these points took, so that the time left
    // over counts for the next point.
    rampart.UpdateTime += static_cast<int32_t>((points * kWhole + speed - 1) / speed);
}

// Brings the rampart's points up to date. While the rampart burns it loses points, but never the last tenth. After the
// fire it slowly gets them back.
void LetTimePass(Msg::BridgeInfo& rampart, int64_t now) {
    if (rampart.IsBurn) {
        Move(rampart, std::min<int64_t>(now, rampart.EndBurnTime), kBurnt,
             std::min(rampart.CurDefence, rampart.MaxDefence / 10));
        rampart.IsBurn = now < rampart.EndBurnTime;
    }
    if (!rampart.IsBurn) Move(rampart, now, kMended, rampart.MaxDefence);
}

// Sets the maximum of the rampart's defence points to the value that the player's effects now give. If the maximum
// rises, the present points rise by the same number. If it falls, they fall in proportion.
void Strengthen(Player& player) {
    auto& wall = Wall(player);
    const int strength = City(player).Effect(EffectId::CityWallAddition);
    if (wall.MaxDefence == strength) return;
    wall.CurDefence = strength > wall.MaxDefence
                          ? wall.CurDefence + strength - wall.MaxDefence
                          : static_cast<int32_t>(int64_t{wall.CurDefence} * strength / wall.MaxDefence);
    wall.MaxDefence = strength;
}

void Pay(Player& player, int item, int diamonds) {
    Bag bag(player);
    bag.Count(item) > 0 ? bag.Take(item, 1) : City(player).PayMoney(diamonds);
}

}  // namespace

Msg::BridgeInfo& Wall(Player& player) {
    auto& wall = player.Get<Msg::BridgeInfo>();
    LetTimePass(wall, player.Now());
    return wall;
}

// While the rampart's points change, they are sent every minute. In between, the client only estimates them.
static const Timer pushesRampart("PushesRampart", [](Player& player, int64_t) {
    const auto& wall = Wall(player);
    const bool isMoving = wall.IsBurn || wall.CurDefence < wall.MaxDefence;
    if (isMoving && player.IsOnline()) pushesRampart.Start(player, 0, player.Now() + kPushInterval);
});

void SetOnFire(Player& player) {
    auto& wall = Wall(player);
    const auto now = static_cast<int32_t>(player.Now());
    if (!wall.IsBurn) wall.StartBurnTime = wall.UpdateTime = now;
    wall.EndBurnTime = wall.IsBurn ? wall.EndBurnTime + Config()->GetAddBurnTime() : now + Config()->GetFirstBurnTime();
    wall.IsBurn = true;
    pushesRampart.StartOnce(player, 0, player.Now() + kPushInterval);
    OnFireChanges::Run(player);
}

static const Mirror<Msg::BridgeInfo> walls([](Player& player, Msg::BridgeInfo& first) {
    first.UpdateTime = static_cast<int32_t>(player.Now());
});

static const OnEffects grows(Strengthen);

static const OnEnter wallOnEnter([](Player& player) {
    City(player).SumEffects();
    Strengthen(player);
    pushesRampart.StartOnce(player, 0, player.Now() + kPushInterval);
});

static const Handler onBridgeRepair(RouteName::BridgeRepair, [](Player& player, const Msg::BridgeRepair& request) {
    auto& wall = Wall(player);
    Require(!wall.IsBurn, "ErrorCode_Busy");
    Require(wall.CurDefence < wall.MaxDefence, "ErrorCode_NoSuchThing");  // refuses a repair that isn't needed
    if (request.IsMax) {
        const auto offer = ShopManager::Instance()->GetDataByID(Config()->GetRepair());
        Pay(player, Config()->GetRepair(), offer ? offer->GetDiscountPrice() : 0);
        wall.CurDefence = wall.MaxDefence;
        return;
    }
    Require(wall.LastRepairTime + Config()->GetFreeRepairCD() <= player.Now(), "ErrorCode_TooEarly");
    wall.LastRepairTime = static_cast<int32_t>(player.Now());
    wall.CurDefence = std::min(wall.MaxDefence, wall.CurDefence + Config()->GetFreeRepairAddDefense());
});

static const Handler onOutFire(RouteName::OutFire, [](Player& player, const Msg::OutFire&) {
    auto& wall = Wall(player);
    Require(wall.IsBurn, "ErrorCode_NoSuchThing");
    Pay(player, Config()->GetOutfire(), Config()->GetStopBurnCost());
    wall.IsBurn = false;
    wall.EndBurnTime = static_cast<int32_t>(player.Now());
    OnFireChanges::Run(player);
});

static const Handler onAddDefenceHero(RouteName::AddDefenceHero,
                                      [](Player& player, const Msg::AddDefenceHero& request) {
    Msg::Hero& hero = Heroes(player).Get(request.HeroId);
    auto& defenders = Wall(player).DefenceHeroIds;
    Require(hero.status == TeamStatus_Idle, "ErrorCode_HeroIsBusy");
    Require(defenders.size() < kDefenders, "ErrorCode_TooMany");
    defenders.push_back(request.HeroId);
    hero.status = TeamStatus_Guard;
});

static const Handler onSetDefenceTitan(RouteName::SetDefenceTitan,
                                       [](Player& player, const Msg::SetDefenceTitan& request) {
    Require(request.TitanId == 0 || request.TitanId == 1, "ErrorCode_NoSuchThing");
    if (request.TitanId != 0) Titan(player).RequireAtHome();
    Wall(player).TitanId = request.TitanId;
});

static const Handler onRemoveDefenceHero(RouteName::RemoveDefenceHero,
                                         [](Player& player, const Msg::RemoveDefenceHero& request) {
    Require(std::erase(Wall(player).DefenceHeroIds, request.HeroId) > 0, "ErrorCode_NoHero");
    Heroes(player).Get(request.HeroId).status = TeamStatus_Idle;
});

}  // namespace server
