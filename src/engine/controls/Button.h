#pragma once
#include "engine/controls/Control.h"

namespace engine {

// A control that runs its calls and listeners when it is tapped.
class Button : public Control {
public:
    BoundCalls click;  // calls from the XML file; they run before `onClick`
    Signal<> onClick;  // listeners added by code

    // Runs the calls and listeners as after a tap, even while the button is not interactable.
    void Click();
    // Returns the button whose calls and listeners run now, or nothing.
    static const Button* Clicked() { return clicked_; }

    void OnPointerClick(const PointerEvent&) override;
    void OnSubmit() override;

private:
    BOUND(Button)
    static inline const Button* clicked_ = nullptr;
};

}  // namespace engine
