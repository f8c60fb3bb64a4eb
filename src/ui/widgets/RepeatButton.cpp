/*
 * Measures a press by the game clock and calls Press() once it has lasted longer than interval.
 */
#include "ui/widgets/RepeatButton.h"

BIND(RepeatButton, interval, invokeOnce, onPress)

void RepeatButton::OnPointerDown(const PointerEvent&) {
    isPointerDown = true;
    // Lets each new press act again, even with invokeOnce.
    hadInvoke = false;
    recordTime = Clock::GameTime();
}

void RepeatButton::OnFrame() {
    if (!isPointerDown || (invokeOnce && hadInvoke) || Clock::GameTime() - recordTime <= interval) return;
    hadInvoke = true;
    Press();
}

void RepeatButton::Press() {
    RunCalls(onPress, *this);
    onPressed();
}
