#include "battle/screen/Battle.h"

#include "battle/field/BattleData.h"
#include "battle/field/BattleNames.h"
#include "battle/field/OvrenRTSManager.h"
#include "battle/field/RTSUnitManager.h"
#include "battle/field/looks/HpController.h"
#include "battle/field/units/BattleBuildingController.h"
#include "battle/field/units/UnitController.h"
#include "battle/screen/BattleLander.h"
#include "battle/screen/CameraController.h"
#include "battle/screen/EndBattleHeroItem.h"
#include "battle/screen/ExpeditionPlotUI.h"
#include "battle/screen/SkillItem.h"
#include "content/AssetManager.h"
#include "core/AudioManager.h"
#include "core/OvrenUtils.h"
#include "core/PlayerPreferenceData.h"
#include "engine/canvas/CanvasGroup.h"
#include "engine/canvas/LayoutGroup.h"
#include "engine/canvas/SizeFitter.h"
#include "engine/device/Preferences.h"
#include "engine/input/Input.h"
#include "engine/motion/TweenAnimation.h"
#include "engine/render/Camera.h"
#include "events/tutorial/GuideManager.h"
#include "gds/Army.h"
#include "gds/ExpeditionMission.h"
#include "gds/HeroNew.h"
#include "gds/ServerConfig.h"
#include "hero/campaign/ChapterModel.h"
#include "net/ModelManager.h"
#include "net/OvrenNetworkManager.h"
#include "player/PlayerInfoModel.h"
#include "protocol/RouteName.h"
#include "rules/MissionRules.h"
#include "ui/text/LocalizationMgr.h"
#include "ui/windows/UIManager.h"
#include "ui/windows/UIMaskManager.h"

BIND(Battle, startBattleObject, attackName, defenderName, taskOne, taskTwo, taskThree, battleTime, speedStar,
     speedStarTime, enemyCount, cd, energyTxt, energyNum, attackHp, defenderHp, baseAlarm, energyEffect, startBattleImg,
     startBattleEffect, energyFill, cdTween, battleTween, energyTween, energyNumTween, timeTween, hitTween, skillGo,
     heroParent, titanParent, unitParent, topGo, bottomGo, settingGo, failedGo, defeatReason, wayGo, wayText, wayBar,
     teamPower, tryAgain, trainFirst, vicitoryGo, chapterEnd, chapterTitle, victoryTitle, stars, victoryTasks,
     heroItems, rewardContent, maskManager, ShowSetting, ClickContinue, ClickGiveUp, ClickExit, ClickComplete,
     ClickRestar, ClickHeroUI, ClickRecruteHero, ClickTechUI, PlayEnergyTween, EnergyNumTweenComplete)

