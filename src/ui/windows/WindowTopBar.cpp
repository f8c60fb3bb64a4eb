/*
 * Passes a window's wishes on to the bar in `shown`, if there is one; an argument that is neither
 * TypeShow nor TypeHide leaves its part of the bar as it is.
 */
#include "ui/windows/WindowTopBar.h"

#include "core/AppState.h"
#include "ui/windows/BaseUI.h"

void IWindowTopBar::Arrange(UIPopupObjType backButton, UIPopupObjType resources) {
    const GameMode mode = AppState::GetGameMode();
    if (!shown || (mode != GameMode::City && mode != GameMode::World)) return;
    if (resources == UIPopupObjType::TypeHide) shown->HideResources();
    if (resources == UIPopupObjType::TypeShow) shown->ShowResources();
    if (backButton == UIPopupObjType::TypeShow) shown->ShowBackButton();
    if (backButton == UIPopupObjType::TypeHide) shown->HideBackButton();
}
