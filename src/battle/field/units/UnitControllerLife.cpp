#include "battle/field/BattleHeroes.h"
#include "battle/field/BattleNames.h"
#include "battle/field/OvrenRTSManager.h"
#include "battle/field/RTSUnitManager.h"
#include "battle/field/looks/BaseSubUnit.h"
#include "battle/field/looks/DamageEffect.h"
#include "battle/field/looks/EffectParts.h"
#include "battle/field/looks/FigureLook.h"
#include "battle/field/looks/HpController.h"
#include "battle/field/looks/UnitModelConfig.h"
#include "battle/field/units/Buff.h"
#include "battle/field/units/UnitController.h"
#include "battle/field/units/UnitPathFinding.h"
#include "battle/field/weapons/BaseWeapon.h"
#include "battle/passive/PassiveSkillManager.h"
#include "content/AssetManager.h"
#include "core/AudioManager.h"
#include "core/OvrenConstant.h"
#include "core/OvrenEventManager.h"
#include "core/OvrenObjectPool.h"
#include "engine/Dice.h"
#include "engine/media/Audio.h"
#include "engine/motion/Animator.h"
#include "engine/physics/Collider.h"
#include "engine/physics/NavigationAgent.h"
#include "engine/physics/NavigationObstacle.h"
#include "engine/render/MeshRenderer.h"
#include "gds/Army.h"
#include "gds/FightSkill.h"
#include "gds/HeroNew.h"
#include "gds/ServerConfig.h"
#include "gds/UnitAttackConfig.h"
#include "hero/campaign/ChapterModel.h"
#include "hero/roster/HeroModel.h"
#include "hero/roster/HeroRegalia.h"
#include "net/ModelManager.h"

namespace {

// Longest random delay until a unit appears, in seconds. The enemy's waves start together, to keep their order.
constexpr float kLatestStart = 1, kLatestInWave = 0.2f;
// Heroes don't call in chorus: for `kBetweenCalls` seconds after a call, only a more severe one is heard, which ends
// the other. The calls by their severity:
constexpr double kBetweenCalls = 2;
constexpr std::array<std::string_view, 5> kCalls{"_lands", "_strikes", "_cheers", "_hurt", "_falls"};
// Seconds in which a hero who has called with a skill stays silent at the next ones. Most heroes use a skill every 13
// to 20 seconds, so they call with every second one.
constexpr double kBetweenCries = 25;
// If the team's heroes form a combo, the mark below each hero glows. The glow begins this many seconds after the hero's
// arrival.
constexpr double kRingDelay = 2;
constexpr Vector3 kTowardsCamera{0, 0, -1};
constexpr float kTowardsEnemy = 90;                 // direction of the enemy's side, in degrees
constexpr float kFallsFrom = 17, kFallsFor = 0.3f;  // height from which the titan falls, and the seconds in game time
constexpr float kTitanSize = 1.55f;                 // as a multiple of the titan's size in the city
constexpr Vector3 kCrouch{1.12f, 0.8f, 1.12f};
constexpr float kRises = 0.45f;    // seconds in which the titan rises after the landing
constexpr double kKneels = 1;      // seconds after the landing until the titan pulls the sword out and fights
constexpr float kFlightSpeed = 8;  // speed of a unit that runs away, in world units per second
constexpr float kFallenShade = 0.55f;
constexpr float kFallsAside = 24;  // the fallen lie in five directions, which differ by this angle in degrees
constexpr double kLiesStill = 1.1;                   // seconds after which a fallen hero lies still
constexpr Vector3 kFallsOutOfLine{-0.8f, 0, -1.8f};  // a fallen hero lies before the others, not below their feet
constexpr float kBadlyHurt = 0.4f;                   // share of its health below which a hero groans
// Sizes of the models of the player's heroes and of bosses in a fight: heroes tower over the soldiers around them, and
// bosses over all.
constexpr float kHeroSize = 1.5f, kBossSize = 1.85f;
constexpr float kAboveHat = 0.5f;  // distance of a hero's health bar above the hat; world units
// Angles between the direction away from the camera and a hero's model, in degrees: the least one that shows the face,
// also below a hat; the one from which on a hero looks to the left; and the one up to which a hero who walks back is
// shown as he walks.
constexpr float kProfile = 104, kProfileOfTitan = 126, kToTheLeft = -80, kBackwards = -110;
// Soldiers of one kind differ in size and in the shade of their helmets and coats, so that each can be told from the
// next one in a crowd. A shade above 0 is brighter, one below 0 darker.
struct Build {
    float size, shade;
};
constexpr Build kBuilds[] = {{1, 0}, {1.05f, -0.38f}, {0.9f, 0.25f}, {1, -0.2f}, {0.94f, 0.12f}}, kLeader{1.22f, 0.1f},
                kLeadingHusk{1.36f, 0.04f};
// Only the leaders of husks have armour in their full colour. That of the others is worn to iron or has turned green: a
// colour, and how far the armour fades towards it.
struct Wear {
    Color color;
    float share;
};
constexpr Wear kWorn[] = {
    {{0.36f, 0.38f, 0.46f, 1}, 0.62f}, {{0.32f, 0.28f, 0.3f, 1}, 0.3f}, {{0.5f, 0.56f, 0.5f, 1}, 0.6f}};
constexpr float kDyed = 0.45f;  // saturation above which a colour is neither skin nor steel
// World units by which a skill and a usual blow throw a fallen soldier back, the seconds of the flight, and the radius
// of a soldier: units with a larger one are heavier.
constexpr float kSkillThrows = 4.2f, kBlowThrows = 1.6f, kThrowTime = 0.55f, kUsualRadius = 0.5f;
constexpr float kFallDepth = -5, kTitanDepth = -10;  // heights to which a dead unit and the dead titan sink

Color Fade(Color color, const Wear& wear) {
    return {Lerp(color.r, wear.color.r, wear.share), Lerp(color.g, wear.color.g, wear.share),
            Lerp(color.b, wear.color.b, wear.share), color.a};
}

// Returns the angle of a direction on the ground, in degrees.
float YawOf(Vector3 way) { return std::atan2(way.x, way.z) / kDegrees; }

}  // namespace

