#include "app/GameLoading.h"

#include "app/AccountData.h"
#include "app/App.h"
#include "app/AppConfig.h"
#include "app/ConnectServerManager.h"
#include "app/GDSUpdateManager.h"
#include "app/LanguageUpdateManager.h"
#include "app/LoadingManager.h"
#include "app/NoticeOutGame.h"
#include "app/SceneName.h"
#include "app/VideoUpdateManager.h"
#include "city/buildings/BuildingInfoModel.h"
#include "city/screen/ResourceModel.h"
#include "content/AppAssetManager.h"
#include "content/AppResourceManager.h"
#include "content/LoadingErrorPanel.h"
#include "core/AudioManager.h"
#include "core/OvrenConstant.h"
#include "core/OvrenDebug.h"
#include "core/OvrenEventManager.h"
#include "core/OvrenTimer.h"
#include "core/OvrenUtils.h"
#include "core/PlayerPreferenceData.h"
#include "core/ZNGameState.h"
#include "engine/content/Scenes.h"
#include "engine/controls/InputField.h"
#include "engine/web/HttpRequest.h"
#include "engine/web/Network.h"
#include "gds/ServerConfig.h"
#include "net/ModelManager.h"
#include "platform/DataStatisticsManager.h"
#include "platform/MsgSend.h"
#include "platform/OvrenHelpShiftManager.h"
#include "platform/OvrenLocalEventLogManager.h"
#include "platform/PluginManager.h"
#include "platform/SDKManager.h"
#include "player/DataBaseService.h"
#include "player/NoticeModel.h"
#include "player/PlayerInfoModel.h"
#include "protocol/RouteName.h"
#include "tables/TableSource.h"
#include "ui/text/LocalizationMgr.h"

BIND(AppSplashConfig, Duration, ShowBG)
BIND(GameLoading, splashes, noticeOut, PopupLabel, download_panel, dl_progress_bar_node, dl_confirm_node, dl_repair_dlc,
     faq_btn, dl_progress, loginProgress, dl_label_progress, dl_label_tips, dl_confirm_tips, client_version_label,
     ovrenDeviceId, StartUpdateResource, UpdateResQuitGame, ShowRepairConfirm, ShowFAQ, ShowDeviceId, ShowCid, cid,
     whiteBg, video_bg, loginPanel, uid, url, toggle, LoginGame, QuitGame)

namespace {

// Percent of the progress bar when the connection to the game server begins: if no tables had to be downloaded, and if
// some had to.
constexpr int kConnecting = 10, kWithNewTables = 50;
constexpr int kWaitingForToken = 9, kFull = 100;
constexpr float kIsRead = 0.899f;      // progress at which a loaded scene waits until it may be shown
constexpr double kServerTimeout = 30;  // seconds that each step of the login to the game server may take
// Seconds from the start of the first scene until the launch counts as successful. By then the scene has loaded
// everything it shows.
constexpr double kSettled = 5;
// Error code of the request for the account, which a player can give to the support.
constexpr const char* kAccountLookup = "100110";

LoadingErrorPanel::Choice ChoiceOf(const char* key, Delegate<void()> action) {
    return {LocalizationMgr::GetTextForKey(key), std::move(action)};
}

std::string TypedOrHint(const InputField& field) {
    return field.GetText().empty() ? Cast<Text>(field.Placeholder())->GetText() : field.GetText();
}

// Returns the first scene. Players who have not begun the tutorial start with the opening.
const char* FirstScene() {
    const auto player = Model<PlayerInfoModel>()->GetPlayerInfo();
    return player->fteStep != 0 || player->frontFteStep != 0 ? SceneName::MainPlain : SceneName::OpeningAnimation;
}

// Returns whether the server has sent everything that the city needs.
bool IsServerDataHere() {
    const auto start = static_cast<int>(ServerConfigManager::Instance()->GetInitBuilding().size());
    return Model<ResourceModel>()->HasResources() && Model<BuildingInfoModel>()->GetBuildCount() >= start;
}

}  // namespace

void GameLoading::OnCreate() {
    uid->SetText(PlayerPreferenceData::LastRoleAccount.Get());
    url->SetText(PlayerPreferenceData::LastServerURL.Get());
    loginPanel->SetActive(false);
    OvrenEventManager::RegisterMessage(EventName::WebSocket_Connect, this, &GameLoading::SendLoginGame);
    OvrenEventManager::RegisterMessage(EventName::ReLogin, this, &GameLoading::ReLogin);
    OvrenEventManager::RegisterMessage(EventName::WebSocket_Error, this, &GameLoading::ShowWebError);
    OvrenEventManager::RegisterMessage(EventName::KickPlayer, this, &GameLoading::ShowKickPlayer);
    OvrenEventManager::RegisterMessage(EventName::RepairBundle, this, &GameLoading::ShowRepair);
    AppResource::onStuck = {this, [] { App::StartAgain(); }};
}

