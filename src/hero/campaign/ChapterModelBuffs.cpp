#include "battle/field/BattleData.h"
#include "gds/Effect.h"
#include "gds/UnactiveSkill.h"
#include "hero/campaign/ChapterModel.h"

namespace {

constexpr double kWhole = 10'000;  // shares are given in parts of it

using Skill = Ref<Ovren::GDS::UnactiveSkill>;
Skill SkillOf(int id) { return UnactiveSkillManager::Instance()->GetDataByID(id); }

}  // namespace

// The effects that raise a value: by a share, and by a number.
struct ChapterModel::Effects {
    std::array<int, 6> shares;
    int number;
};

float ChapterModel::GetPVEAttackVal(float baseVal, int buildType, const Skills& armySkill) const {
    return Improve(baseVal, {{7201, 6601, 6602, 6603, 6604, 6605}, 7901}, buildType, armySkill);
}

float ChapterModel::GetPVEDefenderVal(float baseVal, int buildType, const Skills& armySkill) const {
    return Improve(baseVal, {{7202, 6701, 6702, 6703, 6704, 6705}, 7902}, buildType, armySkill);
}

float ChapterModel::GetPVETroopHP(float baseVal, int buildType, const Skills& armySkill) const {
    return Improve(baseVal, {{7203, 6801, 6802, 6803, 6804, 6805}, 7903}, buildType, armySkill);
}

float ChapterModel::Improve(float value, const Effects& effects, int buildType, const Skills& armySkill) const {
    int byHeroes = 0, byThemselves = 0;
    for (const int effect : effects.shares) byHeroes += GetBattleBuffVal(buildType, effect);
    for (const int id : armySkill)
        if (const Skill skill = SkillOf(id))
            for (const auto& effect : skill->GetEffect())
                if (effect.size() > 1 && std::ranges::count(effects.shares, effect[0]) > 0) byThemselves += effect[1];
    const auto led = static_cast<float>(value * (1 + byHeroes / kWhole));
    return static_cast<float>(led * (1 + byThemselves / kWhole)) +
           static_cast<float>(GetBattleBuffVal(buildType, effects.number));
}

// An effect can be for the troops of one building only.
int ChapterModel::GetBattleBuffVal(int buildType, int effect) const {
    const auto row = EffectManager::Instance()->GetDataByID(effect);
    if (!row || (row->GetObjectVaule() != 0 && row->GetObjectVaule() != buildType)) return 0;
    const auto valueIn = [effect](const std::map<int, int>& effects) {
        const auto found = effects.find(effect);
        return found == effects.end() ? 0 : found->second;
    };
    return valueIn(comboEffect) + (mBattleData ? valueIn(mBattleData->heroBuffs) : 0);
}

float ChapterModel::GetPVEDamageRatio(const Skills& armySkill, int targetType) {
    constexpr int kFirst = 101, kLast = 105;  // the skills that are good against one type
    for (const int id : armySkill) {
        const Skill skill = id >= kFirst && id <= kLast ? SkillOf(id) : nullptr;
        if (!skill) continue;
        for (const auto& effect : skill->GetEffect()) {
            const auto row = effect.size() > 1 ? EffectManager::Instance()->GetDataByID(effect[0]) : nullptr;
            if (row && row->GetObjectVaule() == targetType) return 1 + static_cast<float>(effect[1] / kWhole);
        }
    }
    return 1;
}
