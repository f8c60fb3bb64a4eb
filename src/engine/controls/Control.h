#pragma once
#include "engine/canvas/Graphic.h"
#include "engine/content/BoundCall.h"
#include "engine/input/PointerEvent.h"
#include "engine/motion/Tweener.h"
#include "engine/render/Sprite.h"

namespace engine {

// Base of the controls that the player operates with a finger. It shows whether it is pressed or disabled.
class Control : public Component, public PointerHandler {
public:
    static constexpr CanvasRole kCanvasRole = CanvasRole::Layout;

    std::string sound;  // name of the sound that answers a tap; empty: the usual one of its kind

    // If false, the control ignores touches, and most kinds of controls look disabled. Code can still change its value.
    bool IsInteractable() const { return interactable_; }
    void SetInteractable(bool interactable);
    // Returns whether a touch would have an effect now; also considers the canvas groups around the control.
    bool IsUsable() const;

    // True even for a disabled control, so that the press doesn't reach anything behind it.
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
    // Runs the calls from the control's XML file, then the listeners.
    template <class... T>
    void Announce(const BoundCalls& calls, const Signal<T...>& listeners, const std::type_identity_t<T>&... value) {
        RunCalls(calls, *this, value...);
        Guarded(*this, "a listener", [&] { listeners(value...); });
    }
    // Runs the calls from the XML file with a new value, then the listeners. If one of them changes the control again,
    // all receive that newer value before the call returns. The older value is then not passed on any further.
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

    // The graphic that shows whether the control is pressed or disabled; by default the object's own.
    Handle<Graphic> face_;
    Color pressedColor_{0.78f, 0.78f, 0.78f, 1};
    Ref<Sprite> pressedSprite_, disabledSprite_;
    float fadeTime_ = 0.1f;
    Color shownTint_;
    Tweener fade_;

    float pressedSize_ = 1;        // size of `pressed_` while the control is pressed, relative to its usual size
    Handle<SceneObject> pressed_;  // the object that shrinks or grows by `pressedSize_`; by default the control's own
    bool isShownDown_ = false;
    float pressMargin_ = 0;  // touch margin that `face_` has in addition while the control is pressed
    Vector3 usualSize_{1};
    Tweener growth_;
};

}  // namespace engine
