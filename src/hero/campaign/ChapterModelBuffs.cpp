#include "battle/field/BattleData.h"
#include "core/OvrenDebug.h"
#include "gds/Effect.h"
#include "gds/UnactiveSkill.h"
#include "hero/campaign/ChapterModel.h"
#include "rules/EffectId.h"
#include "rules/Shares.h"

namespace {

using Skill = Ref<Ovren::GDS::UnactiveSkill>;
Skill SkillOf(int id) { return UnactiveSkillManager::Instance()->GetDataByID(id); }

}  // namespace

// The ids of the effects that raise one value of troops: `shares` raise it by percentages, `number` raises it by a
// fixed amount.
struct ChapterModel::Effects {
    Effects(int ofAll, int ofKind, int number)
        : shares{ofAll, ofKind + 1, ofKind + 2, ofKind + 3, ofKind + 4, ofKind + 5}, number(number) {}

    std::vector<int> shares;
    int number;
};

float ChapterModel::GetPVEAttackVal(float baseVal, int buildType, const Skills& armySkill, bool isPlayers) const {
    return Improve(baseVal, {EffectId::AttackOfAll, EffectId::AttackOfKind, EffectId::PlainAttackOfAll}, buildType,
                   armySkill, isPlayers);
}

float ChapterModel::GetPVEDefenderVal(float baseVal, int buildType, const Skills& armySkill, bool isPlayers) const {
    return Improve(baseVal, {EffectId::DefenceOfAll, EffectId::DefenceOfKind, EffectId::PlainDefenceOfAll}, buildType,
                   armySkill, isPlayers);
}

float ChapterModel::GetPVETroopHP(float baseVal, int buildType, const Skills& armySkill, bool isPlayers) const {
    return Improve(baseVal, {EffectId::HealthOfAll, EffectId::HealthOfKind, EffectId::PlainHealthOfAll}, buildType,
                   armySkill, isPlayers);
}

float ChapterModel::Improve(float value, const Effects& effects, int buildType, const Skills& armySkill,
                            bool isPlayers) const {
    const auto byHeroes = [&](const std::vector<int>& ids) { return isPlayers ? GetBattleBuffVal(buildType, ids) : 0; };
    const auto led = static_cast<float>(value * (1 + AsFraction(byHeroes(effects.shares))));
    return static_cast<float>(led * (1 + AsFraction(GetPVEArmyBuff(armySkill, effects.shares)))) +
           static_cast<float>(byHeroes({effects.number}));
}

int ChapterModel::GetBattleBuffVal(int buildType, const std::vector<int>& buffIds) const {
    int bySkills = 0, byCombo = 0;
    for (const int effect : buffIds) {
        const auto row = EffectManager::Instance()->GetDataByID(effect);
        if (!row || (row->GetObjectVaule() != 0 && row->GetObjectVaule() != buildType)) continue;
        if (mBattleData && mBattleData->heroBuffs.contains(effect)) bySkills += mBattleData->heroBuffs.at(effect);
        if (comboEffect.contains(effect)) byCombo += comboEffect.at(effect);
    }
    if (bySkills + byCombo > 0)
        OvrenDebug::Log(fmt::format("GetBattleBuffVal 被动加成:{} 组合加成:{}", bySkills, byCombo));
    return bySkills + byCombo;
}

int ChapterModel::GetPVEArmyBuff(const Skills& armySkill, const std::vector<int>& buffIds) {
    int sum = 0;
    for (const int id : armySkill)
        if (const Skill skill = SkillOf(id))
            for (const auto& effect : skill->GetEffect())
                if (effect.size() > 1 && std::ranges::count(buffIds, effect[0]) > 0) sum += effect[1];
    return sum;
}

float ChapterModel::GetPVEDamageRatio(const Skills& armySkill, int targetType) {
    constexpr int kFirst = 101, kLast = 105;  // ids of the skills that are strong against one type of target
    for (const int id : armySkill) {
        const Skill skill = id >= kFirst && id <= kLast ? SkillOf(id) : nullptr;
        if (!skill) continue;
        for (const auto& effect : skill->GetEffect()) {
            const auto row = effect.size() > 1 ? EffectManager::Instance()->GetDataByID(effect[0]) : nullptr;
            if (row && row->GetObjectVaule() == targetType) return 1 + static_cast<float>(AsFraction(effect[1]));
        }
    }
    return 1;
}