// ---- Entering the field ----

void UnitController::OnCreate() {
    OvrenEventManager::RegisterMessage(EventName::Exit_AR, this, &UnitController::InitAnimator);
}

void UnitController::InitModelPosition() {
    for (SceneObject* model : {&Owner(), &GetFacing()})
        model->SetAngles({model->Angles().x, kTowardsEnemy, model->Angles().z});
    PlaceSubUnit();
}

void UnitController::PlaceSubUnit() {
    if (!subUnit) return;
    subUnit->offsets = subOffsets;
    subUnit->OvrenFixedUpdate(figure->Position());
}

void UnitController::InitData() {
    InitUI();
    InitFightAnimator();
    InitActionEffect(isHero ? HeroNewManager::Instance()->GetDataByID(id)->GetEffectConfig()
                            : ArmyManager::Instance()->GetDataByID(id)->GetEffectConfig());
    InitAttackConfigs();
    InitAttackSpeed();
    CallAfter(kRingDelay, &UnitController::CheckHeroCombo);
}

void UnitController::OnStart() {
    InitData();
    ResetTarget();
    Owner().LookAt({targetPoint.x, Owner().Position().y, targetPoint.z});
    Owner().SetName(name);
    if (subUnit) {
        subUnit->Owner().SetName(name + "_sub");
        subUnit->Owner().SetActive(false);
        subUnit->turnSpeed = turnSpeed;
        PlaceSubUnit();
        Face(targetPoint);
    }
    lookSphere->SetActive(true);
    attackSphere->SetActive(true);
    InitHealthImg();
    hpController->Owner().SetActive(isHero);
    if (isHero && !isTitan)
        Highlight();
    else if (!isHero && !isBoss)
        StandOut();
    if (group == RTSManager->Defender_Group || (isHero && RTSManager->GetHeroInField())) ShowHoloEffect();
    Owner().SetActive(false);
    CallAfter(Dice::Pick(0, group == RTSManager->Defender_Group ? kLatestInWave : kLatestStart),
              &UnitController::StartBattle);
}

