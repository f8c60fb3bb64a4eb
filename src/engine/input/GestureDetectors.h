#pragma once
#include "engine/input/Gesture.h"

namespace engine {

// Base of components that are asked before a gesture begins, and can refuse it, such as ZNTouchManager. The game names
// no veto; it is for patches, which can also replace CanBegin. So the parameters stay, although `fingers` are always
// those of the gesture.
class GestureVeto : public Component {
public:
    virtual bool CanBegin(const Gesture& /*gesture*/, std::span<const Touch> /*fingers*/) { return true; }

private:
    BOUND(GestureVeto)
};

// Base of components that detect one kind of gesture, whatever is below the fingers. InputSystem calls `Advance` once a
// frame. Times are in seconds; for the unit of distances see FingerPixel. The game itself reacts to taps, drags and
// pinches; long presses, swipes and twists are for patches.
class GestureDetector : public Component {
public:
    Handle<GestureVeto> veto;

    virtual void Advance() = 0;

protected:
    static std::span<const Touch> Fingers() { return Input::Current().Touches(); }
    bool CanBegin(const Gesture& gesture) const { return !veto || veto->CanBegin(gesture, gesture.fingers); }
};

// Detects taps: short presses that stay in their place. InputSystem uses only detectors with one required tap. Others
// are for patches that give ZNTouchManager detectors of its own.
class TapDetector : public GestureDetector {
public:
    int requiredTaps = 1;
    Signal<const TapGesture&> onTap;

    void Advance() override;

private:
    BOUND(TapDetector)
    int taps_ = 0;
    Touch last_;
    double lastTime_ = 0;
};

// Detects long presses, while the finger is still down.
class LongPressDetector : public GestureDetector {
public:
    float duration = 0.6f;
    Signal<const LongPressGesture&> onLongPress;

    void Advance() override;

private:
    BOUND(LongPressDetector)
    double reportedPress_ = -1;  // `pressTime` of the last reported touch, so that each press is reported only once
};

// Detects quick strokes of a finger.
class SwipeDetector : public GestureDetector {
public:
    float shortestWay = 120;
    float lowestSpeed = 600;
    Signal<const SwipeGesture&> onSwipe;

    void Advance() override;

private:
    BOUND(SwipeDetector)
};

// Detects drags with one finger.
class DragDetector : public GestureDetector {
public:
    Signal<const DragGesture&> onDrag;

    void Advance() override;

private:
    BOUND(DragDetector)
    void Report(ContinuousGesture::Phase phase, Vector2 delta);

    bool isDragging_ = false;
    DragGesture gesture_;
};

// Base of detectors for two fingers. It follows a value that depends on their positions, such as their distance.
class PairDetector : public GestureDetector {
public:
    void Advance() override;

protected:
    // Returns the detected gesture. Its `fingers` are the pair that is being followed.
    virtual ContinuousGesture& Detected() = 0;
    virtual float Measure(Vector2 between) const = 0;
    virtual float Change(float from, float to) const { return to - from; }
    virtual float Threshold() const { return FarthestRoll(); }
    virtual void Report(float value, float delta) = 0;

private:
    void End();

    bool isOn_ = false;
    float value_ = 0;
};

// Detects changes of the distance between two fingers.
class PinchDetector : public PairDetector {
public:
    Signal<const PinchGesture&> onPinch;

private:
    BOUND(PinchDetector)
    ContinuousGesture& Detected() override { return pinch_; }
    float Measure(Vector2 between) const override { return glm::length(between); }
    void Report(float value, float delta) override;

    PinchGesture pinch_;
};

// Detects changes of the angle between two fingers.
class TwistDetector : public PairDetector {
public:
    float smallestAngle = 10;  // degrees by which the fingers must turn before the gesture begins
    Signal<const TwistGesture&> onTwist;

private:
    BOUND(TwistDetector)
    ContinuousGesture& Detected() override { return twist_; }
    float Measure(Vector2 between) const override { return std::atan2(between.y, between.x) / kDegrees; }
    float Change(float from, float to) const override { return std::remainder(to - from, 360.0f); }
    float Threshold() const override { return smallestAngle; }
    void Report(float value, float delta) override;

    TwistGesture twist_;
};

}  // namespace engine
