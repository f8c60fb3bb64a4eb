#include "engine/input/GestureDetectors.h"

namespace engine {

BIND(GestureVeto)
BIND(TapDetector, veto, requiredTaps)
BIND(LongPressDetector, veto, duration)
BIND(SwipeDetector, veto, shortestWay, lowestSpeed)
BIND(DragDetector, veto)
BIND(PinchDetector, veto)
BIND(TwistDetector, veto, smallestAngle)

namespace {

using GesturePhase = ContinuousGesture::Phase;

template <class G>
G GestureOf(const Touch& finger) {
    G gesture;
    gesture.fingers = {finger};
    gesture.position = finger.Aim();
    return gesture;
}

// Returns whether a finger may begin a drag. A short flick may lift in the frame in which its first movement is seen,
// so the finger needn't be down any more.
bool MayDrag(const Touch& finger) {
    return finger.isAlone && !finger.IsStill() && finger.phase != TouchPhase::Cancelled;
}

}  // namespace

void TapDetector::Advance() {
    for (const Touch& finger : Fingers()) {
        if (finger.phase != TouchPhase::Ended) continue;
        const bool isTap = finger.IsTap();
        const bool isNext =
            finger.pressTime - lastTime_ <= LongestTapPause() && IsSamePlace(finger.position, last_.position);
        taps_ = !isTap ? 0 : isNext ? taps_ + 1 : 1;
        last_ = finger;
        lastTime_ = Clock::RealTime();
        if (taps_ < requiredTaps) continue;
        taps_ = 0;
        const auto gesture = GestureOf<TapGesture>(finger);
        if (isTap && CanBegin(gesture)) onTap(gesture);
    }
}

void LongPressDetector::Advance() {
    for (const Touch& finger : Fingers()) {
        if (!finger.IsDown() || !finger.isAlone || !finger.IsStill()) continue;
        if (finger.pressTime == reportedPress_ || Clock::RealTime() - finger.pressTime < duration) continue;
        reportedPress_ = finger.pressTime;
        const auto gesture = GestureOf<LongPressGesture>(finger);
        if (CanBegin(gesture)) onLongPress(gesture);
    }
}

void SwipeDetector::Advance() {
    for (const Touch& finger : Fingers()) {
        if (finger.phase != TouchPhase::Ended || !finger.isAlone) continue;
        auto gesture = GestureOf<SwipeGesture>(finger);
        gesture.way = finger.position - finger.pressPosition;
        const auto seconds = static_cast<float>(Clock::RealTime() - finger.pressTime);
        gesture.speed = seconds > 0 ? glm::length(gesture.way) / seconds : 0;
        if (glm::length(gesture.way) < shortestWay * FingerPixel() || gesture.speed < lowestSpeed * FingerPixel())
            continue;
        if (CanBegin(gesture)) onSwipe(gesture);
    }
}

// ---- Drag ----

void DragDetector::Advance() {
    for (const Touch& finger : Fingers()) {
        const bool isFollowed = isDragging_ && gesture_.fingers[0].pressTime == finger.pressTime;
        if (!isFollowed && (isDragging_ || !MayDrag(finger))) continue;
        static_cast<Gesture&>(gesture_) = GestureOf<Gesture>(finger);
        if (!isFollowed) {
            if (!CanBegin(gesture_)) continue;
            isDragging_ = true;
            gesture_.totalMove = Vector2(0);
            Report(GesturePhase::Started, FirstPull(finger.position - finger.pressPosition, finger.delta));
        } else if (finger.isAlone && (finger.IsDown() || finger.delta != Vector2(0))) {
            Report(GesturePhase::Updated, finger.delta);
        }
        if (finger.IsDown() && finger.isAlone) return;
        break;
    }
    // The finger has lifted, perhaps before this frame, or another finger has joined it.
    if (std::exchange(isDragging_, false)) Report(GesturePhase::Ended, Vector2(0));
}

void DragDetector::Report(GesturePhase phase, Vector2 delta) {
    gesture_.phase = phase;
    gesture_.delta = delta;
    gesture_.totalMove += delta;
    const DragGesture report = gesture_;
    onDrag(report);
}

// ---- Two fingers ----

void PairDetector::Advance() {
    std::vector<Touch> fingers;
    for (const Touch& finger : Fingers())
        if (finger.IsDown()) fingers.push_back(finger);
    const bool isPair = fingers.size() == 2;
    const auto isSame = [](const Touch& a, const Touch& b) {
        return a.pressTime == b.pressTime && a.finger == b.finger;
    };
    ContinuousGesture& gesture = Detected();
    const bool isFollowed = isPair && std::ranges::equal(fingers, gesture.fingers, isSame);
    if (!isFollowed) End();
    if (!isPair) return gesture.fingers.clear();

    gesture.position = (fingers[0].position + fingers[1].position) / 2.0f;
    const float value = Measure(fingers[1].position - fingers[0].position);
    gesture.fingers = std::move(fingers);
    if (!isFollowed) {
        value_ = value;
        return;
    }
    float change = Change(value_, value);
    if (!isOn_) {
        if (std::abs(change) <= Threshold() || !CanBegin(gesture)) return;
        change -= std::copysign(Threshold(), change);
    }
    gesture.phase = std::exchange(isOn_, true) ? GesturePhase::Updated : GesturePhase::Started;
    value_ = value;
    Report(value, change);
}

void PairDetector::End() {
    if (!std::exchange(isOn_, false)) return;
    Detected().phase = GesturePhase::Ended;
    Report(value_, 0);
}

void PinchDetector::Report(float value, float delta) {
    pinch_.gap = value;
    pinch_.delta = delta;
    onPinch(pinch_);
}

void TwistDetector::Report(float, float delta) {
    twist_.total = twist_.phase == GesturePhase::Started ? delta : twist_.total + delta;
    twist_.delta = delta;
    onTwist(twist_);
}

}  // namespace engine
