#include "city/MainPlainExpandUI.h"

BIND(MainPlainExpandUI, ShowTime)
TEMPLATES(MainPlainExpandUI, "BaseLevelUp_fulltips")

void MainPlainExpandUI::InitUIData(const Values&) { CallAfter(ShowTime, &MainPlainExpandUI::OnClose); }

void MainPlainExpandUI::OnClose() {
    CloseImmediate(false);
    OvrenEventManager::SendMessage(EventName::MainPlainExpandPlay, true);
}
