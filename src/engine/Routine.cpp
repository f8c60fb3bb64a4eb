/*
 * Runs coroutines step by step: Advance tests the condition that the last `co_await` stored, and
 * resumes the coroutine once it holds. A coroutine that awaits another one keeps it in its promise
 * and passes each moment down to it until it ends. An exception is stored in the promise where it
 * arises and travels up one awaiting coroutine at a time.
 */
#include "engine/Routine.h"

namespace engine {

using Promise = Routine::promise_type;

bool Routine::Advance(RoutineMoment moment) {
    if (!coroutine_ || coroutine_.done()) return false;
    Promise& promise = coroutine_.promise();
    while (true) {
        if (promise.child.coroutine_) {
            // An exception of the awaited routine is ignored here. `await_resume` throws it again in the routine that
            // awaits it.
            Routine& child = promise.child;
            bool running = false;
            try {
                running = child.Advance(moment);
            } catch (...) {
            }
            if (running) return true;
        } else if (promise.isOver && !promise.isOver(moment)) {
            return true;
        }
        // Must come before resume(), during which the next `co_await` can store a new condition.
        promise.isOver = nullptr;
        coroutine_.resume();
        if (coroutine_.done()) {
            if (promise.failure) std::rethrow_exception(promise.failure);
            return false;
        }
        // A newly awaited routine starts in this same moment, by another pass; other waits last at
        // least until the next call.
        if (!promise.child.coroutine_) return true;
    }
}

void Promise::Waiting::await_resume() const {
    if (!child) return;
    // Empties `child`, otherwise Advance would take the finished routine for a current one and
    // skip the next wait. The local variable destroys its coroutine on leaving.
    const Routine finished = std::move(*child);
    if (finished.coroutine_ && finished.coroutine_.promise().failure)
        std::rethrow_exception(finished.coroutine_.promise().failure);
}

Promise::Waiting Promise::await_transform(NextFrame) {
    isOver = [](RoutineMoment moment) { return moment == RoutineMoment::Frame; };
    return {};
}

Promise::Waiting Promise::await_transform(EndOfFrame) {
    isOver = [](RoutineMoment moment) { return moment == RoutineMoment::EndOfFrame; };
    return {};
}

Promise::Waiting Promise::await_transform(NextFixedStep) {
    isOver = [](RoutineMoment moment) { return moment == RoutineMoment::FixedStep; };
    return {};
}

Promise::Waiting Promise::await_transform(Seconds seconds) {
    // The end is fixed when the wait starts: 0.2 seconds from game time 10 end at the first Frame
    // moment at or after 10.2.
    isOver = [end = Clock::GameTime() + seconds.time](RoutineMoment moment) {
        return moment == RoutineMoment::Frame && Clock::GameTime() >= end;
    };
    return {};
}

Promise::Waiting Promise::await_transform(RealSeconds seconds) {
    isOver = [end = Clock::RealTime() + seconds.time](RoutineMoment moment) {
        return moment == RoutineMoment::Frame && Clock::RealTime() >= end;
    };
    return {};
}

Promise::Waiting Promise::await_transform(Until until) {
    isOver = [condition = std::move(until.condition)](RoutineMoment moment) {
        return moment == RoutineMoment::Frame && condition();
    };
    return {};
}

Promise::Waiting Promise::await_transform(Routine routine) {
    child = std::move(routine);
    return {&child};
}

}  // namespace engine
