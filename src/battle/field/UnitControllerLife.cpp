#include "battle/field/BaseWeapon.h"
#include "battle/field/BattleNames.h"
#include "battle/field/HpController.h"
#include "battle/field/OvrenRTSManager.h"
#include "battle/field/PassiveSkillManager.h"
#include "battle/field/UnitController.h"
#include "battle/field/UnitPathFinding.h"
#include "content/AssetManager.h"
#include "core/AudioManager.h"
#include "core/OvrenConstant.h"
#include "engine/Dice.h"
#include "engine/motion/Tweener.h"
#include "engine/physics/Collider.h"
#include "engine/render/Material.h"
#include "gds/Army.h"
#include "gds/FightSkill.h"
#include "gds/HeroNew.h"
#include "gds/ServerConfig.h"
#include "gds/UnitAttackConfig.h"
#include "hero/campaign/ChapterModel.h"
#include "hero/roster/HeroModel.h"
#include "net/ModelManager.h"

namespace {

constexpr float kLatestStart = 1;                    // seconds after which the last of a stack appears
constexpr float kAppearsIn = 1;                      // seconds
constexpr float kFallDepth = -5, kTitanDepth = -10;  // to which it sinks

}  // namespace

// ---- It comes ----

void UnitController::OnStart() {
    InitFightAnimator();
    InitAttackConfigs();
    InitAttackSpeed();
    if (isHero)
        InitActionEffect(HeroNewManager::Instance()->GetDataByID(id)->GetEffectConfig());
    else
        InitActionEffect(ArmyManager::Instance()->GetDataByID(id)->GetEffectConfig());

    ResetTarget();
    Owner().LookAt({targetPoint.x, Owner().Position().y, targetPoint.z});
    lookSphere->SetActive(true);
    attackSphere->SetActive(true);
    hpController->SetHpImage(group == OvrenRTSManager::Defender_Group);
    hpController->Owner().SetActive(isHero);
    if (group == OvrenRTSManager::Defender_Group || (isHero && RTSManager->GetHeroInField())) ShowHoloEffect();
    Owner().SetActive(false);
    CallAfter(Dice::Pick(0, kLatestStart), &UnitController::StartBattle);
}

void UnitController::StartBattle() {
    Owner().SetActive(true);
    permanentSound = AudioManager::PlayPVEFXSound(permanentSoundName, Owner().Position(), true);
    if (originSpeed > 0) mUnitPathFinding = MakeRef<UnitPathFinding>(*this, originSpeed);
    if (isHero) InitSkills();
    if (isHero && group == OvrenRTSManager::Attack_Group && !Model<ChapterModel>()->comboEffect.empty())
        BattleNames::Create("EF_Heroring", AssetManager::Art_ModelEffect_Path, &Owner());
    passiveSkillManager->UseAutoReleaseSkill();
    initFinish = !isBoss;
}

void UnitController::InitSkills() {
    auto hero = Model<HeroModel>()->GetOwnHeroDataForId(id);
    if (!hero) hero = MakeRef<HeroData>(MakeRef<Msg::Hero>(Msg::Hero{.heroId = id}), false);
    fightSkill = FightSkillManager::Instance()->GetDataByID(hero->GetActionSkillId());
}

// An animation that lasts longer than the time between two strikes is played faster.
void UnitController::InitAttackSpeed() {
    const Strikes* strikes = GetAttackConfigForAttackName("Attack");
    const float frames = strikes ? static_cast<float>(strikes->front()->GetTotalAttackFrame()) : 0;
    const float length = 1000 * frames / OvrenConstant::TargetFrame;
    InitAnimatorAttackSpeed(weapon->attackInterval > 0 ? std::max(length / weapon->attackInterval, 1.f) : 1);
}

void UnitController::ShowHoloEffect() {
    if (holoMat) return;
    const auto light = AssetManager::Instance()->LoadMaterial("ef_Mat_Hologram", AssetManager::Art_EffectMaterial_Path);
    if (!light) return;
    holoMat = light->Copy();
    holoAlpha_ = 1;
    PutOn(holoMat);
}

void UnitController::OnFrame() {
    if (permanentSound) permanentSound->Owner().SetPosition(Owner().Position());
    if (!holoMat) return;
    holoAlpha_ -= Clock::DeltaTime() / kAppearsIn;
    holoMat->values.Set("_Alpha", std::max(holoAlpha_, 0.f));
    pauseFixUpdate = holoAlpha_ > 0;
    if (!pauseFixUpdate) TakeOff(std::exchange(holoMat, nullptr));
}

// ---- It falls ----

void UnitController::Damage(const Hit& hit) {
    BaseUnitController::Damage(hit);
    if (!IsLive()) FighterDie();
}

void UnitController::FighterDie() {
    if (std::exchange(isFallen_, true)) return;
    if (IsLive()) Die();
    CancelCall(&UnitController::InitBossSkill);
    PlayFighterAnimator(BehaviorStateName::Die);
    Owner().SetTag("dieUnit");
    StopMove();
    ResetTarget();
    const auto battle = RTSManager->GetBattleObject();
    if (isTitan && battle) battle->AddBattleAction(Msg::PveActionType::TitanDie, id);

    if (isHero && !isTitan && reliveCD > 0) {
        if (permanentSound) permanentSound->PauseSound();
        if (battle) battle->FreezeHero(id, reliveCD);
        if (!reliveEffect)
            reliveEffect = BattleNames::Create("ef_Normal_Revive", AssetManager::Art_ModelEffect_Path, &Owner());
        if (reliveEffect) reliveEffect->SetActive(true);
        ++reliveCount;
        CallAfter(reliveCD, &UnitController::ReliveHero);
        return;
    }
    mUnitPathFinding = nullptr;
    if (permanentSound) permanentSound->RecycleSound();
    if (moveSound) moveSound->StopNow();
    CallAfter(ServerConfigManager::Instance()->GetTimeOfDeath() / 1000.0, &UnitController::InActivieModel);
    RTSManager->UnitDie(isHero, id);
}

void UnitController::ReliveHero() {
    if (reliveEffect) reliveEffect->SetActive(false);
    isFallen_ = false;
    health = maxHealth;
    Body().SetEnabled(true);
    Owner().SetTag("Unit");
    hpController->ShowHP();
    RefreshHealthBar();
    ResetTarget();
    if (const auto battle = RTSManager->GetBattleObject()) battle->ResumeHero(id);
    if (permanentSound) permanentSound->ResumeSound();
    PlayFighterAnimator(BehaviorStateName::Idle);
}

void UnitController::InActivieModel() {
    Tweener::MoveLocalY(&Owner(), isTitan ? kTitanDepth : kFallDepth, fallTime).OnComplete(this, [this] {
        Owner().Destroy();
    });
}

void UnitController::EndBattle() {
    pauseFixUpdate = true;
    Owner().SetTag("endBattle");
    CancelCall(&UnitController::InitBossSkill);
    StopMove();
    targetController = nullptr;
}

// ---- What is heard of it ----

void UnitController::PlayMoveSound() {
    if (moveSound)
        moveSound->InHighVol();
    else
        moveSound = AudioManager::PlayPVEFXSound(moveSoundName, Owner().Position(), true);
}

void UnitController::OnDestroy() {
    if (permanentSound) permanentSound->RecycleSound();
    if (moveSound) moveSound->StopNow();
}
