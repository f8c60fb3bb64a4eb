#pragma once

// While one lives, nothing can be touched. Whoever needs the player to wait keeps one for as long as the reason lasts:
//
//     std::optional<TouchHold> hold_;   // a member: hold_.emplace(), hold_.reset(), and gone with its owner
//     TouchHold hold;                   // inside a routine: until that ends, in whatever way
//
// Others may have reasons of their own; the last one that goes gives the touches back.
class TouchHold {
public:
    enum class Of { Everything, Scene };  // windows can be used while only the scene is held

    explicit TouchHold(Of what = Of::Everything);
    ~TouchHold();
    TouchHold(const TouchHold&) = delete;
    TouchHold& operator=(const TouchHold&) = delete;

    static bool IsSceneHeld() { return holds_ > 0; }  // alone, or with everything

private:
    static inline int holds_ = 0;
    Of what_;
};

// While one lives, taps near a point of the screen reach nothing. Drags and taps elsewhere go on.
class TapHold {
public:
    explicit TapHold(Vector2 place);
    ~TapHold();
    TapHold(const TapHold&) = delete;
    TapHold& operator=(const TapHold&) = delete;

private:
    Vector2 place_;
};