namespace {

// Seconds before the end of the time in which each one is heard, and in which it is heard like an alarm.
constexpr int kLateSeconds = 15, kLastSeconds = 5;
constexpr int kGreatMelee = 16;  // number of units whose melee has its full volume
// Share of its volume that the distant melee has in the calmest and in the fiercest moment.
constexpr float kFaintMelee = 0.12f, kLoudMelee = 0.95f;
constexpr double kCalmBeforeWave = 2.5;  // seconds before a new wave in which shots are hardly heard
constexpr float kNearEnd = 0.6f;         // share of a base's health below which the fight is near its end
// The music announces the victory if the enemy's base or boss has less than this share of its health, or would fall
// within so many seconds. Some bosses hold out for a minute, and others fall within seven seconds.
constexpr float kWeak = 1 / 3.0f, kFallsSoon = 14;
constexpr float kLastSecond = 1 / 3.0f;  // weight of the last second in the average of the enemy's losses
// Volume of the voice for winning or losing, which has to be noticed in the thick of the fight, and that of the piece
// below it.
constexpr float kNewVoice = 1.25f, kBelowVoice = 0.65f;
// Share of its usual volume that music has in the calmest and in the fiercest moment. It swells with the blows.
constexpr float kCalmMusic = 0.8f, kFierceMusic = 1.1f;
constexpr int kBars = 16;               // number of bars in the voices for winning and losing
constexpr double kTuneRises = 0.4;      // seconds in which the tune of a near victory becomes loud
constexpr float kNearlyFull = 0.05f;    // in points; the energy counts as full if less than this is missing
constexpr double kHesitates = 10;       // seconds with full energy after which a hero asks the player to act
constexpr float kControlsFade = 0.25f;  // seconds in which everything before the field disappears
constexpr float kEnergyTints = 0.5f;    // seconds in which the energy bar changes its colour

// The music of a fight: the piece, the name with which its other voices begin, and its speed, which is also its pitch.
struct BattleMusic {
    std::string piece, voices;
    float speed;
};

// The piece of a chapter or a boss, the half tones by which it is played higher and faster, and the piece whose voices
// it shares. Cards and skills sound in A, D and E: these notes must be in its key, too.
struct ChapterMusic {
    std::string_view piece;
    float halfTones = 0;
    std::string_view voices = piece;
};
constexpr ChapterMusic kChapterMusic[] = {
    {"bgm_war_2"}, {"bgm_war_3"},     {"bgm_war_4"},      {"bgm_war_works"}, {"bgm_war_gate"},
    {"bgm_war_5"}, {"bgm_war_fires"}, {"bgm_war_winter"}, {"bgm_war_court"}, {"bgm_war_shore", -2, "bgm_war_5"},
};
// The pieces of the bosses, who take turns with them. There are three, because bosses 1 and 11 both fight in the first
// chapter, and should have different pieces. None is slower than it is written: a boss must not calm the fight.
constexpr ChapterMusic kBossMusic[] = {{"bgm_war_boss"}, {"bgm_war_throne", 2, "bgm_war_court"}, {"bgm_war_bones"}};

// Which music a mission has, by the last digit of its number: 0 is the piece of its chapter, others are the piece of
// the chapter that comes so many later. A chapter begins with its own piece, and plays it again before its boss. They
// count backwards, so that ten other missions pass before the next chapter repeats a piece.
constexpr int kTurns[] = {0, 0, 8, 7, 6, 5, 4, 3, 2, 0};

// Returns whether this is a boss's last rematch in a week. The last two digits of the seven numbers are 61 to 67, 71 to
// 77 and so on, or they fill the gaps between these: 68 to 70, 78 to 80, and 88. In the second year, 78 is the last
// one.
bool IsLastRematch(int mission) { return mission % 10 == 7 || mission % 100 == 88 || mission % 100 == 78; }

// Returns the music of a mission. Bosses have pieces of their own, but only in the last one of their rematches: in most
// weeks, more than half of all battles are rematches.
BattleMusic MusicOf(const Ovren::GDS::ExpeditionMission& mission) {
    const auto chapter = static_cast<size_t>(std::max(mission.GetChapter() - 1, 0));
    const auto turn = static_cast<size_t>(kTurns[mission.GetID() % std::size(kTurns)]);
    const auto boss = static_cast<size_t>(std::max(mission.GetBOSSID(), 0));
    const bool isGreat = boss > 0 && (!IsRematch(mission.GetID()) || IsLastRematch(mission.GetID()));
    const ChapterMusic& music =
        isGreat ? kBossMusic[boss % std::size(kBossMusic)] : kChapterMusic[(chapter + turn) % std::size(kChapterMusic)];
    return {std::string(music.piece), std::string(music.voices), std::exp2(music.halfTones / 12)};
}

// Returns whether a fight begins with the last section of its piece. Every second fight with the same piece does, and
// so does the first one of a day in half of the missions. Otherwise players would nearly always hear the first minute.
bool BeginsWithLastSection(const std::string& piece, int mission) {
    static std::map<std::string, bool> lateBeginnings;
    const auto [isLate, isNew] = lateBeginnings.try_emplace(piece, mission % 2 == 0);
    if (!isNew) isLate->second = !isLate->second;
    return isLate->second;
}

// Plays a sound at the camera's position, as if it came from the screen.
void PlayAtScreen(std::string_view sound) {
    AudioManager::PlayFXSound({sound, AssetManager::PVE_Sound_Path, Camera::Main()->Owner().Position()});
}

}  // namespace

// ---- The pace ----

