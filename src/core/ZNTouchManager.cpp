#include "core/ZNTouchManager.h"

#include "core/SceneOverlay.h"
#include "core/ZNGameState.h"
#include "engine/canvas/Canvas.h"
#include "engine/input/TouchRouter.h"
#include "engine/render/Camera.h"

BIND(ZNTouchManager, fingerDownDetector, fingerUpDetector, fingerHoverDetector, tapDetector, dragDetector,
     longPressDetector, pinchDetector)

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
    event.Position = finger.Aim();
    return event;
}

bool IsOverSceneOverlay() {
    const auto touched = Canvas::GraphicAt(Input::Current().PointerPosition());
    return touched && touched->GetComponentInParents<SceneOverlay>();
}

}  // namespace

// Forwards taps, long presses, drags, pinches, and single fingers that go down or up, from the input system to the
// manager. Swipes and twists go on to the next state.
class ZNTouchManager::InputStateBridge : public InputSystem::InputState {
    using Stack = InputSystem::StateStack;

public:
    explicit InputStateBridge(Handle<ZNTouchManager> manager) : manager_(std::move(manager)) {}

    Stack* OnTap(const TapGesture& gesture) override { return Tell(&ZNTouchManager::OnTap, gesture); }
    Stack* OnDrag(const DragGesture& gesture) override { return Tell(&ZNTouchManager::OnDrag, gesture); }
    Stack* OnHold(const LongPressGesture& gesture) override { return Tell(&ZNTouchManager::OnLongPress, gesture); }
    Stack* OnPinch(const PinchGesture& gesture) override { return Tell(&ZNTouchManager::OnPinch, gesture); }
    Stack* OnRawInput(InputSystem::InputType type, const Touch& finger) override {
        if (type == InputSystem::InputType::DOWN) return Tell(&ZNTouchManager::OnFingerDown, finger);
        if (type == InputSystem::InputType::UP) return Tell(&ZNTouchManager::OnFingerUp, finger);
        return kTaken;
    }

private:
    template <class Report>
    Stack* Tell(void (ZNTouchManager::*operation)(const Report&), const Report& report) {
        if (manager_) ((*manager_).*operation)(report);
        return kTaken;
    }

    Handle<ZNTouchManager> manager_;
};

void ZNTouchManager::IntoInputSystem() { InputSystem::Instance()->PushState(MakeRef<InputStateBridge>(this)); }

void ZNTouchManager::OnStart() {
    CurrentListener = playState;
    if (fingerDownDetector) fingerDownDetector->onFingerDown.Add(this, &ZNTouchManager::OnFingerDown);
    if (fingerUpDetector) fingerUpDetector->onFingerUp.Add(this, &ZNTouchManager::OnFingerUp);
    if (fingerHoverDetector) fingerHoverDetector->onFingerHover.Add(this, &ZNTouchManager::OnFingerHover);
    if (longPressDetector) longPressDetector->onLongPress.Add(this, &ZNTouchManager::OnLongPress);
    if (pinchDetector) pinchDetector->onPinch.Add(this, &ZNTouchManager::OnPinch);
    if (tapDetector) {
        tapDetector->onTap.Add(this, &ZNTouchManager::OnTap);
        tapDetector->veto = this;
    }
    if (dragDetector) {
        dragDetector->onDrag.Add(this, &ZNTouchManager::OnDrag);
        dragDetector->veto = this;
    }
}

// Runs the detectors that a patch has given to this object, because a detector reports gestures only while Advance is
// called in each frame. The input system does that only for its own detectors.
void ZNTouchManager::OnFrame() {
    const auto advance = [](const auto&... detectors) { ((detectors ? detectors->Advance() : void()), ...); };
    advance(fingerDownDetector, fingerHoverDetector, fingerUpDetector, longPressDetector, dragDetector, pinchDetector,
            tapDetector);
}

bool ZNTouchManager::CanBegin(const engine::Gesture&, std::span<const Touch> fingers) {
    return fingers.empty() || ShouldCallback();
}

// ---- Gestures ----

void ZNTouchManager::Route(const ZNGestureEvent& gesture) {
    if (ShouldCallback()) CurrentListener->HandleGesture(gesture);
    TriggerGesture(gesture);
}

void ZNTouchManager::OnFingerDown(const Touch& finger) {
    isOverUI = TouchRouter::Current().IsOverUI();
    const auto fingers = Input::Current().Touches();
    const bool isFirst = fingers.empty() || fingers.front().finger == finger.finger;
    if (isFirst) isMoveOfUI_ = isOverUI && !IsOverSceneOverlay();
    Route(EventOf<ZNFingerDownEvent>(finger));
}

void ZNTouchManager::OnFingerUp(const Touch& finger) {
    isOverUI = false;
    Route(EventOf<ZNFingerUpEvent>(finger));
}

void ZNTouchManager::OnFingerHover(const FingerHover& hover) {
    if (!ProcessInput) return;
    auto event = EventOf<ZNFingerHoverEvent>(hover.finger);
    event.hoverPhase = hover.hasEntered ? HoverPhase::Enter : HoverPhase::Exit;
    if (hover.hasEntered) event.hoverStartTime = Clock::GameTime();
    event.hit = hover.hit;
    Route(event);
}

void ZNTouchManager::OnTap(const TapGesture& gesture) { Route(EventOf<ZNTapEvent>(gesture)); }

void ZNTouchManager::OnLongPress(const LongPressGesture& gesture) { Route(EventOf<ZNHoldEvent>(gesture)); }

void ZNTouchManager::OnDrag(const DragGesture& gesture) {
    // A drag belongs to the scene or to a window, depending on where the finger went down. If no finger-down event has
    // come before the drag, it belongs to the scene.
    if (gesture.phase == ContinuousGesture::Phase::Started && gesture.fingers[0].IsDown()) isMoveOfUI_ &= isOverUI;
    if (isMoveOfUI_) return;
    auto drag = EventOf<ZNDragEvent>(gesture);
    drag.Delta = gesture.delta;
    drag.TotalMove = gesture.totalMove;
    Route(drag);
}

void ZNTouchManager::OnPinch(const PinchGesture& gesture) {
    if (isMoveOfUI_) return;
    auto pinch = EventOf<ZNPinchEvent>(gesture);
    pinch.CurrentDistance = gesture.gap;
    pinch.DistanceDelta = gesture.delta;
    Route(pinch);
}

// ---- The ground ----

Vector3 ZNTouchManager::GroundPositionFromScreenAndYOffGround(Vector2 screenPoint, float y) {
    const auto camera = Camera::Main();
    const auto point = camera ? camera->ScreenRay(screenPoint).MeetPlane({0, y, 0}, {0, 1, 0}) : std::nullopt;
    return point.value_or(Vector3(0));
}

Vector3 ZNTouchManager::PointerPositionOnGround() {
    return GroundPositionFromScreenAndYOffGround(Input::Current().PointerPosition());
}

Vector3 ZNTouchManager::GetGroundPositionByScreenPoint(Vector2 screenPoint) {
    const auto camera = Camera::Main();
    if (!camera) return Vector3(0);
    const RayHit hit = Physics::RayCast(camera->ScreenRay(screenPoint), Physics::kUnlimited, 1u << Layers::kDefault);
    return hit ? hit.point : Vector3(0);
}
