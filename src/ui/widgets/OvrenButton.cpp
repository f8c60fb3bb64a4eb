#include "ui/widgets/OvrenButton.h"

#include "core/AudioManager.h"
#include "engine/text/Text.h"

BIND(OvrenButton, btnTxt, normalShowEffect, grayTipTxt)

void OvrenButton::OnPointerClick(const PointerEvent& event) {
    if (!isGrayStatus) return Button::OnPointerClick(event);
    AudioManager::PlaySfx(AudioManager::BtnGraySound);
    ButtonGrayHandler();
}

void OvrenButton::SetButtonGray(bool isGray, const Ref<Material>& look) {
    isGrayStatus = isGray;
    if (isGray && !look) return;
    const Ref<Material> shown = isGray ? look : nullptr;
    if (const auto face = GetComponent<Graphic>()) face->SetMaterial(shown);
    if (btnTxt) btnTxt->SetMaterial(shown);
    InitEffect(!isGray);
}

void OvrenButton::InitEffect(bool isShown) {
    if (normalShowEffect) normalShowEffect->SetActive(isShown);
}