void Battle::ShowSetting() {
    if (report_) return;  // the battle is over, and a pause would stop the conversation after it
    PauseGame();
    if (melee) melee->PauseSound();
    settingGo->SetActive(true);
}

void Battle::ClickContinue() {
    NormalSpeedGame();
    if (melee && settingGo->IsActive()) melee->ResumeSound();
    settingGo->SetActive(false);
}

void Battle::CloseUI() {
    if (settingGo->IsActive())
        ClickContinue();
    else if (vicitoryGo->IsActive() || failedGo->IsActive())
        ClickComplete();
}

void Battle::ClickGiveUp() {
    if (report_)
        ClickContinue();  // ends the pause, because the battle is over and its result is on the way
    else
        UIManager::OpenPopupByName(UIName::UI_BattleSetting_win);
}

// ---- The start of the battle ----

void Battle::OnCreate() {
    BaseBattleUI::OnCreate();
    chapterModel = Model<ChapterModel>();
    AudioManager::ClearAllSound();  // done before the first units enter, because their sounds must stay
}

void Battle::OnStart() {
    const BattleData& data = *chapterModel->GetBattleData();
    mission = ExpeditionMissionManager::Instance()->GetDataByID(data.missionId);
    isRepeated_ = Model<ChapterModel>()->CountStars(mission->GetID()) > 0;
    completesChapter_ = chapterModel->CanCompleteChapter(*mission);
    Input::Current().isMultiTouch = false;  // a second finger would interrupt the drag of a card
    StartRoutine(PlayMusic());
    for (const auto& hidden : {settingGo, failedGo, vicitoryGo, energyEffect, startBattleImg, startBattleEffect})
        hidden->SetActive(false);
    const auto& hideHeroes = ServerConfigManager::Instance()->GetBarrierShieldsHeroes();
    if (GuideManager::IsInNewPlayerGuide() && std::ranges::count(hideHeroes, data.missionId) > 0)
        heroParent->SetActive(false);

    originBattleTime = configBattleTime = BattleNames::Thousandths(mission->GetCombatTime());
    configEnergyTime = BattleNames::Thousandths(mission->GetPointGrowTime());
    configSpeedupTime = BattleNames::Thousandths(mission->GetDoubleTime());
    SetEnergyFill(static_cast<float>(mission->GetStartPoint()) / kMaxEnergy);
    ShowEnergy(mission->GetStartPoint());
    ChooseEnergyColor();
    attackName->SetText(Model<PlayerInfoModel>()->GetPlayerInfo()->name);
    defenderName->SetText(data.defenderName);
    taskOne->SetText(data.taskOne);
    taskTwo->SetText(data.taskTwo);
    taskThree->SetText(data.taskThree);
    battleTime->SetText(OvrenUtils::GetShortTimeString(static_cast<int>(configBattleTime)));
    enemyCount->SetText(fmt::format("0/{}", mission->GetEnemyEnterTime().size()));
    InitBattleLanders();
    if (!ShowPlot(mission->GetPlot(), PlayerPreferenceData::BattlePlot, &Battle::CompleteDialog)) StartCd();
}

Routine Battle::PlayMusic() {
    co_await EndOfFrame();
    co_await EndOfFrame();
    const auto [piece, voices, speed] = MusicOf(*mission);
    const bool isLate = BeginsWithLastSection(piece, mission->GetID());
    winningVoice = AudioManager::AddVoiceToBGM(voices + (isLate ? "_rising" : "_winning"), speed);
    losingVoice = AudioManager::AddVoiceToBGM(voices + "_losing", speed);
    musicBegan_ = Clock::RealTime();
    if (losingVoice) bar_ = losingVoice->Length() / speed / kBars;
    // The recordings for winning and losing are only as long as one section of the piece. So they start at their
    // beginning, even if the piece starts with its last section.
    const double from = isLate && winningVoice ? -winningVoice->Length() : 0;
    bgSound = AudioManager::PlayBGM(piece, speed, from);
    if (bgSound) bgSound->SetVolume(0);  // FollowFight raises it once units fight
    AudioManager::ClearHigherBgm();      // ends the music that announces the first battle
    calmVoice = AudioManager::AddVoiceToBGM(voices + "_calm", speed, from);
    // The noise begins at any of its moments. Otherwise, the same wall would fall at the same second of each fight.
    melee = AudioManager::PlayFXSound({.soundName = "far_melee",
                                       .soundPath = AssetManager::PVE_Sound_Path,
                                       .isLoop = true,
                                       .isSilent = true,
                                       .from = Clock::RealTime()});
    FollowFight();
}

