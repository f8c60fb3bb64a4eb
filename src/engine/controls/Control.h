#pragma once
#include "engine/canvas/Graphic.h"
#include "engine/content/BoundCall.h"
#include "engine/input/PointerEvent.h"
#include "engine/motion/Tweener.h"
#include "engine/render/Sprite.h"

namespace engine {

// Something on a canvas that the player works with a finger. It shows when it is held down and when it is
// switched off.
class Control : public Component, public PointerHandler {
public:
    static constexpr CanvasRole kCanvasRole = CanvasRole::Layout;

    // Off: touches do nothing to it, and it looks so. Code can still work it.
    bool IsInteractable() const { return interactable_; }
    void SetInteractable(bool interactable);
    // Whether a touch would work it now, also by the canvas groups around it.
    bool IsUsable() const;

    // It takes the press even when it is switched off, so that nothing below it does.
    bool HandlesPress() const override { return true; }
    bool HandlesKeys() const override { return IsUsable(); }
    void OnPointerEnter(const PointerEvent&) override;
    void OnPointerExit(const PointerEvent&) override;
    void OnPointerDown(const PointerEvent&) override;
    void OnPointerUp(const PointerEvent&) override;

    void OnCreate() override;
    void OnEnable() override;
    void OnDisable() override;

protected:
    // Runs the template's operations, then the listeners.
    template <class... T>
    void Announce(const BoundCalls& calls, const Signal<T...>& listeners, const std::type_identity_t<T>&... value) {
        RunCalls(calls, *this, value...);
        Guarded(*this, "a listener", [&] { listeners(value...); });
    }
    // The same for a new value. When one of them changes the control again, all have heard of that by the time
    // it returns; the older news then goes no further.
    template <class T>
    void AnnounceChange(const BoundCalls& calls, const Signal<T>& listeners, const std::type_identity_t<T>& value) {
        const int change = ++changes_;
        const auto isNewest = [this, change] { return change == changes_; };
        const BoundCalls snapshot = calls;
        for (const BoundCall& call : snapshot)
            if (isNewest()) call.Run(*this, value);
        Guarded(*this, "a listener", [&] { listeners.CallWhile(isNewest, value); });
    }

    Color disabledColor_{0.55f, 0.55f, 0.55f, 1};

private:
    BOUND(Control)
    void ShowState();
    void ShowSize();
    Color StateTint() const;
    bool IsDown() const { return interactable_ && isPressed_ && isUnderFinger_; }

    bool interactable_ = true;
    bool isPressed_ = false, isUnderFinger_ = false;
    int changes_ = 0;

    Handle<Graphic> face_;  // shows the state; unless the template says another, the object's own graphic
    Color pressedColor_{0.78f, 0.78f, 0.78f, 1};
    Ref<Sprite> pressedSprite_, disabledSprite_;
    float fadeTime_ = 0.1f;
    Color shownTint_;
    Tweener fade_;

    float pressedSize_ = 1;        // while it is held down, as a part of its usual size
    Handle<SceneObject> pressed_;  // what takes that size; the object itself unless the template says another
    bool isShownDown_ = false;
    float pressMargin_ = 0;  // that it has added to its face
    Vector3 usualSize_{1};
    Tweener growth_;
};

}  // namespace engine
