#include <sstream>

#include "app/App.h"
#include "app/AppConfig.h"
#include "app/GameLoading.h"
#include "app/NoticeOutGame.h"
#include "app/UnSupportCheck.h"
#include "content/AppUtils.h"
#include "content/LoadingErrorPanel.h"
#include "core/OvrenConstant.h"
#include "core/OvrenDebug.h"
#include "engine/web/HttpRequest.h"
#include "engine/web/Network.h"
#include "engine/web/Url.h"
#include "platform/OvrenLocalEventLogManager.h"
#include "platform/PluginManager.h"
#include "ui/text/LocalizationMgr.h"

namespace {

std::string CenterServerAddress() {
    return fmt::format("{}1000?code_version={}&phone_type={}&device_id={}", AppUtils::ServerConfigURLs().Next(),
                       AppUtils::CodeVersion(), kAndroid, EscapeForUrl(PluginManager::GetOvrenDeviceID()));
}
std::string ServerConfigAddress() {
    return fmt::format("{}1001?code_version={}&phone_type={}", App::CenterServerUrl.Next(), AppUtils::CodeVersion(),
                       kAndroid);
}

}  // namespace

// What the game cannot begin without.
struct GameLoading::Question {
    std::string (*address)();  // of the next server that may know
    const char* code;          // its check point; also what a player can tell the support when nobody answers
    void (GameLoading::*onAnswer)(const std::string& body);
};
const GameLoading::Question GameLoading::kCenterServer{&CenterServerAddress, "100020",
                                                       &GameLoading::ReceiveCenterServer};
const GameLoading::Question GameLoading::kServerConfig{&ServerConfigAddress, "100030",
                                                       &GameLoading::ReceiveServerConfig};

// Asks again and again. An earlier request may still succeed meanwhile.
Routine GameLoading::Ask(const Question& question) {
    const auto isAnswered = MakeRef<bool>(false);
    for (int attempt = 1; !*isAnswered; ++attempt) {
        OvrenLocalEventLogManager::RecordEvent(question.code);
        Send(question, isAnswered);
        const double end = Clock::GameTime() + OvrenConstant::TimeOutTime;
        const auto isOver = [isAnswered, end] { return *isAnswered || Clock::GameTime() >= end; };
        co_await Until(isOver);
        if (*isAnswered) break;
        OvrenLocalEventLogManager::RecordEvent("100039");
        const bool isLongAgo = attempt % (OvrenConstant::TimeOutRetryTimes + 1) == 0;
        PopupLabel->SetActive(true);
        if (isLongAgo && Network::Reach() != Reachability::None) noticeOut->InitTimeOut(question.code);
    }
    PopupLabel->SetActive(false);
}

void GameLoading::Send(const Question& question, const Ref<bool>& isAnswered) {
    const auto receive = [this, &question, isAnswered](HttpRequest& answer) {
        if (*isAnswered || !answer.IsSuccess()) return;
        *isAnswered = Guarded(*this, "an answer of the configuration service",
                              [&] { (this->*question.onAnswer)(std::string(answer.Text())); });
        if (*isAnswered) noticeOut->Hide();
    };
    const auto request = HttpRequest::Get(question.address(), HttpRequest::Handler(this, receive));
    request->connectTimeout = OvrenConstant::TimeOutTime;
    request->timeout = OvrenConstant::TimeOutRetryTimes * OvrenConstant::TimeOutTime;
}

void GameLoading::ReceiveCenterServer(const std::string& body) {
    std::vector<std::string> addresses;
    std::istringstream list(Json::Parse(body)["centerUrl"].AsText());
    for (std::string address; std::getline(list, address, ';');)
        if (!address.empty()) addresses.push_back(address);
    if (addresses.empty()) throw WrongJson("there is no central server");
    App::CenterServerUrl = LocalizedString::ServerURL(addresses);
    OvrenLocalEventLogManager::RecordEvent("100021");
    StartRoutine(Ask(kServerConfig));
}

void GameLoading::ReceiveServerConfig(const std::string& body) {
    OvrenLocalEventLogManager::RecordEvent("100031");
    AppConfig::Instance()->Init(body);
    OvrenLocalEventLogManager::RecordEvent("100040");
    GetServerConfigOK = true;
}

// Shows the pictures and starts the game's services, while the requests are under way.
Routine GameLoading::Warning() {
    for (const auto& splash : splashes) {
        splash->Owner().SetActive(true);
        co_await Seconds(splash->Duration);
        if (splash != splashes.back()) splash->Owner().SetActive(false);
    }
    OvrenDebug::Log(PluginManager::DeviceInfo());
    App::Instance()->StartGame();
    if (!UnSupportCheck::CheckSupport()) {
        OvrenLocalEventLogManager::RecordEvent("100055");
        noticeOut->InitUnSupport();
        co_return;
    }
    co_await FindNetwork();
    const auto isConfigured = [this] { return GetServerConfigOK; };
    co_await Until(isConfigured);
    for (const auto& splash : splashes) splash->Owner().SetActive(false);
    faq_btn->SetActive(true);
    StartRoutine(StartInitConfig());
}
