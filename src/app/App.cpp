#include "app/App.h"

#include "core/AudioManager.h"
#include "net/OvrenNetworkManager.h"
#include "ui/UIManager.h"

BIND(App)

static constexpr int kSdkId = 4;

Msg::Login App::GetLoginMsg(const std::string& account, bool isFte) {
    Msg::Login login;
    login.account = account;
    login.fte = isFte;
    login.sdkId = kSdkId;
    login.phontType = Msg::PhoneType::Android;
    login.quickGameSdkInfo = platformLogin ? platformLogin : MakeRef<Msg::QuickGameLoginInfo>();
    return login;
}

void App::ReLogin() {
    AudioManager::ClearAllBGMSound();  // the next account may want silence
    OvrenNetworkManager::Instance()->CloseNetWork();
    SingleManager::InitSingles();
    UIManager::LoadSceneForName("Loading", [] {
        SetGameMode(GameMode::StartLoading);
        UIManager::Instance()->Owner().Destroy();
    });
}
