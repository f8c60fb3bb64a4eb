/*
 * Turns effects into texts and picks the effects that a list shows. The table Effect steers both:
 * the type in a row decides the unit of a value, and other columns decide in which list or section
 * the effect appears. GetSkillNumbers builds on GetEffectTexts, which formats each value with
 * GetEffectValueForType. An effect without a row gives an empty text or is left out of the list.
 */
#include "city/screen/EffectModel.h"
#include "core/OvrenDebug.h"
#include "core/OvrenUtils.h"
#include "gds/Effect.h"
#include "player/StatisticeEffect.h"
#include "ui/text/LocalizationMgr.h"
#include "ui/windows/UIManager.h"

namespace {

constexpr int kGarrisonEffects = 3;  // value in the column EffectShow for effects that the garrison's windows list

bool IsShownIn(const Ovren::GDS::Effect& effect, int group) {
    const auto& groups = effect.GetEffectShow();
    return std::find(groups.begin(), groups.end(), group) != groups.end();
}

}  // namespace

std::string EffectModel::GetEffectValueForType(int effectId, int effectVal) {
    const auto row = EffectManager::Instance()->GetDataByID(effectId);
    if (!row) {
        OvrenDebug::LogError(fmt::format("{} ，id不存在 data：Effect", effectId));
        return "";
    }
    const auto form = static_cast<EffectDataType>(row->GetType());
    return form == EffectDataType::Times ? OvrenUtils::GetHoursString(effectVal)
                                         : OvrenUtils::GetEffectDataForType(effectVal, form);
}

Values EffectModel::GetEffectTexts(const std::vector<std::vector<int32_t>>& effects) {
    // An entry without a value is skipped, so the texts after it move up by one. An unknown id
    // keeps its place with an empty text.
    Values texts;
    for (const auto& effect : effects)
        if (effect.size() > 1) texts.push_back(GetEffectValueForType(effect[0], effect[1]));
    return texts;
}

Values EffectModel::GetSkillNumbers(const std::vector<std::vector<int32_t>>& effects) {
    constexpr size_t kFirstText = 10;
    Values numbers;
    for (const auto& effect : effects)
        if (effect.size() > 1) numbers.emplace_back(effect[1]);
    // Fills the gap up to {10} with empty values, so that the texts start there. Two effects fill
    // {0} and {1}, then {10} and {11}. Bare values beyond the tenth would be cut off.
    numbers.resize(kFirstText);
    const Values texts = GetEffectTexts(effects);
    numbers.insert(numbers.end(), texts.begin(), texts.end());
    return numbers;
}

std::string EffectModel::GetShowEffectAddVal(int baseEffectId, int addEffectId, int baseVal) const {
    const bool isProduction = addEffectId >= EnergyEffect && addEffectId <= PsychicEffect;
    // The bonus for all mines is enough here, even if the player has none for this kind.
    const bool countsForAll = isProduction && Has(AllProduction);
    if (!Has(addEffectId) && !countsForAll) return "";
    int value = Get(addEffectId) + (countsForAll ? Get(AllProduction) : 0);
    // If the building's value and the bonus are the same effect, the player's sum already contains
    // the building's share. A sum of 1200 with a baseVal of 1000 leaves 200 as the bonus.
    if ((countsForAll ? +AllProduction : addEffectId) == baseEffectId) value -= baseVal;

    const auto base = EffectManager::Instance()->GetDataByID(baseEffectId);
    const auto addition = EffectManager::Instance()->GetDataByID(addEffectId);
    if (!base || value <= 0) return "";
    const auto form = static_cast<EffectDataType>(base->GetType());
    // A percentage on a plain number is shown as the amount that it adds: 2500 on 201 is 50.25,
    // shown as 50.
    const bool isShareOfNumber = form < EffectDataType::PercentNumber && addition &&
                                 static_cast<EffectDataType>(addition->GetType()) == EffectDataType::PercentNumber;
    if (isShareOfNumber) value = static_cast<int>(std::floor(static_cast<double>(value) / MaxPercent * baseVal));
    // Checked again because rounding down can leave nothing: 100 on 50 is 0.5 and becomes 0.
    if (value <= 0 || form > EffectDataType::PercentNumber) return "";
    return form == EffectDataType::PercentNumber ? OvrenUtils::GetEffectDataForType(value, form)
                                                 : std::to_string(value);
}

EffectModel::Effects EffectModel::GetEffectsByShowType(int marchType) const {
    Effects shown;
    for (const auto& [id, value] : effects_) {
        const auto row = EffectManager::Instance()->GetDataByID(id);
        // Only effects that the player has can appear here, with their values. One effect may
        // belong to several groups.
        if (row && IsShownIn(*row, marchType)) shown.Set(id, value);
    }
    return shown;
}

std::vector<int> EffectModel::GetEffectDisplay() const {
    std::vector<int> ids;
    // Goes through the whole table and not the player's effects, so the list also holds ids that
    // the player lacks.
    for (const auto& [id, row] : EffectManager::Instance()->GetAllDataDict())
        if (IsShownIn(*row, kGarrisonEffects)) ids.push_back(id);
    return ids;
}

void EffectModel::ShowTroopStatisti(const Effects& effects) {
    Values lines;
    // Two passes put all lines of section 1 before those of section 2, while each section keeps
    // the order of the effects. Effects of other sections are left out.
    for (const int section : {1, 2}) {
        for (const auto& [id, value] : effects) {
            const auto row = EffectManager::Instance()->GetDataByID(id);
            if (!row || row->GetEffectShowType() != section) continue;
            const auto form = static_cast<EffectDataType>(row->GetType());
            lines.push_back(
                StatisticeEffect{.Name = Word(row->GetName()), .Value = OvrenUtils::GetEffectDataForType(value, form)});
        }
    }
    UIManager::OpenMenuUI(UIName::UI_TroopStatisticalInfo, lines);
}
