#include "battle/opening/InitUnitPoint.h"

#include "battle/field/BattleNames.h"
#include "battle/field/OvrenRTSManager.h"
#include "battle/field/RTSUnitManager.h"
#include "battle/field/units/UnitController.h"
#include "battle/opening/VideoBattle.h"
#include "content/AssetManager.h"
#include "core/AudioManager.h"
#include "engine/motion/TweenAnimation.h"
#include "gds/ExpeditionMission.h"

BIND(InitUnitPoint, id, isHero, isAttack, isDefender, isLander, isTransport, isHolo, delayJoinTime, delayDie,
     delaySkillTime, skillPosition)

namespace {

constexpr int kStagedMission = 9910;
// Seconds: how long a landing pod falls, and stands on the field; how long a transport takes; until a unit that leaves
// disappears.
constexpr double kPodFalls = 1.2, kPodStands = 5, kTransportTakes = 2, kLeaving = 0.5;
constexpr double kStagger = 2.6;      // seconds for which an enemy's leader staggers before running away
constexpr float kHealthOfLeader = 4;  // factor: whatever the player casts, the leader survives and runs away
constexpr Vector3 kHome{30, 0, 4};    // way on which an enemy's leader runs out of the picture
constexpr float kClash = 7;           // units this near to each other fight
// Seconds between two looks whether they fight, and for which a lesson waits for that and the previous skill at most.
constexpr double kWait = 0.1, kLongestWait = 2.5;
constexpr float kCrowd = 3;        // a skill whose place is farther from all enemies would miss most of them
constexpr float kCrowdRadius = 6;  // enemies this near to the first one belong to the same crowd

// Returns the middle of the enemies around one of them.
Vector3 MiddleOfCrowd(const BaseUnitController& enemy) {
    Vector3 sum(0);
    float count = 0;
    for (const auto& unit : FindUnitsAround(enemy.Owner().Position(), kCrowdRadius)) {
        if (unit->group != enemy.group || !unit->IsLive()) continue;
        sum += unit->Owner().Position();
        ++count;
    }
    return count > 0 ? sum / count : enemy.Owner().Position();
}

}  // namespace

// ---- Coming ----

void InitUnitPoint::DelayInit(const Handle<OvrenRTSManager>& manager) {
    rtsManager = manager;
    CallAfter(delayJoinTime, isLander ? &InitUnitPoint::InitBattleLander : &InitUnitPoint::InitData);
}

void InitUnitPoint::InitBattleLander() {
    dropPodGo = Show("ch_m_QX_DropPod_01_1", AssetManager::Lanceguard_Model_Path, Owner().Position());
    AudioManager::PlayPVEFXSound(AudioManager::dropSoundName, Owner().Position());
    CallAfter(kPodFalls, &InitUnitPoint::InitData);
}

void InitUnitPoint::InitData() {
    const auto screen = rtsManager->GetBattleObject();
    if (!screen) return;  // the scene is being left: its screen is destroyed first
    if (!isHero && isTransport)
        ShowTransport();
    else
        uc = Build(isAttack);
    if (!isHolo)
        CallAfter(kPodStands, &InitUnitPoint::DestoryLander);
    else if (uc)
        uc->ShowHoloEffect();
    if (delayDie > 0) CallAfter(delayDie, &InitUnitPoint::UnitDie);
    if (!isHero || !isAttack) return;
    screen->InitVideoHeroSkill(id);
    CallAfter(delaySkillTime, &InitUnitPoint::UseSkill);
}

Handle<UnitController> InitUnitPoint::Build(bool isPlayers) const {
    const BattleUnit unit{.id = id,
                          .count = 1,
                          .isHero = isHero,
                          .Mission = ExpeditionMissionManager::Instance()->GetDataByID(kStagedMission)};
    const OvrenRTSManager::Place place{isPlayers ? rtsManager->Attack_Group : rtsManager->Defender_Group,
                                       isPlayers ? rtsManager->mParentGo : rtsManager->mEnemyGo, Owner().Position()};
    if (!isHero) {
        const auto soldier = rtsManager->InitArmyUnit(unit, place);
        soldier->isLeader =
            rtsManager->GetUnitManager()->GetGroupUnitList(place.group).size() % UnitController::kWithLeader == 1;
        return soldier;
    }
    const auto hero = rtsManager->InitHeroUnit(unit, place, 1);
    hero->isBoss = !isPlayers;
    if (!hero->isBoss) return hero;
    hero->health = hero->maxHealth = kHealthOfLeader * hero->maxHealth;
    ClimbOut(*hero->figure);
    return hero;
}

