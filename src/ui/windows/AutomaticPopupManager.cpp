#include "ui/windows/AutomaticPopupManager.h"

#include "ui/windows/UIManager.h"

BIND(AutomaticPopupManager)

void AutomaticPopupManager::ShowPopup() {
    if (popupLayers.empty()) return;
    const auto next = popupLayers.extract(popupLayers.begin());
    UIManager::OpenMenuUI(next.mapped());
}
