/*
 * Runs the battle screen from loading to the end of its clock. OnStart reads the mission and makes
 * the cards, then a conversation or nothing leads to the countdown, and StartBattle sets off the
 * clock, the enemy waves and the energy. The energy lives in the slider energyNum as a share from
 * 0 to 1, while currentEnergy keeps the whole points shown. The unit events of the fight come in
 * by hero id and are passed on to the hero's card.
 */
#include "battle/field/Battle.h"

#include "battle/field/BattleData.h"
#include "battle/field/BattleLander.h"
#include "battle/field/OvrenRTSManager.h"
#include "battle/screen/EndBattleHeroItem.h"
#include "battle/screen/ExpeditionPlotUI.h"
#include "city/bag/ItemInfoDataCell.h"
#include "content/AssetManager.h"
#include "core/AudioManager.h"
#include "core/OvrenUtils.h"
#include "core/PlayerPreferenceData.h"
#include "engine/canvas/Graphic.h"
#include "engine/content/Template.h"
#include "engine/controls/Slider.h"
#include "engine/device/Preferences.h"
#include "engine/input/Input.h"
#include "engine/motion/Tweener.h"
#include "engine/text/Text.h"
#include "gds/ExpeditionMission.h"
#include "gds/ServerConfig.h"
#include "hero/campaign/ChapterModel.h"
#include "net/ModelManager.h"
#include "net/OvrenNetworkManager.h"
#include "player/PlayerInfoModel.h"
#include "protocol/RouteName.h"
#include "ui/windows/UIManager.h"

BIND(Battle, goals, attackName, defenderName, taskOne, taskTwo, taskThree, battleTime, enemyCount, cd, energyTxt,
     energyNum, energyEffect, startBattleImg, timeWarning, heroParent, titanParent, unitParent, topGo, bottomGo,
     settingGo, failedGo, vicitoryGo, stars, victoryTasks, heroItems, rewardItems, ShowSetting, ClickContinue,
     ClickExit, ClickComplete, ClickRestar, ClickHeroUI, ClickRecruteHero, ClickTechUI)

namespace {

constexpr float kStep = 0.02f;  // seconds between two steps of the fight
constexpr float kMilli = 0.001f;
constexpr float kPoint = 1.f / Battle::kMostEnergy;  // of the energy bar
constexpr int kLateSeconds = 15;
constexpr float kPop = 0.25f;

// Shows something in the middle of the screen that grows into its place.
void Pop(const Handle<SceneObject>& object) {
    object->SetActive(true);
    // It starts too large and shrinks to its true size; OutBack carries it a little below 1 before
    // it settles.
    object->SetLocalScale(Vector3(1.7f));
    Tweener::Scale(object, 1, kPop).SetEase(Ease::OutBack);
}

}  // namespace

// ---- The pace ----

void Battle::SetPace(float scale) {
    Clock::SetTimeScale(scale);
    // The step shrinks with the pace, so the fight keeps 50 steps in each real second: at half
    // pace, 0.01 game seconds every 0.02 real ones. A pause keeps the last step, since a step of
    // zero would be no step at all.
    if (scale > 0) Clock::SetFixedStep(kStep * scale);
}

void Battle::ShowSetting() {
    PauseGame();
    settingGo->SetActive(true);
}

void Battle::ClickContinue() {
    // Back to full pace, even if the game was slowed when the settings opened.
    NormalSpeedGame();
    settingGo->SetActive(false);
}

// ---- It begins ----

void Battle::OnStart() {
    chapterModel = Model<ChapterModel>();
    const BattleData& data = *chapterModel->GetBattleData();
    mission = ExpeditionMissionManager::Instance()->GetDataByID(data.missionId);
    Input::Current().isMultiTouch = false;  // a second finger would take a card out of the first one's hand
    // Before the music starts, or it would be cleared as well.
    AudioManager::ClearAllSound();
    bgSound = AudioManager::PlayBGM(AudioManager::PVEBGSoundName);
    for (const auto& hidden : {settingGo, failedGo, vicitoryGo, energyEffect, startBattleImg, timeWarning})
        hidden->SetActive(false);

    // The mission gives milliseconds: 180000 are 180 seconds. One copy counts down, the other
    // keeps the full length for AddBattleAction.
    originBattleTime = configBattleTime = static_cast<float>(mission->GetCombatTime()) * kMilli;
    configEnergyTime = static_cast<float>(mission->GetPointGrowTime()) * kMilli;
    // Measured in time left, not time passed: with 60 in a battle of 180 seconds, energy speeds up
    // after two minutes.
    configSpeedupTime = static_cast<float>(mission->GetDoubleTime()) * kMilli;
    energyNum->SetValue(static_cast<float>(mission->GetStartPoint()) * kPoint);
    ShowEnergy(mission->GetStartPoint());
    attackName->SetText(Model<PlayerInfoModel>()->GetPlayerInfo()->name);
    defenderName->SetText(data.defenderName);
    taskOne->SetText(data.taskOne);
    taskTwo->SetText(data.taskTwo);
    taskThree->SetText(data.taskThree);
    battleTime->SetText(OvrenUtils::GetShortTimeString(static_cast<int>(configBattleTime)));
    enemyCount->SetText(fmt::format("0/{}", mission->GetEnemyEnterTime().size()));
    InitBattleLanders();
    // If a conversation opens, CompleteDialog starts the countdown once it is over. If there is
    // none, or it cannot be loaded, the countdown starts at once, so the battle begins either way.
    if (!ShowPlot(mission->GetPlot(), PlayerPreferenceData::BattlePlot, &Battle::CompleteDialog)) StartCd();
}

