/*
 * Turns the events of the finger detectors into calls on a stack of states. Each frame updates the
 * state in lastState_, then advances the detectors, whose signals arrive in the Hear functions.
 * These either hand the event to the capturing state or let Walk search the stack from the top. An
 * event that counts as a beginning decides who is in lastState_, and so who may capture what
 * follows. A pinch or twist sets hackMultiTouch, which silences the handlers for single fingers.
 */
#include "core/InputSystem.h"

#include "core/OvrenDebug.h"
#include "core/extensions/Collections.h"
#include "engine/input/FingerDetectors.h"
#include "engine/input/GestureDetectors.h"
#include "engine/input/TouchRouter.h"

BIND(InputSystem)

static bool IsBeginning(const ContinuousGesture& gesture) { return gesture.phase == ContinuousGesture::Phase::Started; }

// New states go in front, so this one stays at the bottom and ends the walk for whatever the
// others pass on.
InputSystem::StateStack::StateStack() : value{MakeRef<DummyState>()} {}

// The address serves only as a signal: Walk reads it as "try the next state of the present stack",
// even inside a custom stack.
InputSystem::StateStack* InputSystem::InputState::PassOn() { return &Instance()->defaultStateStack(); }

void InputSystem::OnCreate() {
    instance_ = this;
    const auto watch = [this]<class Detector>(const Handle<Detector>& detector, auto signal, auto hear) {
        if (!detector) return;
        ((*detector).*signal).Add(this, hear);
        detectors_.emplace_back(detector, &Detector::Advance);
    };
    // The order in which the detectors are added here is also the order of their events within a frame.
    const auto motion = GetComponent<FingerMotionDetector>();
    watch(GetComponent<FingerDownDetector>(), &FingerDownDetector::onFingerDown, &InputSystem::HearFingerDown);
    watch(motion, &FingerMotionDetector::onFingerStationary, &InputSystem::HearStationary);
    // Added without `watch`, because a second entry in detectors_ would advance the same detector
    // twice per frame.
    if (motion) motion->onFingerMove.Add(this, &InputSystem::HearMove);
    watch(GetComponent<FingerUpDetector>(), &FingerUpDetector::onFingerUp, &InputSystem::HearFingerUp);
    watch(GetComponent<LongPressDetector>(), &LongPressDetector::onLongPress, &InputSystem::HearHold);
    watch(GetComponent<DragDetector>(), &DragDetector::onDrag, &InputSystem::HearDrag);
    watch(GetComponent<PinchDetector>(), &PinchDetector::onPinch, &InputSystem::HearPinch);
    watch(GetComponent<TwistDetector>(), &TwistDetector::onTwist, &InputSystem::HearTwist);
    watch(GetComponent<SwipeDetector>(), &SwipeDetector::onSwipe, &InputSystem::HearSwipe);
    for (const auto& taps : Owner().GetComponents<TapDetector>())
        if (taps->requiredTaps == 1) watch(taps, &TapDetector::onTap, &InputSystem::HearTap);
}

void InputSystem::OnFrame() {
    if (!TouchRouter::IsOn()) return;
    // After a pinch, single fingers count again as soon as all fingers on the screen are new. There may be no frame
    // without any finger in between.
    const auto isNew = [](const Touch& finger) { return finger.phase == TouchPhase::Began; };
    // This also holds for an empty list, so a frame without fingers clears the flag too.
    if (std::ranges::all_of(Input::Current().Touches(), isNew)) hackMultiTouch = false;
    if (const auto state = lastState_; state && !state->IsDeprecated()) state->Update();
    for (const auto& advance : detectors_) advance();
}

// ---- The states ----

bool InputSystem::PushState(Ref<InputState> state) {
    // A state pushed by a handler during a walk lands before the current position, so it doesn't
    // get that gesture.
    defaultStateStack_.value.push_front(std::move(state));
    return true;
}

bool InputSystem::PopState(const Ref<InputState>& state) {
    const auto nameOf = [](const InputState& each) { return ReadableName(typeid(each)); };
    const auto& states = defaultStateStack_.value;
    if (!states.empty() && states.front() != state)
        OvrenDebug::LogWarning(
            fmt::format("Push/Pop input state in wrong order! State to pop out: {0}, State in stack: {1}",
                        nameOf(*state), nameOf(*states.front())));
    // Only marks the state; the next Walk erases it. A handler can therefore pop its own state
    // without invalidating the loop that called it.
    state->Deprecate();
    return true;
}

