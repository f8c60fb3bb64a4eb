#include "city/screen/City.h"

#include "alliance/members/AllianceModel.h"
#include "alliance/members/joining/RecommendAllianceUI.h"
#include "app/App.h"
#include "city/scene/CityManager.h"
#include "city/scene/ZNRtsCameraController.h"
#include "city/screen/CityEntries.h"
#include "city/screen/CityEntry.h"
#include "city/screen/CityQueue.h"
#include "city/screen/CityTask.h"
#include "city/screen/LocalPopHintManager.h"
#include "content/AssetManager.h"
#include "core/AudioManager.h"
#include "core/OvrenUtils.h"
#include "events/activities/ActivityModel.h"
#include "events/shop/VipModel.h"
#include "events/tasks/TaskModel.h"
#include "events/tutorial/GuideManager.h"
#include "events/tutorial/OvrenTaskManager.h"
#include "events/tutorial/opening/FirstNight.h"
#include "gds/LanguageSet.h"
#include "gds/PlayerLevel.h"
#include "gds/ServerConfig.h"
#include "hero/roster/HeroModel.h"
#include "net/ModelManager.h"
#include "net/ServerRequests.h"
#include "player/PlayerInfoModel.h"
#include "player/RoleModel.h"
#include "social/mail/MailModel.h"
#include "ui/effects/OUIAnimation.h"
#include "ui/text/LocalizationMgr.h"
#include "ui/widgets/RedTipShow.h"
#include "ui/windows/AutomaticPopupManager.h"
#include "ui/windows/MarQueesUI.h"
#include "ui/windows/OvrenUIAdaptationForSafeArea.h"
#include "ui/windows/Tween.h"
#include "ui/windows/UIManager.h"
#include "world/features/RaderModel.h"
#include "world/features/radar/HitMaskUI.h"
#include "world/menus/MapCityMenuManager.h"

BIND(City, task, playerGo, vipGo, bagGo, PlayerIcon, PlayerLevel, Fighting, vipTxt, exp, Limit, playerHeadRedPoint,
     vipNewTips, powerIcon, buiAnimations, bottomTweens, activityArea, miniMap, ServerListObj, worldPos, WorldBtns,
     CityBtns, freeBuild, payBuild, research, buildJobGo, AttackEffectMask, ClickBuildJob, ClickVIPBuildJob,
     ClickTechJob, OpenVipUI, OpenChangeServer, OnJump, ChangeWorldMap, ChangeCityScene, PlayBottomHideAnimation,
     PlayBottomShowAnimation)

namespace {
constexpr float kPowerDelay = 0.8f, kPowerTime = 0.5f, kPulseTime = 0.2f, kPulseSize = 1.2f;
constexpr float kPanelsWait = 0.5f;
constexpr double kFirstStepInterval = 0.2;
constexpr double kFightLasts = 9;  // seconds from an attack's arrival, when it leaves the radar, until its result

}  // namespace

void City::InitUIData(const Values&) {
    if (!OvrenTaskManager::Instance()) App::GetSession().AddComponent<OvrenTaskManager>();
    OvrenTimeManager::Instance()->AddListener(this);
    ListenToEvents();
    SetButtonActive();
    CallAfter(0, &City::ShowPositions);  // in the next frame, when the layout is complete

    ShowPower(static_cast<double>(Model<PlayerInfoModel>()->GetPlayerInfo()->FightPower));
    ShowJobData();
    GetComponent<CityEntries>()->ShowEntries();
    HitMaskUI::CreateOnce();
    task->InitTaskTips();
    // Starts the news bar, which is silent while the game loads.
    if (const auto news = UIManager::Instance()->GetMarQuees()) news->StarShowNotice();
    Model<TaskModel>()->StartGuideType();
    ExpectHints();
    task->IsShowTaskGuide();
    // Runs on the UIManager, so that it continues while another window hides this one.
    UIManager::Instance()->StartRoutine(FirstEntry());
    ReportLanguage();
    if (const auto city = CityManager::GetInstance()) {
        city->InitBuildTip(true);
        CheckDamgeGift();
    }
    CheckNewPlayerGuide();
    PlayBGM();
    InitRecommendAlliance();
}

void City::ListenToEvents() {
    AddEventHandler(EventName::CenterChange, &City::OnCenterChange);
    AddEventHandler(EventName::WorldMapUI_Bottom, &City::OnBottomControll);
    AddEventHandler(EventName::Refresh_CityProgress, &City::ShowJobData);
    AddEventHandler(EventName::RefreshVip, &City::ShowJobData);
    AddEventHandler(EventName::RefreshPlayerHeadIconInfo, &City::PlayerHeadIcon);
    AddEventHandler(EventName::StartCameraMove, &City::ReceiveStartCameraMove);
    AddEventHandler(EventName::PlayerAttack, &City::FollowAttack);
    AddEventHandler(EventName::FirstChangeScene, &City::CityFirstIn);
    AddEventHandler(EventName::ChangePower, &City::PlayPowerTween);
    AddEventHandler(EventName::ShowRecommendAlliance, &City::ShowRecommendAlliance);
    AddEventHandler(EventName::HideRecommendAlliance, &City::HideRecommendAlliance);
    Model<PlayerInfoModel>()->RegisterDataNotify({this, &City::ShowPlayer});
}

