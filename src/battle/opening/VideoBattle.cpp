#include "battle/opening/VideoBattle.h"

#include "app/SceneName.h"
#include "battle/field/BattleNames.h"
#include "battle/field/OvrenRTSManager.h"
#include "battle/field/RTSUnitManager.h"
#include "battle/field/looks/DamageEffect.h"
#include "battle/field/units/UnitController.h"
#include "battle/opening/RTSVideoManager.h"
#include "battle/opening/VideoSkill.h"
#include "battle/screen/CameraController.h"
#include "battle/screen/SkillItem.h"
#include "content/AssetManager.h"
#include "core/AudioManager.h"
#include "core/OvrenUtils.h"
#include "engine/motion/TweenAnimation.h"
#include "engine/render/Camera.h"
#include "events/tutorial/GuideManager.h"
#include "events/tutorial/opening/FirstNight.h"
#include "events/tutorial/pointer/GuideTextDisplayUI.h"
#include "events/tutorial/pointer/MoveHandAnimationLogic.h"
#include "gds/FightSkill.h"
#include "hero/campaign/ChapterModel.h"
#include "net/ModelManager.h"
#include "platform/OvrenLocalEventLogManager.h"
#include "ui/text/LocalizationMgr.h"
#include "ui/windows/UIManager.h"

BIND(VideoBattle, skills, battleTime, advice, adviceText, backCityTime)

namespace {

constexpr double kSkillShown = 1.5;       // seconds in which the player sees what a skill does
constexpr double kBetweenLessons = 3.5;   // seconds in which the fight goes on before the next lesson
constexpr double kFreeFight = 9;          // seconds in which the player fights freely after the lessons
constexpr double kLongestFreeFight = 16;  // seconds until the last blow if the player casts nothing before
constexpr double kEnemiesLeave = 4;       // seconds from the last blow until the victory
constexpr double kSkillReturns = 2.5;     // seconds from a cast until all skills are ready again in that time

// World units from the intended place within which a dropped skill still hits most of the enemies.
constexpr float kHits = 4;

void HoldFilm(bool isHeld) {
    if (const auto film = SceneObject::FindComponent<RTSVideoManager>()) film->Hold(isHeld);
}

// Plays the music of the fight with this share of its volume.
void SetMusic(float share) {
    const auto music = AudioManager::GetSoundPlayLogicByName(AudioManager::ATTACKBGM);
    if (music) music->SetVolume(share * AudioManager::musicVolume());
}

}  // namespace

void VideoBattle::OnCreate() {
    BaseBattleUI::OnCreate();
    UIManager::GetGuideManager()->ClearGuide();
    AudioManager::ClearAllSound();
    AudioManager::PlayFXSound({AudioManager::BattleStart, AssetManager::PVE_Sound_Path});  // as in all later battles
    CallAfter(backCityTime, &VideoBattle::BackCity);
    CallEvery(1, &VideoBattle::UpdateBattleTime, 1);
}

// Keeps CameraController from moving the camera, because the scene of the opening moves it.
void VideoBattle::OnStart() { CameraController::Instance()->PauseUpdateFlag = true; }

void VideoBattle::OnDestroy() {
    if (const auto guide = UIManager::GetGuideManager(); guide && chooseSkill) guide->HidePoint();
    BattlePace::Normal();
    BaseBattleUI::OnDestroy();
}

void VideoBattle::UpdateBattleTime() { battleTime->SetText(OvrenUtils::GetShortTimeString(++configBattleTime)); }

void VideoBattle::EndFight() {
    CancelCall(&VideoBattle::UpdateBattleTime);
    CancelCall(&VideoBattle::BeginFreeFight);
    CancelCall(&VideoBattle::EndFreeFight);
    CancelCall(&VideoBattle::AskForLastBlow);
    HideSkills();
}

void VideoBattle::ShowClock(bool isShown) { battleTime->Owner().Parent()->SetActive(isShown); }

// Pauses the battle and the film, and lowers the music. The film runs on real time, so it would otherwise end the
// battle while the player learns.
void VideoBattle::PauseGame() {
    constexpr float kWhileReading = 0.7f;
    BattlePace::Pause();
    HoldFilm(true);
    SetMusic(kWhileReading);
}

void VideoBattle::NormalSpeedGame() {
    BattlePace::Normal();
    HoldFilm(false);
    SetMusic(1);
}

void VideoBattle::HoldCamera(bool isHeld) {
    const auto way = CameraController::Instance()->Owner().GetComponent<TweenAnimation>();
    isHeld ? way->Pause() : way->Play();
}

void VideoBattle::BackCity() {
    FirstNight::EndBattle();
    RTSManager->EndBattle = true;
    Model<ChapterModel>()->StarBattleFlag = false;
    UIManager::LoadSceneForName(SceneName::MainPlain);
}

// ---- Heroes ----

void VideoBattle::InitVideoHeroSkill(int heroId) {
    if (skillIndex >= skills.size()) return;
    VideoSkill& slot = *skills[skillIndex++];
    slot.Owner().SetActive(true);
    slot.InitSkill(heroId, RTSManager);
}

Handle<VideoSkill> VideoBattle::GetSkillItemById(int heroId) const {
    const auto found = std::ranges::find_if(skills, [&](const auto& slot) { return slot->heroId == heroId; });
    return found == skills.end() ? nullptr : *found;
}

void VideoBattle::HeroDie(int heroId) {
    if (const auto slot = GetSkillItemById(heroId)) slot->skillItem->HeroDie();
}
void VideoBattle::FreezeHero(int heroId, float) {
    if (const auto slot = GetSkillItemById(heroId)) slot->skillItem->FreezeSkill();
}
void VideoBattle::ResumeHero(int heroId) {
    if (const auto slot = GetSkillItemById(heroId)) slot->skillItem->ResumeSkill();
}

