#include "app/SceneName.h"
#include "battle/field/BattleData.h"
#include "battle/field/OvrenRTSManager.h"
#include "battle/field/RTSUnitManager.h"
#include "battle/field/looks/HpController.h"
#include "battle/field/units/UnitController.h"
#include "battle/screen/Battle.h"
#include "battle/screen/EndBattleHeroItem.h"
#include "city/bag/ItemCells.h"
#include "content/AssetManager.h"
#include "core/AudioManager.h"
#include "core/OvrenDebug.h"
#include "core/OvrenEventManager.h"
#include "core/PlayerPreferenceData.h"
#include "engine/input/Input.h"
#include "engine/input/TouchHold.h"
#include "engine/media/AudioSource.h"
#include "events/tutorial/GuideManager.h"
#include "gds/ExpeditionMission.h"
#include "hero/campaign/ChapterModel.h"
#include "hero/roster/HeroModel.h"
#include "hero/titan/TitanModel.h"
#include "net/ModelManager.h"
#include "net/OvrenNetworkManager.h"
#include "player/PlayerInfoModel.h"
#include "protocol/RouteName.h"
#include "rules/FightRules.h"
#include "rules/MissionRules.h"
#include "ui/effects/PopOneByOne.h"
#include "ui/text/LocalizationMgr.h"
#include "ui/windows/UIManager.h"
#include "ui/windows/UIMaskManager.h"
#include "world/features/RaderModel.h"

// After missions with an even number, and after those with an odd one.
static constexpr std::string_view kVictorySounds[] = {"victory_comes_home", "Karnvelde_UI_00030_1"};
static constexpr std::string_view kRematchSound = "rematch_won", kDefeatSound = "Karnvelde_UI_00027";
static constexpr std::string_view kVictoryMusic = "bgm_war_won";
static constexpr float kResultSounds = 3;    // seconds after which quiet music or wind begins below these sounds
static constexpr float kDefeatRings = 2.8f;  // seconds in which the sound of a defeat is heard before a guide speaks
static constexpr float kShortTune = 0.2f;    // seconds after which music begins below the short tune of a victory
static constexpr double kAfterTheme = 19.2;  // seconds of that music after the theme, which has just been heard

// Seconds by which the battle's clock may be ahead of the server's. Both clocks count whole seconds, and the server's
// is corrected at times.
static constexpr int kClockMayLead = 5;

// Seconds in which the player sees and hears the base fall, before the result covers the field.
static constexpr float kBaseFalls = 2;
static constexpr float kChapterEnds = 4.5f;    // seconds in which the player sees the beaten boss of a chapter
static constexpr float kGreatVictory = 1.35f;  // volume of the fanfare then
static constexpr float kRewardsWait = 1.9f;    // seconds after the victory until the first reward pops up
// The smallest part of the way to victory that a defeat mentions.
static constexpr float kWorthSaying = 0.05f;

void Battle::EndBattle(EndBattleType result) {
    startBattleFlag = false;
    if (RTSManager) ShowBases();
    FollowFight();
    // Stops the battle's clock and the timer of the enemy's waves, or the countdown before the battle.
    CancelAllCalls();
    for (const auto& part : {&cd->Owner(), startBattleImg.Get(), startBattleEffect.Get()}) part->SetActive(false);
    ClickContinue();
    report_ = MakeRef<Msg::EndPve>();
    report_->actions = battleActList;
    report_->duringTime = static_cast<int32_t>(originBattleTime) - static_cast<int32_t>(configBattleTime);
    report_->result = static_cast<int32_t>(IsClockAhead() ? EndBattleType::Failure : result);
    if (RTSManager) RTSManager->GetEndPveData(*report_);
    OvrenDebug::Log(fmt::format("the battle has lasted {} s", report_->duringTime));
    SendEndPve();
}

// Returns whether the battle ran faster than real time, which means cheating. Pauses and aiming only slow it down.
bool Battle::IsClockAhead() const {
    return report_->duringTime > OvrenUtils::GetCurrentSeverTime() - startBattleTime + kClockMayLead;
}

void Battle::SendEndPve() {
    OvrenNetworkManager::Instance()->SendMessageByWebSocket(
        RouteName::EndPve, *report_,
        [self = Handle(this)](const Ref<Msg::EndPveResult>& answer) {
            if (self) self->ReceiveEnd(answer);
        },
        /*isBlock=*/true);
}