// Lets the music follow the battle: it is calm until units fight and when they haven't for some seconds. It has another
// voice when half of the last wave is beaten, when a base or a boss is about to fall, when most heroes are down, or
// when the time is nearly over. The noise of the melee follows the number of units that fight, and the rounds of the
// fight.
void Battle::FollowFight() {
    const int fighters = RTSManager ? RTSManager->CountFighters() : 0;
    const float share = std::min(1.0f, static_cast<float>(fighters) / kGreatMelee);
    const float fierceness = FollowRound(fighters);
    AudioManager::SetFierceness(fierceness);
    if (melee) melee->FadeTo(AudioManager::fxVolume() * share * Lerp(kFaintMelee, kLoudMelee, fierceness));
    const float own = attackHp->GetValue(), enemy = defenderHp->GetValue();
    const bool isLate = configBattleTime <= kLateSeconds && !MustHoldOut();
    const bool canWin = !isLate && enemy <= own;
    isVictoryNear_ = isVictoryNear_ && canWin;
    const bool fallsSoon = enemy < kWeak || enemy < kFallsSoon * enemyLoss_;
    if (canWin && !isVictoryNear_ && (rounds_.IsLastWaveBeaten() || fallsSoon) &&
        !IsCallPending(&Battle::AnnounceVictory))
        CallAfter(UntilNextBar(), &Battle::AnnounceVictory);
    // While a base falls, the music goes on until the sound of the result begins.
    const bool isOpen = startBattleFlag || enemy <= 0 || own <= 0;
    // The parts of the music for winning and losing go on while nobody fights, for example while the troops walk to the
    // enemy's base after the last wave.
    const bool isWinning = isOpen && isVictoryNear_;
    const bool isLosing =
        isOpen && !isWinning && (isLate || rounds_.AreHeroesBeaten() || (own < kNearEnd && own < enemy));
    const bool isCalm = !isWinning && !isLosing && !(isOpen && rounds_.HasFoughtLately());
    const auto hear = [&](const Handle<SoundPlayLogic>& voice, bool isHeard, float part = 1) {
        const float volume = part * AudioManager::musicVolume() * Lerp(kCalmMusic, kFierceMusic, fierceness);
        if (voice) isHeard ? voice->FadeTo(volume) : voice->InLowVol();
    };
    hear(bgSound, !isCalm, isWinning || isLosing ? kBelowVoice : 1);
    hear(calmVoice, isCalm);
    hear(winningVoice, isWinning, kNewVoice);
    hear(losingVoice, isLosing, kNewVoice);
}

// Begins the tune of a near victory.
void Battle::AnnounceVictory() {
    isVictoryNear_ = true;
    FollowFight();
}

// Returns the seconds after which a tune has to rise, so that it is loud when a bar of the music begins.
double Battle::UntilNextBar() const { return bar_ - std::fmod(Clock::RealTime() - musicBegan_ + kTuneRises, bar_); }

// Returns how fierce the fight sounds now, from 0 to 1.
float Battle::FollowRound(int fighters) {
    if (!RTSManager) return 0;
    const auto& husks = RTSManager->GetUnitManager()->DefenderUnitList();
    const auto isLive = [](const auto& husk) { return husk && husk->IsLive(); };
    const auto isBoss = [&](const auto& husk) { return isLive(husk) && husk->isBoss; };
    const auto isOwnHero = [](const auto& unit) { return unit && unit->isHero && !unit->isTitan; };
    const auto hasFallen = [&](const auto& unit) { return isOwnHero(unit) && !unit->IsLive(); };
    const auto& troops = RTSManager->GetUnitManager()->AttackUnitList();
    int falls = 0;
    for (const auto& unit : troops)
        if (isOwnHero(unit)) falls += std::max<int>(unit->reliveCount, hasFallen(unit));
    const float weakerBase = std::min(attackHp->GetValue(), defenderHp->GetValue());
    return rounds_.Follow({.fighters = fighters,
                           .husks = static_cast<int>(std::ranges::count_if(husks, isLive)),
                           .heroes = static_cast<int>(std::ranges::count_if(troops, isOwnHero)),
                           .fallenHeroes = static_cast<int>(std::ranges::count_if(troops, hasFallen)),
                           .falls = falls,
                           .isLastWave = _EnemyCount == std::ssize(mission->GetEnemyEnterTime()),
                           .hasBoss = std::ranges::any_of(husks, isBoss),
                           .isNearEnd = configBattleTime <= kLateSeconds || weakerBase < kNearEnd,
                           .isSilent = configBattleTime <= kLastSeconds});
}