void GameLoading::OnStart() {
    App::Instance()->InitApp();
    // The settings of the player are known only after the login. Until then, the volume of the last session is used.
    if (const auto music = AudioManager::PlayBGM("bgm_loading"))
        music->SetVolume(PlayerPreferenceData::LogoVolume.Get() / 100);
    if (App::GameRelogin == ReLoginType::ReLogin) return Login();
    dl_label_tips->SetText(LocalizationMgr::GetTextForKey("Tips.CheckNewVersion"));
    Begin(GetCenterServer());
    Begin(Warning());
}

int GameLoading::Begin(Routine step) { return StartRoutine(Watch(std::move(step))); }

Routine GameLoading::Watch(Routine step) {
    try {
        co_await std::move(step);
        co_return;
    } catch (const std::exception& reason) {
        OvrenDebug::LogError(fmt::format("the launch cannot go on: {}", reason.what()));
    }
    LoadingErrorPanel::OpenOneButton(LocalizationMgr::GetTextForKey("ErrorCode_UnknownError"),
                                     ChoiceOf("Btn.Retry", &App::StartAgain));
}

void GameLoading::ShowFAQ() { OvrenHelpShiftManager::ShowConversation(); }
void GameLoading::QuitGame() { Engine::Current().Quit(); }

void GameLoading::ShowDeviceId() {
    const std::string id = PluginManager::GetOvrenDeviceID();
    ovrenDeviceId->SetText(id);
    PluginManager::ClipboardCopy(id);
}

void GameLoading::ShowCid() {
    cid->SetText(SDKManager::Instance().GetCheckInfo.cid);
    PluginManager::ClipboardCopy(cid->GetText());
}

void GameLoading::ShowProgress(int percent) {
    displayProgress = percent;
    loginProgress->Owner().SetActive(true);
    loginProgress->SetValue(percent / 100.0);
}

// ---- The player's account and game server ----

void GameLoading::Login() {
    if (std::exchange(isLogin, true)) return;
    AppResourceManager::AssetManager()->DeleteUpdateDonesConfig();
    AppResourceManager::AssetManager()->SetupManifest();
    RefreshClientVersionText();
    LoadingManager::Instance()->Init();
    const Rect safe = OvrenUtils::ScreenSafeArea();
    OvrenDebug::Log(fmt::format("Rect:({}, {}, {}, {})", safe.x, safe.y, safe.width, safe.height));
    download_panel->SetActive(false);
    SdkAutoLogin(true);
}

void GameLoading::SdkAutoLogin(bool isForce) {
    if (!isLogin || enterGame || (SDKManager::Instance().GetCheckQkInfo.IsLoggedIn() && !isForce)) return;
    OvrenDebug::Log("SdkAutoLogin");
    SDKManager::SDKSender().GetSDKVersion();
    SDKManager::SDKSender().Login();
    ShowProgress(1);
    StopRoutine(login_);
    login_ = Begin(WaitForToken());
}

void GameLoading::ReLogin() {
    if (!isLogin) return;                  // the login hasn't begun, and will use the new token
    if (enterGame) return App::ReLogin();  // restarts, because the models already hold the previous player's data
    OvrenNetworkManager::Instance()->CloseNetWork();
    CancelCall(&GameLoading::OnTimeout);
    gdsUpdate = nullptr;
    languageUpdate = nullptr;
    noticeOut->Hide();
    LoadingErrorPanel::Close();
    loginPanel->SetActive(false);
    SdkAutoLogin(true);
}

// Waits until the player has signed in at the platform. There is no timeout for this.
Routine GameLoading::WaitForToken() {
    const CheckQKInfo* platform = &SDKManager::Instance().GetCheckQkInfo;
    while (!platform->IsLoggedIn()) {
        if (displayProgress < kWaitingForToken) ShowProgress(displayProgress + 1);
        co_await Seconds(1);
    }
    originUid = platform->qkUid;
    co_await GetGameServer();
}

void GameLoading::CenterServerTest() {
    originUid = uid->GetText();
    StopRoutine(login_);
    login_ = Begin(GetGameServer());
}

void GameLoading::LoginGame() {
    originUid = TypedOrHint(*uid);
    const std::string address = TypedOrHint(*url);
    PlayerPreferenceData::LastRoleAccount.Set(originUid);
    PlayerPreferenceData::LastServerURL.Set(address);
    OvrenConstant::SERVER_URL = LocalizedString::ServerURL({address});
    StopRoutine(login_);
    StartConnectServer();
}