void Battle::InitBattleLanders() {
    for (const auto& unit : chapterModel->GetMyTroopsData()) {
        const auto lander = AddLander(unit);
        // Without its card a unit is left out and the others still get theirs.
        if (!lander) continue;
        // The titan is asked about first, because it may be marked as a hero too and would land
        // among them.
        auto& landers = unit->isTitan ? titanBattleLanders : unit->isHero ? heroBattleLanders : soliderBattleLanders;
        landers.push_back(lander);
        if (unit->isHero && !unit->isTitan && mission->GetHeroInField()) lander->StandInField();
    }
}

Handle<BattleLander> Battle::AddLander(const Ref<BattleUnit>& unit) {
    const auto cell = AssetManager::Instance()->LoadPrefab(UIName::UI_BattleLander, AssetManager::NewPrefab_Path);
    if (!cell) return nullptr;
    const auto& parent = unit->isTitan ? titanParent : unit->isHero ? heroParent : unitParent;
    const auto lander = cell->Instantiate(parent)->GetComponent<BattleLander>();
    lander->Join(*this);
    lander->InitData(unit);
    return lander;
}

// A conversation that the player has not heard yet.
bool Battle::ShowPlot(int plot, const char* key, void (Battle::*finished)()) {
    // Remembered for each player and mission, under the key of its kind of conversation.
    const std::string heard =
        fmt::format("{}{}_{}", key, Model<PlayerInfoModel>()->GetPlayerInfo()->uid, mission->GetID());
    if (plot <= 0 || !Preferences::GetText(heard).empty()) return false;
    // Noted before it is shown, so a conversation left halfway does not come again.
    Preferences::SetText(heard, "pass");
    const auto dialog = AssetManager::Instance()->LoadPrefab(UIName::UI_ExpeditionPlot, AssetManager::NewPrefab_Path);
    if (!dialog) return false;
    dialogGo = dialog->Instantiate(UIManager::GetGuideRoot());
    const auto story = dialogGo->GetComponent<ExpeditionPlotUI>();
    story->DialogFinishHandler = {this, finished};
    story->RefreshUIData({plot, false, 0});
    return true;
}

void Battle::CompleteDialog() {
    if (dialogGo) dialogGo->Destroy();
    StartCd();
}

// Three, two, one.
void Battle::StartCd() {
    // StartCd and UpdateCD call each other once a second while a number is left. The numbers 3, 2
    // and 1 and then the start picture each stay for a second, so the fight begins four seconds
    // after the first number.
    cd->SetText(std::to_string(cdValue));
    Pop(&cd->Owner());
    AudioManager::PlaySfx(AudioManager::BattleStartTime);
    CallAfter(1, &Battle::UpdateCD);
}

void Battle::UpdateCD() {
    if (--cdValue >= 1) return StartCd();
    AudioManager::PlaySfx(AudioManager::BattleStart);
    cd->Owner().SetActive(false);
    Pop(startBattleImg);
    CallAfter(1, &Battle::StartBattle);
}

void Battle::StartBattle() {
    startBattleImg->SetActive(false);
    goals->SetActive(false);  // from now on they would cover the field
    if (RTSManager) RTSManager->SetStartCalPosition();
    CallEvery(1, &Battle::UpdateBattleTime, 0.5);
    OvrenNetworkManager::Instance()->SendMessageByWebSocket(RouteName::StarBattle, Msg::StartBattle{});
    // Each time counts from the wave before it, the first from here: 5, 20 and 30 bring enemies
    // after 5, 25 and 55 seconds.
    if (!mission->GetEnemyEnterTime().empty()) CallAfter(mission->GetEnemyEnterTime().front(), &Battle::NotifyEnemy);
    // From here on OnFrame refills the energy.
    startBattleFlag = true;
    for (const auto& lander : titanBattleLanders) lander->StartUpdateTitanCd();
    for (const auto* landers : {&heroBattleLanders, &soliderBattleLanders})
        for (const auto& lander : *landers) lander->SetBattleStart();
    // Costs nothing, but sends the starting energy to whoever listens for it, which OnStart did
    // not do.
    ReduceEnergy(0);
}

