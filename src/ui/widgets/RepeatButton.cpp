#include "ui/widgets/RepeatButton.h"

BIND(RepeatButton, interval, invokeOnce, onPress)

namespace {
constexpr double kSlowTap = 0.4;      // by so much may one who means only one act let go late
constexpr double kBetweenActs = 0.1;  // slow enough to let go at the right number
}  // namespace

void RepeatButton::OnPointerDown(const PointerEvent&) {
    isPointerDown = true;
    hadInvoke = false;
    recordTime = Clock::GameTime() + interval;
}

void RepeatButton::OnFrame() {
    if (!isPointerDown || Clock::GameTime() < recordTime) return;
    recordTime = Clock::GameTime() + (std::exchange(hadInvoke, true) ? kBetweenActs : kSlowTap);
    if (invokeOnce) isPointerDown = false;
    Press();
}

void RepeatButton::Press() {
    RunCalls(onPress, *this);
    onPressed();
}