Routine GameLoading::GetGameServer() {
    const Ref<AccountData> account = App::Instance()->ServerAccountData;
    const Ref<HttpRequest> request = account->Request(originUid);
    const auto isDone = [request] { return request->IsDone(); };
    co_await Until(isDone);
    for (int attempts = 1; !account->RequestIsDone(); ++attempts) {
        if (attempts > OvrenConstant::TimeOutRetryTimes && !LoadingErrorPanel::IsActive())
            noticeOut->InitTimeOut(kAccountLookup, &App::StartAgain);
        account->Request(originUid);
        co_await Seconds(OvrenConstant::TimeOutTime);
    }
    noticeOut->HideTimeOut();
    account->Enter();
    gdsUpdate = MakeRef<GDSUpdateManager>();
    gdsUpdate->InitData(account->GDSJsonData, {this, &GameLoading::UpdateGdsProgress});
}

// ---- Updates of tables and texts ----

void GameLoading::ShowProgressOf(const TextUpdate& update) {
    if (update.GetTotalRequestCount() > 0)
        ShowProgress(std::min(displayProgress + update.ProgressVal(), kWithNewTables));
}

void GameLoading::UpdateGdsProgress() {
    ShowProgressOf(*gdsUpdate);
    if (gdsUpdate->GetWaitRequestTaskCount() > 0) return;
    if (gdsUpdate->GetTotalRequestCount() > 0) OvrenLocalEventLogManager::RecordEvent("100113");
    ++tableEdition;  // makes all tables load again, so that no old prices remain
    languageUpdate = MakeRef<LanguageUpdateManager>();
    languageUpdate->InitData(AppConfig::Instance()->LanguageJsonData, {this, &GameLoading::UpdateLanguageProgress});
}

void GameLoading::UpdateLanguageProgress() {
    ShowProgressOf(*languageUpdate);
    if (languageUpdate->GetWaitRequestTaskCount() > 0) return;
    if (languageUpdate->GetTotalRequestCount() > 0) OvrenLocalEventLogManager::RecordEvent("100115");
    LocalizationMgr::LoadHotFixmodify();
    noticeOut->Init(*App::Instance()->ServerAccountData, {this, &GameLoading::StartConnectServer});
}

// ---- Login to the game server ----

void GameLoading::StartConnectServer() {
    OvrenLocalEventLogManager::RecordEvent("100120");
    ShowProgress(gdsUpdate && gdsUpdate->GetTotalRequestCount() > 0 ? kWithNewTables : kConnecting);
    OvrenNetworkManager::Instance()->CloseNetWork();
    OvrenNetworkManager::Instance()->StartConnectWebSocket();
    RestartTimeout();
}

// Restarts the timeout for the next step of the launch. Each step has one, from the connection to the game server until
// the first scene is shown.
void GameLoading::RestartTimeout() {
    CancelCall(&GameLoading::OnTimeout);
    CallAfter(kServerTimeout, &GameLoading::OnTimeout);
}

// Shows an error. If a blocking message is open, the player already knows why nothing happens: only restarts the timer.
void GameLoading::OnTimeout() { LoadingErrorPanel::IsActive() ? RestartTimeout() : ShowWebError(); }

void GameLoading::SendLoginGame() {
    OvrenDebug::Log("star send login game data.....");
    OvrenLocalEventLogManager::RecordEvent("100130");
    RestartTimeout();
    hasConnectedAgain_ = false;
    App::isFirstGetMsg = true;
    isInGame_ = false;  // after a lost connection, the first scene waits until this login is complete
    PlayerInfoModel::SetLoginResultForAreaId(-1);
    const auto receive = [self = Handle(this)](const Msg::LoginResult& login) {
        if (self) self->ReceiveLogin(login);
    };
    OvrenNetworkManager::Instance()->SendMessageByWebSocket(RouteName::Login,
                                                            App::GetLoginMsg(originUid, !toggle->IsOn()), receive);
}

void GameLoading::ReceiveLogin(const Msg::LoginResult& login) {
    Model<NoticeModel>()->EndLineUp();
    if (login.errorCode > 0 || SDKManager::IsTokenRefused(login.errorCode)) return ShowRefusal(login.errorCode);
    RestartTimeout();
    OvrenLocalEventLogManager::RecordEvent("100160");
    ConnectServerManager::AcceptLogin(login);
    DataBaseService::GetInstance().InitDataBase(login.playerUid);
    App::accountId = originUid;
    displayProgress += 10;
    enterGame = true;
    OvrenDebug::Log("send enter game data....");
    const auto receive = [self = Handle(this)](const Msg::Result& result) {
        if (self) self->ReceiveEnter(result.errorCode);
    };
    OvrenNetworkManager::Instance()->SendMessageByWebSocket(RouteName::Enter, Msg::EnterGame{.uid = login.playerUid},
                                                            receive);
    const std::string quality = fmt::format("level_{}", PlayerPreferenceData::GetImageQuality.Get());
    OvrenDebug::Log("Client Quality : " + quality);
    OvrenLocalEventLogManager::RecordEventByGameServer("clientdefaultqulity", quality);
    SDKManager::Instance().RegisterFireBaseToken();
    InitModelData();
    DataStatisticsManager::LoginEvent();
    if (const std::string id = DataStatisticsManager::GetAppsFlyerId(); !id.empty())
        OvrenNetworkManager::Instance()->SendMessageByWebSocket(
            RouteName::AppsflyerId, Msg::AppsflyerId{.flyerId = id}, [](const Msg::Result&) {}, /*isBlock=*/true);
}