// ---- It goes on ----

void Battle::UpdateBattleTime() {
    configBattleTime -= 1;
    battleTime->SetText(OvrenUtils::GetShortTimeString(std::max(static_cast<int>(configBattleTime), 0)));
    if (configBattleTime <= configSpeedupTime) isFast_ = true;
    // The exchange comes second, so the mark is set only when the time is late, and the warning
    // and the colour come once instead of every second.
    if (configBattleTime <= kLateSeconds && !std::exchange(isLate_, true)) {
        timeWarning->SetActive(true);
        battleTime->SetColor(OvrenUtils::HexToColor(ServerConfigManager::Instance()->GetBattleHpColor().front()));
    }
    if (configBattleTime > 0) return;
    // Stopped first, or the next tick would report the end of time again.
    CancelCall(&Battle::UpdateBattleTime);
    if (RTSManager) RTSManager->BattleTimeOut();
}

void Battle::NotifyEnemy() {
    const auto& times = mission->GetEnemyEnterTime();
    // Counted up before it is used below, so it is then the index of the next wave; after the last
    // one nothing more is scheduled.
    enemyCount->SetText(fmt::format("{}/{}", ++currentEnemyCount, times.size()));
    if (RTSManager) RTSManager->LoadDefenderTroops();
    if (currentEnemyCount < static_cast<int>(times.size())) CallAfter(times[currentEnemyCount], &Battle::NotifyEnemy);
}

void Battle::OnFrame() {
    if (startBattleFlag) RefillEnergy();
}

void Battle::RefillEnergy() {
    const double before = energyNum->GetValue();
    if (before >= 1) return;
    const float pointTime = configEnergyTime * (isFast_ ? 0.5f : 1);
    // At 2 seconds a point, a frame of 0.02 seconds adds a hundredth of a point, which is 0.001 of
    // the bar.
    energyNum->SetValue(before + Clock::DeltaTime() / pointTime * kPoint);
    const double now = energyNum->GetValue();
    // Cutting off the fraction can turn 6.9999 into 6 although 7 was already shown, so refilling
    // never lets the number drop.
    ShowEnergy(std::max(static_cast<int>(now * kMostEnergy), currentEnergy));
    energyEffect->SetActive(now >= 1);
}

// Does not ask whether there is enough; the caller has to know that from GetCurrentEnergyNum.
void Battle::ReduceEnergy(int points) {
    energyNum->SetValue(energyNum->GetValue() - static_cast<float>(points) * kPoint);
    // The small addition makes up for rounding: 3 points from a full bar may leave 0.69999, which
    // still has to count as 7.
    ShowEnergy(static_cast<int>(std::floor(energyNum->GetValue() * kMostEnergy + 1e-4)));
    energyEffect->SetActive(energyNum->GetValue() >= 1);
    // Listeners get the share of the bar from 0 to 1, not the points.
    OvrenEventManager::SendMessage(EventName::Update_EnergyNum, static_cast<float>(energyNum->GetValue()));
}

void Battle::ShowEnergy(int points) {
    currentEnergy = points;
    energyTxt->SetText(std::to_string(points));
}

void Battle::AddBattleAction(Msg::PveActionType action, int id) {
    // Seconds since the fight began: 180 in all and 172 left make 8. Before the start it is 0.
    const int second = static_cast<int>(std::ceil(originBattleTime - configBattleTime));
    battleActList.push_back(
        MakeRef<Msg::PveBattleAction>(Msg::PveBattleAction{.sec = second, .actionType = action, .actId = id}));
}

// ---- Heroes ----

Handle<BattleLander> Battle::FindHeroLander(int heroId) const {
    // Titans have a list of their own and are not found here, so events with an unknown id or a
    // titan's do nothing.
    for (const auto& lander : heroBattleLanders)
        if (lander->HeroId() == heroId) return lander;
    return nullptr;
}

void Battle::HeroDie(int heroId) {
    if (const auto lander = FindHeroLander(heroId)) lander->HeroDie();
}
void Battle::FreezeHero(int heroId, float reliveTime) {
    if (const auto lander = FindHeroLander(heroId)) lander->FreezeHero(reliveTime);
}
void Battle::ResumeHero(int heroId) {
    if (const auto lander = FindHeroLander(heroId)) lander->ResumeHero();
}
void Battle::UpdateHeroHP(int heroId, float part) {
    if (const auto lander = FindHeroLander(heroId)) lander->UpdateHPVal(part);
}

Ref<BattleUnit> Battle::GetWaitUnitToBattle(const Ref<BattleUnit>& exitTroop) {
    return chapterModel->GetWaitJoinTroop(exitTroop);
}