// Strikes begin and end where they would without the other size, or fights would end differently.
static void Enlarge(UnitModelConfig& config, float size) {
    SceneObject& model = config.Owner();
    for (auto* points : {&config.attackPoint, &config.damagePoint})
        for (auto& point : *points) {
            const auto place = SceneObject::Create(point->Name(), model.Parent());
            place->SetLocalPosition(point->LocalPosition());
            place->SetLocalRotation(point->LocalRotation());
            point = place;
        }
    model.SetLocalScale(model.LocalScale() * size);
}

void UnitController::Highlight() {
    if (group == RTSManager->Attack_Group) hpController->ShowFace(FindHero(id)->GetIcon());
    for (const auto& config : modelConfigs) {
        SceneObject& model = config->Owner();
        if (subUnit && &model == &subUnit->Owner()) continue;  // the gun beside a hero moves by itself
        Enlarge(*config, isBoss ? kBossSize : kHeroSize);
        outline_ = FigureLook::Load("ef_Mat_Hero_Light");
        FigureLook::PutOn(model, outline_);
        if (!isHero) continue;
        // Each hat has its own height, and the bar must not cross it.
        float top = 0;
        if (const auto head = model.FindInside("head"))
            for (const auto& part : head->GetComponentsInChildren<Renderer>())
                top = std::max(top, part->Bounds().max.y - Owner().Position().y);
        if (top > 0) hpController->Owner().SetLocalPosition({0, top + kAboveHat, 0});
    }
}

// Turns the models of a hero who would show the player only the back. The unit and its strikes keep their direction.
void UnitController::ShowProfile(Vector3 view) {
    // 0: away from the camera; 90: to the right
    const float turn = std::remainder(YawOf(Owner().Forward()) - YawOf(view), 360.f);
    float shown = turn;
    const float profile = isTitan ? kProfileOfTitan : kProfile;
    if (turn > kToTheLeft && turn < profile)
        shown = profile;
    else if (turn > kBackwards && turn <= kToTheLeft)
        shown = kBackwards + (turn - kBackwards) * (profile - kBackwards) / (kToTheLeft - kBackwards);
    TurnModel(shown - turn);
}

void UnitController::FaceFigure(const BaseUnitController& enemy) {
    TurnModel(YawOf(enemy.FigurePosition() - figure->Position()) - YawOf(Owner().Forward()));
}

void UnitController::TurnModel(float angle) {
    for (const auto& config : modelConfigs)
        if (!subUnit || &config->Owner() != &subUnit->Owner())
            config->Owner().SetLocalRotation(FromAngles({0, angle, 0}));
}

void UnitController::StandOut() {
    const auto& units = group == RTSManager->Attack_Group ? RTSManager->GetUnitManager()->AttackUnitList()
                                                          : RTSManager->GetUnitManager()->DefenderUnitList();
    const auto place =
        static_cast<size_t>(std::ranges::find(units, this, &Handle<UnitController>::Get) - units.begin());
    const bool isHusk = group == RTSManager->Defender_Group;
    const auto& [size, shade] = !isLeader ? kBuilds[place % std::size(kBuilds)] : isHusk ? kLeadingHusk : kLeader;
    if (!isLeader)
        while (const auto insignia = Owner().FindInside("insignia", /*inactiveToo=*/false)) insignia->SetActive(false);
    for (const auto& model : modelConfigs)
        if (subUnit && &model->Owner() == &subUnit->Owner())
            subUnit->Owner().SetLocalScale(subUnit->Owner().LocalScale() * size);
        else
            Enlarge(*model, size);
    // The crowd may already have darkened the figure. `shade_` must not restore the old colours later.
    shade_.Set(Owner(), 1);
    shade_ = {};
    const auto look = AssetManager::Instance()->LoadMaterial(isHusk ? "ef_Mat_Husk" : "ef_Mat_Soldier",
                                                             AssetManager::Art_EffectMaterial_Path);
    for (const auto& part : Owner().GetComponentsInChildren<SkinnedMeshRenderer>(true)) {
        if (!part->GetMaterial()) part->SetMaterial(look);
        Color& color = part->color;
        if (isHusk && part->Owner().Name() == "plates") {
            if (RTSManager->huskPlates.a > 0) color = RTSManager->huskPlates;
            if (!isLeader) color = Fade(color, kWorn[place % std::size(kWorn)]);
        }
        const auto [least, most] = std::minmax({color.r, color.g, color.b});
        if (most - least < kDyed * most) continue;
        for (float* value : {&color.r, &color.g, &color.b}) *value *= 1 + shade;
    }
    EndFlash();
}

