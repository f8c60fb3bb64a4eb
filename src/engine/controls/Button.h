#pragma once
#include "engine/controls/Control.h"

namespace engine {

// Does something when it is tapped.
class Button : public Control {
public:
    BoundCalls click;  // what its template says; comes first
    Signal<> onClick;  // what code has added

    // Does all that, as if it had been tapped; also while it is not interactable.
    void Click();

    void OnPointerClick(const PointerEvent&) override;
    void OnSubmit() override;

private:
    BOUND(Button)
};

}  // namespace engine
