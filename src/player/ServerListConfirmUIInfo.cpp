/*
 * Closes the window on confirmation, then runs the action stored in `confirm`.
 */
#include "player/ServerListConfirmUIInfo.h"

#include "ui/windows/UIManager.h"

BIND(ServerListConfirmUIInfo, OnConfirm)

void ServerListConfirmUIInfo::OnConfirm() {
    // The copy stays usable even if closing destroys this window and its `confirm`.
    const auto action = confirm;
    UIManager::CloseWithOutTime(false);
    action();
}
