#include "platform/SDKManager.h"

#include "app/App.h"
#include "content/LoadingErrorPanel.h"
#include "core/OvrenDebug.h"
#include "core/OvrenEventManager.h"
#include "core/PlayerPreferenceData.h"
#include "engine/data/Json.h"
#include "engine/device/Device.h"
#include "engine/device/Preferences.h"
#include "net/OvrenNetworkManager.h"
#include "platform/OvrenLocalEventLogManager.h"
#include "protocol/RouteName.h"
#include "ui/text/LocalizationMgr.h"
#include "ui/windows/UIManager.h"

static constexpr const char* kOwnChannel = "4002";

// ---- The records. If a message about a login lacks a member, Msg throws before anything has changed.

void CheckQKInfo::Clear() { *this = {.channelId = channelId}; }

void CheckQKInfo::Msg(const Json& login) {
    *this = {.qkUid = login["uid"].AsText(),
             .qkToken = login["token"].AsText(),
             .qkDisplayId = login["displayUid"].AsText(),
             .qkLoginType = login["loginType"].AsText(),
             .qkIsGuest = ToLower(login["isGuest"].AsText()) == "true",
             .channelId = kOwnChannel};
}

void CheckInfo::Clear() { *this = {.device = device}; }

void CheckInfo::Msg(const Json& login) {
    *this = {.cid = login["cid"].AsText(),
             .token = login["token"].AsText(),
             .device = login.Has("device") ? login["device"].AsText() : device,
             .channelId = kOwnChannel,
             .gamechannel = login["gamechannel"].AsText()};
}

void AccountInfo::Clear() { *this = {}; }

void AccountInfo::Msg(const Json& links) {
    Clear();
    for (const auto& [name, account] : {std::pair("email", &email), {"google", &google}, {"facebook", &faceBook}}) {
        const Json* link = links.Find(name);
        if (!link || link->IsNull()) continue;
        *account = link->AsText();
        bBlindCount = true;
    }
}

// ---- The account

void SDKManager::Logout() { mSend.Logout(); }
void SDKManager::LeaveAccount() {
    GetCheckInfo.Clear();
    GetCheckQkInfo.Clear();
    GetAccountInfo.Clear();
    // Deletes the settings by which the support recognises the player while nobody is logged in.
    for (const char* key : {PlayerPreferenceData::OvrenKarnveldeCid, PlayerPreferenceData::AihelpVipLevel})
        Preferences::Delete(key);
    AskWhoPlays();
}

// Starts a new login. The loading screen, if it is open, does that itself. From any other scene, the game first returns
// to the loading screen.
void SDKManager::AskWhoPlays() {
    if (App::GetGameMode() == GameMode::StartLoading || !UIManager::Instance())
        OvrenEventManager::SendMessage(EventName::ReLogin);
    else
        App::ReLogin();
}

void SDKManager::ClearToken() { ServerLoginError(kTokenError); }

void SDKManager::ServerLoginError(int errorCode) {
    if (errorCode == LoginRefusal::Maintenance)
        return LoadingErrorPanel::OpenOneButton(Word("Tips.ServerMaintain"),
                                                {Word("Btn.Quit"), [] { Engine::Current().Quit(); }});
    if (!IsTokenRefused(errorCode)) return;
    GetCheckInfo.Clear();
    GetCheckQkInfo.Clear();
    mSend.ClearToken();
    AskWhoPlays();
}

void SDKManager::RegisterFireBaseToken() {
    if (FireBaseToken.empty()) return;
    OvrenNetworkManager::Instance()->SendMessageByWebSocket(
        RouteName::RegisterFireBaseToken,
        Msg::RegisterFireBaseToken{.token = FireBaseToken,
                                   .deviceId = Device::Current().facts.id,
                                   .phoneType = static_cast<int>(Msg::PhoneType::Android)});
}

void SDKManager::QKLoginSuccess(const Json& message) { GetCheckQkInfo.Msg(message); }

void SDKManager::LoginResult(const Json& message) {
    const bool isAnotherAccount = message["type"].AsInteger() != 0;
    if (isAnotherAccount) GetAccountInfo.Clear();
    mSend.GetAccountInfo();
    GetCheckInfo.Msg(message);
    if (!GetCheckInfo.cid.empty()) Preferences::SetText(PlayerPreferenceData::OvrenKarnveldeCid, GetCheckInfo.cid);
    OvrenLocalEventLogManager::RecordEvent("100110");
    if (!isAnotherAccount) {
        if (!std::exchange(hasAskedForPushes_, true)) mSend.CallGCM();
        return;
    }
    if (UIManager::Instance()) {
        UIManager::ShowNoticeByLangueKey("Tips.AccountSignSuccess");
        UIManager::CloseAllUi();
    }
    AskWhoPlays();
}

void SDKManager::AccountMsg(const Json& message) {
    GetAccountInfo.Msg(message);
    if (UIManager::Instance() && UIManager::IsHasBaseUi(UIName::UI_AccountInfo))
        UIManager::ShowNoticeByLangueKey("Tips.BindingSuccess");
    OvrenEventManager::SendMessage(EventName::Update_BlindAccountInfo);
}

// ---- The channels

void SDKManager::SendMsgToPellith(const Json& message) { SendMsgToAndroidPellith(message.ToText()); }
void SDKManager::SendMsgToAndroidPellith(const std::string& text) {
    Device::Current().CallNative(kPublisherChannel, text);
}

void SDKManager::SendMsgToQK(const Json& message) {
    OvrenDebug::Log(message.ToText());
    SendMsgToAndroidQK(message.ToText());
}
void SDKManager::SendMsgToAndroidQK(const std::string& text) { Device::Current().CallNative(kAggregatorChannel, text); }
