/*
 * Judges whether a mission counts, whether a team keeps a task's rule and whether its power
 * suffices. Both the rule about combos and the power of a combo rely on HeroValues::ComboOf.
 * Bonuses on attributes become power through the same coefficient as in HeroValues::CombatValueOf.
 */
#include "rules/FightRules.h"

#include "gds/ExpeditionMission.h"
#include "gds/HeroCombo.h"
#include "gds/HeroNew.h"
#include "gds/ServerConfig.h"
#include "rules/EffectId.h"
#include "rules/EffectPairs.h"
#include "rules/HeroValues.h"
#include "rules/MissionRules.h"
#include "rules/TaskKindId.h"

bool FightRules::IsRecent(int mission, int current) {
    constexpr int kChapters = 2, kIdsOfAChapter = 100;
    // The chapter is the id without its last two digits: for a player in mission 1205, missions
    // from 1100 on count.
    return IsRematch(mission) || mission / kIdsOfAChapter > current / kIdsOfAChapter - kChapters;
}

std::optional<bool> FightRules::IsKept(const TaskGoal& task, const std::vector<int32_t>& heroes, bool hasTitan) {
    constexpr size_t kPair = 2;
    switch (task.kind) {
        case TaskKindId::WinWithHero:
            return std::ranges::any_of(heroes, [&](int hero) {
                return HeroNewManager::Instance()->GetDataByID(hero)->GetHeroFragment() == task.parameters.at(0);
            });
        case TaskKindId::WinWithoutTitan: return !hasTitan;
        case TaskKindId::WinInPairs: return heroes.size() <= kPair;
        case TaskKindId::WinAllStars: return true;
        case TaskKindId::WinAsCombo: return bool(HeroValues::ComboOf(heroes));
        default: return {};
    }
}

bool FightRules::IsStrongEnough(int64_t power, const Ovren::GDS::ExpeditionMission& mission) {
    const int advised = mission.GetNeedPower(), step = mission.GetRatio2();  // the enemy grows with each missing step
    // If 1000 is advised, 950 is enough without a step. A step of 20 cuts the margin from 50 to
    // 19, less than one whole step, so 981 is needed.
    return power >= advised - (step > 0 ? std::min(advised / 20, step - 1) : advised / 20);
}

int FightRules::PowerOfCombo(const std::vector<int32_t>& heroes) {
    const auto combo = HeroValues::ComboOf(heroes);
    if (!combo) return 0;
    int sum = 0;
    for (int attribute = 0; attribute < HeroValues::kAttributes; ++attribute)
        sum += EffectIn(combo->GetEffect(), EffectId::HeroAttribute + attribute);
    // Each member gets the bonus, so the sum is multiplied by the team's size. PowerByGuest leaves
    // that to its caller.
    return sum * ServerConfigManager::Instance()->GetHeroAttributeCoefficient() * static_cast<int>(heroes.size());
}

int FightRules::PowerByGuest() {
    return HeroValues::kAttributes * kAttributesByGuest *
           ServerConfigManager::Instance()->GetHeroAttributeCoefficient();
}
