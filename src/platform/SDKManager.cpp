#include "platform/SDKManager.h"

#include "app/App.h"
#include "content/LoadingErrorPanel.h"
#include "core/OvrenEventManager.h"
#include "engine/data/Json.h"
#include "platform/MsgSend.h"
#include "ui/text/LocalizationMgr.h"
#include "ui/windows/UIManager.h"

void CheckQKInfo::Msg(const Json& login) {
    qkUid = login["uid"].AsText();
    qkToken = login["token"].AsText();
    qkDisplayId = login["displayUid"].AsText();
    qkLoginType = login["loginType"].AsText();
    const std::string guest = login["isGuest"].AsText();
    qkIsGuest = guest == "true" || guest == "True";
}

void SDKManager::Logout() { MsgSend::Logout(); }

void SDKManager::ServerLoginError(int errorCode) {
    if (errorCode == kMaintenance)
        return LoadingErrorPanel::OpenOneButton(
            LocalizationMgr::GetTextForKey("Tips.ServerMaintain"),
            {LocalizationMgr::GetTextForKey("Btn.Quit"), [] { Engine::Current().Quit(); }});
    if (!IsTokenRefused(errorCode)) return;
    GetCheckQkInfo.Clear();
    if (App::GetGameMode() == GameMode::StartLoading || !UIManager::Instance())
        OvrenEventManager::SendMessage(EventName::ReLogin);
    else
        App::ReLogin();
}
