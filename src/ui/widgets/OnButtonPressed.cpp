#include "ui/widgets/OnButtonPressed.h"

BIND(OnButtonPressed, delayTime, intervalTime, onPress)

void OnButtonPressed::OnPointerDown(const PointerEvent&) {
    nextPress_ = Clock::GameTime() + delayTime;
    hasRepeated_ = false;
}

// The end of a long press is no tap: the player lets go because the amount is right.
void OnButtonPressed::OnPointerClick(const PointerEvent&) {
    if (!hasRepeated_) Press();
}

void OnButtonPressed::OnFrame() {
    if (!nextPress_ || Clock::GameTime() < *nextPress_) return;
    nextPress_ = Clock::GameTime() + intervalTime;
    hasRepeated_ = true;
    Press();
}

void OnButtonPressed::Press() {
    RunCalls(onPress, *this);
    onPressed();
}
