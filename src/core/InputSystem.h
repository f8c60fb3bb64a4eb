#pragma once
#include <list>

#include "engine/input/Gesture.h"

// Recognises the gestures of the player's fingers, and offers them to a stack of states, the topmost first. Its XML
// file names the detectors; TouchLimits.h says what counts as a tap or a drag. While its object is switched off, no
// gesture is recognised.
class InputSystem : public Component {
public:
    enum class InputType : int32_t { DOWN = 0, STATIONAY = 1, MOVE = 2, UP = 3 };
    // Priority, GestureType and GestureStage are for patches. The game doesn't use them.
    enum class Priority : int32_t { LEVEL1 = 1, LEVEL2, LEVEL3, LEVEL4, CAMERA = 1, DEPLOY = 2, UNIT_CTRL = 3 };
    enum class GestureType : int32_t { TAP = 0, DRAG = 1, PINCH = 2, TWIST = 3, DOUBLETAP = 4 };
    enum class GestureStage : int32_t { Started = 1, Updated = 2, Ended = 3 };

    class InputState;
    struct StateStack {
        StateStack();                      // creates a stack that contains only a DummyState
        std::list<Ref<InputState>> value;  // the states of the stack; the first one is on top
    };

    // Receives gestures from anywhere on the screen. Each handler returns where the gesture goes next: nowhere
    // (kTaken), to the next state (PassOn), or through another stack.
    class InputState {
    public:
        static constexpr StateStack* kTaken = nullptr;
        virtual ~InputState() = default;

        virtual StateStack* OnTap(const TapGesture&) { return PassOn(); }
        virtual StateStack* OnDoubleTap(const TapGesture&) { return PassOn(); }
        virtual StateStack* OnDrag(const DragGesture&) { return PassOn(); }
        virtual StateStack* OnPinch(const PinchGesture&) { return PassOn(); }
        virtual StateStack* OnTwist(const TwistGesture&) { return PassOn(); }
        virtual StateStack* OnSwipe(const SwipeGesture&) { return PassOn(); }
        virtual StateStack* OnHold(const LongPressGesture&) { return PassOn(); }
        virtual StateStack* OnRawInput(InputType, const Touch&) { return PassOn(); }

        virtual void Update() {}  // called in every frame if this state has taken the beginning of the latest gesture
        virtual bool capture() const { return false; }  // true: the rest of a taken gesture goes only to this state

        void Deprecate() { deprecated = true; }  // removes the state from its stack; it gets no more gestures
        bool IsDeprecated() const { return deprecated; }

    protected:
        static StateStack* PassOn();

    private:
        bool deprecated = false;
    };

    // Takes all gestures and does nothing.
    class DummyState : public InputState {
    public:
        StateStack* OnTap(const TapGesture&) override { return kTaken; }
        StateStack* OnDoubleTap(const TapGesture&) override { return kTaken; }
        StateStack* OnDrag(const DragGesture&) override { return kTaken; }
        StateStack* OnPinch(const PinchGesture&) override { return kTaken; }
        StateStack* OnTwist(const TwistGesture&) override { return kTaken; }
        StateStack* OnSwipe(const SwipeGesture&) override { return kTaken; }
        StateStack* OnHold(const LongPressGesture&) override { return kTaken; }
        StateStack* OnRawInput(InputType, const Touch&) override { return kTaken; }
    };

    // A state with a stack of its own. It offers all gestures to that stack, except swipes, which go on to the next
    // state.
    class CustomizedInputState : public InputState {
    public:
        StateStack customStack;

        StateStack* OnTap(const TapGesture&) override { return &customStack; }
        StateStack* OnDoubleTap(const TapGesture&) override { return &customStack; }
        StateStack* OnDrag(const DragGesture&) override { return &customStack; }
        StateStack* OnPinch(const PinchGesture&) override { return &customStack; }
        StateStack* OnTwist(const TwistGesture&) override { return &customStack; }
        StateStack* OnHold(const LongPressGesture&) override { return &customStack; }
        StateStack* OnRawInput(InputType, const Touch&) override { return &customStack; }
    };

    static const Handle<InputSystem>& Instance() { return instance_; }

    bool PushState(Ref<InputState> state);
    bool PopState(const Ref<InputState>& state);  // removes the state; logs a warning if it isn't on top
    Ref<InputState> Disable();                    // puts a state on top that takes all new gestures; Enable removes it
    bool Enable(const Ref<InputState>& state) { return PopState(state); }

    // Returns the state that took the beginning of the latest gesture.
    const Ref<InputState>& lastState() const { return lastState_; }
    StateStack& defaultStateStack() { return defaultStateStack_; }

    void OnCreate() override;
    void OnFrame() override;

private:
    BOUND(InputSystem)
    using Handler = std::function<StateStack*(InputState&)>;

    void HearFingerDown(const Touch& finger);
    void HearStationary(const Touch& finger) { HearFinger(InputType::STATIONAY, finger); }
    void HearMove(const Touch& finger) { HearFinger(InputType::MOVE, finger); }
    void HearFingerUp(const Touch& finger) { HearFinger(InputType::UP, finger); }
    void HearFinger(InputType type, const Touch& finger);
    void HearHold(const LongPressGesture& gesture);
    void HearDrag(const DragGesture& gesture);
    void HearPinch(const PinchGesture& gesture);
    void HearTwist(const TwistGesture& gesture);
    void HearSwipe(const SwipeGesture& gesture);
    void HearTap(const TapGesture& gesture);

    Ref<InputState> Walk(StateStack& stack, const Handler& handler);
    void Offer(const Handler& handler, bool isBeginning);
    bool OfferToCaptor(const Handler& handler);

    static inline Handle<InputSystem> instance_;
    StateStack defaultStateStack_;
    Ref<InputState> lastState_;
    // Whether single fingers are ignored: from the beginning of a pinch or twist until all its fingers have lifted.
    bool hackMultiTouch = false;
    std::vector<Delegate<void()>> detectors_;
};
