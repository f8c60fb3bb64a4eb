/*
 * Holds what units have in common: the parts of the model, animations with their effects, the
 * tables of strikes, and pauses. Requests for battle steps are counted and carried out a frame
 * later through Step, which a derived class supplies. InitFightAnimator must fill
 * mFighterAnimators before InitAnimator binds its entries or a speed is set, because a loop over
 * an empty list does nothing. Animations, facing and glow also involve the sub-unit, so it has to
 * be in place first.
 */
#include "battle/field/units/BaseUnitController.h"

#include "battle/field/BattleNames.h"
#include "battle/field/OvrenRTSManager.h"
#include "battle/field/UnitAttackConfigModel.h"
#include "battle/field/looks/ActionEffectConfig.h"
#include "battle/field/looks/BaseSubUnit.h"
#include "battle/field/looks/HpController.h"
#include "battle/field/looks/UnitModelConfig.h"
#include "battle/field/units/UnitAction.h"
#include "battle/field/weapons/BaseWeapon.h"
#include "battle/passive/PassiveSkillManager.h"
#include "content/AssetManager.h"
#include "core/OvrenObjectPool.h"
#include "engine/Dice.h"
#include "engine/motion/Animator.h"
#include "engine/physics/Collider.h"
#include "engine/physics/Physics.h"
#include "engine/render/MeshRenderer.h"
#include "gds/EffectConfig.h"
#include "gds/ServerConfig.h"
#include "gds/UnitAttackConfig.h"
#include "net/ModelManager.h"

BIND(BaseUnitController, isBase, attackSphere, lookSphere, figure, hpController, heroFlag)

static constexpr float kThrownFor = 1;  // seconds for which a unit moves when it is thrown back
static constexpr int kBarSegments = 5;

BaseUnitController::BaseUnitController()
    : passiveSkillManager(MakeRef<PassiveSkillManager>(*this)), unitAction(MakeRef<UnitAction>(*this)) {}

const std::string& BaseUnitController::MyKey() {
    if (myKey.empty()) myKey = fmt::format("{}_{}_{}", group, team, saveKey);
    return myKey;
}

void BaseUnitController::OvrenFixedUpdate() {
    if (IsActive()) ++stepsAsked_;
}

void BaseUnitController::OnFrame() {
    // The inner exchange empties the requests; the outer one makes them due and returns those that
    // were due before. With two requests before the first frame, that frame makes no step and the
    // second makes two. Requests that come in during Step wait as well.
    for (int steps = std::exchange(stepsDue_, std::exchange(stepsAsked_, 0)); steps > 0; --steps) Step();
}

float BaseUnitController::GetAttribute(int mainAttribute) const {
    // A number of 0 becomes a huge index through the unsigned type, so one comparison rejects it
    // along with numbers that are too large.
    const auto index = static_cast<size_t>(mainAttribute - 1);
    return index < attributes.size() ? attributes[index] : 0;
}

float BaseUnitController::GetSkillRatio(const std::array<float, 4>& attributes) {
    const auto& weights = ServerConfigManager::Instance()->GetSkillRatioAttribute();
    float ratio = 0;
    // The weights are in ten-thousandths: an attribute of 200 with a weight of 50 adds 1. Surplus
    // attributes or weights are ignored.
    for (size_t i = 0; i < std::min(attributes.size(), weights.size()); ++i)
        ratio += attributes[i] * static_cast<float>(weights[i]) / 10000;
    return ratio;
}

CapsuleCollider& BaseUnitController::Body() const {
    if (!col) col = GetComponent<CapsuleCollider>();
    return *col;
}

float BaseUnitController::GetModelRadius() const { return Body().radius; }
float BaseUnitController::GetModelHeight() const { return Body().height; }

// ---- The unit's model ----

// Replaces the placeholder for the health bar, which comes with the unit's model, with a real bar of the same position
// and size.
void BaseUnitController::InitUI() {
    // Kept because hpController is about to point to the new bar, while position and size still
    // come from the placeholder. That one is hidden and not destroyed, so `measure` stays valid.
    const Handle<HpController> placeholder = hpController;
    const SceneObject& measure = placeholder->hpImage->Owner();
    placeholder->HideAll();
    const auto bar = AssetManager::Instance()
                         ->LoadPrefab("HealthBar", AssetManager::Model_Path)
                         ->Instantiate(placeholder->Owner().Parent());
    bar->SetLocalPosition(placeholder->Owner().LocalPosition());
    hpController = bar->GetComponent<HpController>();
    hpController->SetSizeAndPos(measure.Rect()->Size(), measure.LocalPosition(), kBarSegments);
}

void BaseUnitController::InitHealthImg() {
    // This must follow InitUI, or the placeholder gets the image instead of the real bar.
    hpController->SetHpImage(group == RTSManager->Defender_Group ? "xuetiao_03" : "xuetiao_02");
}

