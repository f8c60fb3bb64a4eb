#include "engine/input/TapJudge.h"

#include "engine/input/TouchLimits.h"

namespace engine {

// ---- Presses ----

bool TapJudge::FollowsQuickly() const { return Clock::RealTime() - press_.lastTouch < DoubleTap::Longest(); }

bool TapJudge::IsMeant(const SceneObject* target, Vector2 point) const {
    const bool isQuick = FollowsQuickly();
    if (isQuick && target && HasGone(*target)) return false;
    if (!DoubleTap::IsSamePlace(press_.point, point)) return true;
    if (Clock::RealTime() < order_.countsFrom) return false;
    if (!isQuick) return true;
    // The third quick tap shows that the second one wasn't half of a double tap: the player wants several.
    if (press_.isQuick && order_.mayRepeat) return true;
    const bool hasUncoveredScene = press_.isOnCanvas && !(target && target->Rect());
    return !press_.hasChanged && !hasUncoveredScene;
}

void TapJudge::NotePress(Handle<SceneObject> target, Vector2 point, bool isIgnored) {
    const bool isSamePlace = DoubleTap::IsSamePlace(press_.point, point), isQuick = isSamePlace && FollowsQuickly();
    if (!isSamePlace) order_ = {};
    if (!isSamePlace || !isIgnored) press_ = {.point = point, .target = target, .isOnCanvas = target && target->Rect()};
    press_.time = press_.lastTouch = Clock::RealTime();
    press_.isQuick = isQuick;
}

// ---- Changes ----

void TapJudge::NoteChange() {
    press_.hasChanged = true;
    order_.mayRepeat = false;
}

void TapJudge::NoteGap(SceneObject& place, std::vector<Handle<SceneObject>> kept) {
    press_.gaps.push_back({&place, std::move(kept)});
}

// Returns whether NoteGap was called for a place around the pressed object, unless that call kept the object. Something
// else may then be below the finger.
bool TapJudge::HasGone(const SceneObject& pressed) const {
    return std::ranges::any_of(press_.gaps, [&](const Gap& gap) {
        const auto holds = [&](const Handle<SceneObject>& place) { return place && pressed.IsInside(*place); };
        return holds(gap.place) && std::ranges::none_of(gap.kept, holds);
    });
}

void TapJudge::NoteWindowOpened() {
    NoteChange();
    order_.countsFrom = kNever;
}

void TapJudge::NoteWindowGone(const SceneObject& window) {
    if (press_.target && press_.target->IsInside(window)) NoteChange();
}

// ---- Orders ----

void TapJudge::NoteOrder() {
    NoteChange();
    order_.sent = Clock::RealTime();
}

void TapJudge::NoteAnswer() {
    constexpr double kSlow = 0.35;  // seconds after which a player may tap again because nothing seems to happen
    if (order_.sent == kNever) return;
    order_.answered = Clock::RealTime();
    press_.hasChanged = true;
    if (order_.answered - order_.sent >= kSlow) order_.mayRepeat = false;
    if (!order_.mayRepeat) GiveTimeToSee(0.2);
}

void TapJudge::NoteUsedUp() {
    if (order_.sent == kNever) return;
    NoteChange();
    GiveTimeToSee(1);
}

void TapJudge::GiveTimeToSee(double seconds) {
    order_.countsFrom = std::max(order_.countsFrom, Clock::RealTime() + seconds);
}

}  // namespace engine
