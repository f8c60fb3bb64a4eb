#include "engine/Dice.h"
#include "gds/Drop.h"
#include "gds/HeroNew.h"
#include "gds/ServerConfig.h"
#include "rules/DropType.h"
#include "rules/RecruitRules.h"
#include "rules/TaskKindId.h"
#include "server/city/Bag.h"
#include "server/city/City.h"
#include "server/events/Tasks.h"
#include "server/events/activities/Activities.h"
#include "server/events/shop/Purchases.h"
#include "server/hero/Heroes.h"
#include "server/social/BotPhrases.h"

// The calls with which players recruit heroes: each brings a random hero or item. Common and golden calls have
// different chances. A free call becomes available again after some time; subscribers can save up several.
namespace server {

namespace {

enum PoolId { kCommon = 0, kGolden = 1 };
constexpr int kFamous = 4;  // rarity of famous heroes; one of them is guaranteed after a number of golden calls

struct Pool {
    int ticket, drops, firstDrops, interval;
};
Pool PoolOf(int type) {
    if (type == kGolden)
        return {ServerConfigManager::Instance()->GetGashaponGoldItemId(),
                ServerConfigManager::Instance()->GetGashaponGoldlDropGroup(),
                ServerConfigManager::Instance()->GetGuideGashaponGold(),
                ServerConfigManager::Instance()->GetGashaponGoldCD()};
    Require(type == kCommon, "ErrorCode_NoSuchThing");
    return {ServerConfigManager::Instance()->GetGashaponNormalItemId(),
            ServerConfigManager::Instance()->GetGashaponNormalDropGroup(),
            ServerConfigManager::Instance()->GetGuideGashaponNormal(),
            ServerConfigManager::Instance()->GetGashaponNormalCD()};
}

struct PoolCalls {
    int64_t nextFree = 0;  // when the next free call is ready
    int made = 0;          // number of calls of this type, common or golden, that the player has made
    BOUND_RECORD(PoolCalls)
};
BIND(PoolCalls, nextFree, made)
struct Calls {
    int freeLeft = 0;     // free common calls left today
    int sinceFamous = 0;  // golden calls since the last famous hero
    std::vector<PoolCalls> pools;
    BOUND_RECORD(Calls)
};
BIND(Calls, freeLeft, sinceFamous, pools)

// Returns how many free calls a player can save up. Only subscribers can save more than one.
int MostSaved(Player& player) {
    return IsSubscriber(player) ? ServerConfigManager::Instance()->GetSubscribeHeroRecruitmentLimit() : 1;
}

int FreeCalls(Player& player, int type) {
    const auto& calls = player.Get<Calls>();
    const int64_t waited = player.Now() - calls.pools.at(type).nextFree;
    const int most = type == kGolden ? MostSaved(player) : std::min(MostSaved(player), calls.freeLeft);
    return waited < 0 ? 0 : static_cast<int>(std::min<int64_t>(most, 1 + waited / PoolOf(type).interval));
}

void TellPools(Player& player) {
    const auto& calls = player.Get<Calls>();
    const auto left = [&](int type) { return player.world.Left(calls.pools.at(type).nextFree); };
    player.Push(Msg::RecuitInfo{
        .recruitCount = calls.freeLeft,
        .recruitCD = left(kCommon),
        .goldRecuitCD = left(kGolden),
        .goldRecruitCount = ServerConfigManager::Instance()->GetRecruitmentGuarantee() - calls.sinceFamous,
        .storedCommon = FreeCalls(player, kCommon),
        .storedGold = FreeCalls(player, kGolden)});
}

const Timer freeAgain("FreeCall", [](Player& player, int64_t) { TellPools(player); });

const Ovren::GDS::Drop& DropOf(int group) {
    const auto& rows = DropManager::Instance()->GetAllDataDict();
    const auto row = std::ranges::find_if(rows, [=](const auto& each) { return each.second->GetDropGroup() == group; });
    Require(row != rows.end(), "ErrorCode_NoSuchThing");
    return *(*row).second;
}

// Returns the heroes who have all stars, and so don't answer any more.
std::vector<int> CompleteHeroes(Player& player) {
    std::vector<int> complete;
    for (const auto& hero : player.Get<Msg::HeroInfo>().heros)
        if (hero->star >= ServerConfigManager::Instance()->GetHeroStarMax()) complete.push_back(hero->heroId);
    return complete;
}

// Returns whether a group can still bring the player a hero. `drops` is the group's number in the configuration.
bool BringsHeroes(Player& player, int drops) {
    return RecruitRules::BringsHeroes(DropOf(RecruitRules::DropsAt(drops, City(player).ShipLevel())),
                                      CompleteHeroes(player));
}

void PayForCalls(Player& player, const Msg::RecruitHero& request) {
    const Pool pool = PoolOf(request.type);
    if (request.free) {
        Require(request.count == 1 && FreeCalls(player, request.type) > 0, "ErrorCode_TooEarly");
        auto& calls = player.Get<Calls>();
        if (request.type == kCommon) --calls.freeLeft;
        int64_t& next = calls.pools[request.type].nextFree;
        next = std::max(next, player.Now() - (MostSaved(player) - 1) * pool.interval) + pool.interval;
        if (next > player.Now()) freeAgain.Start(player, request.type, next);
    } else if (request.type == kGolden && Bag(player).Count(pool.ticket) < request.count) {
        // Diamonds are the price of heroes. Without any, calls bring supplies, which are only worth a ticket.
        Require(GoldenCallsBringHeroes(player), "ErrorCode_NoItem");
        City(player).PayMoney(ServerConfigManager::Instance()->GetGashaponCostDiamond() * request.count);
    } else {
        Bag(player).Take(pool.ticket, request.count);
    }
}

bool IsFamous(const Msg::ItemData& thing) {
    const auto hero = thing.type == ObjectTypeHero ? HeroNewManager::Instance()->GetDataByID(thing.id) : nullptr;
    return hero && hero->GetQuality() >= kFamous;
}

// Draws from a pool's group in the table Drop. Heroes who have all stars don't answer any more, and the best heroes get
// the parts of equipment that they lack.
Msg::ItemData DrawUseful(Player& player, int group) {
    const auto& drop = DropOf(group);
    const auto plenty = RecruitRules::PartsInPlenty(player.Get<Msg::HeroInfo>().heros,
                                                    [&](int item) { return Bag(player).Count(item); });
    const auto chances = RecruitRules::ChancesOf(drop, CompleteHeroes(player), plenty);
    std::discrete_distribution<size_t> choose(chances.begin(), chances.end());
    const size_t place = choose(Dice::Source());
    return {drop.GetDropTypeIds().at(place), drop.GetDropIds().at(place), drop.GetDropNums().at(place)};
}

// Returns the hero whom a player's first calls of a type bring for sure, or nothing. The heroes of the group answer one
// after the other, one for each call; those whom the player already has are skipped.
std::optional<Msg::ItemData> FirstHero(Player& player, int group, int callsMade) {
    const auto& drop = DropOf(group);
    const auto& heroes = drop.GetDropIds();
    if (callsMade >= std::ssize(heroes)) return std::nullopt;
    const auto next = std::ranges::find_if_not(heroes, [&](int hero) { return Heroes(player).Has(hero); });
    if (next == heroes.end()) return std::nullopt;
    return Msg::ItemData{ObjectTypeHero, *next, 1};
}

// Draws the result of the next call. The first calls of each type bring new heroes. A famous hero comes at the latest
// after a fixed number of golden calls. While all of them have all stars, the promise waits for the next one who can
// answer.
Msg::ItemData DrawNext(Player& player, int type, int shipLevel) {
    auto& calls = player.Get<Calls>();
    const auto draw = [&](int drops) { return DrawUseful(player, RecruitRules::DropsAt(drops, shipLevel)); };
    const auto first = FirstHero(player, PoolOf(type).firstDrops, calls.pools[type].made++);
    if (type == kCommon) return first ? *first : draw(PoolOf(type).drops);
    const int most = ServerConfigManager::Instance()->GetRecruitmentGuarantee();
    const int famous = ServerConfigManager::Instance()->GetRecruitmentGuaranteeDrop();
    const bool isPromised = ++calls.sinceFamous >= most && BringsHeroes(player, famous);
    if (!isPromised) calls.sinceFamous = std::min(calls.sinceFamous, most - 1);
    const auto thing = first ? *first : draw(isPromised ? famous : PoolOf(type).drops);
    if (IsFamous(thing)) calls.sinceFamous = 0;
    return thing;
}

}  // namespace

bool GoldenCallsBringHeroes(Player& player) { return BringsHeroes(player, PoolOf(kGolden).drops); }

static const Beginning<Calls> calls([](Player&, Calls& first) {
    first.pools.resize(2);
    first.freeLeft = ServerConfigManager::Instance()->GetGashaponNormalNum();
});
static const ActionCounter recruiting(TaskKindId::Recruit);

static const OnEnter tellPools(TellPools);
static const OnNewDay freeOnes([](Player& player) {
    player.Get<Calls>().freeLeft = ServerConfigManager::Instance()->GetGashaponNormalNum();
    TellPools(player);
});

static const Handler onRecruitHero([](Player& player, const Msg::RecruitHero& request) {
    Require(request.count >= 1 && request.count <= ServerConfigManager::Instance()->GetRecruitmentCeiling(),
            "ErrorCode_TooMany");
    PayForCalls(player, request);
    const int ship = City(player).ShipLevel();
    Msg::UpdateItemData answer;
    for (int i = 0; i < request.count; ++i) {
        const auto thing = MakeRef<Msg::ItemData>(DrawNext(player, request.type, ship));
        if (IsFamous(*thing) && !Heroes(player).Has(thing->id)) LetAllySpeak(player, kCalledHero);
        if (thing->type == ObjectTypeHero)
            Heroes(player).JoinOrAddShards(thing->id);
        else
            Bag(player).Give(thing->id, thing->count);
        answer.items.push_back(thing);
        if (const int skin = DrawTitanSkin(player)) {
            Bag(player).Give(skin, 1);
            answer.items.push_back(MakeRef(Msg::ItemData{.type = ObjectTypeItem, .id = skin, .count = 1}));
        }
    }
    recruiting.Count(player, request.count);
    TellPools(player);
    return answer;
});

}  // namespace server