void BaseUnitController::InitFightAnimator() {
    // The unit's own animator comes first, because state and attack speed are read from the front
    // entry.
    mFighterAnimators = {MakeRef<UnitBehaviorStateController>(GetComponentInChildren<Animator>(true))};
    if (subUnit)
        mFighterAnimators.push_back(
            MakeRef<UnitBehaviorStateController>(subUnit->GetComponentInChildren<Animator>(true)));
}

void BaseUnitController::InitAnimator() {
    for (const auto& animator : mFighterAnimators) animator->Bind(*this);
}

void BaseUnitController::DestoryFightAnimator() {
    for (const auto& animator : mFighterAnimators) animator->Destory();
}

BehaviorStateName BaseUnitController::GetCurrentAnimatorStateName() const {
    return mFighterAnimators.empty() ? BehaviorStateName::Idle : mFighterAnimators.front()->GetCurrentStateName();
}

void BaseUnitController::PlayFighterAnimator(BehaviorStateName state) {
    if (mFighterAnimators.empty()) return;
    for (const auto& effect : actionEffect)
        if (BattleNames::IsSame(effect->GetActName(), UnitBehaviorStateController::NameOf(state)))
            ShowActionEffect(*effect);
    for (const auto& animator : mFighterAnimators) animator->StartPlayAnimator(state);
}

void BaseUnitController::PlaySkillAnimator() {
    // Nothing here ends this pause, so ResumeBattle must be called when the cast is over.
    PauseBattle();
    PlayFighterAnimator(BehaviorStateName::Skill_One);
}

void BaseUnitController::InitActionEffect(const std::vector<int32_t>& effects) {
    for (const int32_t effect : effects)
        if (const auto row = EffectConfigManager::Instance()->GetDataByID(effect)) actionEffect.push_back(row);
}

void BaseUnitController::ShowActionEffect(const Ovren::GDS::EffectConfig& effect) {
    const auto socket = GetAttackPointGoForName(effect.GetSocketName());
    if (!socket) return LogError("effect config point is null....");
    // This finds effects that hang on the socket, that is, those that follow it. Effects that
    // don't follow were spawned without a parent, so they run on.
    if (!effect.GetCoexist())
        for (const auto& former : socket->GetComponentsInChildren<ActionEffectConfig>(true)) former->Owner().Destroy();
    const auto shown = OvrenObjectPool::Spawn<ActionEffectConfig>(effect.GetEffectName(), effect.GetEffectPath(),
                                                                  effect.GetIfFollow() ? socket : nullptr);
    if (!shown) return;
    if (!effect.GetIfFollow()) shown->Owner().SetPosition(socket->Position());
    shown->StartPlay(static_cast<float>(effect.GetDelay()) / 1000);
}

Handle<SceneObject> BaseUnitController::GetAttackPointGoForName(std::string_view name) const {
    // The search goes on after a match, so if two models have a point with this name, the later
    // one wins.
    Handle<SceneObject> found;
    for (const auto& config : modelConfigs)
        if (const auto point = config->Find(name)) found = point;
    return found;
}

SceneObject& BaseUnitController::GetDamagePoint() const {
    for (const auto& config : modelConfigs)
        if (!config->damagePoint.empty()) return *Dice::PickFrom(config->damagePoint);
    return Owner();
}

std::vector<Handle<SceneObject>> BaseUnitController::GetAllAttackPoint() const {
    return modelConfigs.empty() ? std::vector<Handle<SceneObject>>() : modelConfigs.front()->attackPoint;
}

SceneObject& BaseUnitController::GetFacing() const { return subUnit ? subUnit->Owner() : Owner(); }

void BaseUnitController::Face(Vector3 point) const {
    SceneObject& facing = GetFacing();
    const Vector3 feet = Owner().Position();
    // If `point` is at the unit's own position, it gives no direction, not even to a turret that stands beside the
    // unit.
    if (std::hypot(point.x - feet.x, point.z - feet.z) < 0.01f) return;
    // With the point at the height of the turning part, the direction is level, so the unit or its
    // turret turns without tilting.
    point.y = facing.Position().y;
    if (glm::distance(point, facing.Position()) > 0.01f) facing.LookAt(point);
}

void BaseUnitController::ShowFresnelMat(Color color, float alpha) {
    // The material is put on once; later calls just change its colour and strength. If loading
    // fails, the next call tries again.
    if (!fresnelMat_) {
        if (!(fresnelMat_ = FigureLook::Load("ef_Mat_Fresnel_Notice"))) return;
        FigureLook::PutOn(Owner(), fresnelMat_);
        if (subUnit) FigureLook::PutOn(subUnit->Owner(), fresnelMat_);
    }
    fresnelMat_->values.Set("_MainTex_Color", color);
    fresnelMat_->values.Set("_Alpha", alpha);
}

