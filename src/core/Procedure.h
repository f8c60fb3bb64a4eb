#pragma once
#include <functional>

// One replaceable step that its owner runs in every frame.
class Procedure {
public:
    Procedure() = default;
    explicit Procedure(std::function<void()> step) : Func(std::move(step)) {}

    void FuncUpdate(std::function<void()> step) {
        Func = std::move(step);
        Update();
    }
    void Update() {
        if (const auto step = Func) step();  // the step may put another in its place
    }

    std::function<void()> Func;
};
