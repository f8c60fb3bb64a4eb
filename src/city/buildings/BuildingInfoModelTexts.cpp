#include "city/buildings/BuildingInfoModel.h"
#include "city/screen/EffectModel.h"
#include "core/OvrenUtils.h"
#include "gds/Effect.h"
#include "net/ModelManager.h"
#include "rules/EffectId.h"
#include "rules/Shares.h"
#include "ui/text/LocalizationMgr.h"

namespace {

int EffectTypeOf(int effectId) {
    const auto row = EffectManager::Instance()->GetDataByID(effectId);
    return row ? row->GetType() : -1;
}

// Returns what the player's bonuses add to a building's value, to be shown beside it. A percentage of a plain value is
// calculated from the value of each level, so it grows with the level. Other bonuses are the same for all levels.
std::string AdditionText(const EffectModel& effects, int shown, int addition, int value, int currentValue) {
    if (addition <= 0) return "";
    switch (EffectTypeOf(shown)) {
        case 0:
        case 1: return effects.GetShowEffectAddVal(shown, addition, EffectTypeOf(addition) == 2 ? value : currentValue);
        case 2: return effects.GetShowEffectAddVal(shown, addition, currentValue);
        default: return "";
    }
}

}  // namespace

std::vector<BuildInfoDesc> BuildingInfoModel::GetMoreBuildInfo(int buildType, int blockId) const {
    std::vector<BuildInfoDesc> levels;
    const TypeRow type = GetBuildingTypeForId(buildType);
    if (!type) return levels;
    // `current` is nothing while the building's first level is being built.
    const BuildingRow current = GetBuildingDataForBlockId(blockId);
    const int currentLevel = current ? current->GetLevel() : 0;
    const auto effects = Model<EffectModel>();
    const auto &shown = type->GetEffectShow(), &additions = type->GetAdditionShow();

    for (int level = 1; level <= type->GetMaxLevel(); ++level) {
        const auto row =
            BuildingLevelManager::Instance()->GetDataByID(OvrenUtils::GetBuldingLevelIdForBuildType(buildType, level));
        if (!row) continue;
        BuildInfoDesc desc{currentLevel, {std::to_string(row->GetLevel()), std::to_string(row->GetPower())}};
        for (size_t i = 0; i < shown.size(); ++i) {
            if (shown[i] < 1) continue;  // 0 in the column EffectShow stands for "no effect"
            int value = GetEffectValue(shown[i], row->GetEffect());
            const int addition = i < additions.size() ? additions[i] : 0;
            if (buildType == BuildType::Warehouse)
                value += static_cast<int>(static_cast<float>(effects->Get(EffectModel::DepotAddition)) / kWholeShare *
                                          value);
            if (shown[i] == EffectId::LAN_Key) {
                desc.infoList.push_back(value < 1 ? "" : LocalizationMgr::GetTextForKey(std::to_string(value)));
                continue;
            }
            const std::string text = effects->GetEffectValueForType(shown[i], value);
            const std::string bonus = AdditionText(*effects, shown[i], addition, value,
                                                   current ? GetEffectValue(shown[i], current->GetEffect()) : 0);
            desc.infoList.push_back(
                bonus.empty() ? text : LocalizationMgr::GetTextForKey("UI.BuildingInfoBuff", {text, bonus}));
        }
        levels.push_back(std::move(desc));
    }
    return levels;
}
