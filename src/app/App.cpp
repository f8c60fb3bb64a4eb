#include "app/App.h"

#include "app/AccountData.h"
#include "app/AppConfig.h"
#include "app/ConnectServerManager.h"
#include "app/GDSUpdateManager.h"
#include "app/OvrenHttpRequest.h"
#include "app/SceneName.h"
#include "battle/screen/BattlePace.h"
#include "city/scene/CityManager.h"
#include "content/AppAssetManager.h"
#include "content/AppDownloadProgress.h"
#include "content/AppPath.h"
#include "content/AppResourceManager.h"
#include "content/AppSaveDataManager.h"
#include "content/AppUtils.h"
#include "content/LoadingErrorPanel.h"
#include "content/QualityManager.h"
#include "core/AudioManager.h"
#include "core/EntityTouchController.h"
#include "core/InputSystem.h"
#include "core/OvrenDebug.h"
#include "core/OvrenEventManager.h"
#include "core/OvrenObjectPool.h"
#include "core/OvrenTimeManager.h"
#include "core/OvrenUpdateManager.h"
#include "core/OvrenUtils.h"
#include "core/PlayerPreferenceData.h"
#include "core/ZNGameState.h"
#include "core/ZNTouchManager.h"
#include "debug/DebugMenuManager.h"
#include "debug/LogViewer.h"
#include "engine/content/Assets.h"
#include "engine/content/Scenes.h"
#include "engine/device/Device.h"
#include "engine/device/Preferences.h"
#include "engine/render/Window.h"
#include "gds/LanguageSet.h"
#include "gds/ServerConfig.h"
#include "net/OvrenNetworkManager.h"
#include "net/ServerRequests.h"
#include "platform/DataStatisticsManager.h"
#include "platform/LocalPlatform.h"
#include "platform/MsgSend.h"
#include "platform/OvrenAIHelpManager.h"
#include "platform/OvrenHelpShiftManager.h"
#include "platform/OvrenLocalEventLogManager.h"
#include "platform/OvrenLocalNotifitionManager.h"
#include "platform/OvrenSDKListiner.h"
#include "platform/PluginManager.h"
#include "platform/SDKManager.h"
#include "platform/TranslateManager.h"
#include "player/DataBaseService.h"
#include "protocol/RouteName.h"
#include "ui/text/LocalizationMgr.h"
#include "ui/windows/UIManager.h"

BIND(App)

namespace {

constexpr int kSdkId = 4;
// In the table LanguageSet, the languages of the game's texts have this value in the column Type.
constexpr int kInterfaceLanguages = 1;
constexpr int kUsualLanguage = 3;
constexpr float kGCInterval = 60;
constexpr const char* kFailedLaunches = "FailedLaunches";  // name of the setting that counts failed launches in a row
constexpr int kMaxFailedLaunches = 2;

// Adds each service to `owner`, unless another object already has it.
template <class... Services>
void AddServices(SceneObject& owner) {
    ((Services::Instance() ? void() : void(owner.AddComponent<Services>())), ...);
}

}  // namespace

void App::OnCreate() {
    Singleton::OnCreate();
    if (!IsInstance()) return;
    GameRelogin = ReLoginType::FirstLogin;
    ExpectPlayer();
    scaleWidth = scaleHeight = 0;
    SetGameMode(GameMode::StartLoading);
}

// ---- Start of the game ----

void App::InitApp() {
    if (std::exchange(_isInitialized, true)) return;
    Device::Current().KeepScreenOn(true);
    LocalPlatform::StandIn();
    AddServices<OvrenLocalEventLogManager>(Owner());
    ConnectServerManager::Instance()->InitRegister();
    UIManager::onBrokenScene = &App::ReLogin;
    const auto listener = SceneObject::Create(OvrenSDKListiner::kObject);
    listener->AddComponent<OvrenSDKListiner>();
    listener->KeepAcrossScenes();
    OvrenDebug::EnableLog = true;
    AddServices<OvrenHttpRequest, AppUtils, AppConfig>(Owner());
    safeOffset = static_cast<float>(Preferences::GetInt(PlayerPreferenceData::SaveSafeHeightCustom));
    BuildGameRoot();
    if (Device::Current().facts.isForDevelopers) {
        Owner().AddComponent<LogViewer>()->SetEnabled(false);
        Owner().AddComponent<DebugMenuManager>();
    }
    CallAfter(0, &App::SetUpServices);
}