void Battle::InitBattleLanders() {
    for (const auto& unit : chapterModel->GetMyTroopsData()) {
        const auto lander = AddLander(unit);
        if (!lander) continue;
        auto& landers = unit->isTitan ? titanBattleLanders : unit->isHero ? heroBattleLanders : soliderBattleLanders;
        landers.push_back(lander);
        if (!unit->isHero) continue;
        SkillItem& slot = *lander->Skill;
        slot.RTSManager = RTSManager;
        slot.useEnergyCallback = {this, &Battle::ReduceEnergy};
        slot.NormalGameSpeed = {this, &Battle::NormalSpeedGame};
        slot.SlowGameSpeed = {this, &Battle::SlowSpeedGame};
        if (!mission->GetHeroInField()) continue;
        lander->PutHeroModel();
        lander->InitHeroSkill();
    }
}

Handle<BattleLander> Battle::AddLander(const Ref<BattleUnit>& unit) {
    const auto cell = AssetManager::Instance()->LoadPrefab(UIName::UI_BattleLander, AssetManager::NewPrefab_Path);
    if (!cell) return nullptr;
    const auto& parent = unit->isTitan ? titanParent : unit->isHero ? heroParent : unitParent;
    const auto lander = cell->Instantiate(parent)->GetComponent<BattleLander>();
    lander->RTSManager = RTSManager;
    lander->useEnergyCallBack = {this, &Battle::ReduceEnergy};
    if (unit->isHero || unit->isTitan) lander->heroId = unit->id;
    lander->InitData(unit);
    return lander;
}

// Shows a conversation. Returns false if the mission has none, or if the player has already seen it.
bool Battle::ShowPlot(int plot, const char* key, void (Battle::*finished)()) {
    const std::string heard =
        fmt::format("{}{}_{}", key, Model<PlayerInfoModel>()->GetPlayerInfo()->uid, mission->GetID());
    // The device remembers the conversations. On a new one, those of missions that are won already don't begin again.
    if (plot <= 0 || isRepeated_ || !Preferences::GetText(heard).empty()) return false;
    Preferences::SetText(heard, "pass");
    dialogGo = ExpeditionPlotUI::ShowOverAll(plot, {this, finished});
    return true;
}

void Battle::CompleteDialog() {
    if (dialogGo) dialogGo->Destroy();
    StartCd();
}

// Shows the current number of the countdown "three, two, one" before the battle. The next number follows a second
// later.
void Battle::StartCd() {
    cd->SetText(std::to_string(cdValue));
    cdTween->Restart();
    PlayAtScreen(AudioManager::BattleStartTime);
    CallAfter(1, &Battle::UpdateCD);
}

void Battle::UpdateCD() {
    if (--cdValue >= 1) return StartCd();
    PlayAtScreen(AudioManager::BattleStart);
    cd->Owner().SetActive(false);
    startBattleEffect->SetActive(true);
    startBattleImg->SetActive(true);
    battleTween->Restart();
    CallAfter(1, &Battle::StartBattle);
}

