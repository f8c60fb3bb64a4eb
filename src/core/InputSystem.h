#pragma once
#include <vector>

#include "engine/input/Gesture.h"

// Somebody who wants the player's gestures, wherever on the screen. An operation that returns true has taken the
// gesture; otherwise it goes on to the next state.
class InputState {
public:
    virtual ~InputState() = default;

    virtual bool OnFingerDown(const Touch&) { return false; }
    virtual bool OnFingerUp(const Touch&) { return false; }
    virtual bool OnHold(const LongPressGesture&) { return false; }
    virtual bool OnDrag(const DragGesture&) { return false; }
    virtual bool OnPinch(const PinchGesture&) { return false; }
    virtual bool OnTap(const TapGesture&) { return false; }
};

// Finds out what the player's fingers do, and offers it to a stack of states, the topmost first. Its template says
// what counts as a tap or a drag. While its object is switched off, no gesture is seen.
class InputSystem : public Component {
public:
    static const Handle<InputSystem>& Instance() { return instance_; }

    // The state comes to the top. It leaves by PopState, or with its object.
    template <std::derived_from<InputState> State>
    void PushState(State* state) {
        states_.push_back(Cast<InputState>(Handle<State>(state)));
    }
    template <std::derived_from<InputState> State>
    void PopState(State* state) {
        std::erase(states_, Cast<InputState>(Handle<State>(state)));
    }

    void OnCreate() override;
    void OnFrame() override;

private:
    BOUND(InputSystem)
    template <class Detector, class Report>
    void Watch(Signal<const Report&> Detector::*signal, bool (InputState::*operation)(const Report&));
    template <class Report>
    void Offer(bool (InputState::*operation)(const Report&), const Report& report) const;

    static inline Handle<InputSystem> instance_;
    std::vector<Handle<InputState>> states_;  // the last one is on top
    std::vector<Delegate<void()>> detectors_;
};
