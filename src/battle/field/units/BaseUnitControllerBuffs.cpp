#include "battle/field/BattleHeroes.h"
#include "battle/field/BattleNames.h"
#include "battle/field/units/BaseUnitController.h"
#include "battle/field/units/Buff.h"
#include "battle/field/weapons/BaseWeapon.h"
#include "battle/passive/PassiveSkillManager.h"
#include "content/AssetManager.h"
#include "core/AudioManager.h"
#include "core/OvrenDebug.h"
#include "engine/physics/Collider.h"
#include "gds/FightBuff.h"

namespace {

// The id of a healing hero, and the first and the last id of this hero's buffs. These buffs always heal by this hero's
// attributes, whichever unit has cast them.
constexpr int kHealer = 20021, kFirstOfHealer = 3901, kLastOfHealer = 3909;

}  // namespace

void BaseUnitController::AddBuff(int buffId, const Handle<BaseUnitController>& from) {
    const auto row = FightBuffManager::Instance()->GetDataByID(buffId);
    if (!row || !IsLive()) return;
    const Handle<SceneObject> parent = figure ? figure : Handle<SceneObject>(&Owner());
    auto effect = BattleNames::Create(row->GetEffectName(), AssetManager::Skill_PATH, parent);
    if (!effect) effect = SceneObject::Create("buff", parent);
    effect->SetActive(false);
    if (const auto insignia = effect->FindInside("insignia"); insignia && !isLeader) insignia->SetActive(false);
    PlaceBuff(*effect, row->GetAttackActionName());
    const auto buff = effect->GetOrAddComponent<RTS::Buff>();
    if (const auto look = effect->GetComponent<BuffRoot>()) look->PlayEffect(*this);
    buff->controller = this;
    buff->from = from;
    buff->Info = {BattleNames::Thousandths(row->GetDelay()), BattleNames::Thousandths(row->GetTime())};
    buff->OnFinish = {this, &BaseUnitController::RemoveBuff};
    buff->Init(buffId);
    if (BattleNames::IsGiven(row->GetActionName())) TakeAnimator(row->GetActionName());

    auto& instances = buffDict[buffId];
    if (!instances.empty() && static_cast<int>(instances.size()) >= row->GetStackCount()) {
        // The buff already has as many instances as the tables allow, so the oldest one is removed from the list. Its
        // visible effect plays to its end.
        instances.front()->OnFinish = nullptr;
        instances.erase(instances.begin());
        tempBuffShield.Remove(buffId);
    }
    instances.push_back(buff);
    UpdateBuff();
    passiveSkillManager->AddBuffNotify(buffId);
}

void BaseUnitController::PlaceBuff(SceneObject& effect, const std::string& point) const {
    effect.SetLocalScale({GetModelRadius(), GetModelHeight(), GetModelRadius()});
    effect.SetLocalPosition({Body().center.x, 0, Body().center.z});
    if (!BattleNames::IsGiven(point)) return;
    if (const auto place = GetAttackPointGoForName(point)) effect.SetParent(place);
}

// Ends the buff as soon as one of its instances ends. The effects of the other instances play to their end, and then
// call this function again.
void BaseUnitController::RemoveBuff(int buffId) {
    buffDict.erase(buffId);
    tempBuffShield.Remove(buffId);
    UpdateBuff();
    const auto row = FightBuffManager::Instance()->GetDataByID(buffId);
    if (row->GetActionName() != UnitBehaviorStateController::NameOf(BehaviorStateName::Conk)) return;
    ResumeBattle();  // also resumes a fallen hero, who will come back to life
    if (IsLive() && GetCurrentAnimatorStateName() == BehaviorStateName::Conk)
        PlayFighterAnimator(BehaviorStateName::Idle);
}

// Recalculates the unit's values from all its buffs. Each buff counts once, however many instances it has.
void BaseUnitController::UpdateBuff() {
    injuryReduction = lifeStealRate = 0;
    isInvisible = false;
    // Changes by all buffs: `range` in world units, the others in per cent.
    int move = 0, attack = 0, range = 0, pace = 0;
    for (const auto& [id, instances] : buffDict) {
        const auto row = FightBuffManager::Instance()->GetDataByID(id);
        move += row->GetMoveRate();
        attack += row->GetAttackRate();
        range += row->GetRangeAdd() / 1000;
        pace += row->GetAttackIntervalRate();
        injuryReduction += row->GetInjuryReduction();
        lifeStealRate += row->GetLifeStealRate();
        isInvisible |= row->GetCantLock();
        if (row->GetShield() > 0 && !tempBuffShield.Contains(id))
            tempBuffShield.Set(id, static_cast<float>(row->GetShield()));
    }
    ModifyAnimatorMoveSpeed(static_cast<float>(move));
    RefreshShieldAndHealth(0);
    if (!weapon) return;
    const float faster = 1 + static_cast<float>(pace) / 100;
    weapon->attackDamageModifier = weapon->attackDamage * (1 + static_cast<float>(attack) / 100);
    weapon->attackIntervalModifier = weapon->attackInterval / std::max(faster, 1.f);
    weapon->attacRangeModify = weapon->attackRange + static_cast<float>(range);
    // The sight is at least kSight: a unit that sees less would march up to the enemy's base and never find it.
    weapon->lookRange = std::max(2 * weapon->attacRangeModify, BaseWeapon::kSight);
    weapon->CheckSpheres();
    ModifyAnimatorAttackSpeed(static_cast<float>(pace));
}

// Heals the unit by a buff. A hero is healed according to the hero's own attributes. Troops have no attributes, so
// those of `from` count, the unit that has cast the buff.
void BaseUnitController::CheckAddBlood(int buffId, const Handle<BaseUnitController>& from) {
    const auto row = FightBuffManager::Instance()->GetDataByID(buffId);
    if (row->GetAddBloodRate() == 0 || !IsLive()) return;
    std::array<float, 4> healing = isHero || !from ? attributes : from->attributes;
    if (buffId >= kFirstOfHealer && buffId <= kLastOfHealer) healing = AttributesOf(*FindHero(kHealer, 1));

    const auto main = static_cast<size_t>(row->GetMainAttribute() - 1);
    const float base = main < healing.size() ? healing[main] * static_cast<float>(row->GetAddBloodRate()) / 100 : 0;
    const float ratio = GetSkillRatio(healing), heal = base * (1 + ratio);
    OvrenDebug::Log(fmt::format("addBloodValue: {} damRatio: {} result: {}", base, ratio, heal));
    health = std::min(health + heal, maxHealth);
    RefreshShieldAndHealth(0);
}
