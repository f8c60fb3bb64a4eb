#include "ui/widgets/RepeatButton.h"

BIND(RepeatButton, interval, invokeOnce, onPress)

static constexpr double kBetweenActs = 0.1;  // slow enough to let go at the right number

void RepeatButton::OnPointerDown(const PointerEvent&) {
    isPointerDown = true;
    recordTime = Clock::GameTime() + interval;
}

void RepeatButton::OnFrame() {
    if (!isPointerDown || Clock::GameTime() < recordTime) return;
    recordTime = Clock::GameTime() + kBetweenActs;
    if (invokeOnce) isPointerDown = false;
    Press();
}

void RepeatButton::Press() {
    RunCalls(onPress, *this);
    onPressed();
}
