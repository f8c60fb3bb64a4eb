#pragma once
#include "net/BaseModel.h"
#include "rules/EffectId.h"
#include "rules/ResourcesType.h"
#include "rules/Shares.h"

// The player's effects: the sums of the bonuses from all sources, such as buildings, technologies and buffs.
// Percentages are in ten-thousandths: 1500 means 15 %. A bonus of 1500 divides a duration by 1.15.
class EffectModel : public BaseModel {
public:
    static constexpr int MaxPercent = kWholeShare;
    using enum EffectId::Id;
    using Effects = OrderedMap<int32_t, int32_t>;

    void InitAddServerMsgHandler() override;

    const Effects& GetEffectMap() const { return effects_; }
    int Get(int effectId) const;  // value of the effect; 0 if the player doesn't have it
    bool Has(int effectId) const { return effects_.Contains(effectId); }

    int GetEffectIntValue(int baseVal, int effectId) const { return baseVal + Get(effectId); }
    int GetAllianceHelpNum(int baseVal) const { return baseVal + Get(AllianceHelpNumAddition); }
    float GetEffectValue(int baseVal, int effectId) const;  // the bonus that a percentage adds to baseVal
    int GetBattleMonsterTime() const { return Get(BattleTimeAddition); }
    int GetYuanTime() const { return Get(YuanTimeAddition); }
    int GetCityWallLimit() const { return Get(CityWallAddition); }
    int GetCityWallRecover() const { return Get(CityWallRecoverAddition); }
    int GetInjuredLimit() const { return Get(InjuredLimitAddition); }
    int GetMaxTransportResource() const { return Get(MaxTransportResournce); }
    int GetTitanPveHp() const { return Get(TitanPveHp); }
    int GetTitanPveAttack() const { return Get(TitanPveAttack); }
    int GetMaxMarchingQueue() const;
    int GetBaseRallyPlayerCount() const;
    int GetRallyPlayerCount() const { return GetBaseRallyPlayerCount() + Get(MaxRallyPlayerCount); }
    int GetRallySoldierScore() const { return Get(RallySoldierScore); }
    int GetMarchSoldierNum(int baseNum, int add) const;
    int GetMarchSoldierScore() const;
    int GetTrainTroopMaxNum(int buildType) const;
    int GetFreeSpeedUpTime(int baseVal) const;
    int GetResourceCollectBaseProduction(int resourceType) const;
    std::vector<int> GetShipEffect() const;

    // GetBuildTime, GetResearchTime, GetTrainTroopTime and GetTreatmentTime return a duration in seconds, shortened by
    // the player's bonus.
    int GetBuildTime(int baseVal) const { return Shorten(baseVal, Get(BuildTimeAddition)); }
    int GetResearchTime(int baseVal) const { return Shorten(baseVal, Get(CutTechTime)); }
    int GetTrainTroopTime(int baseVal, int buildType) const;
    int GetTreatmentTime(int baseVal) const { return Shorten(baseVal, Get(TreatmentAddition)); }
    int GetMarchTimeEffect(int speedType) const;  // bonus on the speed of marches of this type, in ten-thousandths
    static int GetMarchTimeByEffVal(float baseTime, int minTime, int effVal);
    int GetMarchTime(float baseTime, int minTime, int speedType) const;
    int GetAlliacneHelpTime(int helpMinTime, int buildTime, float helpPercent) const;

    double GetTroopCarryEffect() const { return 1 + Share(CarryAddition); }
    int GetTroopCarry(int baseVal) const { return static_cast<int>(std::ceil(GetTroopCarryEffect() * baseVal)); }
    double GetTroopCosumeEnergy(int baseVal) const { return (1 - Share(ConsumeEnergy)) * baseVal; }
    float GetTransportTax(float baseTax) const { return baseTax - static_cast<float>(Share(TransportAddition)); }
    float GetTransportTax() const;
    double GetTransportAfterTax(int baseVal, float baseTax) const { return GetTransportTax(baseTax) * baseVal; }

    // ---- Production. Types of resources: 1 metal, 2 energy, 3 adamantium, 4 psychic.

