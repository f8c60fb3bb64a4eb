#include "player/PlayerManageUI.h"

#include "player/PlayerManageBtnCell.h"
#include "player/RoleModel.h"
#include "ui/widgets/LoopScrollRect.h"

BIND(PlayerManageUI, loopScrollRect)
TEMPLATES(PlayerManageUI, "PlayerManage_win")

void PlayerManageUI::InitUIData(const Values&) {
    std::vector<int> settings = RoleModel::GetSetID();
    std::erase_if(settings, [](int setting) { return !PlayerManageBtnCell::LeadsSomewhere(setting); });
    FillCells(loopScrollRect, settings);
}