void UnitController::StartBattle() {
    if (isOver_ && group == RTSManager->Defender_Group) return;  // the battle has ended before the unit appeared
    PlayPermanentSound();
    Owner().SetActive(true);
    GetFacing().SetActive(true);
    mUnitPathFinding.InitPathFinding(Owner(), originSpeed, turnSpeed, static_cast<float>(acceleration), Body());
    InitAnimator();
    if (isTitan) FallFromSky();
    if (!buffDict.empty()) UpdateBuff();  // applies the buffs that the unit got before it could walk
    if (isHero) InitSkills();
    Call("_lands");
    passiveSkillManager->UseAutoReleaseSkill();
    initFinish = !isBoss;
}

// Only the model falls: the unit itself already stands on the ground.
void UnitController::FallFromSky() {
    RTSManager->GetUnitManager()->SpreadFigures();  // the titan must not slide to his place after the landing
    SceneObject& model = modelConfigs.front()->Owner();
    const Vector3 feet = model.LocalPosition();
    model.SetLocalPosition(feet + Vector3(0, kFallsFrom, 0));
    const Vector3 size = model.LocalScale() * kTitanSize;
    model.SetLocalScale(size);
    if (const auto animator = model.GetComponent<Animator>()) animator->Play("Land");
    PauseBattle();
    CallAfter(kFallsFor + kKneels, &BaseUnitController::ResumeBattle);
    Tweener::MoveLocal(&model, feet, kFallsFor).SetEase(Ease::InQuad).OnComplete(this, [this, &model, size] {
        model.SetLocalScale(size * kCrouch);
        AudioManager::PlayPVEFXSound("battle_quake", Owner().Position());
        AudioManager::PlaySfx("titan_appears");
        Tweener::Scale(&model, size, kRises).SetEase(Ease::OutBack);
    });
    if (const auto light = BattleNames::Create("ef_Titan_Landing", AssetManager::Art_ExplosionEffect_Path))
        light->SetPosition(figure->Position());
    if (group == RTSManager->Attack_Group) RTSManager->ShowTitanLanding();
}

void UnitController::InitSkills() {
    fightSkill = FightSkillManager::Instance()->GetDataByID(FindHero(id)->GetActionSkillId());
}

// If the player's team has a combo, changes the mark below the hero to the combo's glow.
void UnitController::CheckHeroCombo() {
    const auto mark = figure->FindChild("Projector");
    if (!mark || Model<ChapterModel>()->comboEffect.empty()) return;
    mark->GetComponent<Renderer>()->SetMaterial(FigureLook::Load("EF_big_flash_08_Add"));
    if (mark->Children().empty()) BattleNames::Create("EF_Heroring", AssetManager::Art_ModelEffect_Path, mark);
}

// Sets the speed of the attack animation. If the animation lasts longer than the time between two attacks, it is played
// faster.
void UnitController::InitAttackSpeed() {
    const Strikes* strikes = GetAttackConfigForAttackName("Attack");
    const float frames = strikes ? static_cast<float>(strikes->front()->GetTotalAttackFrame()) : 0;
    const float length = 1000 * frames / OvrenConstant::TargetFrame;
    InitAnimatorAttackSpeed(weapon->attackInterval > 0 ? std::max(length / weapon->attackInterval, 1.f) : 1);
}

void UnitController::ShowHoloEffect() {
    if (subUnit) subUnit->ShowHoloEffect();
    hologram_.Show(Owner());
}

