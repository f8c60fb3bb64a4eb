#include "city/scene/MainPlainExpandUI.h"

BIND(MainPlainExpandUI, ShowTime)
TEMPLATES(MainPlainExpandUI, "BaseLevelUp_fulltips")

static constexpr float kRead = 5;  // seconds

void MainPlainExpandUI::InitUIData(const Values&) { CallAfter(std::max(kRead, ShowTime), &MainPlainExpandUI::OnClose); }

void MainPlainExpandUI::OnClose() {
    CloseImmediate(false);
    OvrenEventManager::SendMessage(EventName::MainPlainExpandPlay, true);
}
