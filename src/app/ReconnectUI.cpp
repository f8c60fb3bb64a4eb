#include "app/ReconnectUI.h"

#include "app/ConnectServerManager.h"

BIND(ReconnectUI, OnReConnect)

void ReconnectUI::OnReConnect() {
    ConnectServerManager::Instance()->StartManulConnect();
    SelfClose();
}
