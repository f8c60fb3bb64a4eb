/*
 * Keeps the city's wall in step with time, the player's effects and the player's requests. Code
 * here reaches the record through Wall(), which first brings points and fire up to the present, so
 * each change starts from current values. Effects set the maximum, a lost fight starts or prolongs
 * the fire, and requests repair the wall, put the fire out or choose its defenders. A timer pushes
 * the points while they change.
 */
#include "gds/ServerConfig.h"
#include "gds/Shop.h"
#include "rules/EffectId.h"
#include "rules/HeroStatus.h"
#include "rules/Rampart.h"
#include "server/city/Bag.h"
#include "server/city/City.h"
#include "server/city/Wall.h"
#include "server/hero/Heroes.h"
#include "server/hero/Titan.h"

namespace server {

namespace {

constexpr size_t kDefenders = 3;
constexpr int kPushInterval = 60;  // seconds between two pushes of the rampart's points

auto Config() { return ServerConfigManager::Instance(); }

// Sets the maximum of the rampart's defence points to the value that the player's effects now give. If the maximum
// rises, the present points rise by the same number. If it falls, they fall in proportion.
void Strengthen(Player& player) {
    auto& wall = Wall(player);
    const int strength = City(player).Effect(EffectId::CityWallAddition);
    if (wall.MaxDefence == strength) return;
    // 300 of 400 points become 400 of 500 if the maximum rises to 500, but 150 of 200 if it falls
    // to 200. The product is taken in 64 bits because it can exceed 32.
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
    UpdateRampart(wall, player.Now());
    return wall;
}

// While the rampart's points change, they are sent every minute. In between, the client only estimates them.
static const Timer pushesRampart("PushesRampart", [](Player& player, int64_t) {
    const auto& wall = Wall(player);
    const bool isMoving = wall.IsBurn || wall.CurDefence < wall.MaxDefence;
    // The timer renews itself only under these conditions, so it ends when the player leaves;
    // entering the game or a new fire starts it again.
    if (isMoving && player.IsOnline()) pushesRampart.Start(player, 0, player.Now() + kPushInterval);
});

void SetOnFire(Player& player) {
    auto& wall = Wall(player);
    const auto now = static_cast<int32_t>(player.Now());
    if (!wall.IsBurn) wall.StartBurnTime = wall.UpdateTime = now;
    // This must read IsBurn before the next line sets it. With a first burn time of 1800 and an
    // addition of 600, a fire begun at 1000 ends at 2800, and a second defeat moves that to 3400.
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
    // Strengthen reads an effect, so the effects are summed first.
    City(player).SumEffects();
    Strengthen(player);
    pushesRampart.StartOnce(player, 0, player.Now() + kPushInterval);
});

static const Handler onBridgeRepair([](Player& player, const Msg::BridgeRepair& request) {
    auto& wall = Wall(player);
    Require(!wall.IsBurn, "ErrorCode_Busy");
    Require(wall.CurDefence < wall.MaxDefence, "ErrorCode_NoSuchThing");  // refuses a repair that isn't needed
    // A full repair is paid for and returns early, so it neither waits for the free repair's
    // interval nor restarts it.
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

static const Handler onOutFire([](Player& player, const Msg::OutFire&) {
    auto& wall = Wall(player);
    Require(wall.IsBurn, "ErrorCode_NoSuchThing");
    Pay(player, Config()->GetOutfire(), Config()->GetStopBurnCost());
    wall.IsBurn = false;
    wall.EndBurnTime = static_cast<int32_t>(player.Now());
    OnFireChanges::Run(player);
});

static const Handler onAddDefenceHero([](Player& player, const Msg::AddDefenceHero& request) {
    Msg::Hero& hero = Heroes(player).Get(request.HeroId);
    auto& defenders = Wall(player).DefenceHeroIds;
    // A guard is no longer idle, so this also keeps a hero from being added twice.
    Require(hero.status == TeamStatus_Idle, "ErrorCode_HeroIsBusy");
    Require(defenders.size() < kDefenders, "ErrorCode_TooMany");
    defenders.push_back(request.HeroId);
    hero.status = TeamStatus_Guard;
});

static const Handler onSetDefenceTitan([](Player& player, const Msg::SetDefenceTitan& request) {
    Require(request.TitanId == 0 || request.TitanId == 1, "ErrorCode_NoSuchThing");
    // 0 leaves the wall without a titan, which needs no check.
    if (request.TitanId != 0) Titan(player).RequireAtHome();
    Wall(player).TitanId = request.TitanId;
});

static const Handler onRemoveDefenceHero([](Player& player, const Msg::RemoveDefenceHero& request) {
    // Only a hero who was on the list gets past this line; otherwise the next one could make a
    // hero idle who is busy elsewhere.
    Require(std::erase(Wall(player).DefenceHeroIds, request.HeroId) > 0, "ErrorCode_NoHero");
    Heroes(player).Get(request.HeroId).status = TeamStatus_Idle;
});

}  // namespace server
