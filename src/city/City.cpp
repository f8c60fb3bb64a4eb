/*
 * Runs the main window of the city: the player's level, experience, VIP level and power, along
 * with jobs, online rewards and task tips. InitUIData subscribes to events, models and the clock,
 * then fills everything once; OnResume fills most of it again when the window comes back. Later
 * changes arrive through the subscriptions. The power has its own path: shownPower_ remembers the
 * value last announced, so that a difference starts the counting animation.
 */
#include "city/City.h"

#include "app/App.h"
#include "app/ServerRecords.h"
#include "city/CityQueue.h"
#include "city/ZNRtsCameraController.h"
#include "core/AudioManager.h"
#include "core/OvrenUtils.h"
#include "engine/canvas/Image.h"
#include "engine/controls/Slider.h"
#include "engine/motion/Tweener.h"
#include "engine/text/Text.h"
#include "gds/PlayerLevel.h"
#include "net/ModelManager.h"
#include "player/PlayerInfoModel.h"
#include "player/RoleModel.h"
#include "player/VipModel.h"
#include "ui/LocalizationMgr.h"
#include "ui/MainUiButton.h"
#include "ui/RedTipShow.h"
#include "ui/UIManager.h"

BIND(City, playerGo, vipGo, bagGo, PlayerIcon, PlayerLevel, Fighting, vipTxt, exp, powerIcon, freeBuild, payBuild,
     research, buildJobGo, onlineGo, onlineNew, onlineTime, taskTipsGo, doneTaskGo, taskTips, ClickBuildJob,
     ClickVIPBuildJob, ClickTechJob, OpenOnlineReward, ClickTaskTips)
TEMPLATES(City, "CityUI")

namespace {
constexpr float kPowerDelay = 0.8f, kPowerTime = 0.5f, kPulseTime = 0.2f, kPulseSize = 1.2f;
}

void City::InitUIData(const Values&) {
    AddEventHandler(EventName::Refresh_CityProgress, &City::ShowJobData);
    AddEventHandler(EventName::RefreshVip, &City::ShowJobData);
    AddEventHandler(EventName::ChangePower, &City::PlayPowerTween);
    AddEventHandler(EventName::RefreshOnlineReward, &City::RefreshOnlineReward);
    AddEventHandler(EventName::PlayerAttack, &City::PlayBGM);
    AddEventHandler(EventName::FirstChangeScene, &City::LateShowPopup);
    AddEventHandler(EventName::ShowRecommendAlliance, &City::ShowRecommendAlliance);
    RegisterHandler();
    // OnDestroy has to unregister this same pair of object and method.
    Model<PlayerInfoModel>()->RegisterDataNotify({this, &City::ShowPlayer});
    if (const auto tasks = Model<TaskModel>()) tasks->RegisterDataNotify({this, &City::InitTaskTips});
    OvrenTimeManager::Instance()->AddListener(this);

    HideButtonsToNowhere();
    // Set before ShowPlayer, which compares against it; otherwise opening the window would play
    // the animation for a change of power.
    shownPower_ = Model<PlayerInfoModel>()->GetPlayerInfo()->FightPower;
    ShowPower(static_cast<double>(shownPower_));
    ShowPlayer();
    ShowJobData();
    RefreshOnlineReward();
    InitTaskTips();
    CallAfter(0, &City::ShowPositions);  // once everything has its place
    PlayBGM();
    ExpectPopups();
}

void City::OnResume() {
    BaseUI::OnResume();
    OvrenEventManager::SendMessage(EventName::ShowCityUI);
    OvrenUtils::SetTouchMulti(true);
    PlayEnterAnimation();
    if (const auto camera = ZNRtsCameraController::Instance()) camera->ResetOriginFocus();
    // The data may have changed while another window was on top.
    ShowPlayer();
    ShowJobData();
    RefreshOnlineReward();
    ExpectPopups();
}