void App::SetUpServices() {
    AddServices<OvrenAIHelpManager>(Owner());
    Owner().AddComponent<OvrenLocalNotifitionManager>();
    AddServices<OvrenHelpShiftManager>(Owner());
    DataStatisticsManager::Init(&Owner());
    SDKManager::SDKSender().MessagingToken();
}

void App::InitDataStatistics() {
    OvrenLocalEventLogManager::RecordEvent("100010");
    isPublisherReady_ = true;
}

void App::BuildGameRoot() {
    const auto root = SceneObject::Create("GameRoot", &Owner());
    Assets::Current().Get<Template>("System/InputSystem")->Instantiate(root)->SetName("InputSystem");
    const auto touches = root->AddComponent<ZNTouchManager>();
    touches->IntoInputSystem();
    root->AddComponent<EntityTouchController>();
    touches->playState = GameState = root->AddComponent<ZNGameState>();
    root->AddComponent<OvrenTimeManager>();
    root->AddComponent<OvrenUpdateManager>();
    OvrenObjectPool::Init();
    root->AddComponent<TranslateManager>();
}

void App::StartGame() {
    AddServices<AppResourceManager, AppSaveDataManager, AppDownloadProgress>(Owner());
    for (const AppPath::Type folder : {AppPath::Type::Private, AppPath::Type::Cache})
        AppPath::CreateDirectory("", folder);
    QualityManager::InitQuality();
    VerifyAppVersion();
    DoubtContent();
    AppResourceManager::Setup();
    SetTableSource(&GDSUpdateManager::ReadTable);
    LocalizationMgr::StartLoad();
    SetGameMode(GameMode::StartLoading);
}

// Deletes the downloaded content if another version of the game has downloaded it: this one may not understand it.
void App::VerifyAppVersion() {
    const std::string stored = AppSaveDataManager::GetVersionData(), own = AppUtils::Version();
    OvrenDebug::Log("storage version:" + stored);
    OvrenDebug::Log("app version:" + own);
    if (stored != own) {
        AppResourceManager::AssetManager()->DeleteStorage();
        AppSaveDataManager::SetVersionData(own);
        AppSaveDataManager::Save();
    }
    OvrenLocalEventLogManager::RecordEvent("100050");
}

// Deletes the downloaded content if the game has failed twice in a row during the launch. The content may be the cause,
// and would make the game fail forever.
void App::DoubtContent() {
    if (std::exchange(hasDoubted_, true)) return;
    const int failed = Preferences::GetInt(kFailedLaunches);
    if (failed == kMaxFailedLaunches) AppResourceManager::AssetManager()->DeleteStorage();
    Preferences::SetInt(kFailedLaunches, failed % kMaxFailedLaunches + 1);
}

void App::TrustContent() { Preferences::Delete(kFailedLaunches); }

// ---- Logout, restart, and the objects of a session ----

void App::ReLogin() {
    GameRelogin = ReLoginType::ReLogin;
    LeaveForLoading();
}

void App::OnLoginOut() {
    SDKManager::Instance().GetCheckInfo.Clear();
    SDKManager::Instance().Logout();
    LeaveForLoading();
}

void App::StartAgain() {
    if (const auto content = AppResourceManager::AssetManager()) content->AbortAll();
    GameRelogin = ReLoginType::FirstLogin;
    LeaveForLoading();
}

// Returns to the loading screen and ends the session. The scene is left first, while everything that it needs still
// exists. A scene that is still being loaded is given up.
void App::LeaveForLoading() {
    SetGameMode(GameMode::StartLoading);
    if (UIManager::Instance()) {
        UIManager::LoadSceneForName(SceneName::Loading, [] {
            SetGameMode(GameMode::StartLoading);
            UIManager::Instance()->Owner().Destroy();
        });
    } else {
        Scenes::Current().Abort();
        Scenes::Current().Load(SceneName::Loading);
    }
    EndSession();
}

