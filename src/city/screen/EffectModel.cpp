/*
 * Keeps the values of the player's effects as the server pushes them, and derives limits,
 * durations and outputs from them. ReceiveEffects fills the map and then announces the change. The
 * getters read the map anew on each call, so a result that someone keeps is outdated after the
 * next push. The methods for buildings first look up the row by its block and return 0 if there is
 * none. Much of the arithmetic for marches and mines lies in MarchRules and ResourceRules.
 */
#include "city/screen/EffectModel.h"

#include "city/buildings/BuildingInfoModel.h"
#include "core/OvrenEventManager.h"
#include "gds/Effect.h"
#include "gds/ServerConfig.h"
#include "net/ModelManager.h"
#include "rules/MapRules.h"
#include "rules/MarchRules.h"
#include "rules/ResourceRules.h"

void EffectModel::InitAddServerMsgHandler() { RegisterWebSocketHandler(&EffectModel::ReceiveEffects); }

// Stores the effects from the push. An effect that the push lacks stays, so the server sends 0 for an effect that has
// ended.
void EffectModel::ReceiveEffects(const Msg::EffectList& list) {
    for (const auto& [id, value] : list.effects) effects_.Set(id, value);
    // Sent after the loop, so that listeners who read the model find the whole push stored and not
    // a part of it.
    OvrenEventManager::SendMessage(EventName::EffectChange);
}

int EffectModel::Get(int effectId) const {
    // A stored 0 and a missing effect give the same result here, but Has still returns true for
    // the stored 0.
    const int32_t* value = effects_.Find(effectId);
    return value ? *value : 0;
}

int EffectModel::GetMaxMarchingQueue() const { return MarchRules::MostMarches(Get(MarchQueue)); }
int EffectModel::GetBaseRallyPlayerCount() const { return ServerConfigManager::Instance()->GetAggregationNumber(); }

int EffectModel::GetMarchSoldierNum(int baseNum, int add) const { return MarchRules::Size(baseNum, add); }

int EffectModel::GetMarchSoldierScore() const {
    return GetMarchSoldierNum(Get(MarchSoldierScore), Get(MarchSoldierScoreAdd));
}

int EffectModel::GetTrainTroopMaxNum(int buildType) const {
    // The type of the barracks serves as an offset to the id of its own effect. The ids of these
    // effects must therefore follow the same numbering as the types of the buildings. Other
    // buildings only get the general limit.
    return Get(TrainTroopLimit) + (BuildType::IsBarracks(buildType) ? Get(buildType + TrainLimitOfBarracks) : 0);
}

// The larger value wins; the two aren't added. A base of 300 and an effect of 480 give 480.
int EffectModel::GetFreeSpeedUpTime(int baseVal) const { return std::max(baseVal, Get(BuildFreeSpeedUpAddition)); }

int EffectModel::GetResourceCollectBaseProduction(int resourceType) const {
    if (resourceType == ResourcesType::Metal) return Get(MetalCollectBaseVal);
    // Only metal and energy have a base value for gathering; other types give 0.
    return resourceType == ResourcesType::Energy ? Get(EnergyCollectBaseVal) : 0;
}

// Both kinds can apply at once, and then Shielded comes first. The list is empty if neither effect
// is active.
std::vector<int> EffectModel::GetShipEffect() const {
    std::vector<int> kinds;
    if (Get(BattleProtect) != 0) kinds.push_back(MapRules::Shielded);
    if (Get(ScoutProtect) != 0) kinds.push_back(MapRules::Veiled);
    return kinds;
}

int EffectModel::GetTrainTroopTime(int baseVal, int buildType) const {
    // The general bonus and that of the barracks are added before the time is divided once. With
    // 1000 and 500, the sum is 1500, so 1150 seconds become about 1000.
    return Shorten(baseVal, Get(TrainTroopAddition) +
                                (BuildType::IsBarracks(buildType) ? Get(buildType + TrainSpeedOfBarracks) : 0));
}

int EffectModel::GetMarchTimeEffect(int speedType) const {
    // Only reinforcing and hunting marches have a bonus of their own on top of the general one.
    const int special = speedType == MarchRules::Reinforcing ? GetYuanTime()
                        : speedType == MarchRules::Hunting   ? GetBattleMonsterTime()
                                                             : 0;
    return Get(MarchTimeAddition) + special;
}

