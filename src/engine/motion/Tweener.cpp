/*
 * Builds tweens and forwards their settings and controls to a TweenState that copies of a Tweener
 * share. The static functions wrap the target and goal in a TweenChange; the constructor registers
 * the state with Tweens, whose motion phase then advances it. The state calls Begin once, before
 * the first Show, and then Show with the eased part of the way. A sequence is itself a tween: its
 * change turns that part into seconds and passes them to its steps through Follow. Set up a step
 * fully before adding it, because its duration is measured at that moment.
 */
#include "engine/motion/Tweener.h"

#include "engine/canvas/UIRect.h"
#include "engine/motion/TweenState.h"

namespace engine {

namespace {

// Turns an object by the shortest way. `goal` is called when the tween starts, and returns the final rotation.
template <class Goal>
class TurnChange : public TweenChange {
public:
    TurnChange(Handle<SceneObject> object, bool isLocal, Goal goal)
        : object_(std::move(object)), isLocal_(isLocal), goal_(goal) {
        *object_;
    }
    bool HasTarget() const override { return bool(object_); }
    void Begin() override {
        from_ = isLocal_ ? object_->LocalRotation() : object_->Rotation();
        to_ = glm::normalize(goal_(*object_));
        // The rotation that leads from `from_` to `to_` when multiplied from the left, as Show
        // does.
        Quaternion way = to_ * glm::conjugate(from_);
        // A quaternion and its negative are the same rotation, but a negative w means more than
        // half a turn. For 270 degrees w is about -0.71; negated, it gives 90 degrees the other
        // way.
        if (way.w < 0) way = -way;
        const Vector3 axis(way.x, way.y, way.z);
        const float sine = glm::length(axis);
        angle_ = 2 * std::atan2(sine, way.w);
        // Without a turn there is no axis, and dividing by 0 would spoil the rotation. The angle
        // is 0 then, so any unit axis will do.
        axis_ = sine > 0 ? axis / sine : Vector3(0, 1, 0);
    }
    void Show(double part) override {
        const auto angle = static_cast<float>(angle_ * part);
        // Uses the goal itself at the end, so that no rounding error remains. Parts above 1 turn
        // further around the same axis.
        const Quaternion rotation = part == 1 ? to_ : glm::angleAxis(angle, axis_) * from_;
        isLocal_ ? object_->SetLocalRotation(rotation) : object_->SetRotation(rotation);
    }

private:
    Handle<SceneObject> object_;
    bool isLocal_;
    Goal goal_;
    Quaternion from_{1, 0, 0, 0}, to_{1, 0, 0, 0};
    Vector3 axis_{0};
    double angle_ = 0;
};

// Deduces the type of `goal`, because the type of a lambda can't be written out for make_unique.
template <class Goal>
std::unique_ptr<TweenChange> TurnTo(Handle<SceneObject> object, bool isLocal, Goal goal) {
    return std::make_unique<TurnChange<Goal>>(std::move(object), isLocal, goal);
}

class JumpChange : public TweenChange {
public:
    JumpChange(Handle<SceneObject> object, Vector3 to, float height, int jumps)
        : object_(std::move(object)), to_(to), height_(height), jumps_(std::max(jumps, 1)) {
        *object_;
    }
    bool HasTarget() const override { return bool(object_); }
    void Begin() override { from_ = object_->Position(); }
    void Show(double part) override {
        const double jump = part * jumps_, inJump = jump - std::floor(jump);
        Vector3 position = Between(from_, to_, part);
        // A parabola on top of the straight way: 0 at both ends of a jump and `height_` in its
        // middle. With 2 jumps, part 0.25 gives inJump 0.5, and 4 * 0.5 * 0.5 = 1 times the
        // height.
        position.y += static_cast<float>(4 * height_ * inJump * (1 - inJump));
        object_->SetPosition(position);
    }

private:
    Handle<SceneObject> object_;
    Vector3 from_{0}, to_;
    float height_;
    int jumps_;
};

template <int axis>
float LocalAxis(const SceneObject& object) {
    return object.LocalPosition()[axis];
}
// Reads the position anew at each step and replaces one axis, so that tweens of different axes can
// run on one object together.
template <int axis>
void SetLocalAxis(SceneObject& object, float value) {
    Vector3 position = object.LocalPosition();
    position[axis] = value;
    object.SetLocalPosition(position);
}
template <int axis>
float WorldAxis(const SceneObject& object) {
    return object.Position()[axis];
}
template <int axis>
void SetWorldAxis(SceneObject& object, float value) {
    Vector3 position = object.Position();
    position[axis] = value;
    object.SetPosition(position);
}

}  // namespace

Tweener::Tweener(std::unique_ptr<TweenChange> change, float seconds)
    : state_(MakeRef<TweenState>(std::move(change), seconds)) {
    // Tweens holds its own reference, so the tween runs even if the caller drops the Tweener.
    Engine::Get<Tweens>().Add(state_);
}

// ---- Kinds of changes ----

Tweener Tweener::Move(Handle<SceneObject> object, Vector3 position, float seconds) {
    return Change(object, &SceneObject::Position, &SceneObject::SetPosition, position, seconds);
}
Tweener Tweener::MoveX(Handle<SceneObject> object, float x, float seconds) {
    return Change(object, &WorldAxis<0>, &SetWorldAxis<0>, x, seconds);
}
Tweener Tweener::MoveY(Handle<SceneObject> object, float y, float seconds) {
    return Change(object, &WorldAxis<1>, &SetWorldAxis<1>, y, seconds);
}
Tweener Tweener::MoveLocal(Handle<SceneObject> object, Vector3 position, float seconds) {
    return Change(object, &SceneObject::LocalPosition, &SceneObject::SetLocalPosition, position, seconds);
}
Tweener Tweener::MoveLocalX(Handle<SceneObject> object, float x, float seconds) {
    return Change(object, &LocalAxis<0>, &SetLocalAxis<0>, x, seconds);
}
Tweener Tweener::MoveLocalY(Handle<SceneObject> object, float y, float seconds) {
    return Change(object, &LocalAxis<1>, &SetLocalAxis<1>, y, seconds);
}

// Linear, because an ease would act on the whole way and make the jumps differ in duration.
Tweener Tweener::Jump(Handle<SceneObject> object, Vector3 position, float height, int jumps, float seconds) {
    return Tweener(std::make_unique<JumpChange>(std::move(object), position, height, jumps), seconds)
        .SetEase(Ease::Linear);
}

Tweener Tweener::Scale(Handle<SceneObject> object, Vector3 scale, float seconds) {
    return Change(object, &SceneObject::LocalScale, &SceneObject::SetLocalScale, scale, seconds);
}
Tweener Tweener::Scale(Handle<SceneObject> object, float scale, float seconds) {
    return Scale(std::move(object), Vector3(scale), seconds);
}

Tweener Tweener::Rotate(Handle<SceneObject> object, const Quaternion& rotation, float seconds) {
    return Tweener(TurnTo(std::move(object), false, [=](const SceneObject&) { return rotation; }), seconds);
}
Tweener Tweener::RotateLocal(Handle<SceneObject> object, const Quaternion& rotation, float seconds) {
    return Tweener(TurnTo(std::move(object), true, [=](const SceneObject&) { return rotation; }), seconds);
}
// As rotations, 0 and 360 degrees are equal, so Shortest wouldn't turn at all; Whole changes the
// angles as plain numbers instead.
Tweener Tweener::Rotate(Handle<SceneObject> object, Vector3 angles, float seconds, Turn turn) {
    if (turn == Turn::Shortest) return Rotate(std::move(object), FromAngles(angles), seconds);
    return Change(object, &SceneObject::Angles, &SceneObject::SetAngles, angles, seconds);
}
Tweener Tweener::RotateLocal(Handle<SceneObject> object, Vector3 angles, float seconds, Turn turn) {
    if (turn == Turn::Shortest) return RotateLocal(std::move(object), FromAngles(angles), seconds);
    return Change(object, &SceneObject::LocalAngles, &SceneObject::SetLocalAngles, angles, seconds);
}
Tweener Tweener::LookAt(Handle<SceneObject> object, Vector3 point, float seconds) {
    // Evaluated in Begin, so the direction counts from where the object is when the tween starts,
    // not when LookAt is called.
    const auto goal = [=](const SceneObject& self) { return LookRotation(point - self.Position()); };
    return Tweener(TurnTo(std::move(object), false, goal), seconds);
}

// The tween's target is the element's rect, which is fetched right here, so the element must exist
// at the call.
Tweener Tweener::MoveAnchored(Handle<SceneObject> element, Vector2 position, float seconds) {
    return Change(element->Rect(), &UIRect::AnchoredPosition, &UIRect::SetAnchoredPosition, position, seconds);
}
Tweener Tweener::Resize(Handle<SceneObject> element, Vector2 size, float seconds) {
    return Change(element->Rect(), &UIRect::Size, &UIRect::SetSize, size, seconds);
}

// ---- Settings ----

Tweener& Tweener::SetEase(Ease ease) {
    if (state_) state_->ease = ease;
    return *this;
}
Tweener& Tweener::SetDelay(float seconds) {
    if (state_) state_->SetDelay(seconds);
    return *this;
}
// Two Yoyo rounds end at the start value: the last round is odd, so its part 1 is reflected to 0.
Tweener& Tweener::SetLoops(int rounds, LoopKind kind) {
    if (state_) state_->rounds = rounds, state_->loopKind = kind;
    return *this;
}
// Also resets the tween's clock, because a difference between game time and real time would be
// meaningless.
Tweener& Tweener::SetRealTime(bool real) {
    if (state_) state_->SetRealTime(real);
    return *this;
}
Tweener& Tweener::KeepAtEnd() {
    if (state_) state_->isKept = true;
    return *this;
}
// Only stores the handler; TweenState::Tell is what calls it.
Tweener& Tweener::Tell(TweenMoment moment, Delegate<void()> handler) {
    if (state_) state_->Handler(moment) = std::move(handler);
    return *this;
}

// ---- Control ----

void Tweener::Play() const {
    if (state_) state_->Resume();
}
// Tweens drops a tween that isn't playing once nobody else refers to it, so keep a Tweener to
// resume it later.
void Tweener::Pause() const {
    if (state_) state_->Pause();
}
void Tweener::PlayForwards() const {
    if (state_) state_->Play(false);
}
void Tweener::PlayBackwards() const {
    if (state_) state_->Play(true);
}
// Rewinds without calling handlers, then lets OnStart be called again. The start value isn't read
// anew.
void Tweener::Restart() const {
    if (state_) state_->Restart();
}
void Tweener::Rewind() const {
    if (state_) state_->Rewind();
}
void Tweener::Complete() const {
    if (state_) state_->Complete();
}
void Tweener::Kill() const {
    if (state_) state_->End();
}
bool Tweener::IsActive() const { return state_ && !state_->IsOver(); }
bool Tweener::IsPlaying() const { return state_ && state_->IsPlaying(); }

// ---- Sequences ----

namespace {

class SequenceChange : public TweenChange {
public:
    struct Step {
        double begin = 0;
        Ref<TweenState> tween;  // the tween that the step plays; null if the step is a call
        Delegate<void()> call;
        // True once playing forwards has passed the call, so that it is made once per pass.
        bool isPast = false;
    };
    std::vector<Step> steps;  // sorted by their start
    // A plain pointer, because the state owns this change and a Ref would form a cycle.
    const TweenState* sequence = nullptr;

