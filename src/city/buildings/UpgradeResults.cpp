/*
 * Turns the effects of building levels, and whatever a level of the main ship opens, into rows
 * with a name, a present value and a gain. An effect arrives as a list with its id first and its
 * value second, and it becomes a row if the building's type shows it. Gains that are amounts get a
 * leading plus, which ListGains later relies on to tell them from gains that are whole texts.
 */
#include "city/buildings/UpgradeResults.h"

#include "city/buildings/BuildingInfoModel.h"
#include "city/buildings/ship/ShiplevelUpUnlockUI.h"
#include "city/screen/EffectModel.h"
#include "core/OvrenUtils.h"
#include "gds/Effect.h"
#include "net/ModelManager.h"
#include "rules/EffectId.h"
#include "ui/text/LocalizationMgr.h"

namespace {

// Returns the row of the effect if the building's type shows it, otherwise nothing.
Ref<Ovren::GDS::Effect> ShownEffect(const Ovren::GDS::BuildingType& type, int effectId) {
    return BuildingInfoModel::IsShowEffect(type.GetID(), effectId) ? EffectManager::Instance()->GetDataByID(effectId)
                                                                   : nullptr;
}

// For LAN_Key the value is itself the number of a language key, so it is looked up as text and not
// formatted as an amount.
std::string TextOf(int effectId, int value) {
    return effectId == EffectId::LAN_Key ? LocalizationMgr::GetTextForKey(std::to_string(value))
                                         : Model<EffectModel>()->GetEffectValueForType(effectId, value);
}

std::string GainOf(int effectId, int value) {
    return effectId == EffectId::LAN_Key ? TextOf(effectId, value) : "+" + TextOf(effectId, value);
}

// Returns the value of an effect that begins with the next level. Plain numbers are abbreviated.
std::string NewValueOf(const Ovren::GDS::Effect& effect, int value) {
    // Depends on the order of EffectDataType: all types up to SymbolNumber count as plain numbers,
    // so a type inserted before it would be abbreviated too.
    const bool isNumber = static_cast<EffectDataType>(effect.GetType()) <= EffectDataType::SymbolNumber;
    return isNumber ? "+" + OvrenUtils::GetSymbolForNumber(int64_t{value}) : GainOf(effect.GetId(), value);
}

}  // namespace

std::vector<UpgradeResultEntity> ResultsOfBuilding(const Ovren::GDS::BuildingLevel& row) {
    std::vector<UpgradeResultEntity> results;
    const auto type = BuildingInfoModel::GetBuildingTypeForId(row.GetType());
    // An entry with fewer than two elements has no value and is skipped before its id is read.
    for (const auto& effect : row.GetEffect())
        if (const auto shown = effect.size() > 1 ? ShownEffect(*type, effect[0]) : nullptr)
            results.push_back({shown->GetName(), "", GainOf(effect[0], effect[1])});
    return results;
}

std::vector<UpgradeResultEntity> ResultsOfUpgrade(const Ovren::GDS::BuildingLevel& current,
                                                  const Ovren::GDS::BuildingLevel& next) {
    std::vector<UpgradeResultEntity> results;
    const auto type = BuildingInfoModel::GetBuildingTypeForId(next.GetType());
    const bool isUnlocking = type->GetSpecialUI() == 1;
    for (size_t i = 0; i < next.GetEffect().size(); ++i) {
        const int id = next.GetEffect()[i].empty() ? 0 : next.GetEffect()[i][0];
        const auto shown = ShownEffect(*type, id);
        if (!shown) continue;
        // Both values are looked up by effect id, so the two levels may list their effects in a
        // different order.
        const int now = BuildingInfoModel::GetEffectValue(id, current.GetEffect());
        const int then = BuildingInfoModel::GetEffectValue(id, next.GetEffect());
        const bool isText = id == EffectId::LAN_Key;
        const std::string name = isUnlocking && isText ? "UI.NextLevelUnlock" : shown->GetName();
        // Position decides what is new: if the present level has two effects and the next has
        // three, the third (i = 2) shows its whole value and no present one. For the others, 100
        // now and 150 then give a gain of 50. Without a rise the gain stays empty, unless the
        // building is an unlocking one.
        if (i >= current.GetEffect().size())
            results.push_back({shown->GetName(), "", NewValueOf(*shown, then)});
        else if (isText)
            results.push_back({name, TextOf(id, now), TextOf(id, then)});
        else
            results.push_back({name, TextOf(id, now), then > now || isUnlocking ? GainOf(id, then - now) : ""});
    }
    return results;
}

std::vector<UpgradeResultEntity> ResultsOfShip(int level) {
    constexpr size_t kMostImportant = 3;  // the window that celebrates the level shows everything
    std::vector<UpgradeResultEntity> results;
    // OpenedBy lists a new look first, then buildings and mines, land and heroes, so its order
    // decides which three remain.
    for (const UnclockType& opened : ShiplevelUpUnlockUI::OpenedBy(level))
        if (results.size() < kMostImportant) results.push_back({opened.GetTitle(), "", opened.GetName()});
    return results;
}

std::string ListGains(const std::vector<UpgradeResultEntity>& results) {
    std::string lines;
    for (const auto& [name, before, gain] : results) {
        // Text effects hold the complete old and new text, so equal strings mean that nothing
        // changes.
        if (gain.empty() || gain == before) continue;
        if (!lines.empty()) lines += '\n';
        // An amount such as "+50" means little without its effect's name, while a text stands
        // alone.
        lines += gain.starts_with('+') ? Word("UI.TextAndMore", {Word(name), gain}) : gain;
    }
    return lines;
}
