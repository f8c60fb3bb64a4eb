#pragma once
#include "engine/motion/TypedText.h"

namespace engine {

// The effect of a tween on its target. Internal: game code uses Tweener.
class TweenChange {
public:
    virtual ~TweenChange() = default;
    virtual bool HasTarget() const = 0;
    virtual void Begin() {}  // stores the target's current value
    // Shows the target at a part of the change: 0 means the start, 1 the goal. Some curves go slightly beyond.
    virtual void Show(double part) = 0;
    // Changes to another round. Shows `edge`, the point of the change at which the previous round ended, then
    // `newEdge`, at which the new one starts. Only sequences need it, because they have to run the steps in between.
    virtual void CrossRound(double /*edge*/, double /*newEdge*/) {}
};

inline double Between(double from, double to, double part) { return from + (to - from) * part; }
inline float Between(float from, float to, double part) {
    return static_cast<float>(Between(double(from), double(to), part));
}
inline int Between(int from, int to, double part) {
    return static_cast<int>(std::round(Between(double(from), double(to), part)));
}
inline Vector2 Between(Vector2 from, Vector2 to, double part) { return from + (to - from) * static_cast<float>(part); }
inline Vector3 Between(Vector3 from, Vector3 to, double part) { return from + (to - from) * static_cast<float>(part); }
inline Color Between(Color from, Color to, double part) {
    return {Between(from.r, to.r, part), Between(from.g, to.g, part), Between(from.b, to.b, part),
            Between(from.a, to.a, part)};
}

// Changes a property that has a function for reading and one for writing.
template <class T, class Get, class Set>
class PropertyChange : public TweenChange {
public:
    using Value = std::remove_cvref_t<std::invoke_result_t<Get, T&>>;

    template <class Goal>
    PropertyChange(Handle<T> target, Get get, Set set, const Goal& goal)
        : target_(std::move(target)), get_(get), set_(set), from_(), to_(static_cast<Value>(goal)) {
        *target_;  // throws at once if there is no target, so that the log names the component that asked for the tween
    }
    bool HasTarget() const override { return bool(target_); }
    void Begin() override { from_ = std::invoke(get_, *target_); }
    void Show(double part) override { std::invoke(set_, *target_, part == 1 ? to_ : Between(from_, to_, part)); }

private:
    Handle<T> target_;
    Get get_;
    Set set_;
    Value from_, to_;
};

// Passes a changing number to a delegate.
class CountChange : public TweenChange {
public:
    CountChange(double from, double to, Delegate<void(double)> step) : from_(from), to_(to), step_(std::move(step)) {}
    bool HasTarget() const override { return bool(step_); }
    void Show(double part) override { step_(part == 1 ? to_ : Between(from_, to_, part)); }

private:
    double from_, to_;
    Delegate<void(double)> step_;
};

// A change that writes a text letter by letter.
template <class Text>
class TypingChange : public TweenChange {
public:
    TypingChange(Handle<Text> field, std::string text)
        : field_(std::move(field)), text_(std::move(text)), length_(TypedLength(text_)) {
        *field_;
    }
    bool HasTarget() const override { return bool(field_); }
    void Show(double part) override {
        const auto shown = static_cast<size_t>(static_cast<double>(length_) * part + 1e-6);
        if (shown == shown_) return;
        shown_ = shown;
        field_->SetText(TypedStart(text_, shown));
    }

private:
    Handle<Text> field_;
    std::string text_;
    size_t length_, shown_ = static_cast<size_t>(-1);
};

}  // namespace engine
