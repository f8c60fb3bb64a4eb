#include "core/ZNTouchManager.h"

#include "core/ZNGameState.h"
#include "engine/render/Camera.h"

BIND(ZNTouchManager)

namespace {

GesturePhase PhaseOf(const Gesture&) { return GesturePhase::Instant; }
GesturePhase PhaseOf(const ContinuousGesture& gesture) {
    switch (gesture.phase) {
        case ContinuousGesture::Phase::Started: return GesturePhase::Begin;
        case ContinuousGesture::Phase::Updated: return GesturePhase::InProgress;
        case ContinuousGesture::Phase::Ended: return GesturePhase::End;
    }
    return GesturePhase::None;
}

template <class Event, class Source>
Event EventOf(const Source& gesture) {
    Event event;
    event.Phase = PhaseOf(gesture);
    event.Position = gesture.position;
    event.TouchCount = static_cast<int>(gesture.fingers.size());
    return event;
}

template <class Event>
Event EventOf(const Touch& finger) {
    Event event;
    event.Position = finger.position;
    return event;
}

}  // namespace

bool ZNTouchManager::OnFingerDown(const Touch& finger) {
    playState->HandleGesture(EventOf<ZNFingerDownEvent>(finger));
    return true;
}
bool ZNTouchManager::OnFingerUp(const Touch& finger) {
    playState->HandleGesture(EventOf<ZNFingerUpEvent>(finger));
    return true;
}
bool ZNTouchManager::OnHold(const LongPressGesture& gesture) {
    playState->HandleGesture(EventOf<ZNHoldEvent>(gesture));
    return true;
}
bool ZNTouchManager::OnTap(const TapGesture& gesture) {
    playState->HandleGesture(EventOf<ZNTapEvent>(gesture));
    return true;
}

bool ZNTouchManager::OnDrag(const DragGesture& gesture) {
    auto drag = EventOf<ZNDragEvent>(gesture);
    drag.Delta = gesture.delta;
    drag.TotalMove = gesture.totalMove;
    playState->HandleGesture(drag);
    return true;
}

bool ZNTouchManager::OnPinch(const PinchGesture& gesture) {
    auto pinch = EventOf<ZNPinchEvent>(gesture);
    pinch.CurrentDistance = gesture.gap;
    pinch.DistanceDelta = gesture.delta;
    playState->HandleGesture(pinch);
    return true;
}

Vector3 ZNTouchManager::GroundPositionFromScreenAndYOffGround(Vector2 screenPoint, float y) {
    const auto camera = Camera::Main();
    const auto point = camera ? camera->ScreenRay(screenPoint).MeetPlane({0, y, 0}, {0, 1, 0}) : std::nullopt;
    return point.value_or(Vector3(0));
}
