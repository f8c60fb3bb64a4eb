#include "app/ConnectServerManager.h"

#include "app/App.h"
#include "content/LoadingErrorPanel.h"
#include "core/OvrenDebug.h"
#include "core/OvrenEventManager.h"
#include "core/OvrenUtils.h"
#include "engine/web/Network.h"
#include "net/ModelManager.h"
#include "net/OvrenNetworkManager.h"
#include "platform/OvrenHelpShiftManager.h"
#include "platform/SDKManager.h"
#include "player/NoticeModel.h"
#include "player/PlayerInfoModel.h"
#include "protocol/RouteName.h"
#include "rules/ServerStatus.h"
#include "ui/text/LocalizationMgr.h"
#include "ui/windows/UIManager.h"
#include "world/map/MapGridManager.h"

namespace {

// Instead of the attempt to reconnect with this number, the game shows ReconnectUI, the window with a button to connect
// again. kMaxAutomatic counts the attempts that the game makes by itself, kMaxManual those after a tap on that button.
constexpr int kMaxAutomatic = 5, kMaxManual = 4;
// Seconds between the first and second attempt to reconnect. Each further pause is this much longer than the previous
// one.
constexpr int kReconnectPause = 3;

int Reach() { return static_cast<int>(Network::Reach()); }
bool IsInGame() { return App::GetGameMode() != GameMode::StartLoading; }

}  // namespace

ConnectServerManager::ConnectServerManager() {
    OvrenEventManager::RegisterMessage(EventName::WebSocket_Error, this, &ConnectServerManager::OnWebSocketError);
    OvrenEventManager::RegisterMessage(EventName::WebSocket_Connect, this, &ConnectServerManager::SendLoginGame);
}

// Stops reconnecting when the session ends. The loading screen then makes its own connection, which further attempts
// would break.
void ConnectServerManager::Init() {
    isAnswered_ = true;
    StopTrying();
    if (UIManager::Instance()) UIManager::HideBlockLoadingUI();
}

void ConnectServerManager::StopTrying() {
    curConnectState = ConnectState::ConnectState_None;
    if (const auto& time = OvrenTimeManager::Instance()) time->RemoveListener(this);
}

bool ConnectServerManager::IsNetWorkablity() { return Network::Reach() != Reachability::None; }

// ---- Connecting ----

void ConnectServerManager::OnWebSocketError() {
    if (!IsInGame()) {
        netWorkErrorInLoading = true;
        return;
    }
    if (curConnectState != ConnectState::ConnectState_None) return;
    // The pauses between attempts start from the shortest one only if the server has answered a login since the last
    // lost connection. Otherwise they keep growing, even if the server accepts each connection and closes it again.
    if (std::exchange(isAnswered_, false)) requestDelay = connectTimes = 0;
    curConnectState = ConnectState::ConnectState_Auto;
    OvrenTimeManager::Instance()->AddListener(this);
}

void ConnectServerManager::StartAgain() {
    curConnectState = ConnectState::ConnectState_Auto;
    connectTimes = 0;
}

void ConnectServerManager::StartManulConnect() {
    curConnectState = ConnectState::ConnectState_Manual;
    connectTimes = 0;
}

void ConnectServerManager::OvrenUpdate(float) {
    if (curConnectState == ConnectState::ConnectState_None) return OvrenTimeManager::Instance()->RemoveListener(this);
    if (requestDelay > 0) --requestDelay;
    const bool isDue = IsReConnect();
    if (isDue && IsNetWorkablity()) {
        requestDelay = kReconnectPause * connectTimes;
        OvrenNetworkManager::Instance()->CloseNetWork();
        OvrenNetworkManager::Instance()->StartConnectWebSocket();
    } else if (!IsNetWorkablity()) {
        ShowReConnect();
        curNetWorkState = Reach();
    } else if (curNetWorkState == 0) {  // there is a network again
        StartAgain();
        curNetWorkState = Reach();
    }
}

bool ConnectServerManager::IsReConnect() {
    const bool isDue = requestDelay <= 0;
    if (isDue) ++connectTimes;
    switch (curConnectState) {
        case ConnectState::ConnectState_Auto:
        case ConnectState::ConnectState_Manual: {
            const int most = curConnectState == ConnectState::ConnectState_Auto ? kMaxAutomatic : kMaxManual;
            if (connectTimes < most) return isDue;
            ShowReConnect();
            return false;
        }
        case ConnectState::ConnectState_Wait:
            if (IsNetWorkablity()) StartAgain();
            return false;
        default: return false;
    }
}

