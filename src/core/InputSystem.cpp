#include "core/InputSystem.h"

#include "engine/input/FingerDetectors.h"
#include "engine/input/GestureDetectors.h"

BIND(InputSystem)

void InputSystem::OnCreate() {
    instance_ = this;
    // This is also the order in which the states hear of what happens in one frame.
    Watch(&FingerDownDetector::onFingerDown, &InputState::OnFingerDown);
    Watch(&FingerUpDetector::onFingerUp, &InputState::OnFingerUp);
    Watch(&LongPressDetector::onLongPress, &InputState::OnHold);
    Watch(&DragDetector::onDrag, &InputState::OnDrag);
    Watch(&PinchDetector::onPinch, &InputState::OnPinch);
    Watch(&TapDetector::onTap, &InputState::OnTap);
}

template <class Detector, class Report>
void InputSystem::Watch(Signal<const Report&> Detector::*signal, bool (InputState::*operation)(const Report&)) {
    const Handle<Detector> detector = Owner().GetOrAddComponent<Detector>();
    ((*detector).*signal).Add({this, [this, operation](const Report& report) { Offer(operation, report); }});
    detectors_.emplace_back(detector, &Detector::Advance);
}

void InputSystem::OnFrame() {
    for (const auto& advance : detectors_) advance();
}

template <class Report>
void InputSystem::Offer(bool (InputState::*operation)(const Report&), const Report& report) const {
    // Of several fingers, only what they do together counts.
    if constexpr (std::is_same_v<Report, Touch>)
        if (!report.isAlone) return;
    const auto states = states_;  // they may come and go meanwhile
    for (size_t i = states.size(); i-- > 0;)
        if (states[i] && ((*states[i]).*operation)(report)) return;
}