void UnitController::OnFrame() {
    if (hologram_.IsShown() && !(pauseFixUpdate = hologram_.Fade())) {
        hologram_.End(Owner());
        if (subUnit) subUnit->SetNormalMat();
        ResumeBattle();
    }
    BaseUnitController::OnFrame();
    if (subUnit && !isSinking_) subUnit->OvrenFixedUpdate(figure->Position());
    if (permanentSound) permanentSound->Owner().SetPosition(Owner().Position());
}

void UnitController::SetTargeted(bool isNowTargeted) {
    isTargeted = isNowTargeted;
    if (const auto ring = figure->FindChild("Target")) ring->SetActive(isTargeted);
}

// ---- Death and revival ----

void UnitController::Damage(const Hit& hit) {
    if (isFallen_) return;  // a shot can arrive after the unit has fallen with its base
    const float before = GetHealthRatio();
    BaseUnitController::Damage(hit);
    if (IsLive() && before >= kBadlyHurt && GetHealthRatio() < kBadlyHurt) Call("_hurt");
    if (IsLive()) return;
    FighterDie();
    if (hit.attacker && !isHero) ThrowBack(hit.attacker->Owner().Position(), hit.mode == AttackMode::SkillAttack);
    if (isHero && !isTitan && group == RTSManager->Attack_Group)
        Tweener::Move(figure, figure->Position() + kFallsOutOfLine, kThrowTime).SetEase(Ease::OutQuad);
}

// Lets a fallen unit fly away from its attacker. Skills throw it high.
void UnitController::ThrowBack(Vector3 from, bool isSkill) {
    const float weight = GetModelRadius() / kUsualRadius;
    Vector3 way = figure->Position() - from;
    way.y = 0;
    way = glm::length(way) > 0.1f ? glm::normalize(way) : -Owner().Forward();
    const float length = (isSkill ? kSkillThrows : kBlowThrows) / weight;
    Tweener::Jump(figure, figure->Position() + way * length, 0.6f * length, 1, kThrowTime)
        .SetEase(Ease::OutQuad)
        .OnComplete(this, &UnitController::RaiseDust);
}

void UnitController::FighterDie() {
    if (std::exchange(isFallen_, true)) return;
    if (IsLive()) Die();
    CancelCall(&UnitController::InitBossSkill);
    PlayFighterAnimator(BehaviorStateName::Die);
    ShowFallen(true);
    const bool isOwn = group == RTSManager->Attack_Group;
    if (isHero) {
        const std::string_view tune = isOwn ? "hero_falls" : "boss_falls";
        AudioManager::SilenceShots();
        // A revived hero falls with only a cry: in a battle that is being lost, the tune would return all the time.
        if (reliveCount == 0) AudioManager::PlayFrequent(tune);
        if (isTitan) AudioManager::PlayPVEFXSound("battle_quake", Owner().Position());
        Call("_falls");
    } else {
        const auto isStanding = [](const auto& unit) { return unit && !unit->isHero && unit->IsLive(); };
        const bool isLast = std::ranges::none_of(RTSManager->GetUnitManager()->GetGroupUnitList(group), isStanding);
        AudioManager::PlayFall(isOwn ? "battle_loss" : RTSManager->HuskSound("battle_kill"), Owner().Position(),
                               !isOwn && isLast);
    }
    Owner().SetTag("dieUnit");
    StopMove();
    ResetTarget();
    const auto battle = RTSManager->GetBattleObject();
    if (isTitan && battle) battle->AddBattleAction(Msg::PveActionType::TitanDie, id);

    if (isHero && !isTitan && reliveCD > 0) return WaitToRelive();
    RecyclePermanentSound();
    RecycleMoveSound();
    if (const auto agent = mUnitPathFinding.GetNavMeshAgent()) agent->Destroy();
    if (const auto obstacle = mUnitPathFinding.GetNavMeshObstacle()) obstacle->Destroy();
    hpController->PlayHideTween();
    CallAfter(ServerConfigManager::Instance()->GetTimeOfDeath() / 1000.0, &UnitController::InActivieModel);
    RTSManager->UnitDie(isHero, id);
}

