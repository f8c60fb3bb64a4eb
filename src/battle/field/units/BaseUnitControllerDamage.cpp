#include "battle/field/BattleNames.h"
#include "battle/field/OvrenRTSManager.h"
#include "battle/field/RTSUnitManager.h"
#include "battle/field/looks/DamageEffect.h"
#include "battle/field/looks/HpController.h"
#include "battle/field/looks/UnitModelConfig.h"
#include "battle/field/units/BaseUnitController.h"
#include "battle/field/units/Buff.h"
#include "battle/field/units/UnitController.h"
#include "battle/field/weapons/BaseWeapon.h"
#include "battle/passive/PassiveSkillManager.h"
#include "content/AssetManager.h"
#include "core/AudioManager.h"
#include "core/OvrenDebug.h"
#include "core/OvrenObjectPool.h"
#include "engine/Dice.h"
#include "engine/physics/Collider.h"
#include "engine/render/Camera.h"
#include "engine/render/TextMesh.h"
#include "gds/Army.h"
#include "gds/FightBuff.h"
#include "gds/ServerConfig.h"
#include "hero/campaign/ChapterModel.h"
#include "net/ModelManager.h"

namespace {

constexpr double kBarStays = 3;  // seconds from the last hit until the health bar fades out; a hero's bar stays
// Brightness of a unit that is hit, and of a hero or a heavy unit, whose colours would turn white; seconds for which it
// lasts.
constexpr float kFlash = 1.2f, kFaintFlash = 1.12f, kFlashTime = 0.1f;
constexpr float kVisibleChange = 0.02f;  // of a unit's brightness
constexpr double kCalmAfterFlash = 0.5;  // seconds without another flash: a unit under fire must not flicker
constexpr float kRecoil = 0.35f, kRecoilTime = 0.08f;  // world units that a hit pushes a model back; seconds each way
// Share of the unit's health from which on a usual blow of a hero gets a number; skills always do.
constexpr float kWorthTelling = 0.12f;
constexpr double kAddUp = 0.3;          // seconds for which a number adds up what a hero deals
constexpr double kBetweenWarnings = 6;  // seconds from one sound of the player's gate to the next
// Greatest height above the ground, in world units, at which a number appears. A higher one would reach the top bar.
constexpr float kHighestNumber = 2.6f;
constexpr float kHeavy = 4;  // units as tall as this, in world units, flash faintly and don't recoil

// Returns at most four digits and letters, such as "9999" or "123K", so that numbers have room beside each other.
std::string ShortNumber(float number) {
    const long whole = std::lround(number);
    if (whole < 10'000) return std::to_string(whole);
    return whole < 10'000'000 ? fmt::format("{}K", whole / 1000) : fmt::format("{}M", whole / 1'000'000);
}

}  // namespace

void BaseUnitController::TakeAction(int actionType, const Hit& hit) {
    if (actionType == kDamages) Damage(hit);
}

void BaseUnitController::Damage(const Hit& hit) {
    if (!IsLive()) return;  // a shot can arrive after the unit's death
    PlayDamageEffect(hit);
    const float damage = CalculateDamage(hit);
    ShowHit(hit, damage);
    if (health >= maxHealth && hit.attacker) FirstDamage(*hit.attacker);
    RefreshShieldAndHealth(damage);
    passiveSkillManager->DamageNotify(hit.mode);
    HpRefresh(GetHealthRatio());
    // The bars of a whole crowd would hide it.
    if (!isHero && (isLeader || isTargeted)) {
        StopHideHP();
        CallAfter(kBarStays, &BaseUnitController::HideHPController);
    }
    if (!IsLive()) Die();
}

void BaseUnitController::StopHideHP() {
    CancelCall(&BaseUnitController::HideHPController);
    hpController->StopHideTween();
}

void BaseUnitController::HideHPController() {
    if (!isHero && hpController->Owner().IsActive()) hpController->PlayHideTween();
}

void BaseUnitController::Die() {
    health = 0;
    HideHPController();
    Body().SetEnabled(false);
    OnDie(*this);
}

// Returns the sound of what the hit meets: a building, a shield or the unit itself.
std::string BaseUnitController::SoundOf(const Hit& hit) const {
    if (isBase) return "battle_gate";
    if (!tempBuffShield.empty()) return "battle_ward";
    const bool isMachine = moveType != static_cast<int>(MoveType::Walk);
    if (isMachine && hit.sound == "battle_hurt") return "battle_plate";
    // A blade rings on tin, but all weapons sound alike on stone or wood.
    const bool isSolid = !isHero && group == RTSManager->Defender_Group && !RTSManager->huskMaterial.empty();
    if (isSolid && (hit.sound == "battle_hit" || hit.sound == "battle_clash"))
        return RTSManager->HuskSound("battle_hit");
    return hit.sound;
}

void BaseUnitController::PlayDamageEffect(const Hit& hit) {
    if (!BattleNames::IsGiven(hit.effect)) return;
    SceneObject& point = GetDamagePoint();
    if (const auto effect =
            OvrenObjectPool::Spawn<DamageEffect>(hit.effect, AssetManager::Damage_Effect_Path, &point)) {
        if (const auto camera = Camera::Main()) {
            // The effect stands before the unit, because the body would hide it, and faces the camera.
            const Vector3 way = -camera->Owner().Forward(), before = glm::normalize(Vector3(way.x, 0, way.z));
            effect->Owner().SetPosition(point.Position() + before * GetModelRadius());
            effect->Owner().SetRotation(LookRotation(before));
        }
        effect->PlayeEffect();
    }
    const bool isOwnGate = isBase && group == RTSManager->Attack_Group;
    if (!isOwnGate || Clock::GameTime() - RTSManager->lastWarning < kBetweenWarnings)
        return AudioManager::PlayShot(SoundOf(hit), Owner().Position());
    // Warns the player. Without a position, the sound is heard on the whole field.
    RTSManager->lastWarning = Clock::GameTime();
    AudioManager::SilenceShots();
    AudioManager::PlaySfx("own_gate");
}

void BaseUnitController::SetBrightness(float brightness) {
    if (std::abs(brightness - brightness_) < kVisibleChange) return;
    brightness_ = brightness;
    if (!IsCallPending(&BaseUnitController::EndFlash)) EndFlash();
}

// Lets the unit flash and recoil. A number shows what a skill or a heavy blow of the player's heroes has dealt.
void BaseUnitController::ShowHit(const Hit& hit, float damage) {
    if (!hit.attacker || modelConfigs.empty()) return;
    const bool isSkill = hit.mode == AttackMode::SkillAttack, isHeavy = GetModelHeight() >= kHeavy;
    if (Clock::GameTime() - lastFlash_ > kCalmAfterFlash) {
        lastFlash_ = Clock::GameTime();
        shade_.Set(Owner(), isHeavy || isHero ? kFaintFlash : kFlash);
        CallAfter(kFlashTime, &BaseUnitController::EndFlash);
    }
    if (!recoil_.IsActive() && !isHeavy) {
        SceneObject& model = modelConfigs.front()->Owner();
        const Vector3 back(0, 0, isSkill ? -2 * kRecoil : -kRecoil);
        recoil_ = Tweener::MoveLocal(&model, model.LocalPosition() + back, kRecoilTime);
        recoil_.SetLoops(2, LoopKind::Yoyo);
    }
    const bool isTold = isSkill || damage >= kWorthTelling * maxHealth;
    if (isTold && hit.attacker->isHero && hit.attacker->group == RTSManager->Attack_Group) {
        if (isSkill) RTSManager->HoldForSkill();
        const float height = std::min(GetModelHeight(), kHighestNumber);
        const float before = isHeavy ? 1.4f * GetModelRadius() : 0;  // otherwise a tower would hide the number
        hit.attacker->ShowDealt(damage, isSkill, FigurePosition() + Vector3(0, height, -before));
    }
}

// Shows the damage that a hero has dealt as a number above the unit that was hit. What the hero deals in the next
// moment, as a skill that hits many, counts into the same number.
void BaseUnitController::ShowDealt(float damage, bool isSkill, Vector3 place) {
    const bool isAdded = shownDealt_ && Clock::GameTime() - dealtTime_ < kAddUp && (dealtBySkill_ || !isSkill);
    if (!isAdded) {
        shownDealt_ = OvrenObjectPool::Spawn<DamageEffect>(isSkill ? "Hit_SkillNumber" : "Hit_Number",
                                                           AssetManager::Damage_Effect_Path);
        if (!shownDealt_) return;
        dealt_ = 0, dealtTime_ = Clock::GameTime(), dealtBySkill_ = isSkill;
        RTSManager->ShowNumber(shownDealt_, place);
    }
    dealt_ += damage;
    shownDealt_->GetComponentInChildren<TextMesh>(true)->text = ShortNumber(dealt_);
}

// ---- The amount of damage ----

float BaseUnitController::GetDamageVal(float attackDamage) const {
    const float both = defenseModifyValue + attackDamage;
    return both > 0 ? attackDamage * attackDamage / both : 0;
}

float BaseUnitController::CalculateDamage(const Hit& hit) const {
    float damage = GetDamageVal(hit.damage);
    if (hit.attacker && hit.attacker->isHero) {
        damage = GetCritDamage(damage, *hit.attacker);
    } else if (hit.attacker && !isHero) {
        // Some troops deal more damage to certain types of troops.
        const auto troop = ArmyManager::Instance()->GetDataByID(id);
        const auto attacker = ArmyManager::Instance()->GetDataByID(hit.attacker->id);
        if (troop && attacker) damage *= ChapterModel::GetPVEDamageRatio(attacker->GetSkill_1(), troop->GetArmyType());
    }
    return damage / static_cast<float>(std::max(injuryReduction, 0) / 100 + 1);
}

float BaseUnitController::GetCritDamage(float baseDam, const BaseUnitController& attacker) const {
    const auto config = ServerConfigManager::Instance();
    int chance = config->GetBasicCrit(), extra = 0;
    for (const auto& [buff, instances] : attacker.buffDict) {
        const auto row = FightBuffManager::Instance()->GetDataByID(buff);
        chance += row->GetBuffCrit();
        extra += static_cast<int>(attacker.GetAttribute(row->GetMainAttribute())) * (row->GetExtraDam() / 100);
    }
    const float times = static_cast<float>(config->GetBasicCritDam()) / 100 + attacker.weapon->critDam + 1;
    const float damage = (Dice::Roll(1, 99) < chance ? baseDam * times : baseDam) + static_cast<float>(extra);
    OvrenDebug::Log(fmt::format("英雄普攻: 基础: {}  最终: {}  暴击率: {}  额外: {}  暴击倍数: {}", baseDam, damage,
                                chance, extra, times));
    return damage;
}

// Subtracts damage from the unit's shields, the oldest first, and then from its health.
void BaseUnitController::RefreshShieldAndHealth(float attackDamage) {
    std::vector<int> broken;
    for (const auto& [buff, strength] : tempBuffShield) {
        const float absorbed = std::min(strength, attackDamage);
        attackDamage -= absorbed;
        if (absorbed >= strength) broken.push_back(buff);
        tempBuffShield[buff] = strength - absorbed;
    }
    health -= attackDamage;
    for (const int buff : broken) {
        const auto instances = buffDict.find(buff);
        tempBuffShield.Remove(buff);
        if (instances != buffDict.end()) instances->second.front()->NotifyBuffFinish();
    }
    RefreshHealthBar();
}

// Returns the strength at which the shield bar is full. For a hero it grows with the attributes; for others it is the
// original strength of the shields.
float BaseUnitController::GetShieldMeasure() const {
    const auto& weights = ServerConfigManager::Instance()->GetSkillRatioAttribute();
    int weighted = 0, plain = 0;
    for (const auto& [buff, strength] : tempBuffShield) {
        const auto row = FightBuffManager::Instance()->GetDataByID(buff);
        const auto index = static_cast<size_t>(row->GetMainAttribute() - 1);
        const int weight = index < weights.size() ? weights[index] / 10000 : 0;
        const float main = GetAttribute(row->GetMainAttribute());
        weighted += static_cast<int>(row->GetShield() / 100.0 * main * (weight + 1));
        OvrenDebug::Log(fmt::format("MainAttribute: {}  shieldRateStatic: {}  maxShield: {}", main, weight, weighted));
        plain += row->GetShield();
    }
    return static_cast<float>(weighted > 0 ? weighted : plain);
}

void BaseUnitController::RefreshHealthBar() {
    if (isHero && group == RTSManager->Attack_Group) RTSManager->UpdateHeroHP(GetHealthRatio(), id);
    // Before the unit enters the field, it has only the bar's placeholder, `hpImage`.
    if (hpController->hpImage) return;
    if (tempBuffShield.empty()) return hpController->UpdateHpVal(GetHealthRatio(), false);
    float left = 0;
    for (const auto& [buff, strength] : tempBuffShield) left += std::trunc(strength);
    hpController->UpdateHpVal(left / GetShieldMeasure(), true);
    hpController->UpdateHpOnlyValue(GetHealthRatio());
}

void BaseUnitController::AttackUnit(float damage) {
    if (!IsLive() || lifeStealRate < 1) return;
    health = std::min(health + damage * static_cast<float>(lifeStealRate / 100 + 1), maxHealth);
    RefreshHealthBar();
}
