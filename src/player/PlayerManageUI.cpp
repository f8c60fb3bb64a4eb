#include "player/PlayerManageUI.h"

#include "player/RoleModel.h"
#include "ui/widgets/LoopScrollRect.h"

BIND(PlayerManageUI, loopScrollRect)
TEMPLATES(PlayerManageUI, "PlayerManage_win")

void PlayerManageUI::InitUIData(const Values&) { FillCells(loopScrollRect, RoleModel::GetSetID()); }
