#include "platform/OvrenSDKListiner.h"

#include "app/App.h"
#include "core/OvrenDebug.h"
#include "engine/data/Json.h"
#include "platform/MsgSend.h"
#include "platform/SDKManager.h"

BIND(OvrenSDKListiner, AndroidMsg)

void OvrenSDKListiner::AndroidMsg(std::string json) {
    static const std::map<std::string, void (OvrenSDKListiner::*)(const Json&)> funcs = {
        {"OnQKLoginFinished", &OvrenSDKListiner::LoginFinished},
        {"OnQKLoginCancel", &OvrenSDKListiner::LoginCancel},
        {"OnQKLogoutFinished", &OvrenSDKListiner::LogoutFinished},
    };
    Guarded(*this, "a message of the platform", [&] {
        const Json message = Json::Parse(json);
        const std::string func = message["func"].AsText();
        OvrenDebug::Log("the platform says " + func);  // but not what: there are secrets in it
        if (const auto known = funcs.find(func); known != funcs.end()) (this->*known->second)(message);
    });
}

void OvrenSDKListiner::LoginFinished(const Json& message) {
    SDKManager::Instance().GetCheckQkInfo.Msg(message);
    StopRoutine(relogin_);
}

void OvrenSDKListiner::LoginCancel(const Json&) {
    MsgSend::Login();
    StopRoutine(relogin_);
}

void OvrenSDKListiner::LogoutFinished(const Json&) {
    SDKManager::Instance().GetCheckQkInfo.Clear();
    StopRoutine(relogin_);
    relogin_ = StartRoutine(ReLogin());
}

// A player who has left his account leaves the game. While it is being loaded, a new login may come first.
Routine OvrenSDKListiner::ReLogin() {
    while (App::GetGameMode() == GameMode::StartLoading) co_await Seconds(1);
    App::ReLogin();
}
