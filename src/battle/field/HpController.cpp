/*
 * Drives a health bar with two layers: hpImage jumps to the new value, and hpShadow follows later
 * to show the loss. ShowForAWhile starts the wait after which PlayHideTween fades the bar out and
 * switches it off.
 */
#include "battle/field/HpController.h"

#include "engine/canvas/CanvasGroup.h"
#include "engine/canvas/Image.h"
#include "engine/render/Camera.h"

BIND(HpController, canvasGroup, hpImage, hpShadow, shieldImage, own, enemy)

namespace {

constexpr float kShown = 3, kHides = 0.5f;              // seconds after the last hit
constexpr float kShadowWaits = 1, kShadowFalls = 0.2f;  // seconds

}  // namespace

void HpController::SetHpImage(bool isEnemy) { hpImage->SetColor(isEnemy ? enemy : own); }

void HpController::UpdateHpVal(float val) {
    hpImage->SetFillAmount(val);
    CancelCall(&HpController::ShowTween);
    // After a fall from 0.8 to 0.5, the shadow stays at 0.8 for a second and then sinks within 0.2
    // seconds. A further hit restarts the wait. Healing and death move the shadow at once.
    if (val > 0 && val < hpShadow->FillAmount())
        CallAfter(kShadowWaits, &HpController::ShowTween);
    else
        hpShadow->SetFillAmount(val);
}

void HpController::ShowTween() { Tweener::Fill(hpShadow, hpImage->FillAmount(), kShadowFalls); }

void HpController::UpdateShield(float val) {
    shieldImage->Owner().SetActive(val > 0);
    shieldImage->SetFillAmount(val);
}

void HpController::ShowHP() {
    // A fade that is still running would go on to switch off the bar that is being shown.
    tween.Kill();
    canvasGroup->SetAlpha(1);
    Owner().SetActive(true);
}

void HpController::ShowForAWhile() {
    ShowHP();
    CancelCall(&HpController::PlayHideTween);
    CallAfter(kShown, &HpController::PlayHideTween);
}

void HpController::PlayHideTween() {
    tween.Kill();
    tween = Tweener::Fade(canvasGroup, 0, kHides);
    tween.OnComplete(this, [this] { Owner().SetActive(false); });
}

void HpController::OnLateFrame() {
    if (const auto camera = Camera::Main()) Owner().SetRotation(camera->Owner().Rotation());
}
