/*
 * Takes the first entry out of popupLayers on each call and opens it.
 */
#include "ui/AutomaticPopupManager.h"

#include "ui/UIManager.h"

BIND(AutomaticPopupManager)

void AutomaticPopupManager::ShowPopup() {
    if (popupLayers.empty()) return;
    const auto next = popupLayers.extract(popupLayers.begin());
    UIManager::OpenMenuUI(next.mapped());
}