Ref<InputSystem::InputState> InputSystem::Disable() {
    const Ref<InputState> dummy = MakeRef<DummyState>();
    PushState(dummy);
    return dummy;
}

// Offers the gesture to the states of the stack, the topmost first. Returns the state that took it, or nothing.
Ref<InputSystem::InputState> InputSystem::Walk(StateStack& stack, const Handler& handler) {
    LinkedList_Extension::RemoveAll(stack.value, [](const Ref<InputState>& state) { return state->IsDeprecated(); });
    for (const Ref<InputState>& state : stack.value) {
        // A handler called earlier in this loop may have deprecated a state further down.
        if (state->IsDeprecated()) continue;
        StateStack* const next = handler(*state);
        if (next == &stack || next == &defaultStateStack_) continue;
        // The result of the inner walk is dropped: the owner of the inner stack counts as the
        // taker, and its capture() decides about the rest of the gesture.
        if (next) Walk(*next, handler);
        return state;
    }
    return nullptr;
}

void InputSystem::Offer(const Handler& handler, bool isBeginning) {
    const Ref<InputState> taker = Walk(defaultStateStack_, handler);
    // Later phases leave the taker alone. If no state took the beginning, this clears lastState_.
    if (isBeginning) lastState_ = taker;
}

// Offers the gesture to the state that has captured it. Returns false if there is none.
bool InputSystem::OfferToCaptor(const Handler& handler) {
    const Ref<InputState> captor = lastState_;
    if (!captor || !captor->capture()) return false;
    // A deprecated captor still uses up the gesture, so the rest of a drag doesn't suddenly reach
    // a state below that never saw its start.
    StateStack* const next = captor->IsDeprecated() ? nullptr : handler(*captor);
    if (next && next != &defaultStateStack_) Walk(*next, handler);
    return true;
}

// ---- Gestures that the detectors report ----

void InputSystem::HearFingerDown(const Touch& finger) {
    // Skips the captor, so each accepted finger down chooses the taker anew.
    if (!hackMultiTouch) Offer([&](InputState& state) { return state.OnRawInput(InputType::DOWN, finger); }, true);
}

void InputSystem::HearFinger(InputType type, const Touch& finger) {
    const Handler handler = [&](InputState& state) { return state.OnRawInput(type, finger); };
    if (!hackMultiTouch && !OfferToCaptor(handler)) Offer(handler, false);
}

void InputSystem::HearHold(const LongPressGesture& gesture) {
    if (!hackMultiTouch) Offer([&](InputState& state) { return state.OnHold(gesture); }, false);
}

void InputSystem::HearDrag(const DragGesture& gesture) {
    const Handler handler = [&](InputState& state) { return state.OnDrag(gesture); };
    // If a state captured the finger down, the start of the drag goes straight to it and
    // lastState_ stays unchanged.
    if (!hackMultiTouch && !OfferToCaptor(handler)) Offer(handler, IsBeginning(gesture));
}

void InputSystem::HearPinch(const PinchGesture& gesture) {
    // Set in every phase, the end included, so a finger left over from the pinch doesn't start to
    // drag.
    hackMultiTouch = true;
    Offer([&](InputState& state) { return state.OnPinch(gesture); }, IsBeginning(gesture));
}

void InputSystem::HearTwist(const TwistGesture& gesture) {
    hackMultiTouch = true;
    Offer([&](InputState& state) { return state.OnTwist(gesture); }, IsBeginning(gesture));
}

void InputSystem::HearSwipe(const SwipeGesture& gesture) {
    if (!hackMultiTouch) Offer([&](InputState& state) { return state.OnSwipe(gesture); }, true);
}

void InputSystem::HearTap(const TapGesture& gesture) {
    // A tap is a single event without phases, so it always counts as a beginning and replaces
    // lastState_.
    if (!hackMultiTouch) Offer([&](InputState& state) { return state.OnTap(gesture); }, true);
}