void Battle::StartBattle() {
    startBattleTime = OvrenUtils::GetCurrentSeverTime();
    startBattleEffect->SetActive(false);
    startBattleImg->SetActive(false);
    battleTime->SetText(OvrenUtils::GetShortTimeString(static_cast<int>(configBattleTime)));
    startBattleObject->SetActive(false);  // from now on the goals would cover the field
    if (RTSManager) RTSManager->attackBase->hpController->ShowHP();
    if (RTSManager) RTSManager->SetStartCalPosition();
    CallEvery(1, &Battle::UpdateBattleTime, 0.5);
    OvrenNetworkManager::Instance()->SendMessageByWebSocket(RouteName::StarBattle, Msg::StartBattle{});
    if (!mission->GetEnemyEnterTime().empty()) CallAfter(mission->GetEnemyEnterTime().front(), &Battle::NotifyEnemy);
    startBattleFlag = calEnergyFlag = true;
    if (GuideManager::IsInNewPlayerGuide()) FollowFirstUnit();
    for (const auto& lander : titanBattleLanders) lander->StartUpdateTitanCd();
    for (const auto* landers : {&heroBattleLanders, &soliderBattleLanders})
        for (const auto& lander : *landers) lander->SetBattleStart();
    OvrenEventManager::SendMessage(EventName::Update_EnergyNum, energy_);
}

void Battle::FollowFirstUnit() {
    const auto& camera = CameraController::Instance();
    camera->SetFollowTarget(nullptr);
    for (const auto& unit : RTSManager->GetUnitManager()->AttackUnitList())
        if (unit && unit->Owner().IsActive()) return camera->SetFollowTarget(&unit->Owner());
}

// ---- The course of the battle ----

void Battle::UpdateBattleTime() {
    configBattleTime -= 1;
    const float lost = std::exchange(enemyBefore_, defenderHp->GetValue()) - defenderHp->GetValue();
    enemyLoss_ = Lerp(enemyLoss_, lost, kLastSecond);
    FollowFight();
    battleTime->SetText(OvrenUtils::GetShortTimeString(std::max(static_cast<int>(configBattleTime), 0)));
    ShowSpeedStar();
    MarkFearedTroops();
    if (configBattleTime <= configSpeedupTime && !std::exchange(showEnergyTween, true)) PlayEnergyTween();
    if (configBattleTime <= kLateSeconds && !std::exchange(showTimeTween, true)) {
        hitTween->Owner().SetActive(true);
        hitTween->Play();
        timeTween->Play();
    }
    if (configBattleTime > 0 && configBattleTime <= kLateSeconds)
        PlayAtScreen(configBattleTime <= kLastSeconds ? "last_seconds" : "late_seconds");
    if (configBattleTime > 0) return;
    CancelCall(&Battle::UpdateBattleTime);
    if (!RTSManager) return;
    MustHoldOut() ? RTSManager->EndPVEBattle(EndBattleType::Win) : RTSManager->BattleTimeOut();
}

bool Battle::MustHoldOut() const { return chapterModel->GetBattleData()->MustHoldOut(); }

// Ends a battle in which the player has to hold out, if the player's base has fallen or all husks are beaten.
void Battle::WatchHoldingOut() {
    if (!RTSManager->attackBase->IsLive())
        RTSManager->EndPVEBattle(EndBattleType::Failure);
    else if (RTSManager->GetUnitManager()->AreDefendersBeaten())
        RTSManager->EndPVEBattle(EndBattleType::Win);
}

void Battle::ShowSpeedStar() {
    const int left = mission->GetMissionLessTime() - static_cast<int>(originBattleTime - configBattleTime);
    speedStar->SetActive(left >= 0);
    speedStarTime->SetText(OvrenUtils::GetShortTimeString(std::max(left, 0)));
}

void Battle::MarkFearedTroops() {
    const auto rowOf = [](int id) { return ArmyManager::Instance()->GetDataByID(id); };
    int feared = 0;  // a type of troops: the cards can have stronger ones than the row of the husks names
    for (const auto& unit : RTSManager->GetUnitManager()->DefenderUnitList()) {
        const auto husk = unit && unit->IsLive() ? rowOf(unit->id) : nullptr;
        if (husk) feared = rowOf(husk->GetSufferLosses())->GetUnitType();
    }
    for (const auto& card : soliderBattleLanders) {
        const bool isFeared = rowOf(card->BattleUnit()->id)->GetUnitType() == feared;
        card->fearedSign->SetActive(isFeared);
        if (isFeared) ExplainFearedSign();
    }
}

