#pragma once
#include <coroutine>
#include <exception>
#include <functional>
#include <memory>
#include <utility>

namespace engine {

// What a routine can wait for, each with `co_await`. Another routine can be awaited as well.
struct NextFrame {};
struct EndOfFrame {};
struct NextFixedStep {};
struct Seconds {  // game time
    explicit Seconds(double time) : time(time) {}
    double time;
};
struct RealSeconds {
    explicit RealSeconds(double time) : time(time) {}
    double time;
};
struct Until {  // asked once a frame
    explicit Until(std::function<bool()> condition) : condition(std::move(condition)) {}
    std::function<bool()> condition;
};

// The moments of a frame at which routines go on.
enum class RoutineMoment { Frame, FixedStep, EndOfFrame };

// Work that spans several frames:
//
//     Routine City::Welcome(std::string name) {
//         Show(name);
//         co_await Seconds(0.2);
//         Hide();
//     }
//
// Start it with Component::StartRoutine. Pass values in, not references: the caller's are gone by then.
class [[nodiscard]] Routine {
public:
    struct promise_type;
    using Coroutine = std::coroutine_handle<promise_type>;

    Routine() = default;
    explicit Routine(Coroutine coroutine) : coroutine_(coroutine) {}
    Routine(Routine&& other) noexcept : coroutine_(std::exchange(other.coroutine_, nullptr)) {}
    Routine& operator=(Routine&& other) noexcept {
        std::swap(coroutine_, other.coroutine_);
        return *this;
    }
    ~Routine() {
        if (coroutine_) coroutine_.destroy();
    }

    // Runs on if its wait is over; false once it has ended. An exception of the routine arrives here.
    bool Advance(RoutineMoment moment);

private:
    friend struct promise_type;
    Coroutine coroutine_ = nullptr;
};

struct Routine::promise_type {
    struct Waiting {
        Routine* child = nullptr;
        bool await_ready() const noexcept { return false; }
        void await_suspend(Coroutine) const noexcept {}
        void await_resume() const;
    };

    Routine get_return_object() { return Routine(Coroutine::from_promise(*this)); }
    std::suspend_always initial_suspend() noexcept { return {}; }
    std::suspend_always final_suspend() noexcept { return {}; }
    void return_void() {}
    void unhandled_exception() { failure = std::current_exception(); }

    Waiting await_transform(NextFrame);
    Waiting await_transform(EndOfFrame);
    Waiting await_transform(NextFixedStep);
    Waiting await_transform(Seconds seconds);
    Waiting await_transform(RealSeconds seconds);
    Waiting await_transform(Until until);
    Waiting await_transform(Routine routine);

    // Asked at each moment until it says that the wait is over; empty: go on at once.
    std::function<bool(RoutineMoment)> isOver;
    Routine child;
    std::exception_ptr failure;
};

}  // namespace engine
