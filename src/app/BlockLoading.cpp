#include "app/BlockLoading.h"

#include "app/ConnectServerManager.h"
#include "core/OvrenEventManager.h"
#include "engine/content/Assets.h"
#include "engine/input/Input.h"
#include "net/OvrenNetworkManager.h"
#include "ui/windows/UIName.h"

BIND(BlockLoading, BlockNow, Blocking, bgImage)

namespace {
// Seconds from the beginning of the wait until the overlay appears, and until a missing connection is reported.
constexpr double kOverlayDelay = 0.7, kToReconnect = 3;
constexpr double kPatience = 30;  // seconds; if the overlay is shown for longer, the connection counts as lost
}  // namespace

void BlockLoading::OnCreate() {
    OvrenEventManager::RegisterMessage(EventName::WebSocket_Connect, this, &BlockLoading::HideReconnect);
}

void BlockLoading::ShowBlock() {
    CallAfter(kOverlayDelay, &BlockLoading::BlockAfterTap);
    if (ConnectServerManager::Instance()->NetWorkErrorInLoading())
        CallAfter(kToReconnect, &BlockLoading::StartNetWorkReconnect);
}

void BlockLoading::ShowBlockNow() { BlockNow->Owner().SetActive(true); }

// Shows the overlay. While a finger may still be tapping, this waits, because the overlay would swallow the tap.
void BlockLoading::BlockAfterTap() {
    Input::Current().IsTapping() ? CallAfter(0, &BlockLoading::BlockAfterTap) : InvokeBlockLoading();
}

void BlockLoading::InvokeBlockLoading() {
    lastShowTime = Clock::RealTime();
    OvrenTimeManager::Instance()->AddListener(this);
    Blocking->SetActive(true);
    bgImage->SetEnabled(true);
}

// Hides the overlay, unless the connection is lost: then the overlay stays until the game has connected again.
void BlockLoading::Hide() {
    if (ConnectServerManager::Instance()->CurConnectState() != ConnectState::ConnectState_None) return;
    CancelCall(&BlockLoading::BlockAfterTap);
    CancelCall(&BlockLoading::StartNetWorkReconnect);
    Blocking->SetActive(false);
    bgImage->SetEnabled(false);
    OvrenTimeManager::Instance()->RemoveListener(this);
    if (ReConnectGo) ReConnectGo->SetActive(false);
    BlockNow->Owner().SetActive(false);
}

void BlockLoading::StartNetWorkReconnect() {
    if (!OvrenNetworkManager::Instance()->IsNetWork()) OvrenEventManager::SendMessage(EventName::WebSocket_Error);
}

void BlockLoading::OvrenUpdate(float) {
    const bool isTooLong = Blocking->IsActive() && Clock::RealTime() - lastShowTime > kPatience;
    if (isTooLong && ConnectServerManager::Instance()->CurConnectState() == ConnectState::ConnectState_None)
        OvrenEventManager::SendMessage(EventName::WebSocket_Error);
}

// ---- The window of a lost connection ----

void BlockLoading::ShowReconnect() {
    LoadReconnect();
    if (!ReConnectGo) return;
    ReConnectGo->SetActive(true);
    if (!Blocking->IsActive()) InvokeBlockLoading();
}

// Hides the window that offers to connect again, because there is a connection. The overlay stays during the login.
void BlockLoading::HideReconnect() {
    if (ReConnectGo) ReConnectGo->SetActive(false);
    lastShowTime = Clock::RealTime();
}

// Creates the window that offers to connect again, unless it exists. A tap on its button destroys the window.
void BlockLoading::LoadReconnect() {
    if (ReConnectGo) return;
    const auto prompt = Assets::Current().Get<Template>("Prefab2/" + std::string(UIName::UI_Reconnect));
    ReConnectGo = prompt->Instantiate(&Owner());
}
