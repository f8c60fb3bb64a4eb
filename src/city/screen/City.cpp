#include "city/screen/City.h"

#include "alliance/members/RecommendAllianceUI.h"
#include "app/App.h"
#include "city/scene/ZNRtsCameraController.h"
#include "city/screen/CityEntry.h"
#include "city/screen/CityQueue.h"
#include "core/AudioManager.h"
#include "core/OvrenUtils.h"
#include "engine/canvas/Image.h"
#include "engine/controls/Slider.h"
#include "engine/motion/Tweener.h"
#include "engine/text/Text.h"
#include "events/shop/VipModel.h"
#include "events/tasks/TaskModel.h"
#include "gds/LanguageSet.h"
#include "gds/PlayerLevel.h"
#include "gds/ServerConfig.h"
#include "hero/roster/CanGetHeroTip.h"
#include "msg/dataModel.h"
#include "net/AskServer.h"
#include "net/ModelManager.h"
#include "player/PlayerInfoModel.h"
#include "player/RoleModel.h"
#include "protocol/RouteName.h"
#include "ui/text/LocalizationMgr.h"
#include "ui/widgets/RedTipShow.h"
#include "ui/windows/MainUiButton.h"
#include "ui/windows/MarQueesUI.h"
#include "ui/windows/UIManager.h"
#include "world/features/RaderModel.h"

BIND(City, playerGo, vipGo, bagGo, PlayerIcon, PlayerLevel, Fighting, vipTxt, exp, Limit, playerHeadRedPoint,
     vipNewTips, powerIcon, freeBuild, payBuild, research, buildJobGo, onlineGo, Activity2, SecHeroNew, Activity4,
     shipGrowthBtn, btnWarPass, activity, activityWeal, CanGetHeroArea, taskTipsGo, doneTaskGo, taskIcon, taskTips,
     ClickBuildJob, ClickVIPBuildJob, ClickTechJob, ClickTaskTips, OpenVipUI, activityArea, miniMap, worldPos,
     ChangeWorldMap, ChangeCityScene)
TEMPLATES(City, "CityUI")

namespace {
constexpr int kLanguagesOfGame = 1;  // a type of rows
constexpr float kPowerDelay = 0.8f, kPowerTime = 0.5f, kPulseTime = 0.2f, kPulseSize = 1.2f;
}  // namespace

void City::InitUIData(const Values&) {
    AddEventHandler(EventName::Refresh_CityProgress, &City::ShowJobData);
    AddEventHandler(EventName::RefreshVip, &City::ShowPlayer);
    AddEventHandler(EventName::ChangePower, &City::PlayPowerTween);
    AddEventHandler(EventName::PlayerAttack, &City::PlayBGM);
    AddEventHandler(EventName::FirstChangeScene, &City::LateShowPopup);
    AddEventHandler(EventName::ShowRecommendAlliance, &City::ShowRecommendAlliance);
    AddEventHandler(EventName::Refresh_CityTask, &City::InitTaskTips);
    AddEventHandler(EventName::EndCameraMove, &City::ReceiveEndCameraMove);
    AddEventHandler(EventName::ShowCityUI, &City::IsShowTaskGuide);
    InitEntries();
    InitWorldSide();
    RegisterHandler();
    Model<PlayerInfoModel>()->RegisterDataNotify({this, &City::ShowPlayer});

    HideButtonsToNowhere();
    shownPower_ = Model<PlayerInfoModel>()->GetPlayerInfo()->FightPower;
    ShowPower(static_cast<double>(shownPower_));
    ShowPlayer();
    ShowJobData();
    ShowEntries();
    InitTaskTips();
    CallAfter(0, &City::ShowPositions);  // once everything has its place
    OvrenTimeManager::Instance()->AddListener(this);
    PlayBGM();
    if (const auto news = UIManager::Instance()->GetMarQuees()) news->StarShowNotice();  // it is silent while loading
    ReportLanguage();
    ExpectPopups();
    IsShowTaskGuide();
}

void City::OnPause(const PrefabUiInfo& newUI, const std::string& uiName) {
    BaseUI::OnPause(newUI, uiName);
    HideTaskGuide();
}

void City::OnResume() {
    BaseUI::OnResume();
    OvrenEventManager::SendMessage(EventName::ShowCityUI);
    OvrenUtils::SetTouchMulti(true);
    PlayEnterAnimation();
    if (const auto camera = ZNRtsCameraController::Instance()) camera->ResetOriginFocus();
    ShowPlayer();
    ShowJobData();
    ShowEntries();
    ExpectPopups();
}