void BaseUnitController::RemoveFresnelMat() {
    // Clearing the field makes a second call do nothing, and lets ShowFresnelMat load the material
    // anew next time.
    const auto shine = std::exchange(fresnelMat_, nullptr);
    if (!shine) return;
    FigureLook::TakeOff(Owner(), shine);
    if (subUnit) FigureLook::TakeOff(subUnit->Owner(), shine);
}

// ---- Attacks ----

void BaseUnitController::InitAttackConfigs() {
    for (const auto& row : Model<UnitAttackConfigModel>()->GetUnitAttackConfigsForId(id)) {
        if (row->GetAttChangeState() < 0 || row->GetAttChangeState() > 1) continue;
        AttackGroup& attacks = row->GetAttChangeState() == 0 ? attackNameGroup : attackRageNameGroup;
        // The first row of an attack creates its list, and further rows with the same name add to
        // it: three rows named "Attack" with state 0 give one attack with three strikes. A second
        // call of this method would add them again.
        if (!attacks.Contains(row->GetAttackActionName())) attacks.Set(row->GetAttackActionName(), {});
        attacks[row->GetAttackActionName()].push_back(row);
    }
}

// A usual attack takes precedence over a raging one of the same name. The result is null if
// neither group has the name. Otherwise it points into the group, so it must not be kept beyond
// changes to that group.
const BaseUnitController::Strikes* BaseUnitController::GetAttackConfigForAttackName(std::string_view attackName) const {
    const std::string name(attackName);
    const Strikes* usual = attackNameGroup.Find(name);
    return usual ? usual : attackRageNameGroup.Find(name);
}

float BaseUnitController::GetAttackSpeed() const {
    return mFighterAnimators.empty() ? 1 : mFighterAnimators.front()->GetAttackSpeed();
}

void BaseUnitController::InitAnimatorAttackSpeed(float speed) {
    startAttackSpeed_ = speed;
    weapon->attackSpeed = speed;
    for (const auto& animator : mFighterAnimators) animator->InitAttackSpeed(speed);
}

// Sets the attack speed to the speed without buffs plus `rate` per cent. So repeated changes don't add up.
void BaseUnitController::ModifyAnimatorAttackSpeed(float rate) {
    // From a starting speed of 2, a rate of 50 gives 3, and a later rate of 20 gives 2.4. A rate
    // of 0 restores 2.
    weapon->attackSpeed = startAttackSpeed_ * (rate / 100 + 1);
    for (const auto& animator : mFighterAnimators) animator->ModifyAttackSpeed(rate);
}

void BaseUnitController::ModifyAnimatorMoveSpeed(float rate) {
    for (const auto& animator : mFighterAnimators) animator->ModifyMoveSpeed(rate);
}

// ---- Pausing the unit ----

void BaseUnitController::PauseBattle() {
    // This is a flag and not a count: one ResumeBattle ends the pause, however many causes it had.
    pauseFixUpdate = true;
    StopMove();
}

// Once the battle is over, the unit stays paused, even if a throw ends afterwards and calls this.
void BaseUnitController::ResumeBattle() { pauseFixUpdate = isOver_; }

void BaseUnitController::TakeAnimator(std::string_view animationName, Vector3 from, float distance) {
    if (!IsLive()) return;
    const BehaviorStateName state = UnitBehaviorStateController::TransferStateName(animationName);
    PlayFighterAnimator(state);
    if (state == BehaviorStateName::Conk) PauseBattle();
    if (state != BehaviorStateName::Fall) return;
    PauseBattle();
    Vector3 way = Owner().Position() - from;
    // Without this, a difference in height would throw the unit up or into the ground.
    way.y = 0;
    if (glm::length(way) < 0.1f) way = -Owner().Forward();  // a unit exactly at `from` is thrown backwards
    // For example, a way of (3, 0, 4) has the length 5, so a distance of 10 makes it (6, 0, 8).
    way *= distance / glm::length(way);
    Tweener::Move(&Owner(), Owner().Position() + way, kThrownFor).OnComplete(this, &BaseUnitController::ResumeBattle);
}

std::vector<Handle<BaseUnitController>> FindUnitsAround(Vector3 center, float radius) {
    std::vector<Handle<BaseUnitController>> found;
    // Colliders on this layer that carry no controller are skipped. A body counts as soon as it
    // touches the sphere: with a radius of 1 and its centre 5.5 away, it is found within 5.
    for (const auto& body : Physics::OverlapSphere(center, radius, Layers::Mask("Unit")))
        if (auto unit = body->GetComponent<BaseUnitController>()) found.push_back(std::move(unit));
    return found;
}
