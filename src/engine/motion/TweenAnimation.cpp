/*
 * Runs one tween on its owner, set up from the component's fields. GetTween builds the tween when
 * there is no active one: it reads the object's value, completes both ends from it and hands them
 * to a change that writes the blended value back as the tween runs. The playback methods all go
 * through GetTween, so whichever is called first builds the tween. From then on the built tween
 * keeps its ends and timing until Rebuild discards it.
 */
#include "engine/motion/TweenAnimation.h"

#include "engine/canvas/CanvasGroup.h"
#include "engine/canvas/Graphic.h"
#include "engine/canvas/UIRect.h"

namespace engine {

BIND(TweenAnimation, id, kind, from, to, delay, duration, ease, loops, loopKind, isAutoPlay, isRepeated, isRealTime,
     start, step, complete, rewind, Play, PlayForwards, PlayBackwards, Restart, Rewind, Pause, Complete, RestartById,
     PlayBackwardsById)

namespace {

using TweenKind = TweenAnimation::Kind;

// A CanvasGroup takes precedence over a Graphic. It has only an opacity, so white fills the other
// channels, and a Color tween on such an object changes nothing but its alpha.
Color TintOf(const SceneObject& object) {
    if (const auto group = object.GetComponent<CanvasGroup>()) return {1, 1, 1, group->Alpha()};
    return object.GetComponent<Graphic>()->GetColor();
}

void SetTint(const SceneObject& object, Color color) {
    if (const auto group = object.GetComponent<CanvasGroup>()) return group->SetAlpha(color.a);
    object.GetComponent<Graphic>()->SetColor(color);
}

// Returns the value that this kind of tween changes, as up to four numbers.
Vector4 Read(TweenKind kind, const SceneObject& object) {
    switch (kind) {
        case TweenKind::Move: return Vector4(object.Position(), 0);
        case TweenKind::MoveLocal: return Vector4(object.LocalPosition(), 0);
        // The Handle turns a missing rect into an error instead of a null dereference.
        case TweenKind::MoveAnchored: return Vector4(Handle(object.Rect())->AnchoredPosition(), 0, 0);
        case TweenKind::Scale: return Vector4(object.LocalScale(), 0);
        case TweenKind::RotateLocal: return Vector4(object.LocalAngles(), 0);
        case TweenKind::Resize: return Vector4(Handle(object.Rect())->Size(), 0, 0);
        case TweenKind::Fade: return Vector4(TintOf(object).a, 0, 0, 0);
        case TweenKind::Color: break;
    }
    const Color color = TintOf(object);
    return {color.r, color.g, color.b, color.a};
}

void Write(TweenKind kind, SceneObject& object, Vector4 value) {
    switch (kind) {
        case TweenKind::Move: return object.SetPosition(Vector3(value));
        case TweenKind::MoveLocal: return object.SetLocalPosition(Vector3(value));
        case TweenKind::MoveAnchored: return Handle(object.Rect())->SetAnchoredPosition(Vector2(value));
        case TweenKind::Scale: return object.SetLocalScale(Vector3(value));
        case TweenKind::RotateLocal: return object.SetLocalAngles(Vector3(value));
        case TweenKind::Resize: return Handle(object.Rect())->SetSize(Vector2(value));
        // Reads the tint anew at each step, so red, green and blue set by other code during a fade
        // are kept.
        case TweenKind::Fade: return SetTint(object, TintOf(object).WithAlpha(value.x));
        case TweenKind::Color: return SetTint(object, {value.x, value.y, value.z, value.w});
    }
}

// Numbers replace the object's value from the front: {5} over a position of (1, 2, 3) gives (5, 2,
// 3). An empty list returns `rest` unchanged, and numbers after the fourth are ignored.
Vector4 Filled(TweenKind kind, const std::vector<float>& numbers, Vector4 rest) {
    if (kind == TweenKind::Scale && numbers.size() == 1) return Vector4(numbers[0]);
    for (size_t i = 0; i < std::min<size_t>(numbers.size(), 4); ++i) rest[static_cast<int>(i)] = numbers[i];
    return rest;
}

// Both ends are fixed at construction and Begin is not overridden, so a restart runs between the
// same values wherever the object is by then.
class PlacedChange : public TweenChange {
public:
    PlacedChange(SceneObject& object, TweenKind kind, Vector4 from, Vector4 to)
        : object_(&object), kind_(kind), from_(from), to_(to) {}
    bool HasTarget() const override { return bool(object_); }
    // `part` may pass 1 with some curves: from -300 to 0, a part of 1.1 shows 30.
    void Show(double part) override { Write(kind_, *object_, from_ + (to_ - from_) * static_cast<float>(part)); }

private:
    Handle<SceneObject> object_;
    TweenKind kind_;
    Vector4 from_, to_;
};

}  // namespace

const Tweener& TweenAnimation::GetTween() {
    if (tween_.IsActive()) return tween_;
    SceneObject& object = Owner();
    // Both ends are completed from one reading, taken before the first value is written below.
    // With from="0 -300", no `to` and the object at (0, 40), the tween runs from (0, -300) to (0,
    // 40).
    const Vector4 rest = Read(kind, object), first = Filled(kind, from, rest), last = Filled(kind, to, rest);
    tween_ = Tweener(std::make_unique<PlacedChange>(object, kind, first, last), duration);
    tween_.SetEase(ease).SetDelay(delay).SetLoops(loops, loopKind).SetRealTime(isRealTime).KeepAtEnd();
    // The lambdas read the call lists when they fire, so changes to these lists need no Rebuild.
    tween_.OnStart(this, [this] { RunCalls(start, *this); }).OnStep(this, [this] { RunCalls(step, *this); });
    tween_.OnComplete(this, [this] { RunCalls(complete, *this); }).OnRewind(this, [this] { RunCalls(rewind, *this); });
    // Building alone must not start the movement, because OnEnable builds the tween only to show
    // its first value.
    tween_.Pause();
    // Shows the first value at once, so that a window that slides in is never seen at its final place before.
    Write(kind, object, first);
    return tween_;
}

void TweenAnimation::Rebuild() {
    tween_.Kill();
    tween_ = Tweener();
}

void TweenAnimation::OnStart() {
    if (isAutoPlay) Play();
}

// The tween is built early only if both ends are given. A missing end would otherwise be read
// here, before OnStart, and stay fixed at that value.
void TweenAnimation::OnEnable() {
    if (isRepeated && tween_.IsActive()) Restart();
    // An object that is activated late in a frame is drawn before its OnStart, and has to show the first value by then.
    if (isAutoPlay && !from.empty() && !to.empty()) GetTween();
}

void TweenAnimation::Play() { GetTween().Play(); }
void TweenAnimation::PlayForwards() { GetTween().PlayForwards(); }
void TweenAnimation::PlayBackwards() { GetTween().PlayBackwards(); }
void TweenAnimation::Restart() { GetTween().Restart(); }
void TweenAnimation::Rewind() { GetTween().Rewind(); }
void TweenAnimation::Pause() { GetTween().Pause(); }
void TweenAnimation::Complete() { GetTween().Complete(); }

// The search includes this component itself, and an empty id matches the animations that have
// none.
void TweenAnimation::RestartById(std::string wanted) {
    for (const auto& other : Owner().GetComponents<TweenAnimation>())
        if (other->id == wanted) other->Restart();
}

void TweenAnimation::PlayBackwardsById(std::string wanted) {
    for (const auto& other : Owner().GetComponents<TweenAnimation>())
        if (other->id == wanted) other->PlayBackwards();
}

}  // namespace engine
