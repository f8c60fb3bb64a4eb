/*
 * Turns a tap on an element into a tip. The holes come from a mask that is looked up once among
 * the parents and then kept; without holes the tap does nothing. AttributeDescTips::Toggle decides
 * what happens to the tip.
 */
#include "ui/tips/AttributeTipsMask.h"

#include "ui/tips/AttributeDescTips.h"
#include "ui/windows/UIManager.h"

BIND(TipsUiMask, uIMaskManager)
BIND(AttributeTipsMask, TipId, parent, OnClick)

UIMaskManager::OvrenUiClickEvent TipsUiMask::GetClickEvent() {
    if (!uIMaskManager) uIMaskManager = GetComponentInParents<UIMaskManager>();
    return uIMaskManager ? uIMaskManager->GetClickEvent() : nullptr;
}

void AttributeTipsMask::OnClick() {
    if (const auto holes = GetClickEvent())
        TipsUi = AttributeDescTips::Toggle(TipId, (parent ? *parent : Owner()).Rect(), holes);
}

void AttributeTipsMask::UpdateUiDatas(const Values& parameters) {
    OnClick();
    if (TipsUi) TipsUi->UpdateUiDatas(parameters);
}
