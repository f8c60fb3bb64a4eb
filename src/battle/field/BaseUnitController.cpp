/*
 * Holds what fighting units share: their numbers, the look of their model, their strikes and what
 * stops them. The Init methods come first, as they fill the animator, the action effects and the
 * two groups of strikes that the others read. Playing a state goes through PlayFighterAnimator,
 * which also shows the effects tied to that state. Skills, stuns and throws halt the unit with
 * PauseBattle.
 */
#include "battle/field/BaseUnitController.h"

#include <glm/geometric.hpp>

#include "battle/field/ActionEffectConfig.h"
#include "battle/field/BaseWeapon.h"
#include "battle/field/BattleNames.h"
#include "battle/field/HpController.h"
#include "battle/field/PassiveSkillManager.h"
#include "battle/field/UnitAction.h"
#include "battle/field/UnitAttackConfigModel.h"
#include "battle/field/UnitModelConfig.h"
#include "content/AssetManager.h"
#include "core/OvrenObjectPool.h"
#include "engine/Dice.h"
#include "engine/motion/Animator.h"
#include "engine/motion/Tweener.h"
#include "engine/physics/Collider.h"
#include "engine/render/MeshRenderer.h"
#include "gds/EffectConfig.h"
#include "gds/ServerConfig.h"
#include "gds/UnitAttackConfig.h"
#include "net/ModelManager.h"

BIND(BaseUnitController, isBase, attackSphere, lookSphere, hpController, heroFlag)

static constexpr float kThrownFor = 1;  // seconds

BaseUnitController::BaseUnitController()
    : passiveSkillManager(MakeRef<PassiveSkillManager>(*this)), unitAction(MakeRef<UnitAction>(*this)) {}

float BaseUnitController::GetAttribute(int mainAttribute) const {
    // 0 and negative numbers wrap round to huge indexes, so the one comparison below turns them
    // away together with 5 and more.
    const auto index = static_cast<size_t>(mainAttribute - 1);
    return index < attributes.size() ? attributes[index] : 0;
}

float BaseUnitController::GetSkillRatio(const std::array<float, 4>& attributes) {
    const auto& weights = ServerConfigManager::Instance()->GetSkillRatioAttribute();
    float ratio = 0;
    // Weights are ten-thousandths: an attribute of 200 with a weight of 50 adds 1. The shorter of
    // the two lists sets the end.
    for (size_t i = 0; i < std::min(attributes.size(), weights.size()); ++i)
        ratio += attributes[i] * static_cast<float>(weights[i]) / 10000;
    return ratio;
}

CapsuleCollider& BaseUnitController::Body() const {
    // Looked up at the first use and then kept. The unit must have a capsule, as the result is not
    // checked.
    if (!col) col = GetComponent<CapsuleCollider>();
    return *col;
}

float BaseUnitController::GetModelRadius() const { return Body().radius; }
float BaseUnitController::GetModelHeight() const { return Body().height; }

// ---- Its model ----

void BaseUnitController::InitFightAnimator() {
    mFighterAnimator = MakeRef<UnitBehaviorStateController>(GetComponentInChildren<Animator>(true));
    // The other half of PlaySkillAnimator: leaving the skill's state lifts the pause that it set.
    mFighterAnimator->onExit = {this, [this](BehaviorStateName state) {
                                    if (state == BehaviorStateName::Skill_One) ResumeBattle();
                                }};
}

BehaviorStateName BaseUnitController::GetCurrentAnimatorStateName() const {
    return mFighterAnimator ? mFighterAnimator->GetCurrentStateName() : BehaviorStateName::Idle;
}

void BaseUnitController::PlayFighterAnimator(BehaviorStateName state) {
    if (!mFighterAnimator) return;
    // Several effects may belong to one state, and all of them are shown.
    for (const auto& effect : actionEffect)
        if (BattleNames::IsSame(effect->GetActName(), UnitBehaviorStateController::NameOf(state)))
            ShowActionEffect(*effect);
    mFighterAnimator->StartPlayAnimator(state);
}

void BaseUnitController::PlaySkillAnimator() {
    PauseBattle();
    PlayFighterAnimator(BehaviorStateName::Skill_One);
}

void BaseUnitController::InitActionEffect(const std::vector<int32_t>& effects) {
    // Numbers without a row are skipped. Rows are added to those already there, so a second call
    // would list them twice.
    for (const int32_t effect : effects)
        if (const auto row = EffectConfigManager::Instance()->GetDataByID(effect)) actionEffect.push_back(row);
}

void BaseUnitController::ShowActionEffect(const Ovren::GDS::EffectConfig& effect) {
    const auto socket = GetAttackPointGoForName(effect.GetSocketName());
    if (!socket) return LogError("{} has no {} for an effect", Owner().Name(), effect.GetSocketName());
    // Former effects go before the new one is spawned on the same socket, or it would be removed
    // with them.
    if (!effect.GetCoexist())
        for (const auto& former : socket->GetComponentsInChildren<ActionEffectConfig>(true)) former->Owner().Destroy();
    const auto shown =
        OvrenObjectPool::Spawn<ActionEffectConfig>(effect.GetEffectName(), effect.GetEffectPath(), socket);
    if (!shown) return;
    // It has taken its place at the socket; now it is let go there and no longer moves with the
    // unit.
    if (!effect.GetIfFollow()) shown->Owner().SetParent(nullptr, Keep::World);
    // The table has milliseconds: 1500 becomes 1.5 seconds.
    shown->StartPlay(static_cast<float>(effect.GetDelay()) / 1000);
}