// Says once what the green arrow on a card means.
void Battle::ExplainFearedSign() {
    constexpr std::string_view kExplained = "FearedSignExplained";
    if (PlayerPreferenceData::GetIntFromPref(kExplained) != 0) return;
    PlayerPreferenceData::SaveIntToPref(kExplained, 1);
    UIManager::ShowNoticeByLangueKey("Battle.FearedSign");
}

void Battle::NotifyEnemy() {
    const auto& times = mission->GetEnemyEnterTime();
    enemyCount->SetText(OvrenUtils::OutOf(_EnemyCount + 1, times.size()));
    if (RTSManager) RTSManager->LoadDefenderTroops();
    rounds_.ExpectWave();
    SetCurrentEnemyCount(_EnemyCount + 1);
    AnnounceWave();
    if (_EnemyCount == std::ssize(times)) return;
    CallAfter(times[_EnemyCount], &Battle::NotifyEnemy);
    CallAfter(std::max(times[_EnemyCount] - kCalmBeforeWave, 0.0), &Battle::CalmBeforeWave);
}

// The music rests, too, before a wave that has a signal.
void Battle::CalmBeforeWave() {
    AudioManager::SilenceShots(/*seconds=*/1, /*softFor=*/kCalmBeforeWave);
    if (!SignalOf(_EnemyCount + 1).empty() && configBattleTime > kLateSeconds) rounds_.End();
}

void Battle::AnnounceWave() const {
    const std::string_view signal = SignalOf(_EnemyCount);
    if (_EnemyCount > 1 || !signal.empty()) AudioManager::SilenceShots(/*seconds=*/0.5);
    if (!signal.empty()) AudioManager::PlayFrequent(signal);
}

// Horns call for the second wave and for the last one, and a drum halfway between them. A fight can have nine waves, so
// the others only let it hold its breath: a call every ten seconds would tell nothing.
std::string_view Battle::SignalOf(int wave) const {
    const auto waves = std::ssize(mission->GetEnemyEnterTime());
    if (wave == waves) return "last_wave";
    return wave == 2 ? "wave_comes" : wave == waves / 2 + 1 ? "more_come" : "";
}

void Battle::SetCurrentEnemyCount(int count) {
    _EnemyCount = count;
    UIManager::GetGuideManager()->GuideActionOnce(count);
}

void Battle::ShowBases() {
    attackHp->SetValue(RTSManager->attackBase->GetHealthRatio());
    baseAlarm->SetActive(RTSManager->IsBaseUnderAttack());
    if (const auto goal = RTSManager->GetUnitManager()->GetEnemyGoal()) defenderHp->SetValue(goal->GetHealthRatio());
    if (MustHoldOut()) defenderHp->SetValue(configBattleTime / originBattleTime);
}

// ---- Energy ----

void Battle::OnFrame() {
    if (!startBattleFlag) return;
    ShowBases();
    if (calEnergyFlag) RefillEnergy();
    if (MustHoldOut()) WatchHoldingOut();
}

void Battle::RefillEnergy() {
    calEnergyFlag = kMaxEnergy - energy_ * kMaxEnergy >= kNearlyFull;
    energyEffect->SetActive(!calEnergyFlag);
    if (!calEnergyFlag && !isRepeated_) CallEvery(kHesitates, &Battle::AskForOrders, kHesitates);
    const float energyMaxSpeed = 1 / (configEnergyTime * (showEnergyTween ? 0.5f : 1) * kMaxEnergy);
    SetEnergyFill(calEnergyFlag ? energy_ + Clock::DeltaTime() * energyMaxSpeed : 1);
    if (const int points = static_cast<int>(energy_ * kMaxEnergy); points > currentEnergy) ShowEnergy(points);
    ChooseEnergyColor();
}

