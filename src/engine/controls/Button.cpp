#include "engine/controls/Button.h"

namespace engine {

BIND(Button, click, Click)

void Button::Click() { Announce(click, onClick); }

void Button::OnPointerClick(const PointerEvent&) {
    if (IsUsable()) Click();
}

void Button::OnSubmit() {
    if (IsUsable()) Click();
}

}  // namespace engine
