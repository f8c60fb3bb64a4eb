#include "engine/input/TapJudge.h"

#include "engine/input/TouchLimits.h"

namespace engine {

// ---- Presses ----

bool TapJudge::FollowsQuickly() const { return Clock::RealTime() - lastTouch_ < LongestTapPause(); }

bool TapJudge::IsMeant(const SceneObject* target, Vector2 point) const {
    const bool isQuick = FollowsQuickly();
    if (isQuick && target && HasGone(*target)) return false;
    if (!IsSamePlace(tapped_.point, point)) return true;
    if (Clock::RealTime() < order_.countsFrom) return false;
    if (!isQuick) return true;
    // The third quick tap shows that the second one wasn't half of a double tap: the player wants several.
    if (press_.isQuick && order_.mayRepeat) return true;
    const bool hasUncoveredScene = tapped_.isOnCanvas && !(target && target->Rect());
    // The control has gone, for example the back button, and the main screen has another one at this place.
    const bool hasVanished = tapped_.isOnCanvas && !(tapped_.target && tapped_.target->IsActiveInScene());
    return !tapped_.hasChanged && !hasUncoveredScene && !hasVanished;
}

void TapJudge::NotePress(Handle<SceneObject> target, Vector2 point, bool isIgnored) {
    const bool isSame = IsSamePlace(tapped_.point, point);
    press_ = {.time = Clock::RealTime(), .isQuick = isSame && FollowsQuickly()};
    lastTouch_ = press_.time;
    if (!isSame) order_ = {};
    if (!isIgnored && target != tapped_.target) order_.mayRepeat = false;
    if (isSame && isIgnored) return;
    // After an ignored press, the rows that have moved still wait for a pause.
    std::vector<Gap> gaps = isIgnored ? std::move(tapped_.gaps) : std::vector<Gap>();
    tapped_ = {.point = point, .target = target, .isOnCanvas = target && target->Rect(), .gaps = std::move(gaps)};
}

// ---- Changes ----

void TapJudge::NoteChange() {
    tapped_.hasChanged = true;
    order_.mayRepeat = false;
}

void TapJudge::NoteGap(SceneObject& list, std::vector<Handle<SceneObject>> kept) {
    tapped_.gaps.push_back({&list, std::move(kept)});
}

// Returns whether the pressed object belongs to a list that has lost a row, unless the object has stayed in its place.
bool TapJudge::HasGone(const SceneObject& pressed) const {
    return std::ranges::any_of(tapped_.gaps, [&](const Gap& gap) {
        const auto holds = [&](const Handle<SceneObject>& object) { return object && pressed.IsInside(*object); };
        return holds(gap.list) && std::ranges::none_of(gap.kept, holds);
    });
}

void TapJudge::NoteWindowOpened() {
    NoteChange();
    order_.countsFrom = std::min(order_.countsFrom, Clock::RealTime() + kTimeToSee);
}

void TapJudge::NoteWindowGone(const SceneObject& window) {
    if (tapped_.target && tapped_.target->IsInside(window)) NoteChange();
}

// ---- Orders ----

void TapJudge::NoteOrder() {
    tapped_.hasChanged = true;  // but the button may still offer the same again, see AllowRepeat
    order_.sent = Clock::RealTime();
}

void TapJudge::NoteAnswer() {
    constexpr double kSlow = 0.35;  // seconds after which a player may tap again because nothing seems to happen
    if (order_.sent == kNever) return;
    order_.answered = Clock::RealTime();
    tapped_.hasChanged = true;
    if (order_.answered - order_.sent >= kSlow) order_.mayRepeat = false;
    if (!order_.mayRepeat) GiveTimeToSee(kTimeToSee);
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
