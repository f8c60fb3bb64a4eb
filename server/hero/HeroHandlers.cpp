#include "gds/HeroColour.h"
#include "gds/HeroColourItem.h"
#include "gds/HeroLevel.h"
#include "gds/HeroNew.h"
#include "gds/HeroStar.h"
#include "gds/ItemNew.h"
#include "gds/ServerConfig.h"
#include "rules/EffectId.h"
#include "rules/HeroValues.h"
#include "server/city/Bag.h"
#include "server/events/Tasks.h"
#include "server/hero/Heroes.h"
#include "server/player/Portraits.h"
#include "server/player/Power.h"

namespace server {

namespace {

constexpr int kFirstHeroes[] = {20001, 20007, 20008};  // heroes that each new player has

Msg::Hero NewHero(int heroId) {
    Msg::Hero hero{.heroId = heroId, .level = 1, .star = 1, .qualityLevel = 1};
    hero.equipments.assign(HeroValues::kSlots, 0);
    return hero;
}

auto RowOf(int heroId) { return Known(HeroNewManager::Instance()->GetDataByID(heroId)); }
auto QualityOf(const Msg::Hero& hero) {
    const int row = HeroValues::RowOf(hero.heroId, HeroValues::QualityOf(hero));
    return Known(HeroColourManager::Instance()->GetDataByID(row));
}

constexpr size_t kThirdBest = 2;

// Returns the quality and level of the hero at this place of the crew, where 0 is the best hero. Returns nothing if the
// crew is smaller.
std::optional<std::pair<int, int>> GrowthAt(size_t place, const std::vector<Ref<Msg::Hero>>& crew) {
    std::vector<std::pair<int, int>> grown;
    for (const auto& hero : crew) grown.push_back({HeroValues::QualityOf(*hero), hero->level});
    if (grown.size() <= place) return {};
    std::ranges::nth_element(grown, grown.begin() + place, std::greater());
    return grown[place];
}

// A hero who joins late begins with the quality and level of the player's fifth-best hero, and so is of use at once. In
// the first days, only the team has grown, so the third-best hero counts. Otherwise newcomers would weaken the team.
void LearnFromOthers(Msg::Hero& newcomer, const std::vector<Ref<Msg::Hero>>& others) {
    constexpr size_t kFifthBest = 4;
    constexpr int kLastQualityOfFirstDays = 4;
    const auto third = GrowthAt(kThirdBest, others);
    const bool isEarly = third && third->first <= kLastQualityOfFirstDays;
    if (const auto teacher = isEarly ? third : GrowthAt(kFifthBest, others))
        std::tie(newcomer.qualityLevel, newcomer.level) = *teacher;
}

// In the first days, nobody stays more than a level below the third-best hero, so that players can try everybody who
// joins. Returns whether the hero has grown.
bool LearnWithTeam(Player& player, Msg::Hero& hero) {
    constexpr int kLastQuality = 2, kBehind = 1;
    const auto [quality, level] = GrowthAt(kThirdBest, player.Get<Msg::HeroInfo>().heros).value_or(std::pair(0, 0));
    const int reached = std::min<int>(level - kBehind, QualityOf(hero)->GetHeroLevelMax());
    if (quality > kLastQuality || hero.level >= reached) return false;
    hero.level = reached;
    hero.exp = 0;
    return true;
}

// Returns how many qualities the other heroes may stay behind the third-best. Later qualities take months, so these
// heroes would hardly ever be of use otherwise.
int FarthestBehind(int quality) { return std::clamp(14 - quality, 1, 3); }

// The crew trains together: nobody stays far behind the third-best hero. So in later months, too, the player can choose
// others for the team, or send a second one. Returns whether the hero has grown.
bool CatchUp(Player& player, Msg::Hero& hero) {
    const auto best = GrowthAt(kThirdBest, player.Get<Msg::HeroInfo>().heros);
    const int quality = best ? best->first - FarthestBehind(best->first) : 0;
    if (HeroValues::QualityOf(hero) >= quality) return false;
    for (const int piece : hero.equipments)
        if (const auto row = HeroColourItemManager::Instance()->GetDataByID(piece))
            Bag(player).Give(row->GetToItemID(), 1);
    hero.equipments.assign(HeroValues::kSlots, 0);
    hero.qualityLevel = quality;
    // Heroes reach a quality at the latest with the highest level of the one before. They don't overtake better heroes.
    const auto before = HeroColourManager::Instance()->GetDataByID(HeroValues::RowOf(hero.heroId, quality - 1));
    int level = before ? before->GetHeroLevelMax() : 0;
    for (const auto& other : player.Get<Msg::HeroInfo>().heros)
        if (HeroValues::QualityOf(*other) > quality) level = std::min<int>(level, other->level);
    if (hero.level < level) {
        hero.level = level;
        hero.exp = 0;
    }
    return true;
}

void PayShards(Player& player, int heroId, int star) {
    const int need = Known(HeroStarManager::Instance()->GetDataByID(HeroValues::RowOf(heroId, star)))->GetNeedNum();
    const int shard = RowOf(heroId)->GetHeroFragment();
    Require(Bag(player).Count(shard) >= need, "ErrorCode_NoShards");
    Bag(player).Take(shard, need);
}

}  // namespace

static const Mirror<Msg::HeroInfo> heroes([](Player&, Msg::HeroInfo& first) {
    for (const int id : kFirstHeroes) first.heros.push_back(MakeRef<Msg::Hero>(NewHero(id)));
});

static const PowerSource ofHeroes(&Msg::PlayerTgS2C::HeroPower, [](Player& player) {
    int64_t sum = 0;
    for (const auto& hero : player.Get<Msg::HeroInfo>().heros) sum += HeroValues::CombatValueOf(*hero);
    return sum;
});

Ref<Msg::Hero> Heroes::Find(int heroId) {
    return FindWith(player_.Get<Msg::HeroInfo>().heros, &Msg::Hero::heroId, heroId);
}

Msg::Hero& Heroes::Get(int heroId) { return *Known(Find(heroId), "ErrorCode_NoHero"); }

void Heroes::Join(int heroId) {
    Require(RowOf(heroId)->GetIsPlayer(), "ErrorCode_NoSuchThing");
    Require(!Has(heroId), "ErrorCode_AlreadyDone");
    auto& heroes = player_.Get<Msg::HeroInfo>().heros;
    const auto hero = MakeRef<Msg::Hero>(NewHero(heroId));
    LearnFromOthers(*hero, heroes);
    LearnWithTeam(player_, *hero);
    // The client shows heroes of the same level in this order, so that a strong newcomer stands before weaker heroes.
    const auto weaker = std::ranges::find_if(heroes, [power = HeroValues::CombatValueOf(*hero)](const auto& other) {
        return HeroValues::CombatValueOf(*other) < power;
    });
    heroes.insert(weaker, hero);
    SumPower(player_);
    UnlockPortraits(player_);
}

void Heroes::JoinOrAddShards(int heroId) {
    if (Has(heroId))
        Bag(player_).Give(RowOf(heroId)->GetHeroFragment(), ServerConfigManager::Instance()->GetHeroToFragment());
    else
        Join(heroId);
}

bool Heroes::NeedShards(int shard) {
    const auto& shards = ServerConfigManager::Instance()->GetCurrencyHeroFragment();
    return std::ranges::any_of(HeroNewManager::Instance()->GetAllDataDict(), [&](const auto& each) {
        const auto& [id, row] = each;
        const int place = row->GetQuality() - 1;
        if (!row->GetIsPlayer() || place < 0 || place >= std::ssize(shards) || shards[place] != shard) return false;
        const auto hero = Find(id);
        return !hero || hero->star < ServerConfigManager::Instance()->GetHeroStarMax();
    });
}

void Heroes::AddExperience(Msg::Hero& hero, int64_t experience) {
    const auto needFor = [](int level) -> int64_t {
        const auto row = HeroLevelManager::Instance()->GetDataByID(level);
        return row ? row->GetNeedExp() : 0;
    };
    const int highest = QualityOf(hero)->GetHeroLevelMax();
    int64_t sum = hero.exp + experience;
    for (; hero.level < highest && needFor(hero.level + 1) > 0 && sum >= needFor(hero.level + 1); ++hero.level)
        sum -= needFor(hero.level + 1);
    // A hero's quality limits the level. At the highest level the hero keeps surplus experience, which counts once the
    // quality rises, but at most as much as the last level took.
    if (hero.level >= highest) sum = std::min(sum, needFor(hero.level));
    hero.exp = static_cast<int32_t>(sum);
    SumPower(player_);
}

// ---- Shards bring heroes and stars

static const Handler onHeroCompose([](Player& player, const Msg::HeroCompose& request) {
    PayShards(player, request.heroId, 1);
    Heroes(player).Join(request.heroId);
});

static const Handler onHeroStarUp([](Player& player, const Msg::HeroStarUp& request) {
    Msg::Hero& hero = Heroes(player).Get(request.heroId);
    Require(hero.star < ServerConfigManager::Instance()->GetHeroStarMax(), "ErrorCode_HeroAtTop");
    PayShards(player, hero.heroId, ++hero.star);
    SumPower(player);
});

static const Handler onExchangeHeroDebris([](Player& player, const Msg::ExchangeHeroDebris& request) {
    const auto row = RowOf(request.heroId);
    const auto& shards = ServerConfigManager::Instance()->GetCurrencyHeroFragment();
    Require(row->GetQuality() >= 1 && row->GetQuality() <= static_cast<int>(shards.size()), "ErrorCode_NoSuchThing");
    Bag(player).Take(shards[row->GetQuality() - 1], request.count);
    Bag(player).Give(row->GetHeroFragment(), request.count);
});

// Once a hero has all stars, exchanges the shards that are left for those that fit every hero of the same quality.
static const OnProgress surplusShards([](Player& player) {
    const auto& shards = ServerConfigManager::Instance()->GetCurrencyHeroFragment();
    for (const auto& hero : player.Get<Msg::HeroInfo>().heros) {
        if (hero->star < ServerConfigManager::Instance()->GetHeroStarMax()) continue;
        const auto row = RowOf(hero->heroId);
        const int left = Bag(player).Count(row->GetHeroFragment());
        if (left < 1) continue;
        Bag(player).Take(row->GetHeroFragment(), left);
        Bag(player).Give(shards.at(row->GetQuality() - 1), left);
    }
});

static const OnProgress crewCatchesUp([](Player& player) {
    bool hasGrown = false;
    for (const auto& hero : player.Get<Msg::HeroInfo>().heros)
        hasGrown |= CatchUp(player, *hero) || LearnWithTeam(player, *hero);
    if (hasGrown) SumPower(player);
});

// ---- Experience

static const ActionCounter usingNotes(TaskKindId::UseNotes);

static const Handler onHeroUseExpItems([](Player& player, const Msg::HeroUseExpItems& request) {
    Msg::Hero& hero = Heroes(player).Get(request.heroId);
    Require(hero.level < QualityOf(hero)->GetHeroLevelMax(), "ErrorCode_HeroAtTop");
    int64_t experience = 0, notes = 0;
    for (const auto& use : request.useItems) {
        const auto item = Known(ItemNewManager::Instance()->GetDataByID(use->id));
        const auto& effects = item->GetEffect();
        Require(!effects.empty() && effects[0].size() > 1 && effects[0][0] == ItemEffectId::HeroExp,
                "ErrorCode_NoSuchThing");
        Bag(player).Take(use->id, use->count);
        experience += int64_t{effects[0][1]} * use->count;
        notes += use->count;
    }
    Heroes(player).AddExperience(hero, experience);
    usingNotes.Count(player, notes);
    return Msg::DataUpdates{};
});

// ---- Equipment, and the next quality that it leads to

static const Handler onHeroEquip([](Player& player, const Msg::HeroEquip& request) {
    Msg::Hero& hero = Heroes(player).Get(request.heroId);
    const auto quality = QualityOf(hero);
    const auto& pieces = quality->GetNextHeroColourItemId();
    Require(request.slotId >= 0 && request.slotId < static_cast<int>(pieces.size()), "ErrorCode_NoSuchThing");
    hero.equipments.resize(std::max(hero.equipments.size(), pieces.size()));
    Require(hero.equipments[request.slotId] == 0, "ErrorCode_AlreadyDone");
    const auto piece = Known(HeroColourItemManager::Instance()->GetDataByID(pieces[request.slotId]));
    Require(hero.level >= piece->GetNeedHeroLevel(), "ErrorCode_LevelTooLow");
    Bag(player).Take(piece->GetToItemID(), 1);
    hero.equipments[request.slotId] = piece->GetID();
    SumPower(player);
});

static const Handler onEquipCompose([](Player& player, const Msg::EquipCompose& request) {
    const auto piece = Known(HeroColourItemManager::Instance()->GetDataByID(request.equipId));
    const auto &parts = piece->GetNeedItemId(), &counts = piece->GetNeedItemNum();
    Require(!parts.empty() && parts.size() == counts.size(), "ErrorCode_NoSuchThing");
    for (size_t i = 0; i < parts.size(); ++i)
        Bag(player).Take(Known(HeroColourItemManager::Instance()->GetDataByID(parts[i]))->GetToItemID(), counts[i]);
    Bag(player).Give(piece->GetToItemID(), 1);
});

static const Handler onHeroUpQuality([](Player& player, const Msg::HeroUpQuality& request) {
    Msg::Hero& hero = Heroes(player).Get(request.heroId);
    Require(HeroValues::QualityOf(hero) < ServerConfigManager::Instance()->GetHeroColourMax(), "ErrorCode_HeroAtTop");
    Require(hero.equipments.size() == HeroValues::kSlots && std::ranges::count(hero.equipments, 0) == 0,
            "ErrorCode_TooEarly");
    hero.qualityLevel = HeroValues::QualityOf(hero) + 1;
    hero.equipments.assign(HeroValues::kSlots, 0);
    SumPower(player);
});

}  // namespace server
