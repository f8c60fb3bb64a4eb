#pragma once

class BaseUnitController;
enum class AttackMode : int32_t;
namespace Ovren::GDS {
class FightSkill;
}

enum class SkillTriggerType : int32_t {
    Aimed = 12,                // the player aims the skill; a tap also casts it
    ActiveCurrentTarget = 16,  // hits the caster's current enemy, wherever the player aims
    Start = 20,
    LowHealth = 21,
    Attack = 22,
    NormalHit = 23,
    Skill = 24,
    Buff = 25,
};

// A unit's skills that fire by themselves: when it enters, strikes, is hurt, casts or gets a buff.
class PassiveSkillManager : public Object {
public:
    explicit PassiveSkillManager(BaseUnitController& unit) : selfUnit(unit) {}
    // Stores the skills with these ids; ids without a table row are left out.
    void InitPassiveSkillData(const std::vector<int32_t>& skillIds);

    std::vector<Ref<Ovren::GDS::FightSkill>> GetPassiveSkillForType(SkillTriggerType triggerType) const;

    void UseAutoReleaseSkill();  // casts the skills that fire when the unit enters the field
    void DamageNotify(AttackMode mode);
    void AttackNotify();
    void UseSkillNotify();
    void AddBuffNotify(int buffId);

private:
    using Skill = Ref<Ovren::GDS::FightSkill>;
    using Trigger = SkillTriggerType;

    template <class Condition>
    void CastSkillsFor(Trigger trigger, const Condition& isMeant);
    void CastSkillsFor(Trigger trigger);
    void UsePassiveSkill(const Ovren::GDS::FightSkill& skill);
    bool JudgmentSkillCD(const Ovren::GDS::FightSkill& skill);
    static bool JudgmentSkillRate(const Ovren::GDS::FightSkill& skill);
    std::optional<Vector3> JudgmentRangeTarget(const Ovren::GDS::FightSkill& skill) const;

    BaseUnitController& selfUnit;
    std::vector<Skill> passiveSkillList;
    // When each skill's last cooldown began, as a timestamp in seconds; key: id of the skill.
    std::map<int, int64_t> skillCD;
    std::set<int> casting_;  // ids of the skills being cast, which can't trigger themselves again
};
