#pragma once
#include <cstdint>
#include <span>
#include <string>
#include <vector>

#include "engine/Engine.h"
#include "engine/Math.h"

namespace engine {

enum class TouchPhase { Began, Moved, Stationary, Ended, Cancelled };

// A finger on the screen, or the mouse's first button as the first finger.
struct Touch {
    int finger = 0;
    TouchPhase phase = TouchPhase::Began;
    Vector2 position{0};  // pixels from the lower left corner
    Vector2 delta{0};     // since the previous frame
};

// What the player's hands do, as of this frame. Window and tests feed it; everything else reads it.
class Input : public Module {
public:
    static Input& Current() { return Engine::Get<Input>(); }

    // Fingers on the screen, those that lifted in this frame included.
    std::span<const Touch> Touches() const { return touches_; }
    bool isMultiTouch = true;  // off: only the first finger counts
    // The last place of the first finger or of the mouse; it stays after the finger has lifted.
    Vector2 PointerPosition() const { return pointer_; }
    float Wheel() const { return wheel_; }
    // Keys by name ("Escape" is also a phone's back key), and what was typed.
    bool IsKeyDown(const std::string& key) const;       // held
    bool IsKeyPressed(const std::string& key) const;    // went down in this frame
    bool IsKeyReleased(const std::string& key) const;
    const std::string& TypedText() const { return typed_; }

    // From the window or a test; taken in at the next frame, in order. A finger that goes down and up within
    // one frame is seen down in one frame and up in the next.
    void PutTouch(int finger, TouchPhase phase, Vector2 position);
    void PutKey(const std::string& key, bool down);
    void PutText(const std::string& text);
    void PutWheel(float steps);

    void OnPhase(Phase phase) override;

private:
    struct KeyChange {
        std::string key;
        bool down;
    };
    std::vector<Touch> touches_, comingTouches_;
    std::vector<KeyChange> comingKeys_;
    std::vector<std::string> held_, pressed_, released_;
    std::string typed_, comingText_;
    Vector2 pointer_{0};
    float wheel_ = 0, comingWheel_ = 0;
};

}  // namespace engine
