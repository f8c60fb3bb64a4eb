#include "battle/passive/PassiveSkillManager.h"

#include "battle/field/units/BaseUnitController.h"
#include "battle/passive/RTSManager.h"
#include "core/OvrenUtils.h"
#include "engine/Dice.h"
#include "gds/FightSkill.h"

namespace {

// Values of the column TargetType: the skill is cast at its own unit, or at a friend. With the values 1 to 4, it needs
// an enemy that it can reach.
constexpr int kItself = 0, kFriend = 5;
constexpr size_t kRadius = 2;  // index in the column SkillValue of the maximum distance to the target

}  // namespace

void PassiveSkillManager::InitPassiveSkillData(const std::vector<int32_t>& skillIds) {
    passiveSkillList.clear();
    for (const int32_t id : skillIds)
        if (const auto skill = FightSkillManager::Instance()->GetDataByID(id)) passiveSkillList.push_back(skill);
}

std::vector<PassiveSkillManager::Skill> PassiveSkillManager::GetPassiveSkillForType(
    SkillTriggerType triggerType) const {
    std::vector<Skill> found;
    for (const Skill& skill : passiveSkillList)
        if (skill->GetTriggerType() == static_cast<int>(triggerType)) found.push_back(skill);
    return found;
}

// ---- The triggers of passive skills ----

template <class Condition>
void PassiveSkillManager::CastSkillsFor(Trigger trigger, const Condition& isMeant) {
    for (const Skill& skill : GetPassiveSkillForType(trigger))
        if (isMeant(*skill)) UsePassiveSkill(*skill);
}

void PassiveSkillManager::CastSkillsFor(Trigger trigger) {
    CastSkillsFor(trigger, [](const auto&) { return true; });
}

void PassiveSkillManager::UseAutoReleaseSkill() { CastSkillsFor(Trigger::Start); }
void PassiveSkillManager::AttackNotify() { CastSkillsFor(Trigger::Attack); }
void PassiveSkillManager::UseSkillNotify() { CastSkillsFor(Trigger::Skill); }

void PassiveSkillManager::DamageNotify(AttackMode mode) {
    const float left = selfUnit.GetHealthRatio() * 100;
    if (selfUnit.IsLive())
        CastSkillsFor(Trigger::LowHealth,
                      [&](const auto& skill) { return left < static_cast<float>(skill.GetHPLow()); });
    if (mode == AttackMode::NormalAttack) CastSkillsFor(Trigger::NormalHit);
}

void PassiveSkillManager::AddBuffNotify(int buffId) {
    CastSkillsFor(Trigger::Buff, [&](const auto& skill) { return skill.GetHaveBUFF() == buffId; });
}

// ---- Casting ----

void PassiveSkillManager::UsePassiveSkill(const Ovren::GDS::FightSkill& skill) {
    if (casting_.contains(skill.GetID()) || !JudgmentSkillCD(skill) || !JudgmentSkillRate(skill)) return;
    const auto position = JudgmentRangeTarget(skill);
    if (!position) return;
    casting_.insert(skill.GetID());
    RTSManager::GetInstance()->UseSkill(skill, selfUnit, *position);
    casting_.erase(skill.GetID());
}

// Returns whether the skill's cooldown is over. If so, starts the next cooldown, even if the skill then isn't cast.
// Cooldowns follow the device's clock, even while the battle is paused.
bool PassiveSkillManager::JudgmentSkillCD(const Ovren::GDS::FightSkill& skill) {
    if (skill.GetTriggerCD() < 1) return true;
    const int64_t now = OvrenUtils::GetCurrentTimeStamp();
    const auto [last, isFirst] = skillCD.try_emplace(skill.GetID(), now);
    if (!isFirst && now - last->second <= skill.GetTriggerCD()) return false;
    last->second = now;
    return true;
}

bool PassiveSkillManager::JudgmentSkillRate(const Ovren::GDS::FightSkill& skill) {
    return Dice::Roll(1, 100) < skill.GetTriggerRate();
}

// Returns the place where the skill is cast, or nothing if it has no target.
std::optional<Vector3> PassiveSkillManager::JudgmentRangeTarget(const Ovren::GDS::FightSkill& skill) const {
    const int wanted = skill.GetTargetType();
    const Vector3 here = selfUnit.Owner().Position();
    if (wanted == kItself) return here;
    const auto canReach = [&](const BaseUnitController& unit) {
        return OvrenUtils::IsAttackTargetType(unit.moveType, wanted);
    };
    if (const auto& target = selfUnit.targetController; target && canReach(*target)) return target->Owner().Position();

    const auto& values = skill.GetSkillValue();
    const float radius = values.size() > kRadius ? static_cast<float>(values[kRadius]) : 0;
    for (const auto& unit : FindUnitsAround(here, radius)) {
        const bool isFriend = unit->group == selfUnit.group;
        if (wanted == kFriend ? isFriend : !isFriend && canReach(*unit)) return unit->Owner().Position();
    }
    return std::nullopt;
}
