#include "app/App.h"
#include "app/AppConfig.h"
#include "app/GameLoading.h"
#include "app/NoticeOutGame.h"
#include "app/UnSupportCheck.h"
#include "content/AppUtils.h"
#include "content/LoadingErrorPanel.h"
#include "core/OvrenConstant.h"
#include "core/OvrenDebug.h"
#include "engine/motion/ClipPlayer.h"
#include "engine/web/HttpRequest.h"
#include "engine/web/Network.h"
#include "engine/web/Url.h"
#include "platform/OvrenLocalEventLogManager.h"
#include "platform/PluginManager.h"
#include "ui/text/LocalizationMgr.h"

namespace {

constexpr float kRetryHintTime = 4;  // seconds in which the hint that a request is repeated fades away
constexpr const char* kSplashClip = "Splash/ani_splash";
constexpr float kSplashPose = 0.8f;     // seconds from the start of the splash's animation to the pose that is shown
constexpr double kLookForAnswer = 0.5;  // seconds between two checks whether the game's settings have arrived
constexpr uint64_t kLargestAnswer = 1 << 20;  // maximum bytes of a response from the configuration service

std::string CenterServerAddress() {
    return fmt::format("{}1000?code_version={}&phone_type={}&device_id={}", AppUtils::ServerConfigURLs().Next(),
                       AppUtils::CodeVersion(), kAndroid, EscapeForUrl(PluginManager::GetOvrenDeviceID()));
}
std::string ServerConfigAddress() {
    return fmt::format("{}1001?code_version={}&phone_type={}", App::CenterServerUrl.Next(), AppUtils::CodeVersion(),
                       kAndroid);
}

}  // namespace

// A request to the configuration service, which is repeated until there is a response.
struct GameLoading::Question {
    std::string (*address)();  // returns the request's address, on another server each time
    const char* code;          // number of this step in the log, and error code for the support if there is no response
    void (GameLoading::*onAnswer)(const std::string& body);
};
const GameLoading::Question GameLoading::kCenterServer{&CenterServerAddress, "100020",
                                                       &GameLoading::ReceiveCenterServer};
const GameLoading::Question GameLoading::kServerConfig{&ServerConfigAddress, "100030",
                                                       &GameLoading::ReceiveServerConfig};

struct GameLoading::Asking {
    bool isAnswered = false;
    int retryCount = 0;  // failed attempts since the player was last told of the problem
};

Routine GameLoading::GetCenterServer() { return Ask(kCenterServer); }
Routine GameLoading::GetServerConfig() { return Ask(kServerConfig); }

// Repeats the request until there is a response. Earlier attempts stay open and may still succeed.
Routine GameLoading::Ask(const Question& question) {
    const auto asking = MakeRef<Asking>();
    for (;;) {
        OvrenLocalEventLogManager::RecordEvent(question.code);
        Send(question, asking);
        const double end = Clock::GameTime() + OvrenConstant::TimeOutTime;
        const auto isOver = [asking, end] { return asking->isAnswered || Clock::GameTime() >= end; };
        co_await Until(isOver);
        if (asking->isAnswered) break;
        if (asking->retryCount < OvrenConstant::TimeOutRetryTimes) {
            OvrenDebug::LogWarning(fmt::format("request {} is repeated: {}", question.code, ++asking->retryCount));
            OvrenLocalEventLogManager::RecordEvent("100039");
            ShowRetryHint();
        } else {
            ShowHttpRequestError(std::exchange(asking->retryCount, 0), question.code);
            OvrenDebug::LogWarning(fmt::format("request {} goes on in the background", question.code));
        }
    }
    PopupLabel->Owner().SetActive(false);
}

void GameLoading::ShowRetryHint() {
    PopupLabel->Owner().SetActive(true);
    PopupLabel->SetColor(Color(1));
    Tweener::Fade(PopupLabel, 0, kRetryHintTime);
}

