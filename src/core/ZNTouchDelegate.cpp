#include "core/ZNTouchDelegate.h"

BIND(ZNTouchBehavior)
BIND(ZNTouchDelegate, TouchBehaviors, Type, visitEnabled)

bool ZNTouchDelegate::OnTouch(const ZNGestureEvent& gesture) {
    if (!IsEnabled()) return false;
    const auto behaviors = TouchBehaviors;  // a copy, because a behaviour may change the list
    return std::ranges::any_of(behaviors, [&](const auto& each) { return each && each->OnTouch(gesture); });
}
