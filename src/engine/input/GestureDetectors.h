#pragma once
#include "engine/Component.h"
#include "engine/input/Gesture.h"

namespace engine {

// Asked before a gesture begins; a component that may refuse one derives from this.
class GestureVeto : public Component {
public:
    virtual bool CanBegin(const Gesture& /*gesture*/, std::span<const Touch> /*fingers*/) { return true; }

private:
    BOUND(GestureVeto)
};

// Looks out for one kind of gesture, whatever lies below the fingers. It looks when its owner calls Advance,
// which should be once a frame. Times are in seconds, lengths in those of FingerPixel.
class GestureDetector : public Component {
public:
    Handle<GestureVeto> veto;

    virtual void Advance() = 0;

protected:
    static std::span<const Touch> Fingers() { return Input::Current().Touches(); }
    bool CanBegin(const Gesture& gesture) const { return !veto || veto->CanBegin(gesture, gesture.fingers); }
};

// Finds presses that stay in their place, and don't last too long.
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

// Finds long presses, while the finger is still down.
class LongPressDetector : public GestureDetector {
public:
    float duration = 0.6f;
    Signal<const LongPressGesture&> onLongPress;

    void Advance() override;

private:
    BOUND(LongPressDetector)
    double reportedPress_ = -1;  // when the finger went down whose press has been told
};

// Finds quick strokes of a finger.
class SwipeDetector : public GestureDetector {
public:
    float shortestWay = 120;
    float lowestSpeed = 600;
    Signal<const SwipeGesture&> onSwipe;

    void Advance() override;

private:
    BOUND(SwipeDetector)
};

// One finger that moves.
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

// Two fingers and something about them that changes.
class PairDetector : public GestureDetector {
public:
    void Advance() override;

protected:
    virtual float Measure(Vector2 between) const = 0;
    virtual float Change(float from, float to) const { return to - from; }
    virtual float Threshold() const { return FarthestRoll(); }
    virtual bool MayBegin(const ContinuousGesture& gesture) const = 0;
    virtual void Report(const ContinuousGesture& gesture, float value, float delta) = 0;

private:
    void End();

    ContinuousGesture gesture_;  // its fingers are the pair that is being followed
    bool isOn_ = false;
    float value_ = 0;
};

// Their distance.
class PinchDetector : public PairDetector {
public:
    Signal<const PinchGesture&> onPinch;

private:
    BOUND(PinchDetector)
    float Measure(Vector2 between) const override { return glm::length(between); }
    bool MayBegin(const ContinuousGesture& gesture) const override;
    void Report(const ContinuousGesture& gesture, float value, float delta) override;
};

// Their direction.
class TwistDetector : public PairDetector {
public:
    float smallestAngle = 10;  // degrees
    Signal<const TwistGesture&> onTwist;

private:
    BOUND(TwistDetector)
    float Measure(Vector2 between) const override { return std::atan2(between.y, between.x) / kDegrees; }
    float Change(float from, float to) const override { return std::remainder(to - from, 360.0f); }
    float Threshold() const override { return smallestAngle; }
    bool MayBegin(const ContinuousGesture& gesture) const override;
    void Report(const ContinuousGesture& gesture, float value, float delta) override;

    float total_ = 0;
};

}  // namespace engine