void Battle::SendKeptEndPve() {
    OvrenEventManager::UnRegisterMessage(EventName::ReConnect_Login, this, &Battle::SendKeptEndPve);
    SendEndPve();
}

void Battle::ReceiveEnd(const Ref<Msg::EndPveResult>& answer) {
    // The server hasn't received the report. It is sent again after the reconnect, and the player waits for that.
    if (answer->errorCode == OvrenNetworkManager::kConnectionLost) {
        UIManager::ShowBlockLoadingUI();
        return OvrenEventManager::RegisterMessage(EventName::ReConnect_Login, this, &Battle::SendKeptEndPve);
    }
    pveResult = answer;
    const auto result = static_cast<EndBattleType>(report_->result);
    const bool hasFallen = result == EndBattleType::Win || result == EndBattleType::Failure;
    const float wait = hasFallen ? kBaseFalls : 0;
    if (answer->errorCode >= 1) return CallAfter(wait, &Battle::ShowFailure);
    for (const auto& part : {topGo, skillGo, bottomGo}) part->SetActive(false);
    for (const auto& bar : SceneObject::FindComponents<HpController>()) bar->HideAll();
    CallAfter(wait, &Battle::ShowEnd);
}

void Battle::ShowEnd() {
    if (report_->result != static_cast<int32_t>(EndBattleType::Win)) {
        ShowFailure();
        return CallAfter(kDefeatRings, &Battle::OfferHeroes);
    }
    // The victory's tune comes with the result. If a conversation delays that, a shorter tune is played at once, and
    // the people talk to the music of a victory.
    if (ShowPlot(mission->GetEndPlot(), PlayerPreferenceData::BattleEndPlot, &Battle::ShowVictoryUI))
        PlayEnd(AudioManager::BattleWon, kShortTune);
    else
        ShowVictoryUI();
    // The guides after the first missions lead to the next one. Players who have already won that don't need them.
    if (Model<ChapterModel>()->GetCurrentExpeditionId() <= mission->GetID() + 1)
        Model<PlayerInfoModel>()->CheckGuideFinishBattle(mission->GetID());
}

// Lets the crew mention the free call, but only once. If the player leaves before that, the next defeat brings it.
void Battle::OfferHeroes() { Model<HeroModel>()->CheckFirstNormalFreeGacha(); }

// Blocks touches for a moment when the result is shown: the player may still be tapping where the buttons to leave
// appear now.
Routine Battle::LetEndBeSeen() {
    constexpr float kTimeToNotice = 1;
    const TouchHold hold;
    co_await RealSeconds(kTimeToNotice);
}

void Battle::ShowFailure() {
    StartRoutine(LetEndBeSeen());
    if (RTSManager && report_->result == static_cast<int32_t>(EndBattleType::Failure)) RTSManager->ShowRuin();
    // Shows the reason: the end may have happened out of sight, and no player expects the server to refuse a victory.
    const bool isTimeUp = report_->result == static_cast<int32_t>(EndBattleType::TimeOut);
    defeatReason->SetText(isTimeUp || report_->result == static_cast<int32_t>(EndBattleType::Failure)
                              ? Word(FindMistake(isTimeUp))
                          : pveResult->errorCode >= 1 ? OvrenUtils::GetErrorText(pveResult->errorCode)
                                                      : "");
    ShowWhatWasMissing();
    failedGo->SetActive(true);
    PlayEnd(kDefeatSound, kResultSounds);
}

// Returns the key of the text that says what the player can do better.
const char* Battle::FindMistake(bool isTimeUp) const {
    const auto isAboard = [](const auto& card) { return !card->IsLanded(); };
    if (std::ranges::any_of(heroBattleLanders, isAboard)) return "Battle.HeroesAboard";
    const auto isReady = [](const auto& card) { return card->Candown->IsActive(); };
    if (std::ranges::any_of(titanBattleLanders, isReady)) return "Battle.TitanAboard";
    const auto count = [this](Msg::PveActionType action) {
        return std::ranges::count_if(battleActList, [=](const auto& done) { return done->actionType == action; });
    };
    // Without troops, neither skills nor another hero would have saved the base.
    const auto landings = count(Msg::PveActionType::CallSoldier);
    if (2 * landings < std::ssize(soliderBattleLanders)) return isTimeUp ? "Battle.TimeIsUp" : "Battle.BaseFell";
    if (HasFreePlace()) return "Battle.FreePlace";
    if (IsTeamTooWeak()) return "Battle.TooWeak";
    if (landings > 0 && count(Msg::PveActionType::Skill) == 0) return "Battle.NoSkills";
    if (!soliderBattleLanders.empty() && std::ranges::none_of(soliderBattleLanders, isAboard))
        return "Battle.NoTroopsLeft";
    return isTimeUp ? "Battle.TimeIsUp" : "Battle.BaseFell";
}