// Fallen units are dark, without a mark, a fan and the effects of their buffs, so that the living stand out.
void UnitController::ShowFallen(bool isFallen) {
    CancelFlash();
    shade_.Set(Owner(), isFallen ? kFallenShade : 1);
    if (outline_) {
        SceneObject& model = modelConfigs.front()->Owner();
        isFallen ? FigureLook::TakeOff(model, outline_) : FigureLook::PutOn(model, outline_);
    }
    if (heroFlag) heroFlag->Owner().SetActive(!isFallen);
    if (const auto regalia = isHero ? Owner().GetComponentInChildren<HeroRegalia>() : nullptr)
        for (const auto& part : regalia->Fan())
            if (part) part->SetActive(!isFallen);
    for (const auto& buff : Owner().GetComponentsInChildren<RTS::Buff>(/*inactiveToo=*/true))
        buff->Owner().SetActive(!isFallen && buff->State() == BuffState::EFFECTIVE);
    if (!isFallen) return;
    SetTargeted(false);
    turn_.Kill();
    Owner().SetAngles(Owner().Angles() + Vector3(0, kFallsAside * static_cast<float>(saveKey % 5 - 2), 0));
    RaiseDust();
}

void UnitController::RaiseDust() {
    const auto dust = OvrenObjectPool::Spawn<DamageEffect>("Hit_Fall", AssetManager::Damage_Effect_Path);
    if (!dust) return;
    dust->Owner().SetPosition(figure->Position());
    dust->PlayeEffect();
}

void UnitController::WaitToRelive() {
    PausePermanentSound();
    hpController->PlayHideTween();
    if (const auto battle = RTSManager->GetBattleObject()) battle->FreezeHero(id, reliveCD);
    StartRoutine(LightFallen());
    ++reliveCount;
    CallAfter(reliveCD, &UnitController::ReliveHero);
}

// Shows a light around a fallen hero, who will get up again, as soon as the body lies still.
Routine UnitController::LightFallen() {
    co_await Seconds(kLiesStill);
    co_await EndOfFrame();  // before that, EndProfile has changed the body's pose
    const auto body = figure->FindInside("body");
    if (!body || !IsWaitingToRelive()) co_return;
    if (!reliveEffect)
        if (const auto effect = BattleNames::Create("ef_Normal_Revive", AssetManager::Art_ModelEffect_Path, figure))
            reliveEffect = effect->GetComponent<ParticleController>();
    if (!reliveEffect) co_return;
    reliveEffect->Owner().SetPosition(body->Position() * Vector3(1, 0, 1));
    reliveEffect->EnableGo();
}

void UnitController::ReliveHero() {
    CancelCall(&UnitController::ReliveHero);
    if (reliveEffect) reliveEffect->DisableGo();
    ResumeBattle();  // ends any stun from the time when the hero fell
    isFallen_ = false;
    ShowFallen(false);
    health = maxHealth;
    Body().SetEnabled(true);
    Owner().SetTag("Unit");
    RefreshShieldAndHealth(0);
    hpController->StopHideTween();
    ResetTarget();
    // The fallen figure lies beside its place. So it walks back from there instead of jumping.
    aside = (figure->Position() - Owner().Position()) * Vector3(1, 0, 1);
    if (const auto battle = RTSManager->GetBattleObject()) battle->ResumeHero(id);
    if (!RTSManager->EndBattle) AudioManager::PlayPVEFXSound("battle_heal", Owner().Position());
    PlayPermanentSound();
    PlayFighterAnimator(BehaviorStateName::Idle);
}

void UnitController::InActivieModel() {
    isSinking_ = true;
    Vector3 grave = Owner().LocalPosition();
    grave.y = isTitan ? kTitanDepth : kFallDepth;
    if (subUnit) Tweener::MoveLocal(&subUnit->Owner(), grave, fallTime);
    Tweener::MoveLocal(&Owner(), grave, fallTime).OnComplete(this, [this] { Owner().Destroy(); });
}