int EffectModel::GetMarchTimeByEffVal(float baseTime, int minTime, int effVal) {
    return MarchRules::ApplySpeedBonus(baseTime, minTime, effVal);
}

int EffectModel::GetMarchTime(float baseTime, int minTime, int speedType) const {
    return GetMarchTimeByEffVal(baseTime, minTime, GetMarchTimeEffect(speedType));
}

int EffectModel::GetAlliacneHelpTime(int helpMinTime, int buildTime, float helpPercent) const {
    const double time = Share(AlliaceHelpTimeAddition) + buildTime * helpPercent;
    // Rounds up and never goes below helpMinTime. Without a bonus, a build time of 3600 at 0.01
    // gives about 36, so a minimum of 60 applies.
    return std::max(helpMinTime, static_cast<int>(std::ceil(time)));
}

float EffectModel::GetTransportTax() const {
    return static_cast<float>(AsFraction(MarchRules::TransportTax(Get(TransportAddition))));
}

// ---- Production

int EffectModel::GetBaseProduction(int resourceType, int blockId) const {
    const auto row = Model<BuildingInfoModel>()->GetBuildingDataForBlockId(blockId);
    return row ? BuildingInfoModel::GetEffectValue(ResourceRules::EffectOf(resourceType, EnergyBaseVal),
                                                   row->GetEffect())
               : 0;
}

// Returns the value of an effect. For the output of a kind of mine, this includes the bonus for all mines, but only if
// the player has a bonus for this kind, too.
int EffectModel::WithAllProduction(int effectId) const {
    // This relies on the ids of the output bonuses lying together between EnergyEffect and
    // PsychicEffect.
    const bool isProduction = effectId >= EnergyEffect && effectId <= PsychicEffect;
    // With 1000 for this kind and 500 for all mines, the result is 1500. If the effect for this
    // kind is missing, it is 0, but a stored 0 is enough to let the 500 count.
    return Get(effectId) + (isProduction && Has(effectId) ? Get(AllProduction) : 0);
}

float EffectModel::GetEffectValue(int baseVal, int effectId) const {
    // The conversion to float comes before the division; whole numbers would cut a bonus below 100
    // % to 0. A bonus of 1500 on 200 gives 30, without the 200 itself.
    return static_cast<float>(WithAllProduction(effectId)) / MaxPercent * static_cast<float>(baseVal);
}

float EffectModel::GetEffectProduction(int resourceType, int baseVal) const {
    return GetEffectValue(baseVal, ResourceRules::EffectOf(resourceType, EnergyEffect));
}

int EffectModel::GetBlockTotalProduction(int resourceType, int baseVal) const {
    return ResourceRules::HourlyOutput(baseVal, WithAllProduction(ResourceRules::EffectOf(resourceType, EnergyEffect)));
}

int EffectModel::GetTotalProduction(int resourceType) const {
    const auto mines = Model<BuildingInfoModel>()->GetBuildingDatasByTyoe(ResourceRules::BuildingOf(resourceType));
    int total = 0;
    // The bonus is applied to each mine and the whole results are added, so the total equals the
    // sum of the single mines. Without mines it stays 0.
    for (const auto& [block, row] : mines)
        total += GetBlockTotalProduction(resourceType, GetBaseProduction(resourceType, block));
    return total;
}

double EffectModel::GetCollect(int resourceType, int baseVal) const {
    // Unlike GetEffectProduction, the result includes the base: 200 with a bonus of 1500 gives
    // 230.
    return (1 + Share(ResourceRules::EffectOf(resourceType, EnergyCollect))) * baseVal;
}

int EffectModel::GetResourceMaxValue(int blockId) const {
    const auto row = Model<BuildingInfoModel>()->GetBuildingDataForBlockId(blockId);
    return row ? ResourceRules::Capacity(*row, [this](int effect) { return Get(effect); }) : 0;
}

int EffectModel::GetDepotLimit(int resourceType, int blockId) const {
    const auto row = Model<BuildingInfoModel>()->GetBuildingDataForBlockId(blockId);
    const int effect = ResourceRules::EffectOf(resourceType, EnergyLimit);
    // Rounds up after the bonus: a limit of 1001 with a bonus of 1000 is 1101.1 and becomes 1102.
    return row ? static_cast<int>(std::ceil((1 + Share(DepotAddition)) *
                                            BuildingInfoModel::GetEffectValue(effect, row->GetEffect())))
               : 0;
}
