#include "battle/field/OvrenRTSManager.h"

#include "app/App.h"
#include "battle/field/RTSUnitManager.h"
#include "battle/field/looks/BloodImage.h"
#include "battle/field/units/BattleBuildingController.h"
#include "battle/field/units/UnitController.h"
#include "battle/opening/RTSVideoManager.h"
#include "battle/passive/PassiveSkillManager.h"
#include "battle/screen/BattlePace.h"
#include "content/AssetManager.h"
#include "core/OvrenEventManager.h"
#include "core/ZNGameState.h"
#include "gds/ExpeditionMission.h"
#include "hero/campaign/ChapterModel.h"
#include "net/ModelManager.h"
#include "player/PlayerInfoModel.h"
#include "ui/windows/UIManager.h"

BIND(OvrenRTSManager, Attack_Group, Defender_Group, isVideo, huskPlates, huskMaterial, attackGrid, attackBase,
     defenderBase, attackWalkPosition, defendWalkPosition, enemyPosition, mParentGo, mEnemyGo, towersGo)

static constexpr int kOpeningMission = 1010;
static constexpr double kComboDelay = 2;  // seconds after loading until the field shows the combo of the chosen heroes

// ---- The start of the battle ----

void OvrenRTSManager::OnCreate() {
    App::SetGameMode(GameMode::PVEBattle);
    OvrenEventManager::RegisterMessage(EventName::Show_AttackGroup_Area, this, &OvrenRTSManager::ShowAttackGroupArea);
    OvrenEventManager::RegisterMessage(EventName::Hide_AttackGroup_Area, this, &OvrenRTSManager::HideAttackGroupArea);
    ZNGameState::SetGameQuality();
    chapterModel = Model<ChapterModel>();
    unitManager = MakeRef<RTSUnitManager>(this);
    originAttackPosition = attackWalkPosition->Position();
    originDefenderPosition = defendWalkPosition->Position();
    SyncGridSize();
    HideAttackGroupArea();
    defaultEffPoint = SceneObject::Create("defaultEffPoint");
    isVideo ? StartOpening() : StartMission();
}

void OvrenRTSManager::StartOpening() {
    OpenScreen(UIName::UI_VIDEOBattle);
    mission = ExpeditionMissionManager::Instance()->GetDataByID(kOpeningMission);
    chapterModel->InitBattleData(mission);
    for (const auto& film : SceneObject::FindComponents<RTSVideoManager>(/*inactiveToo=*/true))
        film->Owner().SetActive(true);
    SetStartCalPosition();
}

void OvrenRTSManager::StartMission() {
    chapterModel->ResetDefenderTeamIndex();
    mission = ExpeditionMissionManager::Instance()->GetDataByID(chapterModel->GetBattleData()->missionId);
    OpenScreen(UIName::UI_Battle);
    InitBases();
    InitTowers();
    if (GetHeroInField()) InitHeroes();
    if (!chapterModel->comboEffect.empty()) CallAfter(kComboDelay, &OvrenRTSManager::ShowComboEff);
    if (const auto player = Model<PlayerInfoModel>()) player->CheckGuideInBattle(mission->GetID());
}

// Opens the battle's screen. Without a screen there can be no battle: the function throws, and no unit is created.
void OvrenRTSManager::OpenScreen(std::string_view window) {
    battle = Cast<BaseBattleUI>(UIManager::OpenMenuUI(window));
    battle->RTSManager = this;
}

bool OvrenRTSManager::GetHeroInField() const { return mission && mission->GetHeroInField(); }

void OvrenRTSManager::OnFixedStep() {
    if (startCalPosition && !EndBattle) unitManager->OvrenFixUpdate();
}

void OvrenRTSManager::OnFrame() {
    melee = FindMelee();
    if (isVideo) return;
    unitManager->EndProfiles();
    if (startCalPosition) CalUnitInitPosition();
    LeadCamera();
}

// Places the figures after all units have turned. Otherwise a turning unit would swing its figure around.
void OvrenRTSManager::OnLateFrame() {
    if (!EndBattle) unitManager->SpreadFigures();
    unitManager->MarkTargets();  // at the end, heroes lose their targets, and the rings vanish
}

// ---- The end of the battle ----

void OvrenRTSManager::UnitDie(bool isHero, int id) {
    if (isVideo) return;
    unitManager->IsEndBattle();
    if (isHero && battle) battle->HeroDie(id);
}

std::string OvrenRTSManager::HuskSound(std::string_view usual) const {
    return huskMaterial.empty() ? std::string(usual) : fmt::format("{}_{}", usual, huskMaterial);
}

void OvrenRTSManager::EndPVEBattle(EndBattleType result) {
    if (std::exchange(EndBattle, true)) return;
    unitManager->NotifyUnitEndBattle();  // otherwise, a boss would go on casting after the time is up
    if (result == EndBattleType::Failure) ShowFallen(*attackBase);
    if (result == EndBattleType::Win) {
        // Fallen heroes get up at once: one of them may speak in the conversation after the victory.
        for (const auto& unit : unitManager->AttackUnitList())
            if (unit && unit->IsWaitingToRelive()) unit->ReliveHero();
        for (const auto& unit : unitManager->GetAttackLiveUnit()) unit->CheerAt(unit->figure->Position());
        const auto goal = unitManager->GetEnemyGoal();
        if (goal) ShowFallen(*goal);
        for (const auto& unit : unitManager->DefenderUnitList())
            if (unit) goal ? unit->FallWithBase(goal->Owner().Position()) : unit->RunAway(originDefenderPosition);
    }
    if (battle) battle->EndBattle(result);
    // Without its screen, the battle is being left, and the next scene would stay slow.
    const bool hasFallen = result == EndBattleType::Win || result == EndBattleType::Failure;
    if (battle && hasFallen) StartRoutine(SlowLastBlow());
}

void OvrenRTSManager::GetEndPveData(Msg::EndPve& endPve) const { unitManager->GetEndBattleAttackGroup(endPve); }

void OvrenRTSManager::OnDestroy() {
    BattlePace::Normal();  // the battle may be left while a blow slows it down
    AssetManager::Instance()->ReleaseTag(AssetManager::PveResourceTag);
}

// ---- Heroes on the field ----

void OvrenRTSManager::UpdateHeroHP(float part, int heroId) {
    if (battle) battle->UpdateHeroHP(heroId, part);
}

bool OvrenRTSManager::IsUnitIdUsed(int heroId) const {
    return std::ranges::find(useUnitList, heroId) != useUnitList.end();
}

Handle<UnitController> OvrenRTSManager::GetHeroControllerForId(int heroId) const {
    return unitManager->GetAttackHeroControllerForId(heroId);
}
