#include "net/ReconnectUI.h"

#include "net/ConnectServerManager.h"

BIND(ReconnectUI, OnReConnect)

void ReconnectUI::OnReConnect() {
    ConnectServerManager::Instance()->StartManulConnect();
    SelfClose();
}
