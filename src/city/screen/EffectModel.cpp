#include "city/screen/EffectModel.h"

#include "city/buildings/BuildingInfoModel.h"
#include "core/OvrenEventManager.h"
#include "gds/Effect.h"
#include "gds/ServerConfig.h"
#include "net/ModelManager.h"
#include "rules/MarchRules.h"

namespace {

bool IsBarracks(int buildType) { return buildType >= BuildType::Assault && buildType <= BuildType::Auxiliary; }

// Each kind of barracks has effects of its own beside those for all.

}  // namespace

void EffectModel::InitAddServerMsgHandler() { RegisterWebSocketHandler(&EffectModel::ReceiveEffects); }

// A push holds what has changed; it never takes an effect away.
void EffectModel::ReceiveEffects(const Msg::EffectList& list) {
    for (const auto& [id, value] : list.effects) effects_.Set(id, value);
    OvrenEventManager::SendMessage(EventName::EffectChange);
}

int EffectModel::Get(int effectId) const {
    const int32_t* value = effects_.Find(effectId);
    return value ? *value : 0;
}

int EffectModel::Shorten(int duration, int effect) {
    return static_cast<int>(std::ceil(duration / (1 + static_cast<double>(effect) / MaxPercent)));
}

int EffectModel::GetMaxMarchingQueue() const {
    return Get(MarchQueue) + ServerConfigManager::Instance()->GetInitArmyQueue();
}
int EffectModel::GetBaseRallyPlayerCount() const { return ServerConfigManager::Instance()->GetAggregationNumber(); }

int EffectModel::GetMarchSoldierNum(int baseNum, int add) const { return MarchRules::Size(baseNum, add); }

int EffectModel::GetMarchSoldierScore() const {
    return GetMarchSoldierNum(Get(MarchSoldierScore), Get(MarchSoldierScoreAdd));
}

int EffectModel::GetTrainTroopMaxNum(int buildType) const {
    return Get(TrainTroopLimit) + (IsBarracks(buildType) ? Get(buildType + TrainLimitOfBarracks) : 0);
}

int EffectModel::GetFreeSpeedUpTime(int baseVal) const { return std::max(baseVal, Get(BuildFreeSpeedUpAddition)); }

int EffectModel::GetResourceCollectBaseProduction(int resourceType) const {
    if (resourceType == kMetal) return Get(MetalCollectBaseVal);
    return resourceType == kEnergy ? Get(EnergyCollectBaseVal) : 0;
}

std::vector<int> EffectModel::GetShipEffect() const {
    std::vector<int> kinds;
    if (Get(BattleProtect) != 0) kinds.push_back(2);
    if (Get(ScoutProtect) != 0) kinds.push_back(3);
    return kinds;
}

int EffectModel::GetTrainTroopTime(int baseVal, int buildType) const {
    return Shorten(baseVal,
                   Get(TrainTroopAddition) + (IsBarracks(buildType) ? Get(buildType + TrainSpeedOfBarracks) : 0));
}

int EffectModel::GetMarchTimeEffect(int speedType) const {
    const int special = speedType == 1 ? GetYuanTime() : speedType == 2 ? GetBattleMonsterTime() : 0;
    return Get(MarchTimeAddition) + special;
}

int EffectModel::GetMarchTimeByEffVal(float baseTime, int minTime, int effVal) {
    return MarchRules::Hasten(baseTime, minTime, effVal);
}

int EffectModel::GetMarchTime(float baseTime, int minTime, int speedType) const {
    return GetMarchTimeByEffVal(baseTime, minTime, GetMarchTimeEffect(speedType));
}

int EffectModel::GetAlliacneHelpTime(int helpMinTime, int buildTime, float helpPercent) const {
    const double time = Share(AlliaceHelpTimeAddition) + buildTime * helpPercent;
    return std::max(helpMinTime, static_cast<int>(std::ceil(time)));
}

float EffectModel::GetTransportTax() const {
    return GetTransportTax(static_cast<float>(ServerConfigManager::Instance()->GetIntiTransRatio()) / 100);
}

// ---- Production

// Energy comes first among the effects, and metal among the resources.
int EffectModel::OutputEffect(int resourceType) {
    const int position = resourceType == kEnergy ? 0 : resourceType == kMetal ? 1 : resourceType - 1;
    return EnergyBaseVal + position;
}

int EffectModel::GetBaseProduction(int resourceType, int blockId) const {
    const auto row = Model<BuildingInfoModel>()->GetBuildingDataForBlockId(blockId);
    return row ? BuildingInfoModel::GetEffectValue(OutputEffect(resourceType), row->GetEffect()) : 0;
}

float EffectModel::GetEffectValue(int baseVal, int effectId) const {
    if (!Has(effectId)) return 0;
    const bool isProduction = effectId >= EnergyEffect && effectId <= PsychicEffect;
    const int share = Get(effectId) + (isProduction ? Get(AllProduction) : 0);
    return static_cast<float>(share) / MaxPercent * static_cast<float>(baseVal);
}

float EffectModel::GetEffectProduction(int resourceType, int baseVal) const {
    return GetEffectValue(baseVal, OutputEffect(resourceType) - EnergyBaseVal + EnergyEffect);
}

int EffectModel::GetBlockTotalProduction(int resourceType, int baseVal) const {
    return static_cast<int>(std::ceil(GetEffectProduction(resourceType, baseVal) + static_cast<float>(baseVal)));
}

int EffectModel::GetTotalProduction(int resourceType) const {
    static constexpr int buildings[] = {0, BuildType::MineralFactory, BuildType::Refined, BuildType::FineGoldFactory,
                                        BuildType::PowerPlant};
    int total = 0;
    for (const auto& row : Model<BuildingInfoModel>()->GetBuildingListForBuildType(buildings[resourceType]))
        total += GetBlockTotalProduction(
            resourceType, BuildingInfoModel::GetEffectValue(OutputEffect(resourceType), row->GetEffect()));
    return total;
}

double EffectModel::GetCollect(int resourceType, int baseVal) const {
    return (1 + Share(OutputEffect(resourceType) - EnergyBaseVal + EnergyCollect)) * baseVal;
}

// The last effect that a type shows is what its buildings can hold.
int EffectModel::GetResourceMaxValue(int blockId) const {
    const auto row = Model<BuildingInfoModel>()->GetBuildingDataForBlockId(blockId);
    const auto type = row ? BuildingInfoModel::GetBuildingTypeForId(row->GetType()) : nullptr;
    if (!type || type->GetEffectShow().empty()) return 0;
    const int shown = type->GetEffectShow().back();
    const int addition = type->GetAdditionShow().empty() ? 0 : type->GetAdditionShow().back();
    const int base = BuildingInfoModel::GetEffectValue(shown, row->GetEffect());
    const auto effect = addition > 0 ? EffectManager::Instance()->GetDataByID(addition) : nullptr;
    int bonus = effect && effect->GetEffectType() == 2 ? Get(addition) : 0;
    if (bonus != 0 && shown == addition) bonus -= base;
    return base + static_cast<int>(std::floor(static_cast<double>(bonus) / MaxPercent * base));
}

int EffectModel::GetDepotLimit(int resourceType, int blockId) const {
    const auto row = Model<BuildingInfoModel>()->GetBuildingDataForBlockId(blockId);
    const int effect = OutputEffect(resourceType) - EnergyBaseVal + EnergyLimit;
    return row ? static_cast<int>(std::ceil((1 + Share(DepotAddition)) *
                                            BuildingInfoModel::GetEffectValue(effect, row->GetEffect())))
               : 0;
}