// Lets a hero say how to use the energy: to land troops, or to cast the hero's skill once all have landed.
void Battle::AskForOrders() {
    const auto isAboard = [](const auto& card) { return !card->IsLanded(); };
    const auto canSpeak = [&](const auto& card) {
        return isAboard(card) || (card->Skill->CurController() && card->Skill->CurController()->IsLive());
    };
    const auto hero = std::ranges::find_if(heroBattleLanders, canSpeak);
    if (!startBattleFlag || hero == heroBattleLanders.end()) return;
    const bool hasTroops = isAboard(*hero) || std::ranges::any_of(soliderBattleLanders, isAboard);
    if (!isAboard(*hero)) (*hero)->Skill->CurController()->Call("_lands");
    UIManager::ShowNoticeByLangueKey(hasTroops ? "Battle.AskForTroops" : "Battle.AskForSkill",
                                     {Word(HeroNewManager::Instance()->GetDataByID((*hero)->heroId)->GetHeroName())});
}

void Battle::ReduceEnergy(int points) {
    CancelCall(&Battle::AskForOrders);
    SetEnergyFill(energy_ - static_cast<float>(points) / kMaxEnergy);
    ShowEnergy(static_cast<int>(energy_ * kMaxEnergy));
    OvrenEventManager::SendMessage(EventName::Update_EnergyNum, energy_);
    calEnergyFlag = true;
}

void Battle::SetEnergyFill(float fill) {
    energy_ = std::clamp(fill, 0.f, 1.f);
    energyNum->SetValue(energy_);
}

void Battle::ChooseEnergyColor() {
    const size_t color = energy_ <= 0.3f ? 0 : energy_ <= 0.6f ? 1 : 2;
    if (std::exchange(energyColor_, color) == color) return;
    const std::string& hex = ServerConfigManager::Instance()->GetBattleHpColor().at(color);
    Tweener::Tint(energyFill, OvrenUtils::HexToColor(hex), kEnergyTints);
}

void Battle::ShowEnergy(int points) {
    if (points > std::exchange(currentEnergy, points) && startBattleFlag) energyNumTween->Restart();
    energyTxt->SetText(std::to_string(points));
}

void Battle::EnergyNumTweenComplete() { energyNumTween->PlayBackwards(); }

void Battle::PlayEnergyTween() {
    energyTween->Owner().SetActive(true);
    energyTween->Play();
}

void Battle::AddBattleAction(Msg::PveActionType action, int id) {
    const int second = static_cast<int>(std::ceil(originBattleTime - configBattleTime));
    battleActList.push_back(MakeRef(Msg::PveBattleAction{.sec = second, .actionType = action, .actId = id}));
}

// ---- Heroes ----

// Moves the first `count` cards by -`offset`. Meanwhile, the layout of their row is switched off, because it would put
// them back at once.
void Battle::MoveHeroList(Vector3 offset, int count) {
    constexpr float kWaits = 0.05f, kSlides = 0.5f;  // seconds until the cards begin to move; seconds of their way
    const auto arrange = [row = heroParent](bool isOn) {
        // The row's parent has a layout, too, which would close the gap beside the moved cards.
        for (const auto& part : {row, row->Parent()}) {
            if (const auto layout = part->GetComponent<LayoutGroup>()) layout->SetEnabled(isOn);
            if (const auto fitter = part->GetComponent<SizeFitter>()) fitter->SetEnabled(isOn);
        }
    };
    count = std::min(count, static_cast<int>(heroBattleLanders.size()));
    for (int i = 0; i < count; ++i) {
        arrange(false);
        SceneObject& card = heroBattleLanders[i]->Owner();
        Tweener slide = Tweener::MoveLocal(&card, card.LocalPosition() - offset, kSlides);
        slide.SetDelay(kWaits).SetEase(Ease::OutExpo);
        if (i + 1 == count) slide.OnComplete(this, [arrange] { arrange(true); });
    }
}

Handle<BattleLander> Battle::FindHeroLander(int heroId) const {
    for (const auto& lander : heroBattleLanders)
        if (lander->heroId == heroId) return lander;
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

void Battle::ShowControls(bool isShown) {
    for (const auto& part : {topGo, skillGo, bottomGo})
        Tweener::Fade(part->GetComponent<CanvasGroup>(), isShown ? 1 : 0, kControlsFade).SetRealTime();
}

Ref<BattleUnit> Battle::GetWaitUnitToBattle(const Ref<BattleUnit>& exitTroop) {
    return chapterModel->GetWaitJoinTroop(exitTroop);
}