void ConnectServerManager::ShowReConnect() {
    // During a battle the game goes on trying in the background, because ReconnectUI, the window with a button to
    // connect again, would interrupt the fight. The battle needs the connection only for its result.
    const bool isFighting = App::GetGameMode() == GameMode::PVEBattle && !UIManager::IsBlocked();
    if (isFighting || !UIManager::Instance()) return StartAgain();
    curConnectState = ConnectState::ConnectState_Wait;
    UIManager::ShowReConnect();
}

// ---- Login after a reconnection ----

void ConnectServerManager::SendLoginGame() {
    netWorkErrorInLoading = false;
    if (!IsInGame()) return;
    curNetWorkState = Reach();
    StopTrying();
    App::isFirstGetMsg = true;
    PlayerInfoModel::SetLoginResultForAreaId(-1);
    OvrenDebug::Log("star send login game data.....");
    OvrenNetworkManager::Instance()->SendMessageByWebSocket(
        RouteName::Login, App::GetLoginMsg(App::accountId, true),
        [this](const Msg::LoginResult& login) { ReceiveLogin(login); });
}

void ConnectServerManager::AcceptLogin(const Msg::LoginResult& login) {
    OvrenUtils::ClientIP = login.clientIP;
    OvrenUtils::SyncServerTime(login.serverTS);
    MapGridManager::SetMapSizeByServer(login.mapSize);
    PlayerInfoModel::SetLoginResultForAreaId(0);
    if (const auto player = Model<PlayerInfoModel>())
        player->SetGuideTestType(login.NewPlayerGuidTVersion, login.playerUid);
    LoadingErrorPanel::Close();  // closes a message that is open because an earlier login failed
}

void ConnectServerManager::ReceiveLogin(const Msg::LoginResult& login) {
    isAnswered_ |= login.errorCode >= 1;
    if (const auto notices = Model<NoticeModel>()) notices->EndLineUp();
    if (login.errorCode >= 1 || SDKManager::IsTokenRefused(login.errorCode)) return ShowRefusal(login.errorCode);
    AcceptLogin(login);
    OvrenDebug::Log("send enter game data....");
    OvrenNetworkManager::Instance()->SendMessageByWebSocket(
        RouteName::Enter, Msg::EnterGame{.uid = login.playerUid},
        [this](const Msg::Result& result) { ReceiveEnter(result); });
}

void ConnectServerManager::ReceiveEnter(const Msg::Result& result) {
    isAnswered_ = true;
    OvrenDebug::Log("receive enter game data....");
    if (result.errorCode > 0) return ShowRefusal(result.errorCode);
    OvrenDebug::Log("star check server data flag....");
    if (UIManager::Instance()) UIManager::HideBlockLoadingUI();
    OvrenEventManager::SendMessage(EventName::ReConnect_Login);
}

void ConnectServerManager::ShowRefusal(int code, bool canRenewToken) {
    if (code != LoginRefusal::Suspended) OvrenDebug::LogError(fmt::format("error code=={}", code));
    if (UIManager::Instance()) UIManager::HideBlockLoadingUI();
    if (code == LoginRefusal::Maintenance || (canRenewToken && SDKManager::IsTokenRefused(code)))
        return SDKManager::Instance().ServerLoginError(code);
    const std::string reason =
        code == LoginRefusal::Suspended ? Word("Title.AccountStop") : OvrenUtils::GetErrorText(code);
    // If the account itself was refused during the launch, the player may try another one. Otherwise a restart may
    // bring newer data.
    const bool isAboutHim = code == LoginRefusal::Suspended || SDKManager::IsTokenRefused(code);
    KeepOut(reason, isAboutHim && !IsInGame() ? &App::OnLoginOut : &App::StartAgain);
}

void ConnectServerManager::KeepOut(const std::string& reason, Delegate<void()> restart) {
    LoadingErrorPanel::OpenTwoButton(
        reason, {Word("Btn.Restart"), std::move(restart)},
        {Word("Btn.ContactService"), &OvrenHelpShiftManager::ShowConversation, /*isAside=*/true});
}