// ---- A lesson ----

void VideoBattle::ShowGuideSkillEffect(int heroId, Vector3 position) {
    const auto slot = GetSkillItemById(heroId);
    if (!slot || !slot->skillItem->FightSkill()) return;
    // If the player has skipped to the last conversation, there are no more lessons.
    if (const auto film = SceneObject::FindComponent<RTSVideoManager>(); film && film->IsSkipped()) return;
    skillPosition = position;
    chooseSkill = slot;
    slot->skillItem->VideoUseSkill();
    slot->EnableBtn(position, /*isMarked=*/true);
    CameraController::Instance()->SetFollowTarget(&slot->skillItem->CurController()->Owner());
    ShowMoveHand();
    // While time stands still, numbers and sparks of the last hits would cover the enemies at whom the player aims.
    for (const auto& hit : SceneObject::FindComponents<DamageEffect>()) hit->Owner().SetActive(false);
    PauseGame();
}

void VideoBattle::ShowMoveHand() {
    const auto guide = UIManager::GetGuideManager();
    guide->PointAt(&chooseSkill->Owner());
    // MoveHandAnimationLogic shows a moving hand instead of the tutorial's own finger.
    guide->GetGuideTextDesc()->Finger->SetActive(false);
    adviceText->SetText(Word(fmt::format("Guide.CastBy{}", chooseSkill->heroId)));
    advice->SetActive(true);
    const auto hand = MoveHandAnimationLogic::Create(&Owner());
    handGo = &hand->Owner();
    const Vector2 target(Camera::Main()->WorldToScreen(skillPosition));
    hand->PlayHandAnimation(chooseSkill->Owner().Position(), Vector3(target, 0));
}

bool VideoBattle::IsBetweenLessons() const { return Clock::GameTime() < nextLesson; }

void VideoBattle::ClickUseSkill(VideoSkill& slot, Vector3 dropped) {
    const bool isLesson = chooseSkill.Get() == &slot;
    dropped.y = skillPosition.y;
    if (!isLesson)
        if (const auto enemy = RTSManager->GetUnitManager()->FindEnemyUnit(RTSManager->Attack_Group, dropped))
            skillPosition = enemy->Owner().Position();
    const bool isNear = glm::distance(dropped, skillPosition) < kHits;
    if (isLesson) EndLesson();
    slot.skillItem->DragSkillHandler(isNear ? dropped : skillPosition);
    slot.Owner().SetActive(false);
    advice->SetActive(false);
    if (!isLesson) {
        CancelCall(&VideoBattle::AskForLastBlow);
        freeFightEnds = std::min(Clock::GameTime() + kSkillShown, longestFreeFightEnds);
        return CallAfter(kSkillReturns, &VideoBattle::ReadySkills);
    }
    NormalSpeedGame();
    nextLesson = Clock::GameTime() + kBetweenLessons;
    const int step = std::max(UIManager::GetGuideManager()->CurFteStep, 0);
    OvrenLocalEventLogManager::RecordEventByGameServer(GameEventType::newstages,
                                                       fmt::format("4{}0{}", step, ++useSkillIndex));
    if (useSkillIndex == static_cast<int>(skills.size())) CallAfter(kSkillShown, &VideoBattle::BeginFreeFight);
}

void VideoBattle::EndLesson() {
    chooseSkill = nullptr;
    if (handGo) handGo->Destroy();
    UIManager::GetGuideManager()->HidePoint();
    CameraController::Instance()->SetFollowTarget(nullptr);
}

// ---- The free fight ----

// The film doesn't know about this time, so it stands still.
void VideoBattle::BeginFreeFight() {
    HoldFilm(true);
    adviceText->SetText(Word("Guide.CastFreely"));
    advice->SetActive(true);
    ReadySkills();
    freeFightEnds = longestFreeFightEnds = Clock::GameTime() + kLongestFreeFight;
    CallAfter(kFreeFight, &VideoBattle::EndFreeFight);
    CallAfter(kLongestFreeFight - kSkillShown, &VideoBattle::AskForLastBlow);
}

void VideoBattle::AskForLastBlow() {
    const auto enemy = RTSManager->GetUnitManager()->FindEnemyUnit(RTSManager->Attack_Group, skillPosition);
    const auto hero =
        std::ranges::find_if(skills, [](const auto& slot) { return slot->skillItem->CurController()->IsLive(); });
    if (!enemy || hero == skills.end()) return;
    HideSkills();
    (*hero)->Owner().SetActive(true);
    ShowGuideSkillEffect((*hero)->heroId, enemy->Owner().Position());
    adviceText->SetText(Word("Guide.LastBlow"));
}

bool VideoBattle::IsFieldLeft() const { return Clock::GameTime() >= freeFightEnds + kEnemiesLeave; }

void VideoBattle::EndFreeFight() {
    constexpr double kWait = 0.1;
    if (KeepsEnemies()) return CallAfter(kWait, &VideoBattle::EndFreeFight);
    HideSkills();
    HoldFilm(false);
}

void VideoBattle::HideSkills() {
    CancelCall(&VideoBattle::ReadySkills);
    advice->SetActive(false);
    for (const auto& slot : skills) slot->Owner().SetActive(false);
}

void VideoBattle::ReadySkills() {
    for (const auto& slot : skills) {
        if (slot->Owner().IsActive() || !slot->skillItem->CurController()->IsLive()) continue;
        slot->Owner().SetActive(true);
        slot->skillItem->VideoUseSkill();
        const auto enemy = RTSManager->GetUnitManager()->FindEnemyUnit(RTSManager->Attack_Group, skillPosition);
        slot->EnableBtn(enemy ? enemy->Owner().Position() : skillPosition, /*isMarked=*/false);
    }
}