    bool HasTarget() const override { return true; }
    void Show(double part) override { Run(part * sequence->length, true); }
    // Finishes the old round with its handlers, then goes to the new round's beginning silently.
    // With Restart and 2 s, this runs to 2 and back to 0, which also readies the calls for the
    // next round.
    void CrossRound(double edge, double newEdge) override {
        Run(edge * sequence->length, true);
        Run(newEdge * sequence->length, false);
    }

private:
    // Shows all steps as they are at this time of the sequence. Steps can change the same property; the one that is
    // processed last counts. So backwards the steps are processed in reverse order.
    void Run(double time, bool aloud) {
        const bool forwards = time >= time_;
        const double from = std::exchange(time_, time);
        const size_t count = steps.size();
        for (size_t i = 0; i < count && !sequence->IsOver(); ++i) {
            const size_t index = forwards ? i : count - 1 - i;
            const Step step = steps[index];  // a copy, because a handler may add steps
            // Skips steps that lie ahead of both times. Going back from 3 s to 1 s, a step that
            // begins at 2 s is still processed, so that it returns to its start.
            if (step.begin > std::max(from, time) + 1e-6) continue;
            if (step.tween) {
                step.tween->Follow(time - step.begin, aloud);
            } else if (forwards && !step.isPast) {
                // Set before the call, so that a handler that moves the sequence on doesn't
                // trigger it again. Silent runs mark the call as past without making it.
                steps[index].isPast = true;
                if (aloud) Guarded("a call in a sequence", [&] { step.call(); });
            } else if (!forwards && step.begin >= time) {
                steps[index].isPast = false;
            }
        }
    }

