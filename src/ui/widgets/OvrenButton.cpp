/*
 * Sends a tap to the ordinary Button or, while gray, to a sound and ButtonGrayHandler.
 */
#include "ui/widgets/OvrenButton.h"

#include "core/AudioManager.h"
#include "ui/windows/UIManager.h"

BIND(OvrenButton, normalShowEffect, grayTipTxt)

void OvrenButton::OnPointerClick(const PointerEvent& event) {
    if (!isGrayStatus) return Button::OnPointerClick(event);
    AudioManager::PlaySfx(AudioManager::BtnGraySound);
    ButtonGrayHandler();
}

void OvrenButton::SetButtonGray(bool isGray, const Ref<Material>& look) {
    isGrayStatus = isGray;
    // Without a material, only the handling of taps changes; the interactable state and the effect
    // stay as they are.
    if (isGray && !look) return;
    UIManager::SetButtonInteractable(Handle(&Owner()), !isGray);
    InitEffect(!isGray);
}

void OvrenButton::InitEffect(bool isShown) {
    if (normalShowEffect) normalShowEffect->SetActive(isShown);
}
