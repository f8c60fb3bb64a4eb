/*
 * Closes the popup, then opens the speed-up window for its block.
 */
#include "city/buildings/PreBuildSpeedUp.h"

#include "ui/windows/UIManager.h"

BIND(PreBuildSpeedUp, ClickSpeedUp)

void PreBuildSpeedUp::ClickSpeedUp() {
    CloseImmediate(false);
    UIManager::OpenMenuUI(UIName::UI_QuickUseSpeedUp, {blockId});
}
