#include "rules/MarchRules.h"

#include "gds/Army.h"
#include "gds/CollectPoint.h"
#include "gds/Effect.h"
#include "gds/HeroCombo.h"
#include "gds/ServerConfig.h"
#include "gds/UnactiveSkill.h"
#include "rules/EffectId.h"
#include "rules/HeroValues.h"
#include "rules/MapRules.h"
#include "rules/Shares.h"

namespace MarchRules {

namespace {

enum ShowType { kNoShow = -1, kAttack = 1, kRally = 2, kGarrison = 3, kFirstGathering = 4, kHunt = 9 };

}  // namespace

int ShowTypeOf(Msg::MarchType type, int nodeType, int cid, bool isRally) {
    if (type == Msg::MarchType::Union || (type == Msg::MarchType::Battle && isRally))
        return nodeType == MapRules::GroupBoss ? kHunt : kRally;
    if (type == Msg::MarchType::Battle)
        return nodeType == MapRules::Monster || nodeType == MapRules::Boss ? kHunt : kAttack;
    if (type == Msg::MarchType::YuanSolider) return kGarrison;
    const auto deposit = type == Msg::MarchType::Collect ? CollectPointManager::Instance()->GetDataByID(cid) : nullptr;
    return deposit ? (deposit->GetType() - 2) % 5 + kFirstGathering : kNoShow;
}

void AddEffect(Effects& sums, int effect, int value, int showType) {
    const auto row = EffectManager::Instance()->GetDataByID(effect);
    if (!row || std::ranges::count(row->GetEffectShow(), showType) == 0) return;
    const int32_t* before = sums.Find(effect);
    sums.Set(effect, (before ? *before : 0) + value);
}

void AddSkills(Effects& sums, const std::vector<int32_t>& skills, int showType) {
    for (const int id : skills) {
        const auto skill = UnactiveSkillManager::Instance()->GetDataByID(id);
        if (!skill || skill->GetNeedOfficial() != 0) continue;
        for (const auto& effect : skill->GetEffect())
            if (effect.size() > 1) AddEffect(sums, effect[0], effect[1], showType);
    }
}

void AddCombo(Effects& sums, const std::vector<int32_t>& heroes, int showType) {
    const auto combo = HeroValues::ComboOf(heroes);
    if (!combo) return;
    for (const auto& effect : combo->GetEffect())
        if (effect.size() > 1) AddEffect(sums, effect[0], effect[1], showType);
}

int Size(int base, int bonus) {
    return base + static_cast<int>(std::ceil(static_cast<double>(bonus) * base / kWholeShare));
}

int64_t Load(const Soldiers& soldiers, int bonus) {
    int64_t load = 0;
    for (const auto& [id, count] : soldiers)
        if (const auto kind = ArmyManager::Instance()->GetDataByID(id); kind && count > 0)
            load += int64_t{count} * kind->GetCarry();
    return static_cast<int64_t>(std::ceil((AsFraction(bonus) + 1) * static_cast<double>(load)));
}

int TransportTax(int lowerBy) {
    const int plain = ServerConfigManager::Instance()->GetIntiTransRatio() * (kWholeShare / 100);
    return std::clamp(plain - lowerBy, 0, kWholeShare);
}

int MostMarches(int effect) {
    const auto config = ServerConfigManager::Instance();
    return std::min(config->GetArmyQueueMax(), config->GetInitArmyQueue() + effect);
}

int SlowestSpeed(const Soldiers& soldiers) {
    int speed = INT32_MAX;
    for (const auto& [id, count] : soldiers)
        if (const auto kind = ArmyManager::Instance()->GetDataByID(id); kind && count > 0)
            speed = std::min(speed, kind->GetWorldMove());
    return speed;
}

SpeedKind SpeedKindOf(Msg::MarchType type, int nodeType) {
    if (type == Msg::MarchType::YuanSolider) return Reinforcing;
    return MapRules::IsBeast(nodeType) ? Hunting : Ordinary;
}

std::vector<int32_t> SpeedEffectsOf(int speedKind) {
    if (speedKind == Reinforcing) return {EffectId::MarchTimeAddition, EffectId::YuanTimeAddition};
    if (speedKind == Hunting) return {EffectId::MarchTimeAddition, EffectId::BattleTimeAddition};
    return {EffectId::MarchTimeAddition};
}

int PlainSeconds(int mapSize, const Msg::WPoint& from, const Msg::WPoint& to, int speed) {
    const auto land = MapRules::BlackLand(mapSize);
    const float black = land ? MapRules::LengthIn(*land, from, to) : 0;
    const int ratio = std::max(ServerConfigManager::Instance()->GetBlackLandRatio(), 1);
    const float way = MapRules::Distance(from, to) + black * static_cast<float>(ratio - 1);
    return static_cast<int>(way / static_cast<float>(std::max(speed, 1)) * 100);
}

int ApplySpeedBonus(float seconds, int shortest, int speedEffect) {
    return std::max(shortest, static_cast<int>(std::ceil(seconds / (1 + AsFraction(speedEffect)))));
}

int Magnify(int seconds, int speedKind) {
    const auto& percents = ServerConfigManager::Instance()->GetMarchingTimeMagnification();
    if (percents.size() > Hunting)
        seconds = static_cast<int>(std::ceil(static_cast<float>(seconds * percents.at(speedKind)) * 0.01f));
    return std::max(seconds, kShortest);
}

int Seconds(int plainSeconds, int speedEffect, int speedKind, bool isToGroupBoss) {
    const int seconds = ApplySpeedBonus(static_cast<float>(plainSeconds), kShortest, speedEffect);
    return Magnify(isToGroupBoss ? (seconds + 2) / 3 : seconds, speedKind);
}

}  // namespace MarchRules
