#include "app/AccountTipsUIInfo.h"

#include "app/AccountData.h"
#include "app/App.h"
#include "core/OvrenConstant.h"
#include "engine/web/HttpRequest.h"
#include "platform/SDKManager.h"
#include "ui/text/LocalizationMgr.h"

BIND(AccountTipsUIInfo, shipLevText, serverText, tipsText, OnRelogin)

void AccountTipsUIInfo::InitUIData(const Values&) {
    tipsText->SetText(LocalizationMgr::GetTextForKey("Tips.Switchtips1"));
    StartRoutine(GetGameServer());
}

// Fetches and shows the ship level and server of the new account. The game stays on the current account's server.
Routine AccountTipsUIInfo::GetGameServer() {
    const auto account = MakeRef<AccountData>();
    const auto ask = [=] { return account->Request(SDKManager::Instance().GetCheckInfo.cid); };
    for (auto request = ask(); !request->IsSuccess(); co_await NextFrame()) {
        if (!request->IsDone()) continue;
        co_await RealSeconds(OvrenConstant::TimeOutTime);
        request = ask();
    }
    if (!account->RequestIsDone()) co_return;
    shipLevText->SetText(account->ShipLev);
    serverText->SetText(account->ServerName);
}

void AccountTipsUIInfo::OnRelogin() {
    SDKManager::Instance().GetCheckInfo.Clear();
    App::ReLogin();
}