// Lets the leader of the husks climb out of the ground. The scene adds dust and sparks.
void InitUnitPoint::ClimbOut(SceneObject& figure) const {
    constexpr float kDepth = 9, kClimbs = 0.9f;  // world units, seconds
    figure.SetLocalPosition({0, -kDepth, 0});
    Tweener::MoveLocal(&figure, Vector3(0), kClimbs).SetEase(Ease::OutBack);
    AudioManager::PlayPVEFXSound("battle_quake", Owner().Position());
}

void InitUnitPoint::ShowTransport() {
    Show("ef_Mod_Chaos_Transportation_1", AssetManager::Art_ModelEffect_Path, Owner().Position());
    CallAfter(kTransportTakes, &InitUnitPoint::InitTransportArmy);
}

void InitUnitPoint::InitTransportArmy() { uc = Build(/*isPlayers=*/false); }

void InitUnitPoint::DestoryLander() {
    if (dropPodGo) dropPodGo->Destroy();
}

Handle<SceneObject> InitUnitPoint::Show(std::string_view effect, std::string_view folder, Vector3 place) const {
    const auto shown = BattleNames::Create(effect, folder);
    if (shown) shown->SetPosition(place);
    return shown;
}

void InitUnitPoint::UseSkill() {
    const auto screen = Cast<VideoBattle>(rtsManager->GetBattleObject());
    if (!screen || !uc) return;
    if (skillPosition == Vector3(0)) skillPosition = uc->Owner().Position();
    if (Clock::TimeScale() == 0) return CallAfter(kWait, &InitUnitPoint::UseSkill);  // another lesson has just begun
    // On a slow device, the units may not have come as far as the script expects. The lesson waits until they fight.
    const auto& units = *rtsManager->GetUnitManager();
    const auto enemy = units.FindEnemyUnit(rtsManager->Attack_Group, skillPosition);
    const auto soldier = units.FindEnemyUnit(rtsManager->Defender_Group, skillPosition);
    const bool isClash =
        enemy && soldier && glm::distance(enemy->Owner().Position(), soldier->Owner().Position()) < kClash;
    if (dueTime == 0) dueTime = Clock::GameTime();
    const double waited = Clock::GameTime() - dueTime;
    const bool waits = screen->IsBetweenLessons() || (!isClash && waited < kLongestWait);
    screen->HoldCamera(waits);
    if (waits) return CallAfter(kWait, &InitUnitPoint::UseSkill);
    if (enemy && (waited > 0 || glm::distance(enemy->Owner().Position(), skillPosition) > kCrowd))
        skillPosition = MiddleOfCrowd(*enemy);
    screen->ShowGuideSkillEffect(id, skillPosition);
}

// ---- Leaving ----

void InitUnitPoint::DelayUnitDie(const Handle<UnitController>& unit) {
    uc = unit;
    if (delayDie > 0) CallAfter(delayDie, &InitUnitPoint::UnitDie);
}

void InitUnitPoint::UnitDie() {
    if (!uc || !isDefender) return;
    // The player's own skill decides the battle.
    if (const auto screen = SceneObject::FindComponent<VideoBattle>(); screen && screen->KeepsEnemies())
        return CallAfter(kWait, &InitUnitPoint::UnitDie);
    if (isHero) {
        BattleNames::Create("ef_Mod_LastBlow", AssetManager::Art_ModelEffect_Path, &uc->Owner());
        AudioManager::PlayPVEFXSound("battle_blast", uc->Owner().Position());
        AudioManager::PlaySfx("boss_falls");
        uc->PlayFighterAnimator(BehaviorStateName::Conk);
        LoseSuitcase();
        SceneObject::Find("Chase")->GetComponent<TweenAnimation>()->Play();
        return CallAfter(kStagger, &InitUnitPoint::RunAway);
    }
    Show("ef_Mod_Chaos_Transportation", AssetManager::Art_ModelEffect_Path, uc->Owner().Position());
    uc->FighterDie();
    CallAfter(kLeaving, &InitUnitPoint::InActive);
}

// Throws the leader's suitcase onto the field, where it stays.
void InitUnitPoint::LoseSuitcase() {
    constexpr Vector3 kAway{-2.5f, 0.5f, -4.5f}, kLying{0, 40, 90};
    constexpr float kHeight = 4, kFlight = 1.1f;
    const auto suitcase = uc->Owner().FindInside("suitcase");
    if (!suitcase) return;
    suitcase->SetParent(&Owner(), Keep::World);
    Tweener::Jump(suitcase, uc->Owner().Position() + kAway, kHeight, /*jumps=*/1, kFlight);
    Tweener::Rotate(suitcase, kLying, kFlight);
}

void InitUnitPoint::RunAway() {
    if (uc) uc->RunAway(uc->Owner().Position() + kHome);
}

void InitUnitPoint::InActive() {
    if (!uc) return;
    uc->GetFacing().SetActive(false);
    uc->Owner().SetActive(false);
}
