#pragma once
#include <limits>
#include <variant>

#include "engine/Engine.h"
#include "engine/input/TouchLimits.h"

namespace engine {

// What a finger has done since the previous frame.
enum class TouchPhase { Began, Moved, Stationary, Ended, Cancelled };

// A finger on the screen, or the mouse's first button as the first finger.
struct Touch {
    int finger = 0;
    TouchPhase phase = TouchPhase::Began;
    Vector2 position{0};       // pixels from the lower left corner
    Vector2 delta{0};          // pixels that the finger has moved since the previous frame
    Vector2 pressPosition{0};  // position at which the finger went down
    double pressTime = 0;      // real time at which the finger went down; also distinguishes the touches of a finger
    float strayed = 0;         // largest distance from `pressPosition` so far, in pixels
    bool isAlone = true;       // whether no other finger has been down together with this one

    bool IsDown() const { return phase != TouchPhase::Ended && phase != TouchPhase::Cancelled; }
    // Returns whether the finger has rolled only a little, and so still points at the place where it went down.
    bool IsStill() const { return strayed <= FarthestRoll(); }
    Vector2 Aim() const { return IsStill() ? pressPosition : position; }
    // Returns whether the touch counts as a tap on the scene if the finger lifts now.
    bool IsTap() const { return IsStill() && isAlone && Clock::RealTime() - pressTime <= kLongestTap; }
};

// One step of typing: a key by its name, or a typed text.
struct Keystroke {
    std::string key, text;
};

// Touches, keys and typed text of the current frame, as the window or a test has reported them.
class Input : public Module {
public:
    static Input& Current() { return Engine::Get<Input>(); }

    // Returns the fingers on the screen in the order in which they went down, including those that lifted in this
    // frame.
    std::span<const Touch> Touches() const { return touches_; }
    // Returns whether a finger is down that may still tap. Anything that opens by itself should wait then, because it
    // could catch that tap.
    bool IsTapping() const {
        return std::ranges::any_of(touches_, [](const Touch& touch) { return touch.IsDown() && touch.IsTap(); });
    }
    // Returns the seconds since a finger was on the screen; a huge number if none has been.
    double RestTime() const { return Clock::RealTime() - lastTouch_; }
    bool isMultiTouch = true;  // if false, only the first finger on the screen counts
    // The position at which the first finger or the mouse points. It stays after the finger has lifted.
    Vector2 PointerPosition() const { return pointer_; }
    static constexpr int kMouseFinger = 0;
    // Returns whether there is a mouse, which points at something even while no button is pressed.
    bool HasMouse() const { return hasMouse_; }
    float Wheel() const { return wheel_; }

    // The functions for keys take their names. "Escape" is also the name of a phone's back key.
    bool IsKeyDown(const std::string& key) const;     // true while the key is held
    bool IsKeyPressed(const std::string& key) const;  // true in the frame in which the key goes down
    bool IsKeyReleased(const std::string& key) const;
    void TakeKey(const std::string& key);  // hides the key from IsKeyDown until the player releases it
    bool IsAnyKeyDown() const { return !held_.empty(); }
    // Keys and typed texts of this frame in their order. A held key repeats.
    std::span<const Keystroke> Keystrokes() const { return keystrokes_; }
    // Text that an input method still composes, such as a Korean syllable. It is typed once a finger or another key
    // comes down.
    const std::string& ComposedText() const { return composed_; }
    // Ends the composition of the input method, and returns the text composed so far.
    std::string TakeComposedText();

    bool isEditingText = false;  // whether a text field is being edited; a phone then shows its keyboard
    Rect caret;                  // caret of the edited text, in pixels; lists of an input method open beside it

    // The Put functions report input from the window or a test. The next frame processes it in its order. A finger or
    // key that goes down and up within one frame is down in that frame and up in the next one. If a finger goes down or
    // up after some typing, it is processed one frame later. Otherwise the typed letters would go to the object that
    // the finger selects.
    void PutTouch(int finger, TouchPhase phase, Vector2 position);
    void PutPointer(Vector2 position);  // moves the mouse with no button down
    void PutKey(const std::string& key, bool down);
    void PutText(const std::string& text);
    // Replaces the text that is being composed; an empty text ends the composition.
    void PutComposedText(const std::string& text);
    // Returns whether a finger has ended a composition that the input method still continues. The window must then end
    // it in the input method, too. Each such case is reported once.
    bool TakeCompositionReset() { return std::exchange(needsReset_, false); }
    void PutWheel(float steps);

    void OnPhase(Phase phase) override;
    void OnPause(bool paused) override;

private:
    struct KeyChange {
        Keystroke stroke;
        bool down = true, isComposed = false;
    };
    void BeginFrame();
    void ApplyInOrder();
    // Process one change. They return false if it has to wait for the next frame: a change of a finger then makes all
    // later changes wait, too, the release of a key only those of that key. What must happen before the change, such as
    // typing the composed text, is done by then.
    bool ApplyTouch(const Touch& change);
    bool ApplyKey(const KeyChange& change);
    bool DismissThumb();
    void TypeComposedText();

    std::vector<std::variant<Touch, KeyChange>> coming_;
    std::vector<Touch> touches_;
    std::vector<std::string> held_, pressed_, released_, taken_;
    std::vector<Keystroke> keystrokes_;
    std::string composed_;
    // Text that the game has taken from the input method before it was complete. The input method sends the text once
    // more, and that is ignored.
    std::string repeated_;
    bool needsReset_ = false;  // whether the window still has to end the composition in the input method
    Vector2 pointer_{0}, comingPointer_{0};
    double lastTouch_ = std::numeric_limits<double>::lowest();  // real time at which a finger was last on the screen
    bool hasMouse_ = false;
    float wheel_ = 0, comingWheel_ = 0;
};

}  // namespace engine