// Fetches data that isn't needed at once, one request after the other.
Routine City::FirstEntry() {
    if (const auto mail = Model<MailModel>(); mail && !mail->isFirst) {
        mail->GetMailInfoList(MailTypeAll);
        co_await Seconds(kFirstStepInterval);
    }
    co_await Seconds(kFirstStepInterval);
    if (const auto alliance = Model<AllianceModel>()) alliance->GetSelfAllianceRelations();
    co_await Seconds(kFirstStepInterval);
    if (const auto heroes = Model<HeroModel>()) heroes->ShowTispOnBuild();
}

void City::OnPause(const PrefabUiInfo& newUI, const std::string& uiName) {
    BaseUI::OnPause(newUI, uiName);
    AutomaticPopupManager::Instance()->NoteSeen(uiName);
    // The windows of a morning follow each other. Any other window is the player's own.
    constexpr std::string_view kOfMorning[] = {UIName::UI_NoticeInGame_win, UIName::SecDaySendHero_win,
                                               UIName::UI_SignIn7Days_win, UIName::UI_ExpeditionPlot,
                                               UIName::UI_GetHeroShow};
    if (std::ranges::count(kOfMorning, uiName) == 0) LocalPopHintManager::Instance()->isMorning = false;
    task->HideTaskGuide(false);
    if (uiName != UIName::UI_BuildingLevelUp) return;
    PlayLeaveAnimation();
    if (const auto city = CityManager::GetInstance()) city->InitBuildTip(false);
}

void City::OnResume() {
    if (OvrenTaskManager::CanNotShowCity()) return;
    BaseUI::OnResume();
    OvrenEventManager::SendMessage(EventName::ShowCityUI);
    OvrenUtils::SetTouchMulti(true);
    PlayEnterAnimation();
    const auto camera = ZNRtsCameraController::Instance();
    if (camera && !Model<PlayerInfoModel>()->GetFTE()) camera->ResetOriginFocus();
    InitRecommendAlliance();
    ShowJobData();
    GetComponent<CityEntries>()->ShowEntries();
    task->InitTaskTips();  // shows another task if the current one is already under way
    task->IsShowTaskGuide();
    ExpectHints();
    if (const auto city = CityManager::GetInstance()) city->InitBuildTip(true);
    ExpectPopups();
}

void City::OnDestroy() {
    if (const auto guide = UIManager::GetGuideManager()) guide->HidePoint();
    BaseUI::OnDestroy();
}

void City::OvrenUpdate(float) {
    const int day = OvrenUtils::GetCurrentServerTime().day;
    const int before = std::exchange(lastDay, day);
    if (before == day || before == -1) return;
    OvrenEventManager::SendMessage(EventName::OneDayHasPass);
    Model<ActivityModel>()->UpdateUnReadPoint();
}

void City::ReceiveStartCameraMove(const Value& endsDrag) {
    if (endsDrag.Is<bool>() && endsDrag.As<bool>()) OvrenEventManager::SendMessage(EventName::EndDragScreen);
}

void City::ShowPositions() {
    UIManager& manager = *UIManager::Instance();
    manager.PlayerPosition = playerGo->Position();
    manager.VipPosition = vipGo->Position();
    manager.BagPosition = bagGo->Position();
}

// Reports the player's language if the server doesn't know it yet. The server writes to the player in this language.
void City::ReportLanguage() const {
    if (Model<PlayerInfoModel>()->GetPlayerInfo()->Langue != 0) return;
    for (const auto& language : Model<RoleModel>()->GetLanguageID(RoleModel::LanguagesOfGame))
        if (language->GetCode() == LocalizationMgr::GetCode())
            SendOrder(Msg::SetLanguage{.languageId = language->GetID()}, {});
}

// Keeps the music of an attack until its result is known.
void City::FollowAttack() {
    CancelCall(&City::PlayBGM);
    Model<RaderModel>()->IsPlayerAttack() ? PlayBGM() : CallAfter(kFightLasts, &City::PlayBGM);
}

void City::PlayBGM() {
    if (!AudioManager::Instance()) return;
    const bool isAttacked = Model<RaderModel>()->IsPlayerAttack();
    const GameMode mode = App::GetGameMode();
    if (isAttacked && AudioManager::GetSoundPlayLogicByName(AudioManager::ATTACKBGM)) return;
    if (!isAttacked && mode == GameMode::City) return PlayCityNormalBGM();
    if (!isAttacked && mode != GameMode::World) return;
    if (isAttacked) {  // other sounds go on, because the alarm of the attack has just begun, and has to be heard
        AudioManager::PlayBGM(AudioManager::ATTACKBGM);
        return AudioManager::ClearHigherBgm();  // the campaign's map has music of its own
    }
    AudioManager::ClearAllSound();
    AudioManager::StartPlayMapBGM();
    AudioManager::PlayAmbience("ambience_map");
}

