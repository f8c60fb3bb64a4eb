#include "city/buildings/PreBuildSpeedUp.h"

#include "ui/windows/UIManager.h"

BIND(PreBuildSpeedUp, ClickSpeedUp)
TEMPLATES(PreBuildSpeedUp, "BeforeBuildingSpeedupConfirm_win")

void PreBuildSpeedUp::ClickSpeedUp() {
    CloseImmediate(false);
    UIManager::OpenMenuUI(UIName::UI_QuickUseSpeedUp, {blockId});
}
