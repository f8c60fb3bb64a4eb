/*
 * Opens, moves or closes the attribute tip when its element is tapped. If the current window is
 * already such a tip, it gets the new id and element; otherwise a new one is opened with the holes
 * of the nearest mask.
 */
#include "ui/widgets/AttributeTipsMask.h"

#include "engine/canvas/UIRect.h"
#include "ui/widgets/AttributeDescTips.h"
#include "ui/windows/UIManager.h"

BIND(TipsUiMask, uIMaskManager)
BIND(AttributeTipsMask, TipId, parent, OnClick)

UIMaskManager::OvrenUiClickEvent TipsUiMask::GetClickEvent() {
    if (!uIMaskManager) uIMaskManager = GetComponentInParents<UIMaskManager>();
    return uIMaskManager ? uIMaskManager->GetClickEvent() : nullptr;
}

void AttributeTipsMask::OnClick() {
    // Must come before GetCurrentUI, which could otherwise return the item tip instead of the
    // window to check.
    if (UIManager::GetCurrentUIName() == UIName::UI_ItemTips) UIManager::CloseWithOutTime(true);
    const Handle<UIRect> element = (parent ? *parent : Owner()).Rect();
    TipsUi = Cast<AttributeDescTips>(UIManager::GetCurrentUI());
    if (TipsUi)
        TipsUi->UpdateUiDatas(TipId, element);
    else
        TipsUi = Cast<AttributeDescTips>(
            UIManager::OpenMenuUI(UIName::UI_AttributeDesc_tips, {TipId, element, GetClickEvent()}));
}

void AttributeTipsMask::UpdateUiDatas(const Values& parameters) {
    OnClick();
    if (TipsUi) TipsUi->UpdateUiDatas(parameters);
}