void App::EndSession() {
    OvrenNetworkManager::Instance()->CloseNetWork();
    OvrenHttpRequest::Instance()->Abort();
    if (session_) session_->DestroyNow();
    DataBaseService::GetInstance().CloseConnection();
    SingleManager::InitSingles();
    LoadingErrorPanel::Close();
    BattlePace::Normal();
    AudioManager::ClearAllBGMSound();  // stops the music, because the next player may have switched it off
    Instance()->SetCanQuitGame(false);
    ExpectPlayer();
}

void App::ExpectPlayer() {
    Instance()->ServerAccountData = MakeRef<AccountData>();
    isFirstNotice = isFirstGetMsg = CityManager::FirstEnterGame = true;
    hasInOpeningAnimScene = false;
}

SceneObject& App::GetSession() {
    if (!session_) {
        session_ = SceneObject::Create("Session");
        session_->KeepAcrossScenes();
    }
    return *session_;
}

// ---- The account ----

Msg::Login App::GetLoginMsg(const std::string& account, bool IsFte) {
    const CheckQKInfo& platform = SDKManager::Instance().GetCheckQkInfo;
    Msg::Login login;
    login.account = account;
    login.fte = IsFte;
    login.Language = GetLanguage();
    login.Area = PluginManager::GetCountry();
    login.version = AppUtils::Version();
    login.phontType = Msg::PhoneType::Android;
    login.sdkVersion = SDKManager::Instance().Version;
    login.sdkId = kSdkId;
    login.quickGameSdkInfo =
        MakeRef(Msg::QuickGameLoginInfo{platform.qkUid, platform.qkLoginType, platform.qkToken, platform.qkDisplayId});
    OvrenDebug::Log(fmt::format("channel {}, device {}", platform.qkLoginType, platform.qkDisplayId));
    return login;
}

int App::GetLanguage() {
    const std::string code = LocalizationMgr::GetCode();
    for (const auto& [id, language] : LanguageSetManager::Instance()->GetAllDataDict())
        if (language->GetType() == kInterfaceLanguages && language->GetCode() == code) return id;
    return kUsualLanguage;
}

// ---- Events while the game runs ----

void App::EnableInputSystem(bool enable) {
    static std::optional<TouchHold> hold;
    enable ? hold.reset() : void(hold.emplace(TouchHold::Of::Scene));
}

bool App::IsShowAllianceRelation() { return ServerConfigManager::Instance()->GetAllianceRelationSwitch() == 0; }

void App::OnFrame() {
    _gcTimeCount += Clock::DeltaTime();
    if (_gcTimeCount >= kGCInterval) {
        _gcTimeCount -= kGCInterval;
        Assets::Current().UnloadUnused();
    }
    OnEscape(false);
    Window::Current().SetRestsMinimised(GetGameMode() != GameMode::StartLoading);
}

void App::OnApplicationPause(bool paused) {
    Device::Current().KeepScreenOn(!paused);
    if (paused) TrustContent();  // if the system ends the paused game, this doesn't count as a failed launch
    if (GetGameMode() == GameMode::StartLoading) return;
    const int64_t now = OvrenUtils::GetCurrentSeverTime();
    if (paused) {
        // Another player on this device may have set it.
        PlayerPreferenceData::LogoVolume.Set(100 * AudioManager::filmVolume());
        _pauseTimestamp = now;
        return;
    }
    if (now - _pauseTimestamp > kLongPause) AskServerTime();
    ZNGameState::SetGameQuality(/*applyAll=*/false);
}

void App::AskServerTime() {
    const auto take = [](const Ref<Msg::ServerTimeInfo>& time) {
        OvrenUtils::SyncServerTime(time->now);
        OvrenDebug::Log(fmt::format("time Offset : {}", OvrenUtils::serverTimeOffset));
        OvrenEventManager::SendMessage(EventName::SyncServerTime);
    };
    FetchFromServer<Msg::ServerTimeInfo>({RouteName::GetServerTime, Msg::ServerTimeInfo{}}, take);
}
