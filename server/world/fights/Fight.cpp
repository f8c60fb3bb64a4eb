#include "server/world/fights/Fight.h"

#include "gds/Army.h"
#include "gds/UnactiveSkill.h"
#include "rules/EffectId.h"
#include "rules/HeroValues.h"
#include "rules/Shares.h"

namespace server {

namespace {

enum Value { kAttack, kDefence, kHealth };
constexpr int kForAll[] = {EffectId::AttackOfAll, EffectId::DefenceOfAll, EffectId::HealthOfAll};
constexpr int kForKind[] = {EffectId::AttackOfKind, EffectId::DefenceOfKind, EffectId::HealthOfKind},
              kKindsOfTroops = 5;

constexpr double kHalvingDefence = 20;
// Length of a round of the fight in milliseconds. It equals the attack interval of the first kind of soldiers in the
// tables.
constexpr double kRound = 1200;
// Attack, defence and health of a hero or titan in a fight. Attack and health are multiplied by the power of the hero
// or titan.
constexpr double kChampionsAttack = 8, kChampionsDefence = 9, kChampionsHealth = 80;
constexpr size_t kLongestRecord = 60;
// The actions that a battle report describes, such as a strike. The values are ids in the table Wildcard, which has the
// sentences for them.
enum Action { kStrikes = 1, kUsesSkill = 6 };

using Side = std::vector<Fighter*>;

double StrengthOf(double attack, double defence, double health) {
    return std::sqrt(attack * health * (kHalvingDefence + defence));
}

// Returns the fighter for a stack of soldiers, with values from the tables. Attack and health are scaled so that the
// stack is as strong as its power says, because players judge an army by its power.
Fighter Muster(Army army, const Ovren::GDS::Army& kind, int count) {
    for (const int id : kind.GetSkill_1())
        if (const auto skill = UnactiveSkillManager::Instance()->GetDataByID(id))
            for (const auto& effect : skill->GetEffect())
                if (effect.size() > 1) army.AddEffect(effect[0], effect[1]);
    const auto raised = [&](Value value, double base) {
        const int bonus = army.Effect(kForAll[value]) + army.Effect(kForKind[value] + kind.GetUnitType());
        return base * std::max(0.1, 1 + AsFraction(bonus));
    };
    const double attack = kind.GetAttackValue() * kRound / std::max(1, kind.GetAttackInterval());
    const double power = kind.GetPower() / 100.0;  // the table Army gives the power in hundredths of a point
    const double fit = power * StrengthOf(kChampionsAttack, kChampionsDefence, kChampionsHealth) /
                       std::max(1.0, StrengthOf(attack, kind.GetDefenseValue(), kind.GetHPMax()));
    Fighter soldiers{.id = kind.GetID(),
                     .unitType = kind.GetUnitType(),
                     .count = count,
                     .attack = raised(kAttack, attack * fit),
                     .defence = raised(kDefence, kind.GetDefenseValue()),
                     .health = std::max(1.0, raised(kHealth, kind.GetHPMax() * fit))};
    for (int type = 1; type <= kKindsOfTroops; ++type)
        soldiers.banes.Set(type, army.Effect(EffectId::DamageToKind + type));
    return soldiers;
}

Fighter Champion(Fighter::Role role, int id, int power) {
    power = std::max(power, 1);
    return {.role = role,
            .id = id,
            .attack = power * kChampionsAttack,
            .defence = kChampionsDefence,
            .health = power * kChampionsHealth};
}

std::vector<Party> LineUp(const std::vector<Army>& armies, int& lastKey) {
    std::vector<Party> parties;
    for (const Army& army : armies) {
        auto& fighters = parties.emplace_back(army).fighters;
        for (const Msg::Hero& hero : army.heroes)
            fighters.push_back(Champion(Fighter::Hero, hero.heroId, HeroValues::CombatValueOf(hero)));
        for (const auto& [id, count] : army.soldiers)
            if (const auto kind = ArmyManager::Instance()->GetDataByID(id); kind && count > 0)
                fighters.push_back(Muster(army, *kind, count));
        if (army.titan) fighters.push_back(Champion(Fighter::Titan, army.titan->id, army.titan->FightScore));
        for (Fighter& fighter : fighters) {
            fighter.key = ++lastKey;
            fighter.left = fighter.count * fighter.health;
        }
    }
    return parties;
}

Side SideOf(std::vector<Party>& parties) {
    Side side;
    for (Party& party : parties)
        for (Fighter& fighter : party.fighters) side.push_back(&fighter);
    return side;
}

double HealthOf(const Side& side) {
    double health = 0;
    for (const Fighter* fighter : side) health += fighter->left;
    return health;
}

// Returns the force with which each fighter strikes in a round. It is computed for both sides before the first blow, so
// that what a fighter loses in the round doesn't weaken its own blow.
std::vector<double> ForceOf(const Side& side) {
    std::vector<double> force;
    for (const Fighter* fighter : side) force.push_back(fighter->attack * fighter->left / fighter->health);
    return force;
}

// Strikes all enemies. Returns the record of the blow against the enemy with the most health. Returns nothing if the
// striker has fallen or no enemy is left.
Ref<Msg::BattleProcess> Strike(Fighter& striker, double force, const Side& enemies) {
    const double health = HealthOf(enemies);
    if (force <= 0 || health <= 0) return nullptr;
    const Fighter* mainTarget = *std::ranges::max_element(enemies, {}, [](const Fighter* each) { return each->left; });
    Ref<Msg::BattleProcess> line;
    for (Fighter* enemy : enemies) {
        const double bane = AsFraction(EntryOf(striker.banes, enemy->unitType));
        const double blow = force * enemy->left / health * (1 + bane);
        const double damage = std::min(enemy->left, blow * kHalvingDefence / (kHalvingDefence + enemy->defence));
        const int before = enemy->Standing();
        enemy->left -= damage;
        striker.dealt += damage;
        if (enemy == mainTarget)
            line = MakeRef(Msg::BattleProcess{.attackerKey = striker.key,
                                              .defencerKey = enemy->key,
                                              .killed = before - enemy->Standing(),
                                              .left = enemy->Standing(),
                                              .action = striker.role == Fighter::Soldiers ? kStrikes : kUsesSkill,
                                              .damage = std::llround(damage)});
    }
    return line;
}

// Divides the fallen enemies among the fighters of `side`, in proportion to the damage that each has done. The rounded
// numbers add up to all fallen enemies.
void ShareKills(const Side& side, const Side& enemies) {
    int fallen = 0, given = 0;
    double all = 0, dealt = 0;
    for (const Fighter* enemy : enemies) fallen += enemy->role == Fighter::Soldiers ? enemy->Fallen() : 0;
    for (const Fighter* fighter : side) all += fighter->dealt;
    if (all <= 0) return;
    for (Fighter* fighter : side) {
        dealt += fighter->dealt;
        fighter->kills = static_cast<int>(std::lround(fallen * dealt / all)) - given;
        given += fighter->kills;
    }
}

}  // namespace

bool IsFightingEffect(int effect) {
    return effect > EffectId::AttackOfKind && effect <= EffectId::DamageToKind + kKindsOfTroops;
}

Troops Party::Fallen() const {
    Troops fallen;
    for (const Fighter& fighter : fighters)
        if (fighter.role == Fighter::Soldiers) AddTo(fallen, fighter.id, fighter.Fallen());
    return fallen;
}

double Party::Dealt() const {
    double dealt = 0;
    for (const Fighter& fighter : fighters) dealt += fighter.dealt;
    return dealt;
}

double Party::ShareOf(const std::vector<Party>& side) const {
    double dealtByAll = 0;
    for (const Party& each : side) dealtByAll += each.Dealt();
    return dealtByAll > 0 ? Dealt() / dealtByAll : 0;
}

Fight::Fight(const std::vector<Army>& attacking, const std::vector<Army>& defending, const Rules& rules) {
    int lastKey = 0;
    attackers = LineUp(attacking, lastKey);
    defenders = LineUp(defending, lastKey);
    const Side ours = SideOf(attackers), theirs = SideOf(defenders);
    const double ourHealth = std::max(1.0, HealthOf(ours)), theirHealth = std::max(1.0, HealthOf(theirs));
    const auto attackersLeft = [&] { return HealthOf(ours) / ourHealth; };
    const auto strikeAll = [&](int round, const Side& side, const std::vector<double>& force, const Side& enemies) {
        for (size_t i = 0; i < side.size(); ++i) {
            const auto line = Strike(*side[i], force[i], enemies);
            if (!line || record.size() == kLongestRecord) continue;
            line->time = round;
            record.push_back(line);
        }
    };

    defendersLeft = HealthOf(theirs) / theirHealth;
    for (int round = 1; round <= rules.rounds; ++round) {
        if (attackersLeft() <= rules.attackersBreakAt || defendersLeft <= rules.defendersBreakAt) break;
        const auto ourForce = ForceOf(ours), theirForce = ForceOf(theirs);
        strikeAll(round, ours, ourForce, theirs);
        strikeAll(round, theirs, theirForce, ours);
        defendersLeft = HealthOf(theirs) / theirHealth;
    }
    isWon = defendersLeft <= rules.defendersBreakAt && defendersLeft < attackersLeft();
    ShareKills(ours, theirs);
    ShareKills(theirs, ours);
}

}  // namespace server