void City::OnDestroy() {
    if (const auto player = Model<PlayerInfoModel>()) player->UnRegisterDataNotify({this, &City::ShowPlayer});
    HideTaskGuide();
    if (const auto time = OvrenTimeManager::Instance()) time->RemoveListener(this);
    BaseUI::OnDestroy();
}

void City::OvrenUpdate(float) {
    const int day = OvrenUtils::GetCurrentServerTime().day;
    const int before = std::exchange(lastDay, day);
    if (before != day && before != -1) OvrenEventManager::SendMessage(EventName::OneDayHasPass);
    ShopGigtIco();
    CheckSecDayHero();
}

// Parts of the game that nobody has made yet have no button.
void City::HideButtonsToNowhere() {
    for (const auto& button : Owner().GetComponentsInChildren<MainUiButton>(true))
        button->Owner().SetActive(button->LeadsSomewhere());
}

void City::ShowPositions() {
    UIManager& manager = *UIManager::Instance();
    manager.PlayerPosition = playerGo->Position();
    manager.VipPosition = vipGo->Position();
    manager.BagPosition = bagGo->Position();
}

// The server writes to the player in his language, which it does not know at first.
void City::ReportLanguage() const {
    if (Model<PlayerInfoModel>()->GetPlayerInfo()->Langue != 0) return;
    for (const auto& [id, language] : LanguageSetManager::Instance()->GetAllDataDict())
        if (language->GetType() == kLanguagesOfGame && language->GetCode() == LocalizationMgr::GetCode())
            AskServer(RouteName::SetLanguage, Msg::SetLanguage{.languageId = id}, {});
}

void City::PlayBGM() {
    if (!AudioManager::Instance()) return;
    const auto radar = Model<RaderModel>();
    const bool isAttacked = radar && radar->IsPlayerAttack();
    if (isAttacked && AudioManager::GetSoundPlayLogicByName(AudioManager::ATTACKBGM)) return;
    AudioManager::ClearAllSound();
    if (isAttacked || App::GetGameMode() == GameMode::World)
        AudioManager::PlayBGM(isAttacked ? AudioManager::ATTACKBGM : AudioManager::WORLDBGM);
    else if (App::GetGameMode() == GameMode::City)
        AudioManager::StartPlayCityBGM();
}

void City::OpenVipUI() { UIManager::OpenMenuUI(UIName::UI_VIP); }

// ---- The player ----

void City::ShowPlayer() {
    const auto player = Model<PlayerInfoModel>()->GetPlayerInfo();
    RoleModel::SetHeadImage(PlayerIcon, player->HeadId);
    PlayerLevel->SetText(std::to_string(player->level));
    const auto next = PlayerLevelManager::Instance()->GetDataByID(player->level + 1);
    exp->SetFraction(next ? static_cast<double>(player->exp) / std::max(1, next->GetNeedExp()) : 1);
    const auto stamina = Model<PlayerInfoModel>()->GetStrengthData();
    const int most = std::max(1, ServerConfigManager::Instance()->GetPhysicalLimit());
    Limit->SetFraction(stamina ? static_cast<double>(stamina->actionPower) / most : 0);
    vipTxt->SetText(LocalizationMgr::GetTextForKey("UI.VIPLevel", {Model<VipModel>()->GetVipLevel()}));
    vipNewTips->SetActive(Model<VipModel>()->IsGiftWaiting());
    playerHeadRedPoint->SetActive(Model<PlayerInfoModel>()->AihelpShowRed);
    if (player->FightPower != shownPower_) PlayPowerTween();
    if (Model<PlayerInfoModel>()->IsPlayerUpgrade()) ExpectPopups();
}

void City::PlayPowerTween() {
    const int64_t power = Model<PlayerInfoModel>()->GetPlayerInfo()->FightPower;
    const int64_t before = std::exchange(shownPower_, power);
    if (power == before) return;
    Tweener::Count(static_cast<double>(before), static_cast<double>(power), kPowerTime, this, &City::ShowPower)
        .SetDelay(kPowerDelay)
        .SetEase(Ease::Linear);
    TweenSequence()
        .ThenWait(kPowerDelay)
        .Then(Tweener::Scale(powerIcon, kPulseSize, kPulseTime).SetEase(Ease::Linear))
        .Then(Tweener::Scale(powerIcon, 1, kPulseTime).SetEase(Ease::Linear));
}

void City::ShowPower(double power) { Fighting->SetText(OvrenUtils::GetStrForNumber(static_cast<int64_t>(power))); }