// Returns the power of the heroes, their combo and the titan, which the window to choose the team has shown, too.
int64_t Battle::PowerOfTeam() const {
    return RTSManager->GetTeamPower() + FightRules::PowerOfCombo(Model<ChapterModel>()->GetSelectHeroList()) +
           (Model<ChapterModel>()->titanInBattle ? Model<TitanModel>()->GetTitanPower() : 0);
}

bool Battle::IsTeamTooWeak() const { return !FightRules::IsStrongEnough(PowerOfTeam(), *mission); }

// Returns whether another of the player's heroes could have come along.
bool Battle::HasFreePlace() const {
    const auto team = Model<ChapterModel>()->GetSelectHeroList().size();
    const auto heroes = Model<HeroModel>()->GetOwnHeroDatas().size();
    return team < std::min<size_t>(heroes, mission->GetHeroLimit());
}

// Returns how near to victory the player was, from 0 to 1. Only the fall of the enemy's base or boss brings victory,
// but the way there leads past all waves: with the last husk beaten, half of the rest is done.
float Battle::GetWayToVictory() const {
    constexpr float kPartOfWaves = 0.5f;
    if (MustHoldOut()) return 1 - configBattleTime / originBattleTime;
    const auto goal = RTSManager->GetUnitManager()->GetEnemyGoal();
    if (!goal || !goal->IsLive()) return 0;
    const auto& husks = RTSManager->GetUnitManager()->DefenderUnitList();
    const auto beaten = std::ranges::count_if(husks, [](const auto& husk) { return !husk || !husk->IsLive(); });
    int all = 0;  // also those that haven't come yet
    for (const auto& wave : Model<ChapterModel>()->GetBattleData()->defenderTroop) all += wave->count;
    const float cleared = all > 0 ? std::min(static_cast<float>(beaten) / static_cast<float>(all), 1.0f) : 0;
    return 1 - goal->GetHealthRatio() * (1 - kPartOfWaves * cleared);
}

// Shows how near to victory the player was. If the team is too weak, shows its power, too, and the large button leads
// to the heroes, unless a full team would already be stronger.
void Battle::ShowWhatWasMissing() {
    const float way = GetWayToVictory();
    wayGo->SetActive(way >= kWorthSaying);
    wayText->SetText(Word("Battle.WayToVictory", {static_cast<int>(way * 100)}));
    wayBar->SetValue(way);
    const bool isWeak = IsTeamTooWeak();
    teamPower->SetText(
        isWeak ? Word("UI.HeroPowerRecommend", {OvrenUtils::GetStrForNumber(PowerOfTeam()), mission->GetNeedPower()})
               : "");
    const bool needsTraining = isWeak && !HasFreePlace();
    trainFirst->SetActive(needsTraining);
    tryAgain->SetActive(!needsTraining);
}

void Battle::ShowVictoryUI() {
    if (dialogGo) dialogGo->Destroy();
    if (const auto shortTune = AudioManager::GetSoundPlayLogicByName(AudioManager::BattleWon)) shortTune->StopNow();
    if (RTSManager) RTSManager->ShowWinners(completesChapter_);
    const int turn = completesChapter_ ? 1 : mission->GetID() % 2;
    PlayEnd(IsRematch(mission->GetID()) ? kRematchSound : kVictorySounds[turn], kResultSounds,
            completesChapter_ ? kGreatVictory : 1);
    if (!completesChapter_) return ShowRewards();
    chapterTitle->SetText(Word(mission->GetChapterName()));
    chapterEnd->SetActive(true);
    CallAfter(kChapterEnds, &Battle::ShowRewards);
}

void Battle::ShowRewards() {
    StartRoutine(LetEndBeSeen());
    chapterEnd->SetActive(false);
    if (RTSManager && completesChapter_) RTSManager->LiftWinners();
    InitVictoryDatas();
    InitHeroDatas();
    InitRewardsData();
    for (const auto& sound : vicitoryGo->GetComponentsInChildren<AudioSource>(true))
        sound->volume = AudioManager::fxVolume();
    vicitoryGo->SetActive(true);
}

