#include "engine/input/TapJudge.h"

#include "engine/input/TouchLimits.h"
#include "engine/input/TouchRouter.h"

namespace engine {

// Returns the longest pause between quick taps, in seconds. People don't tap evenly, so it is longer than in a double
// tap.
static double LongestQuickPause() { return DoubleTap::Longest() + 0.2; }

// ---- The last press ----

void TapJudge::NotePress(Handle<SceneObject> target, Vector2 point, bool isIgnored) {
    const double now = Clock::RealTime();
    const bool isSamePlace = DoubleTap::IsSamePlace(lastPress_.point, point);
    const bool isQuick = isSamePlace && now - lastPress_.lastTouch < LongestQuickPause();
    const bool isTappingOn = isSamePlace && isIgnored && lastPress_.needed == Pause::LongerThanQuickTaps;
    if (!isSamePlace) order_ = {};
    const bool isSameButton = target && repeats_.button && target->IsInside(*repeats_.button);
    const bool isSecondOfDoubleTap = isIgnored && MayRepeat() && lastPress_.gaps.empty();
    if (!isSameButton) repeats_.due = 0;
    repeats_.hasSkipped = isSameButton && (isSecondOfDoubleTap || (!isIgnored && isQuick && repeats_.hasSkipped));
    // All lines above compare this press with the last one, which it replaces now.
    lastPress_ = {.time = now,
                  .lastTouch = now,
                  .point = point,
                  .target = target,
                  .isOnCanvas = target && target->Rect(),
                  .isQuick = isQuick,
                  .needed = isTappingOn ? Pause::LongerThanQuickTaps : Pause::None};
}

bool TapJudge::IsMeant(const SceneObject* target, Vector2 point) const {
    const double pause = Clock::RealTime() - lastPress_.lastTouch;
    const bool isDoubleTap = pause < DoubleTap::Longest();
    // A list has lost a row.
    if (target && isDoubleTap && HasGone(*target)) return false;
    if (!DoubleTap::IsSamePlace(lastPress_.point, point)) return true;
    // An order has used the last item, or one that may be repeated had a slow response.
    if (Clock::RealTime() < order_.countsFrom) return false;
    // If the last press was a quick one, this is at least the third tap.
    // Quick taps have used the last item or closed the window, or a ring of buttons has opened below them.
    if (lastPress_.isQuick && lastPress_.needed == Pause::LongerThanQuickTaps) return pause >= LongestQuickPause();
    if (!isDoubleTap) return true;
    // The last touch was on a canvas, and the scene is there now: the tap has uncovered it.
    if (lastPress_.isOnCanvas && !(target && target->Rect())) return false;
    // Ten quick taps use ten items.
    if (lastPress_.isQuick && MayRepeat()) return true;
    // Three quick taps count once: they are over before the player can react to what the first one has changed.
    const double changed = std::max(order_.answered, windowChanged_);
    if (lastPress_.isQuick && (order_.IsOpen() || Clock::RealTime() < changed + kTimeToReact)) return false;
    // The last tap has sent an order, the response has come, the window has closed, or a ring of buttons has opened.
    return lastPress_.needed == Pause::None;
}

void TapJudge::NoteGap(SceneObject& place, std::vector<Handle<SceneObject>> kept) {
    lastPress_.gaps.push_back({&place, std::move(kept)});
    if (repeats_.button && HasGone(*repeats_.button)) EndRepeats(Pause::LongerThanQuickTaps);
}

// Returns whether NoteGap was called for a place around the pressed object, unless that call kept the object. Something
// else may then be below the finger.
bool TapJudge::HasGone(const SceneObject& pressed) const {
    return std::ranges::any_of(lastPress_.gaps, [&](const Gap& gap) {
        const auto holds = [&](const Handle<SceneObject>& place) { return place && pressed.IsInside(*place); };
        return holds(gap.place) && std::ranges::none_of(gap.kept, holds);
    });
}

void TapJudge::NoteWindowGone(const SceneObject& window) {
    const auto wasOn = [&](const Handle<SceneObject>& object) { return object && object->IsInside(window); };
    if (wasOn(lastPress_.target)) {
        windowChanged_ = Clock::RealTime();
        Need(Pause::LongerThanDoubleTap);
    }
    // On a slow connection an overlay covers the window, so the last touch may have been on the overlay.
    if (wasOn(repeats_.button)) EndRepeats(Pause::LongerThanQuickTaps);
}

// ---- The last order ----

void TapJudge::NoteOrder() {
    order_.sent = Clock::RealTime();
    Need(Pause::LongerThanDoubleTap);
}

void TapJudge::NoteAnswer() {
    if (!order_.Exists()) return;
    order_.answered = Clock::RealTime();
    // After a slow response, the player may have tapped again only because nothing seemed to happen.
    if (repeats_.isAllowed && order_.IsSlow()) GiveTimeToSee(kTimeToSee);
    Need(Pause::LongerThanDoubleTap);
}

bool TapJudge::IsTapTooSoon(double timeToSee) const {
    // If the last press was longer ago than a tap can take, this call doesn't follow a tap: the game acts by itself.
    const bool isTap = Clock::RealTime() - lastPress_.time <= kLongestTap;
    return isTap && lastPress_.time < order_.answered + timeToSee;
}

void TapJudge::NoteRefusal() {
    NoteAnswer();  // before EndRepeats, because it asks whether a repetition was allowed
    EndRepeats(Pause::None);
}

void TapJudge::NoteUsedUp() {
    GiveTimeToSee(1);
    EndRepeats(Pause::LongerThanQuickTaps);
}

void TapJudge::GiveTimeToSee(double seconds) {
    if (order_.Exists()) order_.countsFrom = Clock::RealTime() + seconds;
}

void TapJudge::NoteWindowOpened() {
    windowChanged_ = Clock::RealTime();
    order_.countsFrom = kNever;
    EndRepeats(Pause::None);
}

// ---- Clicks that repeat an order ----

void TapJudge::Click(const Handle<SceneObject>& button, std::function<void()> click) {
    const bool isRepeated = std::exchange(repeats_.button, button) == button && MayRepeat();
    // A third tap shows that the second one wasn't half of a double tap.
    repeats_.due = isRepeated ? repeats_.due + 1 + repeats_.hasSkipped : 1;
    repeats_.hasSkipped = false;
    repeats_.click = std::move(click);
    isRepeated ? CatchUp() : ClickOnce();
}

void TapJudge::CatchUp() {
    if (!MayRepeat()) repeats_.due = 0;
    if (repeats_.due == 0 || order_.IsOpen()) return;
    TouchRouter::IsOn() ? ClickOnce() : EndRepeats(Pause::LongerThanQuickTaps);
}

void TapJudge::ClickOnce() {
    --repeats_.due;
    // The click has to allow its repetition again.
    EndRepeats(Pause::None);
    const auto click = repeats_.click;  // a copy, because a click may lead to another one
    click();
}

// Ends the clicks that repeat an order. The player may tap on for a while before noticing it; `needed` is the pause
// after which such taps have an effect again.
void TapJudge::EndRepeats(Pause needed) {
    if (lastPress_.isQuick && repeats_.isAllowed) Need(needed);
    repeats_.isAllowed = false;
}

}  // namespace engine