// Takes back the registrations that InitUIData made with the models and the clock, so that they do
// not call a destroyed window. Each one is checked first, since it may already be gone.
void City::OnDestroy() {
    if (const auto player = Model<PlayerInfoModel>()) player->UnRegisterDataNotify({this, &City::ShowPlayer});
    if (const auto tasks = Model<TaskModel>()) tasks->UnRegisterDataNotify({this, &City::InitTaskTips});
    if (const auto time = OvrenTimeManager::Instance()) time->RemoveListener(this);
    BaseUI::OnDestroy();
}

void City::OvrenUpdate(float) {
    const int day = OvrenUtils::GetCurrentServerTime().day;
    if (std::exchange(lastDay, day) != day && lastDay != -1) OvrenEventManager::SendMessage(EventName::OneDayHasPass);
}

// Parts of the game that nobody has made yet have no button.
void City::HideButtonsToNowhere() {
    for (const auto& button : Owner().GetComponentsInChildren<MainUiButton>(true))
        button->Owner().SetActive(button->LeadsSomewhere());
}

// Hands the places of three parts of this window to UIManager. They are copies taken once, so they
// do not follow if the layout moves later.
void City::ShowPositions() {
    UIManager& manager = *UIManager::Instance();
    manager.PlayerPosition = playerGo->Position();
    manager.VipPosition = vipGo->Position();
    manager.BagPosition = bagGo->Position();
}

void City::PlayBGM() {
    // The PlayerAttack event also leads here, so the mode is checked to keep the city's music out
    // of other modes.
    if (App::GetGameMode() != GameMode::City || !AudioManager::Instance()) return;
    // Stops what is playing first, so that a repeated call does not lay the music over itself.
    AudioManager::ClearAllSound();
    AudioManager::StartPlayCityBGM();
}

// ---- The player ----

void City::ShowPlayer() {
    const auto player = Model<PlayerInfoModel>()->GetPlayerInfo();
    RoleModel::SetHeadImage(PlayerIcon, player->HeadId);
    PlayerLevel->SetText(std::to_string(player->level));
    const auto next = PlayerLevelManager::Instance()->GetDataByID(player->level + 1);
    // With 300 of 1200 points the bar is a quarter full. At the highest level there is no next
    // row, and the bar is full.
    exp->SetFraction(next ? static_cast<double>(player->exp) / std::max(1, next->GetNeedExp()) : 1);
    vipTxt->SetText(LocalizationMgr::GetTextForKey("UI.VIPLevel", {Model<VipModel>()->GetVipLevel()}));
    // Catches a change of power that came with the player's data and not with the ChangePower
    // event.
    if (player->FightPower != shownPower_) PlayPowerTween();
    if (Model<PlayerInfoModel>()->IsPlayerUpgrade()) ExpectPopups();
}

void City::PlayPowerTween() {
    const int64_t power = Model<PlayerInfoModel>()->GetPlayerInfo()->FightPower;
    // The new value is stored before the animation starts. If the event and the data both report
    // the same change, the second call finds no difference and returns.
    const int64_t before = std::exchange(shownPower_, power);
    if (power == before) return;
    // Going from 1000 to 1500, the number stands still for 0.8 s and then rises evenly, passing
    // 1250 at 1.05 s and ending at 1.3 s.
    Tweener::Count(static_cast<double>(before), static_cast<double>(power), kPowerTime, this, &City::ShowPower)
        .SetDelay(kPowerDelay)
        .SetEase(Ease::Linear);
    // The icon waits just as long, then grows to 1.2 and shrinks back, 0.2 s each way, so it
    // pulses while the number is rising.
    TweenSequence()
        .ThenWait(kPowerDelay)
        .Then(Tweener::Scale(powerIcon, kPulseSize, kPulseTime).SetEase(Ease::Linear))
        .Then(Tweener::Scale(powerIcon, 1, kPulseTime).SetEase(Ease::Linear));
}

// Takes a double because the counting animation passes values in between; the fraction is cut off.
void City::ShowPower(double power) { Fighting->SetText(OvrenUtils::GetStrForNumber(static_cast<int64_t>(power))); }
