#include "engine/controls/Control.h"

#include "engine/canvas/CanvasGroup.h"
#include "engine/canvas/Image.h"
#include "engine/canvas/UIRect.h"

namespace engine {

BIND(Control, sound, interactable_, face_, pressedColor_, disabledColor_, pressedSprite_, disabledSprite_, fadeTime_,
     pressedSize_, pressed_)

namespace {
constexpr float kPressTime = 0.07f, kReleaseTime = 0.2f;
}

void Control::SetInteractable(bool interactable) {
    if (interactable_ == interactable) return;
    interactable_ = interactable;
    ShowState();
}

bool Control::IsUsable() const { return interactable_ && IsActive() && CanvasGroup::IsInteractable(Owner()); }

void Control::OnCreate() {
    if (!face_) face_ = GetComponent<Graphic>();
    if (!pressed_) pressed_ = &Owner();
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
    return IsDown() ? pressedColor_ : Color();
}

void Control::ShowSize() {
    if (pressedSize_ == 1 || !pressed_ || IsDown() == isShownDown_) return;
    isShownDown_ = IsDown();
    if (isShownDown_ && !growth_.IsActive()) usualSize_ = pressed_->LocalScale();
    growth_.Kill();
    // While a pressed control is drawn smaller, its touch margin grows by as much. Otherwise a finger near the edge
    // would no longer be on the control.
    const Vector2 size = Owner().Rect()->Size();
    const float margin = isShownDown_ ? std::max(size.x, size.y) / 2 * (1 / pressedSize_ - 1) : 0;
    if (face_ && pressedSize_ < 1)
        face_->SetTouchMargin(face_->TouchMargin() + margin - std::exchange(pressMargin_, margin));
    const Vector3 goal = usualSize_ * (isShownDown_ ? pressedSize_ : 1);
    if (!IsActive()) return pressed_->SetLocalScale(goal);
    growth_ = Tweener::Scale(pressed_, goal, isShownDown_ ? kPressTime : kReleaseTime);
    growth_.SetEase(isShownDown_ ? Ease::OutQuad : Ease::OutBack).SetRealTime();
}

void Control::ShowState() {
    ShowSize();
    if (!face_) return;
    if (const auto image = Cast<Image>(face_); image && (pressedSprite_ || disabledSprite_))
        image->SetOverrideSprite(!interactable_ ? disabledSprite_ : IsDown() ? pressedSprite_ : nullptr);
    // Changes the tint only when the state changes, because other code may use the tint, too.
    if (StateTint() == shownTint_) return;
    shownTint_ = StateTint();
    fade_.Kill();
    if (IsActive() && fadeTime_ > 0)
        fade_ = Tweener::Change(face_, &Graphic::Tint, &Graphic::SetTint, shownTint_, fadeTime_).SetRealTime();
    else
        face_->SetTint(shownTint_);
}

}  // namespace engine
