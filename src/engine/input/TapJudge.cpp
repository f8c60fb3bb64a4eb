#include "engine/input/TapJudge.h"

#include "engine/input/TouchLimits.h"

namespace engine {

// Returns the longest pause between quick taps, in seconds. People don't tap evenly, so it is longer than in a double
// tap.
static double LongestQuickPause() { return DoubleTap::Longest() + 0.2; }

// ---- The last press ----

void TapJudge::NotePress(Handle<SceneObject> target, Vector2 point, bool hasEffect) {
    const double now = Clock::RealTime();
    const bool isSamePlace = DoubleTap::IsSamePlace(press_.point, point);
    const bool isQuick = isSamePlace && now - press_.lastTouch < LongestQuickPause();
    const bool isTappingOn = press_.awaitsPause && isSamePlace && !hasEffect;
    // If this press is ignored as the second one of a double tap, the next quick press makes it count after all.
    repeats_.hasSkipped = hasEffect ? repeats_.hasSkipped && isQuick : order_.MayRepeat() && press_.gaps.empty();
    order_.isHere &= isSamePlace;
    press_ = {.time = now,
              .lastTouch = now,
              .point = point,
              .target = target,
              .isOnCanvas = target && target->Rect(),
              .isQuick = isQuick,
              .awaitsPause = isTappingOn};
}

bool TapJudge::IsMeant(const SceneObject* target, Vector2 point) const {
    const double pause = Clock::RealTime() - press_.lastTouch;
    if (target && pause < DoubleTap::Longest() && HasGone(*target)) return false;
    if (!DoubleTap::IsSamePlace(press_.point, point)) return true;
    const bool isOnScene = !target || !target->Rect();
    return pause >= NeededPause(isOnScene) && !IsUsedUp();
}

// Returns how long the player has to pause before the next tap at the same place has an effect, in seconds.
double TapJudge::NeededPause(bool isOnScene) const {
    if (press_.awaitsPause && press_.isQuick) return LongestQuickPause();
    const bool isRepeated = press_.isQuick && order_.MayRepeat();
    const bool isOfferNew = std::max(order_.sent, order_.answered) >= press_.time && !isRepeated;
    const bool isUncovered = press_.isWindowGone || (press_.isOnCanvas && isOnScene);
    return isUncovered || press_.awaitsPause || isOfferNew ? DoubleTap::Longest() : 0;
}

void TapJudge::NoteGap(SceneObject& place, std::vector<Handle<SceneObject>> kept) {
    press_.gaps.push_back({&place, std::move(kept)});
    if (repeats_.button && HasGone(*repeats_.button)) EndRepeats();
}

// Returns whether NoteGap was called for a place around the pressed object, unless that call kept the object. Something
// else may then be below the finger.
bool TapJudge::HasGone(const SceneObject& pressed) const {
    return std::ranges::any_of(press_.gaps, [&](const Gap& gap) {
        const auto holds = [&](const Handle<SceneObject>& place) { return place && pressed.IsInside(*place); };
        return holds(gap.place) && std::ranges::none_of(gap.kept, holds);
    });
}

void TapJudge::NoteWindowGone(const SceneObject& window) {
    const auto wasOn = [&](const Handle<SceneObject>& object) { return object && object->IsInside(window); };
    press_.isWindowGone |= wasOn(press_.target);
    // On a slow connection an overlay covers the window, so the last touch may have been on the overlay.
    if (wasOn(repeats_.button)) EndRepeats();
}

// ---- The last order ----

void TapJudge::NoteOrder() {
    // If the game sends an order by itself, the player still has to notice what the last tap has used up.
    const double usedUp = order_.isHere ? order_.usedUp : kNever;
    order_ = {.sent = Clock::RealTime(), .answered = order_.answered, .usedUp = usedUp, .isHere = true};
    repeats_.due = std::max(repeats_.due - 1, 0);
}

void TapJudge::NoteAnswer() {
    if (order_.isHere) order_.answered = Clock::RealTime();
}

// Returns whether the response took so long that the player could notice the wait.
bool TapJudge::Order::WasSlow() const {
    constexpr double kNoticeableWait = 0.35;
    return answered - sent >= kNoticeableWait;
}

bool TapJudge::IsTapTooSoon(double timeToSee) const {
    // If the last press was longer ago than a tap can take, this call doesn't follow a tap: the game acts by itself.
    const bool isTap = Clock::RealTime() - press_.time <= kLongestTap;
    return isTap && order_.isHere && press_.time < order_.answered + timeToSee;
}

void TapJudge::NoteUsedUp() {
    order_.usedUp = Clock::RealTime();
    EndRepeats();
}

bool TapJudge::IsUsedUp() const {
    constexpr double kTimeToNotice = 1;
    return order_.isHere && Clock::RealTime() - order_.usedUp < kTimeToNotice;
}

void TapJudge::NoteWindowOpened() {
    order_.usedUp = kNever;
    order_.isRepeatable = false;
}

// ---- Clicks that repeat an order ----

void TapJudge::Click(const Handle<SceneObject>& button, const std::function<void()>& click) {
    const bool isRepeated = std::exchange(repeats_.button, button) == button && order_.MayRepeat();
    // This click is due until NoteOrder takes it off. A third tap shows that the second one wasn't half of a double
    // tap.
    repeats_.due = isRepeated ? repeats_.due + 1 + repeats_.hasSkipped : 1;
    repeats_.hasSkipped = order_.isRepeatable = false;
    click();
    if (!order_.isRepeatable) repeats_.due = 0;
}

std::optional<Vector2> TapJudge::DueClick() const {
    const bool isAnswered = order_.answered >= order_.sent;
    return repeats_.due > 0 && isAnswered && order_.MayRepeat() ? std::optional(press_.point) : std::nullopt;
}

bool TapJudge::TakeDueClick(const Handle<SceneObject>& button) {
    const bool isThere = button && button == repeats_.button;
    repeats_.due = isThere ? repeats_.due - 1 : 0;
    return isThere;
}

// Ends the clicks that repeat an order. The player may tap on for a while before noticing it, so these taps have no
// effect, either.
void TapJudge::EndRepeats() {
    press_.awaitsPause |= press_.isQuick && order_.isRepeatable;
    order_.isRepeatable = false;
}

}  // namespace engine
