#pragma once
#include <cstdint>
#include <span>
#include <string>
#include <variant>
#include <vector>

#include "engine/Engine.h"
#include "engine/Math.h"
#include "engine/input/TouchLimits.h"

namespace engine {

// What a finger has done since the previous frame.
enum class TouchPhase { Began, Moved, Stationary, Ended, Cancelled };

// A finger on the screen, or the mouse's first button as the first finger.
struct Touch {
    int finger = 0;
    TouchPhase phase = TouchPhase::Began;
    Vector2 position{0};       // pixels from the lower left corner
    Vector2 delta{0};          // since the previous frame
    Vector2 pressPosition{0};  // where and when it went down
    double pressTime = 0;      // real time
    float strayed = 0;         // the farthest that it has been from there
    bool isAlone = true;       // no other finger has been down together with it

    bool IsDown() const { return phase != TouchPhase::Ended && phase != TouchPhase::Cancelled; }
    // It has rolled at most, and so means the place where it went down.
    bool IsStill() const { return strayed <= FarthestRoll(); }
    Vector2 Aim() const { return IsStill() ? pressPosition : position; }
    // Whether it taps the scene, should it lift now.
    bool IsTap() const { return IsStill() && isAlone && Clock::RealTime() - pressTime <= kLongestTap; }
};

// One step of typing: a key by its name, or some text.
struct Keystroke {
    std::string key, text;
};

// What the player's hands do, as of this frame. Window and tests feed it; everything else reads it.
class Input : public Module {
public:
    static Input& Current() { return Engine::Get<Input>(); }

    // Fingers on the screen, those that lifted in this frame included; the one that is down longest first.
    std::span<const Touch> Touches() const { return touches_; }
    // A finger is down and may still tap. What comes by itself then, and would take the tap away, should wait.
    bool IsTapping() const {
        return std::ranges::any_of(touches_, [](const Touch& touch) { return touch.IsDown() && touch.IsTap(); });
    }
    bool isMultiTouch = true;  // off: only the first finger counts
    // What the first finger or the mouse has last aimed at; it stays after the finger has lifted.
    Vector2 PointerPosition() const { return pointer_; }
    static constexpr int kMouseFinger = 0;
    bool HasMouse() const { return hasMouse_; }  // which points at things also with no button down
    float Wheel() const { return wheel_; }

    // Keys by name ("Escape" is also a phone's back key), and what was typed.
    bool IsKeyDown(const std::string& key) const;     // held
    bool IsKeyPressed(const std::string& key) const;  // went down in this frame
    bool IsKeyReleased(const std::string& key) const;
    void TakeKey(const std::string& key);  // until it is released, nobody else sees it down
    bool IsAnyKeyDown() const { return !held_.empty(); }
    const std::string& TypedText() const { return typed_; }
    // The same as it came, keys and text in their order. A key that is held repeats.
    std::span<const Keystroke> Keystrokes() const { return keystrokes_; }

    bool isEditingText = false;  // a phone shows its keyboard meanwhile

    // From the window or a test; taken in at the next frame, in order. A finger that goes down and up within
    // one frame is seen down in one frame and up in the next, and so is a key. One that goes down or up after some
    // typing is seen a frame later, so that a tap elsewhere takes no letter along.
    void PutTouch(int finger, TouchPhase phase, Vector2 position);
    void PutPointer(Vector2 position);  // the mouse moves with no button down
    void PutKey(const std::string& key, bool down);
    void PutText(const std::string& text);
    void PutWheel(float steps);

    void OnPhase(Phase phase) override;
    void OnPause(bool paused) override;

private:
    struct KeyChange {
        Keystroke stroke;
        bool down = true;
    };
    void ForgetLastFrame();
    void TakeInOrder();
    // False: it can't be seen in this frame any more.
    bool Take(const Touch& change);
    bool DismissThumb();
    bool Take(const KeyChange& change);

    std::vector<std::variant<Touch, KeyChange>> coming_;
    std::vector<Touch> touches_;
    std::vector<std::string> held_, pressed_, released_, taken_;
    std::vector<Keystroke> keystrokes_;
    std::string typed_;
    Vector2 pointer_{0}, comingPointer_{0};
    bool hasMouse_ = false;
    float wheel_ = 0, comingWheel_ = 0;
};

}  // namespace engine
