/*
 * Repeats Press() while the button is held, once delayTime has passed and then at most every
 * intervalTime seconds.
 */
#include "ui/widgets/OnButtonPressed.h"

BIND(OnButtonPressed, delayTime, intervalTime)

void OnButtonPressed::OnFrame() {
    const double now = Clock::GameTime();
    if (!isPointerDown || now - recordTime < delayTime || now - lastIsDownTime < intervalTime) return;
    lastIsDownTime = now;
    hadInvoke = true;
    Press();
}
