#include "engine/motion/TweenState.h"

#include <limits>

namespace engine {

namespace {
// Seconds. Shorter times count as 0, so that rounding errors don't matter: ten steps of 0.1 s make a full second.
constexpr double kInstant = 1e-6;
}  // namespace

TweenState::TweenState(std::unique_ptr<TweenChange> change, double length)
    : length(std::max(length, 0.0)), change_(std::move(change)), clock_(Clock::GameTime()) {}

double TweenState::Now() const { return isRealTime_ ? Clock::RealTime() : Clock::GameTime(); }

void TweenState::SetRealTime(bool real) {
    isRealTime_ = real;
    clock_ = Now();
}

double TweenState::Total() const {
    if (length <= 0) return 0;
    return rounds < 0 ? std::numeric_limits<double>::infinity() : length * rounds;
}

double TweenState::Reflected(int round, double part) const {
    return loopKind == LoopKind::Yoyo && round % 2 == 1 ? 1 - part : part;
}

void TweenState::Advance() {
    const double now = Now(), elapsed = now - clock_;
    clock_ = now;
    if (!isPlaying_) return;
    if (isBackwards_) {
        Show(position_ - elapsed);
        if (!isPlaying_ || !isBackwards_ || position_ > 0) return;
        isPlaying_ = false;
        return Tell(TweenMoment::Rewind);
    }
    double step = elapsed;
    if (wait_ > 0) {
        wait_ -= elapsed;
        if (wait_ > kInstant) return;
        step = std::max(0.0, -wait_);
        wait_ = 0;
    }
    Show(position_ + step);
    if (isPlaying_ && !isBackwards_ && position_ >= Total()) Finish();
}

void TweenState::Begin() {
    if (!isBegun_) change_->Begin();
    isBegun_ = true;
    if (!std::exchange(isStarted_, true)) Tell(TweenMoment::Start);
}

void TweenState::Show(double position) {
    if (!change_->HasTarget()) return End();
    const bool shown = Guarded(*this, "a tween's step", [&] {
        Begin();
        if (isOver_) return;
        const double total = Total();
        position_ = position > total - kInstant ? total : std::max(position, 0.0);

        int round = length > 0 ? static_cast<int>(position_ / length) : 0;
        if (rounds >= 0) round = std::min(round, std::max(rounds - 1, 0));
        if (round != round_) {
            // Even if a long frame skips several rounds, CrossRound is called only once.
            const double edge = round > round_ ? 1 : 0;
            change_->CrossRound(Reflected(round_, edge), Reflected(round, 1 - edge));
            round_ = round;
        }
        const double part = length > 0 ? position_ / length - round : isBackwards_ ? 0 : 1;
        const double eased = Eased(ease, Reflected(round, std::min(part, 1.0)));
        change_->Show(loopKind == LoopKind::Continue ? eased + round : eased);
    });
    // If showing the change has failed, ends the tween, because it would fail again in each frame.
    if (!shown) return End();
    Tell(TweenMoment::Step);
}

void TweenState::Finish() {
    isPlaying_ = false;
    Tell(TweenMoment::Complete);
    if (!isPlaying_ && !isKept) End();  // the handler may have started the tween again
}

void TweenState::End() {
    isOver_ = true;
    isPlaying_ = false;
    handlers_ = {};
}

void TweenState::Tell(TweenMoment moment) {
    if (isOver_ || !isAloud_ || !Handler(moment)) return;
    const Delegate<void()> handler = Handler(moment);  // a copy, because the handler may end this tween
    Guarded(*this, "a tween's handler", [&] { handler(); });
}

void TweenState::Play(bool backwards) {
    if (isOver_ || isInSequence_) return;
    if (!isPlaying_) clock_ = Now();
    isPlaying_ = true;
    isBackwards_ = backwards;
}

void TweenState::Restart() {
    if (isOver_ || isInSequence_) return;
    isAloud_ = false;
    Rewind();
    isAloud_ = true;
    isStarted_ = false;
    wait_ = delay_;
    Play(false);
}

void TweenState::Rewind() {
    if (isOver_) return;
    const bool wasUnderWay = isBegun_ && position_ > 0;
    isBackwards_ = true;
    if (isBegun_) Show(0);
    isPlaying_ = isBackwards_ = false;
    if (wasUnderWay) Tell(TweenMoment::Rewind);
}

void TweenState::Complete() {
    const bool isAtEnd = isBegun_ && !isPlaying_ && position_ >= Total();
    if (isOver_ || isAtEnd) return;
    if (std::isinf(Total())) return End();
    wait_ = 0;
    isBackwards_ = false;
    Show(Total());
    if (!isOver_) Finish();
}

// ---- Tweens that are steps of a sequence ----

void TweenState::JoinSequence() {
    isInSequence_ = true;
    isPlaying_ = false;
    if (rounds < 0) rounds = 1;  // an endless tween would hold up the sequence for ever
}

void TweenState::Follow(double time, bool aloud) {
    const double goal = std::clamp(time - delay_, 0.0, Total());
    const bool hasComeYet = isBegun_ || time > delay_ - kInstant;
    if (isOver_ || !hasComeYet || (isBegun_ && goal == position_)) return;
    isBackwards_ = isBegun_ && goal < position_;
    isAloud_ = aloud;
    Show(goal);
    if (isBackwards_ && position_ <= 0) Tell(TweenMoment::Rewind);
    if (!isBackwards_ && position_ >= Total()) Tell(TweenMoment::Complete);
    isAloud_ = true;
}

// ---- Updating all tweens ----

void Tweens::OnPhase(Phase phase) {
    if (phase != Phase::Motion) return;
    const size_t count = running_.size();  // tweens that are started meanwhile wait for the next frame
    for (size_t i = 0; i < count; ++i) {
        const Ref<TweenState> tween = running_[i];
        tween->Advance();
    }
    std::erase_if(running_, [](const Ref<TweenState>& tween) {
        const bool isForgotten = tween.IsOnlyOwner() && !tween->IsPlaying();
        return tween->IsOver() || tween->IsInSequence() || isForgotten;
    });
}

}  // namespace engine
