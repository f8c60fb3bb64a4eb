#pragma once
#include "engine/motion/Ease.h"
#include "engine/motion/TweenChange.h"

namespace engine {

class TweenState;

// How a tween is repeated.
enum class LoopKind {
    Restart,
    Yoyo,      // forwards and backwards in turn
    Continue,  // each round begins where the last one ended
};

// Moments at which a tween calls its handlers.
enum class TweenMoment { Start, Step, Complete, Rewind };

// Which way an object turns to its new angles.
enum class Turn {
    Shortest,
    Whole,  // turns by the difference of the angles: from 0 to 360 is a full turn
};

// A change over time, such as a move or a fade:
//
//     Tweener::Move(icon, bagPosition, 0.5f).SetEase(Ease::Linear).OnComplete(this, &Bag::Glow);
//
// It starts by itself in the next motion phase or, if a delay is set, after the delay. It begins with the value that
// its target has then, and ends when its target is destroyed. Copies control the same tween. Calls on an empty or
// finished tween do nothing.
class Tweener {
public:
    Tweener() = default;

    // Positions are in the world, unless the name says otherwise. Functions for a single axis don't change the others.
    static Tweener Move(Handle<SceneObject> object, Vector3 position, float seconds);
    static Tweener MoveX(Handle<SceneObject> object, float x, float seconds);
    static Tweener MoveY(Handle<SceneObject> object, float y, float seconds);
    static Tweener MoveLocal(Handle<SceneObject> object, Vector3 position, float seconds);
    static Tweener MoveLocalX(Handle<SceneObject> object, float x, float seconds);
    static Tweener MoveLocalY(Handle<SceneObject> object, float y, float seconds);
    static Tweener Jump(Handle<SceneObject> object, Vector3 position, float height, int jumps, float seconds);

    static Tweener Scale(Handle<SceneObject> object, Vector3 scale, float seconds);
    static Tweener Scale(Handle<SceneObject> object, float scale, float seconds);

    static Tweener Rotate(Handle<SceneObject> object, const Quaternion& rotation, float seconds);
    static Tweener Rotate(Handle<SceneObject> object, Vector3 angles, float seconds, Turn turn = Turn::Shortest);
    static Tweener RotateLocal(Handle<SceneObject> object, const Quaternion& rotation, float seconds);
    static Tweener RotateLocal(Handle<SceneObject> object, Vector3 angles, float seconds, Turn turn = Turn::Shortest);
    static Tweener LookAt(Handle<SceneObject> object, Vector3 point, float seconds);

    // Change elements of a canvas: their position relative to the anchors, their size, their colour.
    static Tweener MoveAnchored(Handle<SceneObject> element, Vector2 position, float seconds);
    static Tweener Resize(Handle<SceneObject> element, Vector2 size, float seconds);
    template <class Graphic>
    static Tweener Tint(const Graphic& graphic, Color color, float seconds) {
        return Change(graphic, &TargetOf<Graphic>::GetColor, &TargetOf<Graphic>::SetColor, color, seconds);
    }
    // Changes the opacity of a graphic or of a canvas group.
    template <class Target>
    static Tweener Fade(const Target& target, float alpha, float seconds);
    template <class Image>
    static Tweener Fill(const Image& image, float amount, float seconds) {
        return Change(image, &TargetOf<Image>::FillAmount, &TargetOf<Image>::SetFillAmount, amount, seconds);
    }
    template <class Slider>
    static Tweener Slide(const Slider& slider, double value, float seconds) {
        return Change(slider, &TargetOf<Slider>::GetValue, &TargetOf<Slider>::SetValue, value, seconds);
    }
    // Writes the text letter by letter, at an even pace; its tags are never seen.
    template <class Text>
    static Tweener Type(const Text& field, std::string text, float seconds);

    // Any other property that two functions read and write: Change(eye, &Eye::Size, &Eye::SetSize, 2, 0.5f)
    template <class Target, class Get, class Set, class Value>
    static Tweener Change(const Target& target, Get get, Set set, const Value& goal, float seconds) {
        using Property = PropertyChange<TargetOf<Target>, Get, Set>;
        return Tweener(std::make_unique<Property>(Handle(target), get, set, goal), seconds);
    }
    // Passes a changing number to a delegate at each step: Count(0, power, 0.5f, this, &Notice::Show)
    template <class... Step>
    static Tweener Count(double from, double to, float seconds, Step&&... step) {
        return Tweener(std::make_unique<CountChange>(from, to, Delegate<void(double)>(std::forward<Step>(step)...)),
                       seconds);
    }

