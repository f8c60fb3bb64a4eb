#include "engine/controls/Button.h"

#include "engine/input/TouchRouter.h"

namespace engine {

BIND(Button, click, Click)

void Button::Click() {
    if (clicked_ == this) return LogError("the click of {} calls itself", Owner().Path());
    const Button* const outer = std::exchange(clicked_, this);
    Announce(click, onClick);
    clicked_ = outer;
}

void Button::OnPointerClick(const PointerEvent&) { OnSubmit(); }

void Button::OnSubmit() {
    if (!IsUsable()) return;
    Click();
    TouchRouter::Current().onControlUsed(*this);
}

}  // namespace engine