void UnitController::EndBattle() {
    pauseFixUpdate = isOver_ = true;
    Owner().SetTag("endBattle");
    CancelCall(&UnitController::InitBossSkill);
    StopMove();
    targetController = nullptr;
    RecyclePermanentSound();
    RecycleMoveSound();
}

void UnitController::FallWithBase(Vector3 base) {
    if (!IsLive() || !Owner().IsActiveInScene() || std::exchange(isFallen_, true)) return;
    PlayFighterAnimator(BehaviorStateName::Die);
    ShowFallen(true);
    hpController->PlayHideTween();
    ThrowBack(base, /*isSkill=*/true);
}

void UnitController::RunAway(Vector3 place) {
    if (!IsLive()) return;
    EndBattle();
    turn_.Kill();
    Face(place);
    PlayFighterAnimator(BehaviorStateName::Run);
    Tweener::Move(&Owner(), place, glm::distance(Owner().Position(), place) / kFlightSpeed).SetEase(Ease::Linear);
}

void UnitController::CheerAt(Vector3 place) {
    turn_.Kill();
    Owner().SetPosition(place);
    figure->SetLocalPosition(Vector3(0));
    Owner().LookAt(place + kTowardsCamera);
    Face(place + kTowardsCamera);
    if (heroFlag) heroFlag->Owner().SetActive(false);
    for (const auto& buff : Owner().GetComponentsInChildren<RTS::Buff>()) buff->Owner().SetActive(false);
    if (const auto animator = GetComponentInChildren<Animator>()) {
        // Of the clips for heroes, 2 to 6, each hero always has the same one. Clip 1 is for all others.
        animator->SetInteger("win", isHero && !isTitan ? 2 + std::min(id % 1000 % 7, 4) : 1);
        animator->speed = 1 + 0.15f * std::sin(5 * place.x);  // otherwise all jump at the same moment
    }
}

// ---- Sounds ----

void UnitController::Call(std::string_view why) {
    if (!BattleNames::IsGiven(voice) || group != RTSManager->Attack_Group) return;
    if (engine::SoftBackground::Exists()) return;  // a conversation is on the screen, whose lines must be heard
    const double now = Clock::GameTime();
    if (why == "_strikes" && now - lastCry_ < kBetweenCries) return;
    const int64_t severity = std::ranges::find(kCalls, why) - kCalls.begin();
    auto& last = RTSManager->heroCall;
    const bool isChorus = now - last.begin < kBetweenCalls;
    if (isChorus && severity <= last.severity) return;
    if (isChorus && last.sound) last.sound->StopNow();
    if (why == "_strikes") lastCry_ = now;
    last = {now, severity,
            AudioManager::PlayFXSound({.soundName = voice + std::string(why),
                                       .soundPath = AssetManager::SFX_Sound_Path,
                                       .position = Owner().Position(),
                                       .wearsOff = true})};
}

void UnitController::PlayPermanentSound() {
    if (isOver_) return;
    if (permanentSound)
        permanentSound->ResumeSound();
    else if (BattleNames::IsGiven(permanentSoundName))
        permanentSound = AudioManager::PlayPVEFXSound(permanentSoundName, Owner().Position(), true);
}

void UnitController::PausePermanentSound() {
    if (permanentSound) permanentSound->PauseSound();
}

void UnitController::RecyclePermanentSound() {
    if (permanentSound) permanentSound->RecycleSound();
}

void UnitController::PlayMoveSound() {
    if (moveSound)
        moveSound->InHighVol();
    else if (BattleNames::IsGiven(moveSoundName))
        moveSound = AudioManager::PlayPVEFXSound(moveSoundName, Owner().Position(), true);
}

void UnitController::PauseMoveSound() {
    if (moveSound) moveSound->InLowVol();
}

bool UnitController::CheckMoveSoundInPlay() const { return moveSound && moveSound->CheckMoveInPlay(); }

void UnitController::RecycleMoveSound() {
    if (moveSound) moveSound->StopNow();
}

void UnitController::OnDestroy() {
    RecyclePermanentSound();
    RecycleMoveSound();
    DestoryFightAnimator();
    if (subUnit) subUnit->Owner().Destroy();
}
