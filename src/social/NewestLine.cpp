#include "social/NewestLine.h"

#include "engine/controls/Scrollbar.h"
#include "engine/input/Input.h"
#include "ui/widgets/LoopScrollRect.h"

bool IsHandBusy() { return !Input::Current().Touches().empty() || Input::Current().IsAnyKeyDown(); }

Routine KeepAtNewest(Handle<LoopScrollRect> list) {
    constexpr float kAtEnd = 0.999f;
    co_await Seconds(0);
    while (list->VerticalScrollbar()->Owner().IsActive() && list->verticalNormalizedPosition() < kAtEnd) {
        list->SetVerticalNormalizedPosition(1);
        co_await Seconds(0.02);
        if (IsHandBusy()) co_return;
    }
}