Handle<SceneObject> BaseUnitController::GetAttackPointGoForName(std::string_view name) const {
    Handle<SceneObject> found;
    // The search does not stop at the first match, so a later model's part wins over an earlier
    // one of the same name.
    for (const auto& config : modelConfigs)
        if (const auto point = config->Find(name)) found = point;
    return found;
}

SceneObject& BaseUnitController::GetDamagePoint() const {
    // A random point of the first model that has some; without any, the unit itself, so the caller
    // gets an object either way.
    for (const auto& config : modelConfigs)
        if (!config->damagePoint.empty()) return *Dice::PickFrom(config->damagePoint);
    return Owner();
}

void BaseUnitController::PutOn(const Ref<Material>& material) {
    for (const auto& part : Owner().GetComponentsInChildren<SkinnedMeshRenderer>(true)) {
        if (part->Materials().empty()) part->AddMaterial(nullptr);  // its usual look stays below
        part->AddMaterial(material);
    }
}

void BaseUnitController::TakeOff(const Ref<Material>& material) {
    for (const auto& part : Owner().GetComponentsInChildren<SkinnedMeshRenderer>(true)) {
        auto materials = part->Materials();
        // Compares references, so it must be the very material that PutOn was given. The empty
        // entry for the usual look stays.
        std::erase(materials, material);
        part->SetMaterials(std::move(materials));
    }
}

void BaseUnitController::ShowFresnelMat(Color color, float alpha) {
    // Later calls only change the values below and add no second layer. If loading fails, the next
    // call tries again.
    if (!fresnelMat_) {
        const auto shine =
            AssetManager::Instance()->LoadMaterial("ef_Mat_Fresnel_Notice", AssetManager::Art_EffectMaterial_Path);
        if (!shine) return;
        // A copy of its own, so that colour and alpha do not change for others who use the loaded
        // material.
        fresnelMat_ = shine->Copy();
        PutOn(fresnelMat_);
    }
    fresnelMat_->values.Set("_MainTex_Color", color);
    fresnelMat_->values.Set("_Alpha", alpha);
}

void BaseUnitController::RemoveFresnelMat() {
    // The field is emptied in the same step, so a second call does nothing and the next shine
    // starts with a new copy.
    if (fresnelMat_) TakeOff(std::exchange(fresnelMat_, nullptr));
}

// ---- Its strikes ----

void BaseUnitController::InitAttackConfigs() {
    for (const auto& row : Model<UnitAttackConfigModel>()->GetUnitAttackConfigsForId(id)) {
        // State 0 goes to the usual strikes and 1 to those of rage; rows with other states are
        // left out.
        if (row->GetAttChangeState() < 0 || row->GetAttChangeState() > 1) continue;
        AttackGroup& attacks = row->GetAttChangeState() == 0 ? attackNameGroup : attackRageNameGroup;
        if (!attacks.Contains(row->GetAttackActionName())) attacks.Set(row->GetAttackActionName(), {});
        attacks[row->GetAttackActionName()].push_back(row);
    }
}

const BaseUnitController::Strikes* BaseUnitController::GetAttackConfigForAttackName(std::string_view attackName) const {
    const std::string name(attackName);
    const Strikes* usual = attackNameGroup.Find(name);
    // A name in both groups gives the usual strikes; a name in neither gives null.
    return usual ? usual : attackRageNameGroup.Find(name);
}

float BaseUnitController::GetAttackSpeed() const { return mFighterAnimator ? mFighterAnimator->GetAttackSpeed() : 1; }

void BaseUnitController::InitAnimatorAttackSpeed(float speed) {
    // Needs the weapon and the animator, neither of which is checked. Both get the same speed, so
    // that blows and movements keep pace.
    startAttackSpeed_ = speed;
    weapon->attackSpeed = speed;
    mFighterAnimator->SetAttackSpeed(speed);
}

void BaseUnitController::ModifyMoveSpeed(float percent) {
    if (mFighterAnimator) mFighterAnimator->ModifyMoveSpeed(percent);
}

// ---- What stops it ----

void BaseUnitController::PauseBattle() {
    // A flag and not a count, so pauses that overlap are not told apart.
    pauseFixUpdate = true;
    StopMove();
}

void BaseUnitController::TakeAnimator(std::string_view animationName, Vector3 from, float distance) {
    // The dead are neither stunned nor thrown, nor do they play the state.
    if (!IsLive()) return;
    const BehaviorStateName state = UnitBehaviorStateController::TransferStateName(animationName);
    PlayFighterAnimator(state);
    if (state == BehaviorStateName::Conk) PauseBattle();
    if (state != BehaviorStateName::Fall) return;
    PauseBattle();
    Vector3 way = Owner().Position() - from;
    // Thrown along the ground only. From (0, 0, 0) with a distance of 10, a unit at (3, 5, 4) has
    // a way of length 5, which becomes (6, 0, 8), and it lands at (9, 5, 12).
    way.y = 0;
    const float length = glm::length(way);
    // A unit exactly at the centre has no direction, and dividing by 0 would spoil its position.
    // It stays there, but is still held for the full time.
    if (length > 0) way *= distance / length;
    // The end of the flight lifts the pause set above.
    Tweener::Move(&Owner(), Owner().Position() + way, kThrownFor).OnComplete(this, &BaseUnitController::ResumeBattle);
}
