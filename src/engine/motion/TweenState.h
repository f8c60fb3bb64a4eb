#pragma once
#include "engine/Engine.h"
#include "engine/motion/Tweener.h"

namespace engine {

// Settings and progress of a tween. Internal: game code uses Tweener.
class TweenState : public Object {
public:
    TweenState(std::unique_ptr<TweenChange> change, double length);

    Ease ease = Ease::OutQuart;
    double length = 0;  // seconds of one round
    int rounds = 1;     // number of rounds; below 0: endless
    LoopKind loopKind = LoopKind::Restart;
    bool isKept = false;
    Delegate<void()>& Handler(TweenMoment moment) { return handlers_[static_cast<size_t>(moment)]; }
    void SetDelay(double seconds) { delay_ = wait_ = seconds; }
    void SetRealTime(bool real);

    void Advance();  // moves the tween on by the time since the last call; called once a frame
    void Play(bool backwards);
    void Resume() { Play(isBackwards_); }
    void Pause() { isPlaying_ = false; }
    void Restart();
    void Rewind();
    void Complete();
    void End();

    TweenChange& Change() const { return *change_; }
    bool IsOver() const { return isOver_ || !change_->HasTarget(); }
    bool IsPlaying() const { return isPlaying_; }

    // Makes the tween a step of a sequence, so that it no longer runs by itself. The sequence calls `Follow` to show
    // the tween as it is `time` seconds after the start of its step. Handlers are called only if `aloud` is true.
    void JoinSequence();
    bool IsInSequence() const { return isInSequence_; }
    void Follow(double time, bool aloud);
    double TimeInSequence() const { return delay_ + Total(); }

private:
    double Now() const;
    double Total() const;
    double Reflected(int round, double part) const;
    void Show(double position);
    void Begin();
    void Finish();
    void Tell(TweenMoment moment);

    std::unique_ptr<TweenChange> change_;
    std::array<Delegate<void()>, 4> handlers_;  // one for each TweenMoment
    double delay_ = 0, wait_ = 0;               // the whole delay, and what is left of it
    double position_ = 0;                       // seconds since the beginning, without the delay
    int round_ = 0;
    double clock_ = 0;  // time up to which `Advance` has moved the tween on
    bool isBegun_ = false, isStarted_ = false, isPlaying_ = true, isBackwards_ = false, isOver_ = false;
    bool isInSequence_ = false, isAloud_ = true, isRealTime_ = false;
};

// Advances all running tweens once a frame, in the order in which they were made.
class Tweens : public Module {
public:
    void Add(Ref<TweenState> tween) { running_.push_back(std::move(tween)); }
    void OnPhase(Phase phase) override;

private:
    std::vector<Ref<TweenState>> running_;
};

}  // namespace engine