    double time_ = 0;
};

SequenceChange& StepsOf(const TweenState& sequence) { return static_cast<SequenceChange&>(sequence.Change()); }

}  // namespace

// Linear keeps the sequence's time even; the steps apply their own eases. The length starts at 0
// and grows with each addition.
TweenSequence::TweenSequence() : Tweener(std::make_unique<SequenceChange>(), 0) {
    SetEase(Ease::Linear);
    StepsOf(*state_).sequence = state_.Get();
}

TweenSequence& TweenSequence::Add(const Tweener& tween, double begin) {
    if (!IsActive() || !tween.IsActive()) return *this;
    // Must come before the time is measured: it limits an endless tween to one round, which would
    // otherwise make the sequence infinitely long.
    tween.state_->JoinSequence();
    StepsOf(*state_).steps.push_back({begin, tween.state_, nullptr});
    state_->length = std::max(state_->length, begin + tween.state_->TimeInSequence());
    lastBegin_ = begin;
    return *this;
}

// After a step of 1 s and a parallel one of 3 s, the next begins at 3 s. Starts never decrease,
// which keeps the steps sorted without sorting.
TweenSequence& TweenSequence::Then(const Tweener& tween) { return Add(tween, state_->length); }
TweenSequence& TweenSequence::With(const Tweener& tween) { return Add(tween, lastBegin_); }

// The wait counts as a step: at length 1, after a wait of 0.5, With begins at 1 and Then at 1.5.
TweenSequence& TweenSequence::ThenWait(float seconds) {
    lastBegin_ = state_->length;
    state_->length += std::max(seconds, 0.f);
    return *this;
}

// A call takes no time, so a tween added next begins at the same moment, but is processed after
// the call when playing forwards.
TweenSequence& TweenSequence::AddCall(Delegate<void()> call) {
    lastBegin_ = state_->length;
    StepsOf(*state_).steps.push_back({state_->length, nullptr, std::move(call)});
    return *this;
}

}  // namespace engine
