#include "ui/widgets/OnButtonPressed.h"

BIND(OnButtonPressed, delayTime, intervalTime, onPress)

void OnButtonPressed::OnPointerDown(const PointerEvent&) {
    isDown = true;
    lastIsDownTime = Clock::GameTime();
}

void OnButtonPressed::OnPointerClick(const PointerEvent&) {
    isDown = false;
    Press();
}

void OnButtonPressed::OnFrame() {
    if (!isDown) return;
    delayTime -= Clock::DeltaTime();
    if (delayTime > 0 || Clock::GameTime() - lastIsDownTime <= intervalTime) return;
    lastIsDownTime = Clock::GameTime();
    Press();
}

void OnButtonPressed::Press() {
    RunCalls(onPress, *this);
    onPressed();
}
