#pragma once

namespace engine {

// Blocks all touches, or only those of the scene, while it exists. Keep one as long as the player has to wait:
//
//     std::optional<TouchHold> hold_;   // a member: hold_.emplace(), hold_.reset(), and gone with its owner
//     TouchHold hold;                   // inside a routine: until that ends, in whatever way
//
// Several can exist at once. Touches work again when the last one is gone.
class TouchHold {
public:
    enum class Of { Everything, Scene };  // with Scene, windows can still be used

    explicit TouchHold(Of what = Of::Everything);
    ~TouchHold();
    TouchHold(const TouchHold&) = delete;
    TouchHold& operator=(const TouchHold&) = delete;

    static bool IsEverythingHeld() { return fullHolds_ > 0; }
    static bool IsSceneHeld() { return holds_ > 0; }

private:
    static inline int holds_ = 0, fullHolds_ = 0;  // how many exist, and how many of them block everything
    Of what_;
};

// While an instance exists, taps near a point of the screen are ignored. Drags and taps elsewhere go on.
class TapHold {
public:
    explicit TapHold(Vector2 place);
    ~TapHold();
    TapHold(const TapHold&) = delete;
    TapHold& operator=(const TapHold&) = delete;

    static bool IsAt(Vector2 point);  // returns whether taps at this point are ignored

private:
    static inline std::vector<Vector2> places_;
    Vector2 place_;
};

}  // namespace engine
