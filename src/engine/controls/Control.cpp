#include "engine/controls/Control.h"

#include "engine/canvas/CanvasGroup.h"
#include "engine/canvas/Image.h"

namespace engine {

BIND(Control, interactable_, face_, pressedColor_, disabledColor_, pressedSprite_, disabledSprite_, fadeTime_)

void Control::SetInteractable(bool interactable) {
    if (interactable_ == interactable) return;
    interactable_ = interactable;
    ShowState();
}

bool Control::IsUsable() const { return interactable_ && IsActive() && CanvasGroup::IsInteractable(Owner()); }

void Control::OnCreate() {
    if (!face_) face_ = GetComponent<Graphic>();
}

void Control::OnEnable() { ShowState(); }

void Control::OnDisable() {
    isPressed_ = isUnderFinger_ = false;
    ShowState();
}

void Control::OnPointerEnter(const PointerEvent&) {
    isUnderFinger_ = true;
    ShowState();
}

void Control::OnPointerExit(const PointerEvent&) {
    isUnderFinger_ = false;
    ShowState();
}

void Control::OnPointerDown(const PointerEvent&) {
    isPressed_ = true;
    ShowState();
}

void Control::OnPointerUp(const PointerEvent&) {
    isPressed_ = false;
    ShowState();
}

Color Control::StateTint() const {
    if (!interactable_) return disabledColor_;
    return isPressed_ && isUnderFinger_ ? pressedColor_ : Color();
}

void Control::ShowState() {
    if (!face_) return;
    if (const auto image = Cast<Image>(face_); image && (pressedSprite_ || disabledSprite_)) {
        const bool isDown = isPressed_ && isUnderFinger_;
        image->SetOverrideSprite(!interactable_ ? disabledSprite_ : isDown ? pressedSprite_ : nullptr);
    }
    // The tint is left alone while the state is the same, for others may use it too.
    if (StateTint() == shownTint_) return;
    shownTint_ = StateTint();
    fade_.Kill();
    if (IsActive() && fadeTime_ > 0)
        fade_ = Tweener::Change(face_, &Graphic::Tint, &Graphic::SetTint, shownTint_, fadeTime_).SetRealTime();
    else
        face_->SetTint(shownTint_);
}

}  // namespace engine