// Starts the city's music. After the opening scene, the sounds of that scene go on instead.
void City::PlayCityNormalBGM() {
    constexpr std::string_view kAmbience = "ambience_city";
    // After an attack, only the music changes. The other sounds go on, such as the fire that the attackers have laid.
    const bool isAmbienceHeard = bool(AudioManager::GetSoundPlayLogicByName(kAmbience));
    if (!std::exchange(App::hasInOpeningAnimScene, false)) {
        if (!isAmbienceHeard) AudioManager::ClearAllSound();
        // A new player first hears husks, and the music of their attack, which goes on through the battle. After it,
        // the track with the game's theme returns.
        if (FirstNight::IsToCome()) {
            AudioManager::PlaySfx("wave_comes");
            AudioManager::SetHigherBgm(AudioManager::ATTACKBGM);
        } else {
            AudioManager::StartPlayCityBGM(GuideManager::IsInNewPlayerGuide() ? AudioManager::CityOneBGM : "");
        }
    }
    AudioManager::PlayAmbience(kAmbience);
}

// ---- The edges ----

void City::BottomTween(bool bShow) {
    if (!bShow) MapCityMenuManager::Instance()->HideMenu();
    for (const auto& panel : buiAnimations) {
        if (!bShow) {
            panel->OnPlayExit();
            continue;
        }
        if (const auto notch = panel->GetComponent<OvrenUIAdaptationForSafeArea>()) notch->Adaptate();
        panel->OnPlayEnter(kPanelsWait);
    }
}

void City::PlayBottomHideAnimation() {
    if (!std::exchange(isBottomHidden_, true)) bottomTweens->OnLeave();
}

void City::PlayBottomShowAnimation() {
    if (std::exchange(isBottomHidden_, false)) bottomTweens->OnEnter();
}

void City::ShowAttackedEffect(bool isShow) { AttackEffectMask->SetActive(isShow); }

// ---- The player ----

void City::ShowPlayer() {
    const auto player = Model<PlayerInfoModel>()->GetPlayerInfo();
    PlayerHeadIcon(player->HeadId);
    PlayerLevel->SetText(std::to_string(player->level));
    const auto next = PlayerLevelManager::Instance()->GetDataByID(player->level + 1);
    exp->SetFraction(next ? static_cast<double>(player->exp) / std::max(1, next->GetNeedExp()) : 1);
    const auto stamina = Model<PlayerInfoModel>()->GetStrengthData();
    const int most = std::max(1, ServerConfigManager::Instance()->GetPhysicalLimit());
    Limit->SetFraction(stamina ? static_cast<double>(stamina->actionPower) / most : 0);
    vipTxt->SetText(LocalizationMgr::GetTextForKey("UI.VIPLevel", {Model<VipModel>()->GetVipLevel()}));
    constexpr float kQuiet = 0.55f;  // newcomers have no use for the VIP level yet
    const bool hasVipCome = !CityEntry::IsPlayerNew();
    vipGo->GetOrAddComponent<CanvasGroup>()->SetAlpha(hasVipCome ? 1 : kQuiet);
    vipNewTips->SetActive(Model<VipModel>()->IsGiftWaiting() && !CityEntry::IsQuiet());
    playerHeadRedPoint->SetActive(Model<PlayerInfoModel>()->AihelpShowRed);
    if (Model<PlayerInfoModel>()->IsPlayerUpgrade()) ExpectHints();
}

void City::OpenVipUI() { UIManager::OpenMenuUI(UIName::UI_VIP); }
void City::PlayerHeadIcon(const Value& head) { RoleModel::SetHeadImage(PlayerIcon, head.As<int>()); }

void City::PlayPowerTween() {
    const auto player = Model<PlayerInfoModel>();
    mScoreSequence.Kill();
    mScoreSequence =
        Tweener::Count(static_cast<double>(player->OldPower), static_cast<double>(player->GetPlayerInfo()->FightPower),
                       kPowerTime, this, &City::ShowPower)
            .SetDelay(kPowerDelay)
            .SetEase(Ease::Linear);
    TweenSequence()
        .ThenWait(kPowerDelay)
        .Then(Tweener::Scale(powerIcon, kPulseSize, kPulseTime).SetEase(Ease::Linear))
        .Then(Tweener::Scale(powerIcon, 1, kPulseTime).SetEase(Ease::Linear));
}

void City::ShowPower(double power) { Fighting->SetText(OvrenUtils::GetStrForNumber(static_cast<int64_t>(power))); }