    // ---- Settings; they must be set before the tween starts.

    Tweener& SetEase(Ease ease);  // OutQuart by default
    Tweener& SetDelay(float seconds);
    Tweener& SetLoops(int rounds, LoopKind kind = LoopKind::Restart);  // `rounds` below 0: endless
    Tweener& SetRealTime(bool real = true);                            // the tween goes on while game time stands still
    // Keeps the tween usable after its end, until `Kill` is called or its target is destroyed.
    Tweener& KeepAtEnd();

    // ---- Handlers. Each moment has one; a new handler replaces the previous one.

    template <class... Handler>
    Tweener& OnStart(Handler&&... handler) {  // called when the tween starts, after its delay
        return Tell(TweenMoment::Start, Delegate<void()>(std::forward<Handler>(handler)...));
    }
    template <class... Handler>
    Tweener& OnStep(Handler&&... handler) {
        return Tell(TweenMoment::Step, Delegate<void()>(std::forward<Handler>(handler)...));
    }
    template <class... Handler>
    Tweener& OnComplete(Handler&&... handler) {
        return Tell(TweenMoment::Complete, Delegate<void()>(std::forward<Handler>(handler)...));
    }
    template <class... Handler>
    Tweener& OnRewind(Handler&&... handler) {  // called when the tween is back at its start
        return Tell(TweenMoment::Rewind, Delegate<void()>(std::forward<Handler>(handler)...));
    }

    // ---- Control

    void Play() const;  // continues after a pause, in the previous direction
    void Pause() const;
    void PlayForwards() const;
    void PlayBackwards() const;
    void Restart() const;   // plays from the start, including the delay
    void Rewind() const;    // goes back to the start and waits there
    void Complete() const;  // jumps to the tween's end and calls OnComplete; an endless tween just stops
    void Kill() const;      // ends at the current state without calling a handler

    bool IsActive() const;  // true until the tween has ended, even while paused; after KeepAtEnd until `Kill`
    bool IsPlaying() const;

protected:
    friend class TweenSequence;
    friend class TweenAnimation;

    template <class Target>
    using TargetOf = std::remove_reference_t<decltype(*Handle(std::declval<const Target&>()))>;

    Tweener(std::unique_ptr<TweenChange> change, float seconds);
    Tweener& Tell(TweenMoment moment, Delegate<void()> handler);

    Ref<TweenState> state_;
};

// Several tweens that run one after the other or at the same time, controlled as one:
//
//     TweenSequence().Then(Tweener::Scale(icon, 1.3f, 0.4f)).With(Tweener::Fade(group, 1, 0.4f)).ThenCall(…);
class TweenSequence : public Tweener {
public:
    TweenSequence();
    TweenSequence& Then(const Tweener& tween);  // the tween runs after all that was added before
    TweenSequence& With(const Tweener& tween);  // the tween starts together with the step that was added before
    TweenSequence& ThenWait(float seconds);
    template <class... Handler>
    TweenSequence& ThenCall(Handler&&... handler) {
        return AddCall(Delegate<void()>(std::forward<Handler>(handler)...));
    }

private:
    TweenSequence& AddCall(Delegate<void()> call);
    TweenSequence& Add(const Tweener& tween, double begin);

    double lastBegin_ = 0;
};

// ---- Templates ----

template <class Target>
Tweener Tweener::Fade(const Target& target, float alpha, float seconds) {
    using T = TargetOf<Target>;
    if constexpr (requires(T & object) { object.GetColor(); })
        return Change(
            target, [](const T& graphic) { return graphic.GetColor().a; },
            [](T& graphic, float value) { graphic.SetColor(graphic.GetColor().WithAlpha(value)); }, alpha, seconds);
    else
        return Change(target, &T::Alpha, &T::SetAlpha, alpha, seconds);
}

template <class Text>
Tweener Tweener::Type(const Text& field, std::string text, float seconds) {
    return Tweener(std::make_unique<TypingChange<TargetOf<Text>>>(Handle(field), std::move(text)), seconds)
        .SetEase(Ease::Linear);
}

}  // namespace engine
