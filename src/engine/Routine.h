#pragma once
#include <coroutine>
#include <exception>
#include <functional>
#include <memory>
#include <utility>

namespace engine {

// Things that a routine can wait for with `co_await`. It can also wait for another routine.
struct NextFrame {};
struct EndOfFrame {};
struct NextFixedStep {};
struct Seconds {  // waits for a number of seconds of game time
    explicit Seconds(double time) : time(time) {}
    double time;
};
struct RealSeconds {
    explicit RealSeconds(double time) : time(time) {}
    double time;
};
struct Until {  // waits until a condition is true, which is checked once a frame
    explicit Until(std::function<bool()> condition) : condition(std::move(condition)) {}
    std::function<bool()> condition;
};

// The points of a frame at which waiting routines continue.
enum class RoutineMoment { Frame, FixedStep, EndOfFrame };

// Work that spans several frames:
//
//     Routine City::Welcome(std::string name) {
//         Show(name);
//         co_await Seconds(0.2);
//         Hide();
//     }
//
// Start it with Component::StartRoutine. Pass arguments by value: references to the caller's variables are invalid
// after the first wait.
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

    // Continues the routine if its wait is over. Returns false once the routine has ended. Throws the routine's
    // exception.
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

    // Returns whether the current wait is over. Called at each RoutineMoment until it returns true. If empty, the
    // routine continues at the next moment.
    std::function<bool(RoutineMoment)> isOver;
    Routine child;
    std::exception_ptr failure;
};

}  // namespace engine
