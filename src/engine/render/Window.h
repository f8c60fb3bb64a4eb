#pragma once
#include "engine/Engine.h"
#include "engine/render/Texture.h"

namespace engine {

class Framebuffer;

// The window that shows the game and receives the player's input. Without a display, the screen is only drawn when a
// picture of it is taken.
class Window : public Module {
public:
    static Window& Current() { return Engine::Get<Window>(); }

    // Opens the window. Returns false if there is no graphics device: then the reason is logged, and the game runs
    // without a picture.
    bool Open(const std::string& title, int width, int height);
    bool IsOpen() const { return isOpen_; }
    bool IsSeen() const;  // returns whether the window is on a real display and not minimised
    // Sets whether the game pauses while its window is minimised. Otherwise it goes on without a picture, for example
    // while the player waits for the game to load.
    void SetRestsMinimised(bool rests) { restsMinimised_ = rests; }

    // Adapts the frame rate, so that each picture is shown for a whole number of the screen's refreshes. If the driver
    // supports that, the screen sets the pace of the frames, otherwise the engine.
    void FollowScreen();

    // Sets the window's icon, which the system shows in the title and in the task bar.
    void SetIcon(const Texture& picture);
    // Replaces the system's mouse pointer; null restores it. `hotSpot` is the pixel that points, from the upper left
    // corner.
    void SetCursor(const Ref<Texture>& picture, Vector2 hotSpot = {0, 0});
    // Returns a picture of the whole screen, on a display as it was last drawn; nothing without a graphics device.
    Ref<Texture> TakePicture();

    void OnPhase(Phase phase) override;

private:
    friend class SceneDrawing;

    void Show(const Framebuffer& picture);
    void FollowEditing();
    void TakeSize();
    void TakeEvents();
    Vector2 ToScreen(float x, float y) const;  // converts a position in the window, with y from the top, to pixels

    Rect caret_;  // place of the text caret that was last reported to the system's input method
    bool isOpen_ = false, isTyping_ = false, isMinimised_ = false;
    bool restsMinimised_ = true, isResting_ = false;
};

}  // namespace engine
