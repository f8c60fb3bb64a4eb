/*
 * Passes an update request on to registered buttons, skipping handles whose button is gone.
 */
#include "ui/windows/VisibleButtonManager.h"

void VisibleButtonManager::Notify(ActivityButtonType type) {
    // The loop runs over a copy, so UpdateButtonState may register or unregister buttons without
    // invalidating the iteration.
    const auto buttons = buttonList;
    for (const auto& button : buttons) {
        if (!button || (type != ActivityButtonType::BT_None && button->GetButtonType() != type)) continue;
        button->UpdateButtonState();
        if (type != ActivityButtonType::BT_None) return;
    }
}