void Battle::PlayEnd(std::string_view sound, float musicAfter, float volume) {
    for (const auto& voice : {bgSound, calmVoice, winningVoice, losingVoice, melee})
        if (voice && voice->GetAudioName() != kVictoryMusic) voice->RecycleSound();
    // After a conversation, the music of the victory only rests below its fanfare, and then goes on.
    if (bgSound && bgSound->GetAudioName() == kVictoryMusic) bgSound->InLowVol();
    AudioManager::PlayFXSound({.soundName = sound, .soundPath = AssetManager::SFX_Sound_Path, .volume = volume});
    CancelCall(&Battle::PlayEndMusic);
    CallAfter(musicAfter, &Battle::PlayEndMusic);
}

void Battle::PlayEndMusic() {
    if (!failedGo->IsActive()) {
        bgSound = AudioManager::PlayBGM(kVictoryMusic, /*speed=*/1, -kAfterTheme);
        if (bgSound) bgSound->InHighVol();
        return;
    }
    AudioManager::PlayBGM("bgm_war_lost");
    AudioManager::PlayAmbience("ambience_map");
}

void Battle::InitVictoryDatas() {
    if (completesChapter_) victoryTitle->SetText(Word("UI.MapComplete"));
    const BattleData& data = *chapterModel->GetBattleData();
    for (size_t i = 0; i < stars.size(); ++i) stars[i]->SetActive(i < pveResult->star.size() && pveResult->star[i] > 0);
    const std::string goals[] = {data.taskOne, data.taskTwo, data.taskThree};
    for (size_t i = 0; i < std::min(victoryTasks.size(), std::size(goals)); ++i) victoryTasks[i]->SetText(goals[i]);
}

void Battle::InitHeroDatas() {
    size_t row = 0;
    for (const auto& [hero, exp] : pveResult->heroExp)
        if (row < heroItems.size() && heroItems[row]->InitData(hero, exp)) heroItems[row++]->Owner().SetActive(true);
    for (; row < heroItems.size(); ++row) heroItems[row]->Owner().SetActive(false);
}

void Battle::InitRewardsData() {
    std::vector<Ref<Msg::BagInfo>> rewards;
    for (const auto& [item, count] : pveResult->rewards)
        rewards.push_back(MakeRef(Msg::BagInfo{.id = item, .count = count}));
    OvrenUtils::AddItems(rewards, rewardContent, ItemManagers, "BattleReward_cell");
    PopOneByOne(ItemManagers, kRewardsWait);
    for (const auto& [index, cell] : ItemManagers)
        if (const auto reward = Cast<DropItem>(cell)) {
            reward->MaskClickEvent = maskManager->GetClickEvent();
            maskManager->AddClickArea(reward->Owner().Rect());
        }
}

// ---- The ways out ----

void Battle::ClickExit() { ClickComplete(); }

void Battle::ClickComplete() { LoadMainScene(); }

// Shows the warnings about marches against the player's city again. They were silenced during the battle.
void Battle::ExitActivityEffect() {
    const auto radar = Model<RaderModel>();
    if (!radar->IsOpenAttack) return;
    radar->SetIsIgnore(false);
    OvrenEventManager::SendMessage(EventName::Change_RaderData);
}

void Battle::ClickHeroUI() {
    chapterModel->StarBattleFlag = false;
    chapterModel->IsHeroLevelUp = true;
    LoadMainScene();
}
void Battle::ClickRecruteHero() {
    chapterModel->StarBattleFlag = false;
    chapterModel->IsRecruteHero = true;
    LoadMainScene();
}
void Battle::ClickTechUI() {
    chapterModel->StarBattleFlag = false;
    chapterModel->IsOpenTech = true;
    LoadMainScene();
}

void Battle::ClickRestar() {
    CancelCall(&Battle::OfferHeroes);
    NormalSpeedGame();
    UIManager::LoadSceneForName(mission->GetScene());
}

void Battle::LoadMainScene() {
    CancelCall(&Battle::OfferHeroes);
    ExitActivityEffect();
    UIManager::GetGuideManager()->ClearGuide();
    OvrenNetworkManager::Instance()->SendMessageByWebSocket(RouteName::RemovePve, Msg::RemovePve{});
    NormalSpeedGame();
    UIManager::LoadSceneForName(SceneName::MainPlain);
}

void Battle::OnDestroy() {
    Input::Current().isMultiTouch = true;
    BaseBattleUI::OnDestroy();
}
