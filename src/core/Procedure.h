#pragma once

// A replaceable function that its owner runs in every frame.
class Procedure {
public:
    Procedure() = default;
    explicit Procedure(std::function<void()> step) : Func(std::move(step)) {}

    void FuncUpdate(std::function<void()> step) {
        Func = std::move(step);
        Update();
    }
    void Update() {
        if (const auto step = Func) step();  // a copy, because the step may replace itself
    }

    std::function<void()> Func;
};
