/*
 * Runs a state machine that picks the clip for a model. In each frame, `Animate` tells the
 * behaviours of a pending change, moves the state's time and the mixer on, may enter another
 * state, and only then shows the result and plays the cues it passed. `Prepare` comes first there,
 * as in `State`, `Play`, `Set` and `Get`, and rebuilds everything when `controller` has been
 * replaced. Behaviours may disable the animator or set another controller, so the steps check for
 * this in between.
 */
#include "engine/motion/Animator.h"

namespace engine {

BIND(Animator, controller, speed)

// ---- Controller and parameters ----

bool Animator::Prepare() {
    if (prepared_ == controller) return prepared_ && !prepared_->States().empty();
    prepared_ = controller;
    behaviours_.clear();
    rig_.reset();
    mixer_ = ClipMixer();
    // This index belongs to the old controller. Without the reset, `Enter` would take it for a
    // state of the new one that is being left.
    toldState_.reset();
    if (!prepared_ || prepared_->States().empty()) return false;
    for (size_t i = 0; i < prepared_->States().size(); ++i)
        for (const auto& make : prepared_->States()[i].behaviours) behaviours_.push_back({i, make()});
    Restart();
    return true;
}

void Animator::Restart() {
    // The values have the order of the controller's parameters, so that one index fits both lists.
    values_.clear();
    for (const Parameter& parameter : prepared_->Parameters()) values_.push_back(parameter.start);
    Enter(0, 0, 0);
}

const std::vector<Animator::Parameter>& Animator::Parameters() const {
    static const std::vector<Parameter> none;
    return controller ? controller->Parameters() : none;
}

void Animator::Set(std::string_view name, double value) {
    const int parameter = Prepare() ? prepared_->FindParameter(name) : -1;
    if (parameter >= 0) values_[parameter] = value;
}

double Animator::Get(std::string_view name) {
    const int parameter = Prepare() ? prepared_->FindParameter(name) : -1;
    return parameter >= 0 ? values_[parameter] : 0;
}

// ---- States ----

float Animator::SpeedOf(const AnimatorController::State& state) const {
    const double factor = state.speedParameter >= 0 ? values_[state.speedParameter] : 1;
    return speed * state.speed * static_cast<float>(factor);
}

AnimatorStateInfo Animator::State() {
    if (!Prepare()) return {};
    const AnimatorController::State& state = prepared_->States()[state_];
    // The length is given in seconds at the present speed: a clip of 2 seconds at speed 4 takes
    // 0.5. At speed 0 it would never end, so its plain length is returned.
    const float length = state.clip ? state.clip->length : 1, pace = std::abs(SpeedOf(state));
    return {state.name, static_cast<float>(time_), pace > 0 ? length / pace : length};
}

void Animator::Play(std::string_view name, float normalisedTime) {
    const int state = Prepare() ? prepared_->FindState(name) : -1;
    if (state >= 0) Enter(static_cast<size_t>(state), 0, normalisedTime);
}

void Animator::Enter(size_t state, float blend, float normalisedTime) {
    // Must come before `state_` and `time_` change. If several changes happen before the
    // behaviours are told, only the first is recorded, because they know of no state in between.
    if (!isEntered_ && toldState_) left_ = State();
    isEntered_ = true;
    const AnimationClip* clip = prepared_->States()[state].clip;
    state_ = state;
    time_ = normalisedTime;
    // The mixer counts in seconds: 0.5 in a clip of 2 seconds means 1.
    mixer_.Play(clip, blend, clip ? normalisedTime * clip->length : 0);
}

const AnimatorController::Transition* Animator::FindTransition() const {
    const auto isOpen = [&](const AnimatorController::Transition& transition) {
        // `time_` isn't wrapped when a clip loops, so an `at` of 2.5 means the middle of the third
        // round.
        return time_ >= transition.at &&
               std::all_of(transition.conditions.begin(), transition.conditions.end(),
                           [&](const auto& condition) { return condition.Holds(values_[condition.parameter]); });
    };
    // Transitions from any state go first. They skip the current state, which would otherwise be
    // entered anew in each frame while the conditions hold.
    for (const auto& transition : prepared_->FromAny())
        if (transition.to != state_ && isOpen(transition)) return &transition;
    for (const auto& transition : prepared_->States()[state_].transitions)
        if (isOpen(transition)) return &transition;
    return nullptr;
}

// ---- Playing in each frame ----

void Animator::OnEnable() { Animations::Current().Add(*this, *this); }

void Animator::OnDisable() {
    Animations::Current().Remove(*this);
    // Restarts when the component is disabled, not when it is enabled again. So parameters that are set in between are
    // kept.
    if (prepared_ && !prepared_->States().empty()) Restart();
}

void Animator::Animate(float seconds) {
    if (!Prepare()) return;
    // Keeps the controller alive, because a handler may set another one.
    const Ref<AnimatorController> held = prepared_;
    // Cues are only collected while the mixer advances and are played at the very end, because
    // their calls may change this animator.
    std::vector<const ClipCue*> cues;
    TellChange();
    if (IsActive() && prepared_ == held) Advance(seconds, cues);
    if (!IsActive() || prepared_ != held) return;
    if (!rig_) rig_.emplace(Owner());
    rig_->Show(mixer_);
    PlayCues(cues, *this);
}

void Animator::Advance(float seconds, std::vector<const ClipCue*>& cues) {
    const AnimatorController::State& state = prepared_->States()[state_];
    const float step = seconds * SpeedOf(state);
    // Counts in lengths of the clip: a step of 0.5 seconds in a clip of 2 seconds adds 0.25. A
    // state without a clip counts as 1 second long.
    time_ += step / (state.clip ? state.clip->length : 1);
    mixer_.Advance(step, [&](const ClipCue& cue) { cues.push_back(&cue); });
    Tell(state_, &StateBehaviour::OnStateUpdate, {});
    // If a behaviour has just set another controller that isn't prepared yet, no transition of the
    // old one may be taken.
    if (!IsActive() || prepared_ != controller) return;
    if (const auto* transition = FindTransition()) {
        Enter(transition->to, transition->blend, 0);
        TellChange();
    }
}

void Animator::TellChange() {
    // The flag is cleared before the behaviours run, because one of them may call `Play`, which
    // sets it again for the next call.
    if (!std::exchange(isEntered_, false)) return;
    const std::optional<size_t> left = std::exchange(toldState_, state_);
    if (left) Tell(*left, &StateBehaviour::OnStateExit, left_);
    Tell(*toldState_, &StateBehaviour::OnStateEnter, {});
}

// Calls the function `event` of all behaviours of a state. If `info` is empty, they get the current state.
void Animator::Tell(size_t state, Event event, const AnimatorStateInfo& info) {
    for (size_t i = 0; i < behaviours_.size(); ++i) {
        if (behaviours_[i].state != state) continue;
        StateBehaviour& behaviour = *behaviours_[i].behaviour;
        Guarded(*this, "a behaviour of its states",
                [&] { (behaviour.*event)(*this, info.name.empty() ? State() : info); });
    }
}

}  // namespace engine
