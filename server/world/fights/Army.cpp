/*
 * Gathers soldiers, heroes, a titan and their effects into an Army, the value on which fights and
 * scouting work. Raise does this for players; Of and AtHome only choose its input, from a march or
 * from the city and its wall, while OfHusks builds an army without an owner from a wanted power.
 * The result is a snapshot: a fight doesn't change it, and its owner and march tell Battle where
 * to take the fallen from.
 */
#include "server/world/fights/Army.h"

#include "gds/Army.h"
#include "rules/BuildType.h"
#include "rules/EffectId.h"
#include "rules/HeroValues.h"
#include "rules/ReportRules.h"
#include "rules/Shares.h"
#include "rules/TroopPrice.h"
#include "server/alliance/Alliance.h"
#include "server/city/City.h"
#include "server/city/Wall.h"
#include "server/hero/Heroes.h"
#include "server/hero/Titan.h"
#include "server/world/fights/Fight.h"
#include "server/world/marches/March.h"

namespace server {

namespace {

// Wall points that give 20 % more defence. The bonus grows with the square root, so that a low wall is worth its price,
// too.
constexpr double kLowWall = 2000;
int DefenceBehind(const Msg::BridgeInfo& wall) {
    // The result counts in parts of kWholeShare: 2000 points give 20 %, 8000 points give 0.2 *
    // sqrt(4) = 40 %, and a wall at 0 gives nothing.
    return static_cast<int>(0.2 * kWholeShare * std::sqrt(wall.CurDefence / kLowWall));
}

}  // namespace

// The division rounds down: a radar of level 5 gives 1 + 15 / 2 = 8.
int SpyLevelOf(Player& player) { return 1 + City(player).HighestLevel(BuildType::Radar) * 3 / 2; }

Army Army::Raise(Player& player, Troops soldiers, const std::vector<int32_t>& heroes, bool withTitan, int showType) {
    Army army{.owner = player.uid, .soldiers = std::move(soldiers)};
    for (const auto& [effect, value] : player.Get<Msg::EffectList>().effects)
        if (value != 0) MarchRules::AddEffect(army.effects, effect, value, showType);
    for (const int id : heroes) {
        // The hero is copied as he is now, so the army keeps these values even if he changes
        // later.
        army.heroes.push_back(Heroes(player).Get(id));
        auto skills = HeroValues::SkillsOf(army.heroes.back());
        // The first skill is the hero's active one, which adds no effects to the army.
        if (!skills.empty()) skills.erase(skills.begin());
        MarchRules::AddSkills(army.effects, skills, showType);
    }
    // The combo depends on the whole list of heroes, so it is added once, after the loop.
    MarchRules::AddCombo(army.effects, heroes, showType);
    if (withTitan) {
        const auto& titan = player.Get<Msg::TitanInfo>();
        // FightScore is what Power adds for the titan, and what sets his attack and health in a
        // fight.
        army.titan = Msg::SpyTitan{.id = HeroValues::kTitan, .Level = titan.level, .FightScore = titan.power};
        for (const auto& [effect, value] : Titan(player).Effects())
            MarchRules::AddEffect(army.effects, effect, value, showType);
    }
    return army;
}

Army Army::Of(World& world, const March& march) {
    Player owner(world, march.owner);
    Army army = Raise(owner, march.Soldiers(), march.heroes, march.hasTitan, march.showType);
    // With this id, Battle takes the losses from the march. If it stayed 0, they would be taken
    // from the soldiers in the city.
    army.march = march.id;
    return army;
}

// `march` stays 0, so that Battle takes the fallen from the player's SoldierList, from which the
// soldiers are copied here.
Army Army::AtHome(Player& player) {
    const Msg::BridgeInfo& wall = Wall(player);
    Army army = Raise(player, player.Get<Msg::SoldierList>().soldiers, wall.DefenceHeroIds, wall.TitanId != 0,
                      MarchRules::ShowTypeOf(Msg::MarchType::YuanSolider, MapRules::City, 0, false));
    // The wall's bonus is added directly, after Raise, so `showType` doesn't filter it.
    army.AddEffect(EffectId::DefenceOfAll, DefenceBehind(wall));
    return army;
}

// Uses the first kind in the table with this type and rank. If there is none, the army has no
// soldiers.
Army Army::OfHusks(int unitType, int rank, int64_t power) {
    Army army;
    for (const auto& [id, kind] : ArmyManager::Instance()->GetAllDataDict()) {
        const bool isHusk = kind->GetBuildId() == 0;  // players' troops and the crews of missions belong to a barracks
        if (!isHusk || kind->GetUnitType() != unitType || kind->GetUnitRank() != rank) continue;
        static constexpr int kSample = 100;
        // If 100 soldiers have a power of 250, a wanted power of 1000 gives 1000 * 100 / 250 = 400
        // soldiers. The lower bound of 1 avoids a division by zero, and the clamp below leaves at
        // least one soldier.
        const int64_t count = power * kSample / std::max<int64_t>(1, TroopPower({{id, kSample}}));
        army.soldiers.Set(id, static_cast<int32_t>(std::clamp<int64_t>(count, 1, INT32_MAX)));
        break;
    }
    return army;
}

int Army::Count() const {
    int count = 0;
    for (const auto& [kind, some] : soldiers) count += some;
    return count;
}

int64_t Army::HeroPower() const {
    int64_t power = 0;
    for (const Msg::Hero& hero : heroes) power += HeroValues::CombatValueOf(hero);
    return power;
}

// The army's effects don't count here, although they change how well it fights.
int64_t Army::Power() const { return TroopPower(soldiers) + HeroPower() + (titan ? titan->FightScore : 0); }

Ref<Msg::SpyFriendArmy> Army::SeenAt(World& world, int spyLevel) const {
    const auto from = [spyLevel](ScoutInsight::Id insight, int64_t value) {
        // An empty string means that the value is hidden, which differs from a visible "0".
        return spyLevel >= insight ? std::to_string(value) : std::string();
    };
    auto seen = MakeRef(Msg::SpyFriendArmy{.Uid = owner,
                                           .Name = NameOf(world, owner),
                                           .SoldierTotal = from(ScoutInsight::Totals, Count()),
                                           .SoldierScoreTotal = from(ScoutInsight::Totals, Power())});
    // Kinds and counts have levels of their own: a scout who reaches only the level for kinds gets
    // entries with empty counts and scores.
    if (spyLevel >= ScoutInsight::KindsOfTroops)
        for (const auto& [kind, count] : soldiers)
            seen->Soldiers.push_back(
                MakeRef(Msg::SpySoldier{.Id = kind,
                                        .Count = from(ScoutInsight::CountsOfTroops, count),
                                        .Score = from(ScoutInsight::CountsOfTroops, TroopPower({{kind, count}}))}));
    if (spyLevel >= ScoutInsight::Heroes)
        for (const Msg::Hero& hero : heroes)
            seen->heros.push_back(MakeRef(Msg::SpyHero{.Id = hero.heroId,
                                                       .Level = hero.level,
                                                       .Star = hero.star,
                                                       .Score = HeroValues::CombatValueOf(hero),
                                                       .qualityLevel = hero.qualityLevel}));
    if (spyLevel >= ScoutInsight::Titan && titan) seen->titan = MakeRef<Msg::SpyTitan>(*titan);
    if (spyLevel >= ScoutInsight::SumOfEffects)
        for (const auto& [effect, value] : effects) {
            // The sum must match the list that the scout sees, so effects without influence on a
            // fight are left out of both.
            if (!IsFightingEffect(effect)) continue;
            seen->effects.Set(effect, value);
            seen->totalEffectAdd += value;
        }
    return seen;
}

}  // namespace server