// Lets the models read the tables. Called only after the login has been accepted: newer tables arrive just before it.
void GameLoading::InitModelData() { ModelManager::GetInstance().OnTables(); }

void GameLoading::ReceiveEnter(int errorCode) {
    OvrenDebug::Log("receive enter game data....");
    if (errorCode > 0) return ShowRefusal(errorCode);
    isInGame_ = true;
    RestartTimeout();
    OvrenTimer::Instance()->ContinuteTimer();  // starts the timer again, in case a pause has stopped it
    if (!IsRoutineRunning(mainScene_)) mainScene_ = Begin(LoadMainScene());
}

Routine GameLoading::LoadMainScene() {
    OvrenLocalEventLogManager::RecordEvent("100170");
    // FirstScene needs the player's record.
    while (!Model<PlayerInfoModel>()->GetPlayerInfo()) co_await NextFrame();
    // Starts the city's music only now, because before the login it isn't known whether the player has switched it off.
    const bool isInCity = FirstScene() == std::string_view(SceneName::MainPlain);
    if (isInCity) {
        AudioManager::ClearAllBGMSound();  // even if this player's music is off, unlike the last player's
        // Until the tutorial is finished, the music begins with the track that has the game's theme.
        AudioManager::StartPlayCityBGM(Model<PlayerInfoModel>()->GetFTE() ? AudioManager::CityOneBGM : "");
    }
    if (!op) op = Scenes::Current().Load(FirstScene(), Scenes::Activation::Held);
    OvrenLocalEventLogManager::RecordEvent("100180");
    while (displayProgress < kFull) {
        const float read = op->Progress();
        const int target = read < kIsRead ? static_cast<int>(read * kFull) : kFull;
        if (displayProgress < target) ShowProgress(displayProgress + 1);
        // The server has done its part. A slow device may need longer than the server's timeout for the scene.
        if (isInGame_) CancelCall(&GameLoading::OnTimeout);
        co_await EndOfFrame();
    }
    OvrenLocalEventLogManager::RecordEvent("100190");
    RestartTimeout();
    while (!isInGame_ || !IsServerDataHere()) co_await Seconds(0.2);
    CancelCall(&GameLoading::OnTimeout);
    if (!isInCity) AudioManager::ClearAllBGMSound();  // the opening begins with a film, which has music of its own
    op->Allow();
    App::GameState->Init();
    App::Instance()->CallAfter(kSettled, &App::TrustContent);
}

// ---- Errors ----

// Shows why the login was refused. If the token is the reason, a new one is tried first, but only once.
void GameLoading::ShowRefusal(int errorCode) {
    const bool isToken = SDKManager::IsTokenRefused(errorCode);
    ConnectServerManager::ShowRefusal(errorCode, isToken && !std::exchange(hasRenewedToken_, true));
}

void GameLoading::ShowWebError() {
    isInGame_ = false;
    const char* reason = Network::Reach() == Reachability::None ? "Tips.ErrorTypeTimeOut" : "Tips.ErrorTypeWeb";
    LoadingErrorPanel::OpenOneButton(LocalizationMgr::GetTextForKey(reason),
                                     ChoiceOf("Btn.Confirm", {this, &GameLoading::ConnectAgain}));
}

// Connects to the game server again after an error. If the second attempt fails, the launch restarts, because the
// server's address may be wrong.
void GameLoading::ConnectAgain() {
    if (std::exchange(hasConnectedAgain_, true)) return App::StartAgain();
    StartConnectServer();
}

void GameLoading::ShowKickPlayer(const Value& type) {
    StopAllRoutines();
    CancelAllCalls();
    const char* reason = type.Or(0) == 1 ? "Kickplayer_1" : "Kickplayer_2";
    LoadingErrorPanel::OpenOneButton(LocalizationMgr::GetTextForKey(reason),
                                     ChoiceOf("Btn.SignOut", {this, &GameLoading::QuitGame}));
}
