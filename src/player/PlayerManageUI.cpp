/*
 * Fills the scrolling list with the setting ids that RoleModel supplies.
 */
#include "player/PlayerManageUI.h"

#include "player/RoleModel.h"
#include "ui/widgets/LoopScrollRect.h"

BIND(PlayerManageUI, loopScrollRect)

void PlayerManageUI::InitUIData(const Values&) { FillCells(loopScrollRect, RoleModel::GetSetID()); }