    int GetBaseProduction(int resourceType, int blockId) const;        // the building's hourly output without bonuses
    float GetEffectProduction(int resourceType, int baseVal) const;    // the player's bonus on the output `baseVal`
    int GetBlockTotalProduction(int resourceType, int baseVal) const;  // the output `baseVal` with the player's bonus
    // Returns the hourly output of all mines of this resource, including the player's bonuses.
    int GetTotalProduction(int resourceType) const;
    // Returns `baseVal`, an output for gathering on the map, with the player's bonus.
    double GetCollect(int resourceType, int baseVal) const;
    // Patches use the following functions, one for each resource.
    int GetEnergyBaseProduction(int blockId) const { return GetBaseProduction(ResourcesType::Energy, blockId); }
    int GetMetalBaseProduction(int blockId) const { return GetBaseProduction(ResourcesType::Metal, blockId); }
    int GetAdamantiumBaseProduction(int blockId) const { return GetBaseProduction(ResourcesType::Adamantium, blockId); }
    int GetPsychicBaseProduction(int blockId) const { return GetBaseProduction(ResourcesType::Psychic, blockId); }
    float GetEnergyEffectProduction(int baseVal) const { return GetEffectProduction(ResourcesType::Energy, baseVal); }
    float GetMetalEffectProduction(int baseVal) const { return GetEffectProduction(ResourcesType::Metal, baseVal); }
    float GetAdamantiumEffectProduction(int baseVal) const {
        return GetEffectProduction(ResourcesType::Adamantium, baseVal);
    }
    float GetPsychicEffectProduction(int baseVal) const { return GetEffectProduction(ResourcesType::Psychic, baseVal); }
    int GetEnergyBlockTotalProduction(int baseVal) const {
        return GetBlockTotalProduction(ResourcesType::Energy, baseVal);
    }
    int GetMetalBlockTotalProduction(int baseVal) const {
        return GetBlockTotalProduction(ResourcesType::Metal, baseVal);
    }
    int GetAdamantiumBlockTotalProduction(int baseVal) const {
        return GetBlockTotalProduction(ResourcesType::Adamantium, baseVal);
    }
    int GetPsychicBlockTotalProduction(int baseVal) const {
        return GetBlockTotalProduction(ResourcesType::Psychic, baseVal);
    }
    int GetEnergyTotalProduction() const { return GetTotalProduction(ResourcesType::Energy); }
    int GetMetalTotalProduction() const { return GetTotalProduction(ResourcesType::Metal); }
    int GetAdamantiumTotalProduction() const { return GetTotalProduction(ResourcesType::Adamantium); }
    int GetPsychicTotalProduction() const { return GetTotalProduction(ResourcesType::Psychic); }
    double GetEnergyCollect(int baseVal) const { return GetCollect(ResourcesType::Energy, baseVal); }
    double GetMetalCollect(int baseVal) const { return GetCollect(ResourcesType::Metal, baseVal); }
    double GetAdamantiumCollect(int baseVal) const { return GetCollect(ResourcesType::Adamantium, baseVal); }
    double GetPsychicCollect(int baseVal) const { return GetCollect(ResourcesType::Psychic, baseVal); }
    int GetResourceMaxValue(int blockId) const;  // amount that the mine on this block can hold
    int GetDepotLimit(int resourceType, int blockId) const;

    // ---- Values as texts (EffectModelTexts.cpp)

    // Returns the value in the unit that the table Effect gives for it: 440 may mean 440, 4.4% or 7 minutes.
    static std::string GetEffectValueForType(int effectId, int effectVal);
    // Returns the values of effects as texts. Each element of `effects` is a pair of id and value.
    static Values GetEffectTexts(const std::vector<std::vector<int32_t>>& effects);
    // Returns the numbers for the text of a passive skill: from {0} on the bare values of its effects, from {10} on the
    // same values with their units.
    static Values GetSkillNumbers(const std::vector<std::vector<int32_t>>& effects);
    std::string GetEffectValueForId(int effectId) const {
        return Has(effectId) ? GetEffectValueForType(effectId, Get(effectId)) : "";
    }
    // Returns the player's bonus on a building's value, as the text that is shown beside this value. It is empty if
    // there is no bonus.
    std::string GetShowEffectAddVal(int baseEffectId, int addEffectId, int baseVal) const;
    Effects GetEffectsByShowType(int marchType) const;
    std::vector<int> GetEffectDisplay() const;
    static void ShowTroopStatisti(const Effects& effects);  // opens the list of an army's bonuses

private:
    void ReceiveEffects(const Msg::EffectList& list);
    int WithAllProduction(int effectId) const;
    double Share(int effectId) const { return static_cast<double>(Get(effectId)) / MaxPercent; }

    Effects effects_;
};
