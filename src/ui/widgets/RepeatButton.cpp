#include "ui/widgets/RepeatButton.h"

BIND(RepeatButton, interval, invokeOnce, onPress)

void RepeatButton::OnPointerDown(const PointerEvent&) {
    isPointerDown = true;
    recordTime = Clock::GameTime();
}

void RepeatButton::OnFrame() {
    if (!isPointerDown || Clock::GameTime() - recordTime <= interval) return;
    if (invokeOnce) isPointerDown = false;
    RunCalls(onPress, *this);
    onPressed();
}