void GameLoading::ShowHttpRequestError(int retryCount, const char* errorCode) {
    if (retryCount < OvrenConstant::TimeOutRetryTimes || Network::Reach() == Reachability::None) return;
    // For the first request, the message needs no callback, because the request is repeated anyway. If a later request
    // gets no response, its server's address may be wrong, so the launch restarts when the player closes the message.
    const bool isFirst = errorCode == kCenterServer.code;
    noticeOut->InitTimeOut(errorCode, isFirst ? NoticeOutGame::Action() : NoticeOutGame::Action(&App::StartAgain));
}

void GameLoading::Send(const Question& question, const Ref<Asking>& asking) {
    const auto receive = [this, &question, asking](HttpRequest& answer) {
        if (asking->isAnswered || answer.GetState() != HttpRequest::State::Finished) return;
        if (!answer.IsSuccess()) return ShowHttpRequestError(asking->retryCount, question.code);
        asking->isAnswered = Guarded(*this, "an answer of the configuration service",
                                     [&] { (this->*question.onAnswer)(std::string(answer.Text())); });
        if (asking->isAnswered) noticeOut->HideTimeOut();
    };
    const std::string address = question.address();
    OvrenDebug::Log(address);
    const auto request = HttpRequest::Get(address, HttpRequest::Handler(this, receive));
    request->connectTimeout = OvrenConstant::TimeOutTime;
    request->timeout = OvrenConstant::TimeOutRetryTimes * OvrenConstant::TimeOutTime;
    request->largest = kLargestAnswer;
}

void GameLoading::ReceiveCenterServer(const std::string& body) {
    std::vector<std::string> addresses;
    std::istringstream list(Json::Parse(body)["centerUrl"].AsText());
    for (std::string address; std::getline(list, address, ';');)
        if (!address.empty()) addresses.push_back(address);
    if (addresses.empty()) throw WrongJson("there is no central server");
    App::CenterServerUrl = LocalizedString::ServerURL(addresses);
    OvrenLocalEventLogManager::RecordEvent("100021");
    Begin(GetServerConfig());
}

void GameLoading::ReceiveServerConfig(const std::string& body) {
    OvrenLocalEventLogManager::RecordEvent("100031");
    AppConfig::Instance()->Init(body);
    OvrenLocalEventLogManager::RecordEvent("100040");
    GetServerConfigOK = true;
}

// Shows one splash after the other. The last one stays.
Routine GameLoading::ShowSplashes() {
    for (const auto& splash : splashes) splash->SetActive(false);
    for (const auto& splash : splashes) {
        splash->SetActive(true);
        const auto config = splash->GetComponent<AppSplashConfig>();
        if (!config) continue;
        whiteBg->SetActive(config->ShowBG);
        if (const auto player = splash->GetComponent<ClipPlayer>()) player->Pose(kSplashClip, kSplashPose);
        co_await Seconds(config->Duration);
        OvrenDebug::Log(fmt::format("splash {} end", splash->Name()));
        if (splash != splashes.back()) splash->SetActive(false);
    }
    video_bg->SetActive(true);
    co_await EndOfFrame();
    whiteBg->SetActive(false);
}

// Shows the splashes and starts the game's services while the first requests are under way. Then continues with the
// content.
Routine GameLoading::Warning() {
    co_await ShowSplashes();
    OvrenDebug::Log("splash end");
    OvrenDebug::Log(PluginManager::DeviceInfo());
    App::Instance()->StartGame();
    if (!UnSupportCheck::CheckSupport()) {
        OvrenLocalEventLogManager::RecordEvent("100055");
        noticeOut->InitUnSupport();
        co_return;
    }
    const bool isOffline = Network::Reach() == Reachability::None;
    if (isOffline) {
        OvrenDebug::LogError("there is no network");
        LoadingErrorPanel::OpenOneButton(LocalizationMgr::GetTextForKey("Tips.NetworkNotReachable"),
                                         {LocalizationMgr::GetTextForKey("Btn.Confirm"), nullptr});
        co_await NextFrame();
    }
    while (!GetServerConfigOK) co_await Seconds(kLookForAnswer);
    if (isOffline) LoadingErrorPanel::Close();
    for (const auto& splash : splashes) splash->SetActive(false);
    faq_btn->SetActive(true);
    Begin(StartInitConfig());
}
